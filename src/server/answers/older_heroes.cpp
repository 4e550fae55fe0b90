// Raising heroes on the town's screens: their experience, quality, stars, skills, destiny values and soul level, and
// the union's practising field.
#include "server/answers/older_heroes.h"

#include "heroes/hero_constants.h"
#include "heroes/older/older_rules.h"
#include "heroes/rest_rules.h"
#include "profile/feature_gates.h"
#include "quests/task_ids.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/tasks.h"
#include "server/line_ups.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "server/unions.h"
#include "shop/older/event_shops.h"

void addUnpaid(ServerPlayer& player, int64_t hero, UnpaidPart part, int64_t amount) {
    if (amount <= 0) return;
    const int64_t id = unpaidRecord(hero);
    SpecialDataRecord* unpaid = player.specialData.find(id);
    (unpaid ? *unpaid : player.specialData.add({.ID = id})).Data[part] += amount;
}

void forgetUnpaid(ServerPlayer& player, int64_t hero) {
    // Clears the record of the hero's unpaid levels, but doesn't delete it. If it were missing, the notes of an older
    // build would be read again.
    if (SpecialDataRecord* unpaid = player.specialData.find(unpaidRecord(hero))) unpaid->Data = {};
}

// Older builds of the server noted in another place which hero levels and skills were never paid for. This copies their
// notes into today's records, except for heroes who already have such a record.
static void readUnpaidNotes(ServerPlayer& player) {
    std::map<int64_t, SpecialDataRecord> found;
    for (auto [name, part] : {std::pair("unpaidMedals", UNPAID_MEDALS), {"unpaidBooks", UNPAID_BOOKS}})
        for (auto& [hero, amount] : field(player.notes, name).items())
            found[unpaidRecord(std::atoll(hero.c_str()))].Data[part] = integer(amount);
    for (auto& [id, unpaid] : found) {
        unpaid.ID = id;
        if (!player.specialData.has(id)) player.specialData.add(unpaid);
    }
}

// Gives a hero experience, which can raise their level. A hero who rests later gives back the price of their levels in
// medals. Experience is worth fewer medals than this price. So the difference is noted as unpaid, and isn't given back.
void gainHeroExperience(ServerPlayer& player, CardRecord& card, int64_t amount) {
    const int64_t from = card.Level;
    gainExperience(card.Level, card.Exp, amount, std::min(player.basic.read().RoleLV, TOP_EXPERIENCE_LEVEL));
    for (int64_t level = from; level < card.Level; ++level) {
        const int64_t price = getLevelupCost(Repository.Card[card.DataID]->Star, level, 1);
        addUnpaid(player, card.UUID, UNPAID_MEDALS, price - experienceFor(level) / EXPERIENCE_A_MEDAL);
    }
    countTask(player, TaskID(14), card.Level - from);
}

namespace {

CardRecord& hero(Request& request) {
    CardRecord& card = request.player.cards[request.integer(1)];
    request.need(!isEnsign(card.DataID), ERROR_INDEX);
    return card;
}

// Gives a hero experience that the player has paid for. If the hero's level can't rise any further, this returns the
// medals that the unused experience is worth.
int64_t teach(ServerPlayer& player, CardRecord& card, int64_t amount) {
    int64_t left = amount + card.Exp;
    const int64_t from = card.Level;
    gainHeroExperience(player, card, amount);
    for (int64_t level = from; level < card.Level; ++level) left -= experienceFor(level);
    return (left - card.Exp) / EXPERIENCE_A_MEDAL;
}

void feed(Request& request, CardRecord& card, const Value& goods) {
    request.need(card.Level <= std::min(request.player.basic.read().RoleLV, TOP_EXPERIENCE_LEVEL));
    for (auto& [id, count] : goods.items()) {
        const int64_t kind = std::atoll(id.c_str());
        request.need(kind >= 500001 && kind <= 500006 && integer(count) > 0, ERROR_INDEX);
        request.payGoods(kind, integer(count));
        const int64_t medals = teach(request.player, card, Repository.Goods[kind]->Value * integer(count));
        if (medals > 0) request.reward({CUP, medals});
    }
}

void updateCardExp(Request& request) {
    feed(request, hero(request), request.table(2));
    if (flag(request.argument(3))) request.extra["RefreshFlag"] = true;
}

void updateCardQuality(Request& request) {
    CardRecord& card = hero(request);
    auto row = upgradeRow(card);
    request.need(row && card.Quality < TOP_QUALITY && card.Level >= row->DemandLevel);
    for (size_t i = 0; i < row->MaterialID.size(); ++i)
        if (row->MaterialID[i]) request.payGoods(row->MaterialID[i], row->Number[i]);
    request.payMoney(row->Consumption);
    ++card.Quality;
    request.extra["uuid"] = card.UUID;
}

void updateCardStar(Request& request) {
    CardRecord& card = hero(request);
    auto row = nextStarRow(card);
    request.need(row && Repository.Card[card.DataID + 100000]);
    for (size_t i = 0; i < row->MaterialID.size(); ++i)
        if (row->MaterialID[i]) request.payGoods(row->MaterialID[i], row->Number[i]);
    request.payMoney(row->Consumption);
    // With more stars, the hero's present levels count as more expensive than they were. The difference is noted as
    // unpaid, so that the player doesn't get it back when the hero rests.
    auto worth = [&] { return getLevelupCost(Repository.Card[card.DataID]->Star, 1, card.Level - 1); };
    const int64_t before = worth();
    card.DataID += 100000;
    addUnpaid(request.player, card.UUID, UNPAID_MEDALS, worth() - before);
    request.extra["uuid"] = card.UUID;
}

void upSkill(Request& request) {
    CardRecord& card = hero(request);
    BasicRecord& basic = *request.player.basic;
    const int64_t slot = request.integer(2);
    request.need(slot >= 1 && slot <= getCardStar(card.DataID), ERROR_INDEX);
    request.need(skillCanRise(card, slot));
    int64_t& level = card.SkillLv[size_t(slot - 1)];
    refillSkillPoints(basic);
    request.pay(&BasicRecord::SkillPoint, 1);
    request.payMoney(Repository.Expend[level + 1]->SkillExpend[size_t(slot - 1)]);
    if (slot == 1) addUnpaid(request.player, card.UUID, UNPAID_BOOKS, skillBooks(level));
    ++level;
    request.extra = {{"uuid", card.UUID}, {"skillIdx", slot}};
}

// ---- A hero's destiny values: newly rolled ones replace the old ones only if the player accepts them

void refineDestiny(Request& request) {
    CardRecord& card = hero(request);
    request.payMoney(refinePrice(card.DataID, request.player.basic.read().RoleLV));
    SpecialDataRecord values;
    values.ID = refineRecord(card.UUID);
    for (size_t i = 0; i < 6; ++i) values.Data[i] = request.server.roll(0, 100);
    request.player.specialData.add(values);
}

void saveDestiny(Request& request) {
    CardRecord& card = hero(request);
    const SpecialDataRecord& values = request.player.specialData[refineRecord(card.UUID)];
    std::copy_n(values.Data.begin(), 6, card.ChartValue.begin());
    request.player.specialData.remove(values.ID);
}

// ---- Strengthening a hero's soul

void strengthenSoul(Request& request) {
    CardRecord& card = hero(request);
    const int64_t more = request.integer(2, 0);
    request.need(card.Level >= OpenLv_Soul && card.Soul < TOP_SOUL && more >= 0 && more <= 100, ERROR_INDEX);
    auto row = soulRow(card.Soul + 1);
    request.payGoods(row->GoodsID, row->Number1 + more * row->Number2);
    request.payMoney(row->GoldConsume);
    const bool risen = request.server.chance(double(row->Odds1 + more * row->Odds2) / 10000);
    card.Soul += risen;
    request.extra = {{"cardUUID", card.UUID}, {"succ", risen ? 1 : -1}};
}

// ---- The union's practising field, where heroes gain experience

void practise(Request& request) {
    CardRecord& card = hero(request);
    const int64_t begins = request.integer(2), place = request.integer(3);
    request.need(place >= 1 && place <= int64_t(PRACTISING_PLACES.size()), ERROR_INDEX);
    const PractisingPlace& field = PRACTISING_PLACES[size_t(place - 1)];
    request.extra = {{"index", place}, {"cardUUID", begins == 1 ? card.UUID : 0}};
    if (begins == 1) {
        for (auto& [uuid, other] : request.player.cards.all()) request.need(other.PracticingIndex != place);
        request.need(card.Practicing == 0);
        request.need(unionLevelOf(request.server, request.player) >= UNION_PRACTICE_LEVEL);
        request.need(calendarOf(request.now).hour >= PRACTICE_OPENS_AT);
        request.payDiamonds(field.price);
        request.player.event(COOL_UNION_PRACTICING, COOLDOWN_INFI).Flag[size_t(place - 1)] = card.UUID;
        card.Practicing = request.now + field.hours * 3600;
        card.PracticingIndex = place;
        return;
    }
    request.need(card.PracticingIndex == place && card.Practicing != 0 && request.now >= card.Practicing);
    card.Practicing = card.PracticingIndex = 0;
    const int64_t before = card.Exp, level = card.Level;
    std::vector<Reward> all = field.rewards();
    if (const int64_t medals = teach(request.player, card, field.experience)) all.push_back({CUP, medals});
    request.reward(all);
    request.extra.erase("rewardTab");  // the answer about practising lists the rewards in `getTab`
    Value rewards = Value::array();
    for (const Reward& one : all) rewards.push_back(Value::array({idOrWord(one), one.count}));
    request.extra["getTab"] = {{"uuid", card.UUID},  {"addExp", field.experience},        {"orignalExp", before},
                               {"newExp", card.Exp}, {"upLevelFlag", card.Level > level}, {"rewardTab", rewards}};
}

// ---- Recruiting heroes, and reviving fallen ones

// Recruits a hero for fragments. The hero begins with the star that `NoGetCardData` names. A higher star would be too
// cheap, because its row in the table only has the price of the last step.
void recruitFromFragments(Request& request) {
    const int64_t id = request.integer(1);
    request.need(std::ranges::count(NoGetCardData, id) > 0, ERROR_INDEX);
    auto star = Repository.Star[id];
    request.payGoods(star->MaterialID[0], star->Number[0]);
    request.reward({id, 1});
}

// Exchanges universal medals for fragments that one of the player's heroes needs for the next star, at most ten
// fragments at once.
void exchange(Request& request) {
    const int64_t fragment = request.integer(1), count = request.integer(2);
    const bool needed = std::ranges::any_of(heroesOf(request.player),
                                            [=](auto* hero) { return nextStarRow(*hero)->MaterialID[0] == fragment; });
    request.need(fragmentsOfHeroes(fragment) && needed && count >= 1 && count <= 10, ERROR_INDEX);
    request.payGoods(UNIVERSAL_MEDAL, count * medalsPerFragment(fragment, request.player.base.read().registTime));
    request.player.addGoods(fragment, count);
}

void resurrect(Request& request) {
    CardRecord& card = hero(request);
    request.need(card.HP <= 0);
    int64_t& times = request.player.today(COOL_MARCH_RESURRECTION).value();
    request.payDiamonds(revivalPrice(times++));
    card.HP = 100;
    request.extra["cardUUID"] = card.UUID;
}

}  // namespace

void buyExperience(Request& request) {
    constexpr int64_t MOST = 1000000;
    const int64_t goods = request.integer(1), count = request.integer(2, 1);
    if (const Value& used = request.argument(4); !at(used, 2).empty()) {
        CardRecord* card = request.player.cards.find(integer(at(used, 1)));
        request.need(card && CheckIsCard(card->DataID) && at(used, 2).is_object(), ERROR_INDEX);
        feed(request, *card, at(used, 2));
    }
    const ExperienceOffer& offer = *experienceOffer(goods);
    request.need(count >= 1 && count <= MOST, ERROR_INDEX);
    request.need(request.player.basic.read().RoleLV >= offer.roleLevel);
    request.payDiamonds(offer.diamonds * count);
    request.reward({goods, count});
}

void loadOlderHeroAnswers() {
    answer(SYS_CARD, "updateCardExp", updateCardExp);
    answer(SYS_CARD, "updateCardQuality", updateCardQuality);
    answer(SYS_CARD, "updateCardStar", updateCardStar);
    answer(SYS_CARD, "upSkill", upSkill);
    answer(SYS_CARD, "Refine", refineDestiny);
    answer(SYS_CARD, "SaveRefineResult", saveDestiny);
    answer(SYS_CARD, "soul", strengthenSoul);
    answer(SYS_CARD, "practicing", practise);
    answer(SYS_CARD, "recruit", recruitFromFragments);
    answer(SYS_CARD, "resurrection", resurrect);
    answer(SYS_PACKAGE, "change", exchange);
    everyLoad(readUnpaidNotes);
}
