// Requests of match-3 screens that only tours and tests open: travellers (the characters that players buy), equipment,
// missions, and the switch for friends' gifts.
#include "heroes/card_record.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/item_record.h"
#include "puzzle/early/early_rules.h"
#include "server/answers/puzzle.h"
#include "server/server.h"

namespace puzzle {
namespace {

Belongings belongingsOf(ServerPlayer& player) {
    return {player.cards.all(), player.items.all(), [&player](int64_t id) { return player.event(id); },
            levelOf(player, player.basic.read().MaxMap)};
}

int64_t& earlyValue(ServerPlayer& player, EarlyValue which) {
    return player.event(COOL_PUZZLE_BOXES, COOLDOWN_INFI).Flag[which];
}

void payPrice(Request& request, Price price) {
    if (price.diamonds) request.payDiamonds(price.amount);
    else request.payMoney(price.amount);
}

// ---- Travellers, the characters that a match-3 player can buy and strengthen

CardRecord& askedTraveller(Request& request) {
    request.need(belongingsOf(request.player).card(request.integer(1)), ERROR_INDEX);
    return request.player.cards[request.integer(1)];
}

// Adds a traveller to the player. Each exists only once, so the data id also serves as the unique id.
void addCardOfTraveller(ServerPlayer& player, int64_t id) {
    player.cards.add({.UUID = id, .DataID = id, .Level = 1, .Quality = 1, .SkillLv = {1, 1}, .isWork = 1});
}

void buyTraveller(Request& request) {
    const int64_t slot = request.integer(1);
    request.need(slot >= 1 && slot <= std::ssize(CardIDs), ERROR_INDEX);
    const int64_t id = CardIDs[size_t(slot - 1)];
    request.need(!request.player.cards.has(id));
    payPrice(request, cardPrice(int(slot)));
    addCardOfTraveller(request.player, id);
}

template <Strength which>
void strengthenTraveller(Request& request) {
    CardRecord& card = askedTraveller(request);
    const int64_t pay = request.integer(2);
    request.need(pay == PAY_MONEY || pay == PAY_GOLD, ERROR_INDEX);
    request.need(card.SkillLv[which] < TRAVELLER_LEVEL_MAX);
    payPrice(request, strengtheningPrice(card, which, PayType(pay)));
    ++card.SkillLv[which];
}

void chooseTraveller(Request& request) { earlyValue(request.player, ArmyCard) = askedTraveller(request).UUID; }

// ---- Pieces of equipment, which match-3 players draw and put on

// The odds of each quality from C to SS in a draw, in percent.
constexpr std::array<int64_t, 5> PLAIN_DRAW_ODDS{50, 30, 15, 4, 1}, DIAMOND_DRAW_ODDS{0, 20, 45, 27, 8};
// If the player draws a piece of equipment again, its level rises up to `HIGHEST_BY_DRAWS`. After that the piece brings
// coins, always fewer than the draw has cost.
constexpr int64_t HIGHEST_BY_DRAWS = 5, COINS_A_QUALITY = 4000;

int64_t drawnSeries(Server& server, const std::array<int64_t, 5>& odds) {
    size_t quality = 0;
    for (int64_t roll = server.roll(1, 100); roll > odds[quality]; ++quality) roll -= odds[quality];
    return ItemSeriesIDs[size_t(server.roll(0, JEWELLERY - WEAPON)) * odds.size() + quality];
}

void drawPuzzlePiece(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t kind = request.integer(1);
    request.need(kind >= DRAW_BOX && kind <= DRAW_MONEY, ERROR_INDEX);
    if (kind == DRAW_BOX) request.need((earlyValue(player, Box) -= costBox) >= 0, GOODS_NOT_EXIST);
    else if (kind == DRAW_GOLD) request.payDiamonds(ItemRandomCost.Gold);
    else request.payMoney(ItemRandomCost.Money);

    const int64_t series = drawnSeries(request.server, kind == DRAW_GOLD ? DIAMOND_DRAW_ODDS : PLAIN_DRAW_ODDS);
    const ItemRecord* held = belongingsOf(player).pieceOfSeries(series);
    if (!held) {
        held = &player.items.add({++player.basic->ItemUUID, series * 10000 + 1});
        request.extra["result"] = DRAWN_NEW;
    } else if (const auto piece = Repository.Item[held->DataID]; piece->Level < HIGHEST_BY_DRAWS) {
        ++player.items[held->UUID].DataID;
        request.extra["result"] = DRAWN_RAISED;
    } else {
        request.reward({MONEY, piece->Quality * COINS_A_QUALITY});
        request.extra["Money"] = piece->Quality * COINS_A_QUALITY;
        request.extra["result"] = DRAWN_COINS;
    }
    request.extra["UId"] = held->UUID;
}

ItemRecord& askedPuzzlePiece(Request& request, int argument) {
    request.need(belongingsOf(request.player).piece(request.integer(argument)), ERROR_INDEX);
    return request.player.items[request.integer(argument)];
}

void raisePuzzlePiece(Request& request) {
    ItemRecord& held = askedPuzzlePiece(request, 1);
    const ItemRow& piece = *Repository.Item[held.DataID];
    request.need(piece.Level < ItemMaxLevel);
    payPrice(request, levelUpPrice(piece));
    ++held.DataID;
}

// Puts on a piece of equipment or takes it off. A piece that is put on replaces the worn one of the same kind.
void equipPuzzlePiece(Request& request) {
    const ItemRecord& held = askedPuzzlePiece(request, 2);
    int64_t& worn = earlyValue(request.player, placeWorn(*Repository.Item[held.DataID]));
    if (request.integer(1) != 0) worn = held.UUID;
    else if (worn == held.UUID) worn = 0;
}

// ---- Missions of the match-3 mode, which pay coins and diamonds

template <bool bought>
void claimEarlyMission(Request& request) {
    ServerPlayer& player = request.player;
    const auto mission = getCommonMissionDataWithMissionId(belongingsOf(player), request.integer(1));
    request.need(mission.has_value(), ERROR_INDEX);
    const bool daily = mission->type == DAILY_MISSIONS;
    request.need(bought ? daily && !mission->isDone : mission->isDone && !mission->isClaim);
    if (bought) request.payDiamonds(mission->Buy);
    player.event(joinedId(COOL_PUZZLE_MISSIONS, mission->missionId), daily ? COOLDOWN_DAY : COOLDOWN_INFI, 1);
    request.reward({MONEY, mission->MoneyReward});
    request.reward({GOLD, mission->GoldReward});
    const int64_t points = earlyValue(player, PetBox) + mission->points;
    earlyValue(player, Box) += points / MAX_PET_BOX;
    earlyValue(player, PetBox) = points % MAX_PET_BOX;
    request.extra["missionId"] = mission->missionId;
}

// ---- The switch for gifts from friends

void setIsAcceptPower(Request& request) {
    int64_t& flags = request.player.basic->PlayerFlag;
    flags = request.integer(1) != 0 ? flags & ~PF_RefusesPower : flags | PF_RefusesPower;
}

}  // namespace

void countWinForMissions(ServerPlayer& player, int stars) {
    auto& today = player.event(COOL_PUZZLE_MISSIONS, COOLDOWN_DAY, 1).Flag;
    ++today[WinsToday];
    today[ThreeStarsToday] += stars == 3;
}

void loadEarlyAnswers() {
    answer(SYS_BASIC, "TravellerGet", buyTraveller, PUZZLE_GAME);
    answer(SYS_BASIC, "TravellerStunt", strengthenTraveller<STUNT>, PUZZLE_GAME);
    answer(SYS_BASIC, "TravellerHPMax", strengthenTraveller<HP_MAX>, PUZZLE_GAME);
    answer(SYS_BASIC, "TravellerChoose", chooseTraveller, PUZZLE_GAME);
    answer(SYS_BASIC, "PieceDraw", drawPuzzlePiece, PUZZLE_GAME);
    answer(SYS_BASIC, "PieceLevelUp", raisePuzzlePiece, PUZZLE_GAME);
    answer(SYS_BASIC, "PieceEquip", equipPuzzlePiece, PUZZLE_GAME);
    answer(SYS_BASIC, "MissionClaim", claimEarlyMission<false>, PUZZLE_GAME);
    answer(SYS_BASIC, "MissionBuy", claimEarlyMission<true>, PUZZLE_GAME);
    answer(SYS_BASIC, "SetIsAcceptPower", setIsAcceptPower, PUZZLE_GAME);
}

}  // namespace puzzle
