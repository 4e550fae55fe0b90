// The town's forge, where equipment is improved, and the places in which players put treasures to use.
#include "server/answers/older_equipment.h"

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "home/town/buildings.h"
#include "items/goods_record.h"
#include "items/older/treasure_rules.h"
#include "profile/special_data_record.h"
#include "server/answers.h"
#include "server/server.h"

namespace {

bool holdsMaterials(const ServerPlayer& player, const ForgePrice& price) {
    return std::ranges::all_of(price.materials, [&](auto& one) { return player.goodsCount(one.goods) >= one.count; });
}

void payForge(Request& request, const ForgePrice& price, int64_t noMoney = FORGE_NO_MONEY) {
    request.pay(&BasicRecord::Money, price.money, noMoney);
    request.need(holdsMaterials(request.player, price), FORGE_NO_MATERIAL);
    for (auto [goods, count] : price.materials)
        if (count > 0) request.payGoods(goods, count);
}

// ---- The forge, which improves pieces of equipment

ItemRecord& forgedPiece(Request& request) {
    ItemRecord& piece = request.player.items[request.integer(1)];
    request.need(piece.isOlder(), ERROR_INDEX);
    request.extra["itemUUID"] = piece.UUID;
    return piece;
}

void raisePieceLevel(Request& request, bool toCap) {
    ItemRecord& piece = forgedPiece(request);
    request.need(!needsQuality(piece), FORGE_TOP_LEVEL);
    const int64_t level = toCap ? getItemCurrQualityMaxLv(piece) : piece.Level + 1;
    payForge(request, levelPrice(piece, level));
    if (toCap) request.extra["oldLevel"] = piece.Level;
    request.extra["Level"] = piece.Level = level;
}

void raisePieceQuality(Request& request) {
    ItemRecord& piece = forgedPiece(request);
    request.need(piece.Quality < ItemMaxQualitily, FORGE_TOP_QUALITY);
    request.need(needsQuality(piece));
    payForge(request, getItemQualityUpMaterrialAndMoney(piece));
    request.extra["Quality"] = ++piece.Quality;
}

int64_t rollExtra(Server& server, const ItemRecord& piece) {
    std::vector<int> pool;
    std::ranges::copy_if(washRow(piece)->RandomID, std::back_inserter(pool), [](int id) { return id != 0; });
    auto random = Repository.Random[pool[size_t(server.roll(0, int64_t(pool.size()) - 1))]];
    return random->ID * EXTRA_BASE + int64_t(rollBetween(random->MinStatsID, random->MaxStatsID, server.real()));
}

// Raises a piece's star. If this gives the piece another extra attribute, the attribute's first value is rolled.
void raisePieceStar(Request& request) {
    ItemRecord& piece = forgedPiece(request);
    request.need(starOfPiece(piece) < ItemMaxStar, FORGE_TOP_STAR);
    payForge(request, getItemStarUpMaterrialAndMoney(piece));
    const int extras = getExtraAttributeNum(piece);
    request.extra["DataID"] = ++piece.DataID;
    request.extra["Star"] = starOfPiece(piece);
    if (getExtraAttributeNum(piece) > extras) setExtra(piece, extras + 1, rollExtra(request.server, piece));
}

void namePiece(Request& request) {
    ItemRecord& piece = forgedPiece(request);
    const CardRecord* hero = request.player.cards.read(request.integer(2));
    request.need(hero && std::ranges::count(hero->ItemID, piece.UUID), ERROR_INDEX);
    request.need(hero->Level >= Gui14_Open_Need);
    request.need(piece.SuitLV < ItemMaxSuitLV, FORGE_TOP_SUIT);
    payForge(request, getItemSuitLvUpMaterrialAndMoney(piece, Repository.Card[hero->DataID]->CardType));
    request.extra["SuitLV"] = ++piece.SuitLV;
    request.extra["cardUUID"] = hero->UUID;
    request.extra["oldCardMaxSuitLv"] = request.integer(3);
}

void rollWashRows(Request& request, const ItemRecord& piece) {
    const int64_t washes = request.integer(2);
    OpenExtras open{};
    for (int n = 1; n <= getExtraAttributeNum(piece); ++n) open[size_t(n - 1)] = flag(at(request.table(3), n));
    request.need((washes == 1 || washes == MOST_WASHES) && std::ranges::count(open, true), ERROR_INDEX);
    payForge(request, getWashMaterrialCount(piece, open, washes));
    SpecialDataRecord rows{piece.UUID};
    rows.Data.fill(-1);
    for (int64_t row = 0; row < washes; ++row)
        for (int n = 1; n <= getExtraAttributeNum(piece); ++n)
            rows.Data[size_t(row * MOST_EXTRAS + n - 1)] =
                open[size_t(n - 1)] ? rollExtra(request.server, piece) : extraOf(piece, n);
    request.player.specialData.add(rows);
}

// Rolls new values for the extra attributes of a piece of equipment. The player then chooses which values to keep. If
// they haven't chosen after an earlier roll yet, that roll's values are sent again for free.
void washPiece(Request& request) {
    const ItemRecord& piece = forgedPiece(request);
    request.repeated = request.player.specialData.has(piece.UUID);
    if (!request.repeated) rollWashRows(request, piece);
    const WashRows rows = unpackWashRows(request.player.specialData.read(piece.UUID)->Data);
    request.extra["Num"] = rows.size();
    request.extra["DataTable"] = rows;
    request.extra["isExistOld"] = request.repeated;
}

void saveWash(Request& request) {
    ItemRecord& piece = forgedPiece(request);
    const WashRows rows = unpackWashRows(request.player.specialData[piece.UUID].Data);
    const int64_t kept = request.integer(2);
    request.need(kept == -1 || (kept >= 1 && kept <= int64_t(rows.size())), ERROR_INDEX);
    if (kept != -1)
        for (int n = 0; int64_t extra : rows[size_t(kept - 1)]) setExtra(piece, ++n, extra);
    request.player.specialData.remove(piece.UUID);
    request.extra["tag"] = kept;
}

// ---- Treasures: special items that the player puts into a few places. Levels and grades belong to the places

CooldownRecord& namedTreasurePlace(Request& request) {
    const int64_t place = request.integer(1);
    request.need(place >= 1 && place <= request.player.basic.read().MaxWorkTreasure, NO_TREASURE_PLACE);
    return request.player.event(COOL_TREASURE_WORKINDEX + place, COOLDOWN_INFI);
}

void putTreasureToWork(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t treasure = namedTreasurePlace(request).Flag[TREASURE_ID] = request.integer(2);
    if (treasure == 0) return;
    int64_t spare = std::ranges::count_if(
        player.items.all(), [&](auto& entry) { return entry.second.DataID == treasure && !entry.second.isOlder(); });
    for (int place = 1; place <= MOST_TREASURE_PLACES; ++place)
        if (auto other = player.events.read(COOL_TREASURE_WORKINDEX + place))
            spare -= other->Flag[TREASURE_ID] == treasure;
    request.need(spare >= 0, ERROR_INDEX);
}

// Raises the level of a place for treasures. In mode 1 it rises by one level. In mode 0 it rises until it needs the
// next grade or the player can't pay any more.
void raiseTreasure(Request& request) {
    CooldownRecord& place = namedTreasurePlace(request);
    const int64_t mode = request.integer(2);
    auto rises = [&] { return !treasureNeedsGrade(place) && !treasureAtTop(place); };
    auto affordable = [&](const ForgePrice& price) {
        return request.player.basic.read().Money >= price.money && holdsMaterials(request.player, price);
    };
    request.need(place.Flag[TREASURE_ID] != 0 && (mode == 0 || mode == 1) && rises());
    do {
        payForge(request, treasurePrice(place), ERROR_NOTENOUGH_MONEY);
        ++place.Flag[TREASURE_LEVEL];
    } while (mode == 0 && rises() && affordable(treasurePrice(place)));
}

void advanceTreasure(Request& request) {
    CooldownRecord& place = namedTreasurePlace(request);
    request.need(place.Flag[TREASURE_ID] != 0 && treasureNeedsGrade(place));
    payForge(request, treasurePrice(place), ERROR_NOTENOUGH_MONEY);
    ++place.Flag[TREASURE_GRADE];
}

void dropPiecesOfTheGone(ServerPlayer& player) {
    std::set<int64_t> unworn;
    for (auto& [uuid, piece] : player.items.all())
        if (piece.isOlder()) unworn.insert(uuid);
    for (auto& [uuid, hero] : player.cards.all())
        for (int64_t piece : hero.ItemID) unworn.erase(piece);
    for (int64_t piece : unworn) {
        player.items.remove(piece);
        if (player.specialData.has(piece)) player.specialData.remove(piece);
    }
}

}  // namespace

void outfitHeroes(ServerPlayer& player) {
    if (frontierOf(player.maps.all(), 2) <= OpenMap2_ZBQG) return;
    for (auto& [uuid, hero] : player.cards.all()) {
        if (hero.ItemID[0] != 0 || isEnsign(hero.DataID)) continue;
        for (int slot = 1; slot <= OLDER_SLOTS; ++slot) {
            ItemRecord piece;
            piece.UUID = player.cards[uuid].ItemID[size_t(slot - 1)] = ++player.basic->ItemUUID;
            piece.DataID = firstOlderPiece(slot);
            piece.Level = 1;
            player.items.add(piece);
        }
    }
    if (player.cards.touched()) dropPiecesOfTheGone(player);
}

void loadOlderEquipmentAnswers() {
    answer(SYS_ITEM, "LvUp", [](Request& request) { raisePieceLevel(request, false); });
    answer(SYS_ITEM, "LvUpToMax", [](Request& request) { raisePieceLevel(request, true); });
    answer(SYS_ITEM, "QualityUp", raisePieceQuality);
    answer(SYS_ITEM, "StarUp", raisePieceStar);
    answer(SYS_ITEM, "SuitLvUp", namePiece);
    answer(SYS_ITEM, "Wash", washPiece);
    answer(SYS_ITEM, "SaveWashResult", saveWash);
    answer(SYS_BASIC, "setWorkTreasure", putTreasureToWork);
    answer(SYS_BASIC, "LevelupWorkTreasure", raiseTreasure);
    answer(SYS_BASIC, "AdvanceWorkTreasure", advanceTreasure);
}
