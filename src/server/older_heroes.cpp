// Raising heroes on the older screens: quality, experience, stars, six skills, destiny, hero souls, union practice.
#include "heroes/older_rules.h"
#include "items/package_mgr.h"
#include "net/special_data_record.h"
#include "profile/feature_gates.h"
#include "server/answers.h"
#include "server/line_ups.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace {

CardRecord& namedHero(Request& request) {
    CardRecord* hero = request.player.cards.find(request.integer(1));
    request.need(hero && !isEnsign(hero->DataID), ERROR_INDEX);
    return *hero;
}

template <size_t N>
void payMaterials(Request& request, const std::array<int, N>& goods, const std::array<int, N>& numbers) {
    for (size_t i = 0; i < N; ++i)
        if (goods[i] && numbers[i] > 0) request.payGoods(goods[i], numbers[i]);
}

void updateCardQuality(Request& request) {
    CardRecord& hero = namedHero(request);
    auto row = upgradeRow(hero);
    request.need(row && hero.Quality < TOP_QUALITY && hero.Level >= row->DemandLevel);
    payMaterials(request, row->MaterialID, row->Number);
    request.payMoney(row->Consumption);
    ++hero.Quality;
    request.extra["uuid"] = hero.UUID;
}

// What lies beyond the player's own level is lost.
void updateCardExp(Request& request) {
    CardRecord& hero = namedHero(request);
    const int64_t cap = std::min<int64_t>(request.player.basic.read().RoleLV, TOP_EXPERIENCE_LEVEL);
    for (auto& [id, count] : request.table(2).items()) {
        auto goods = Repository.Goods[std::atoll(id.c_str())];
        const int64_t number = integer(count);
        request.need(goods && goods->ID >= 500001 && goods->ID <= 500006 && number > 0, ERROR_INDEX);
        request.payGoods(goods->ID, number);
        gainExperience(hero.Level, hero.Exp, goods->Value * number, cap);
    }
    if (flag(request.argument(3))) request.extra["RefreshFlag"] = true;
}

void updateCardStar(Request& request) {
    CardRecord& hero = namedHero(request);
    auto row = Repository.Star[hero.DataID + 100000];
    request.need(row && Repository.Card[hero.DataID + 100000]);
    payMaterials(request, row->MaterialID, row->Number);
    request.payMoney(row->Consumption);
    hero.DataID += 100000;
    request.extra["uuid"] = hero.UUID;
}

void upSkill(Request& request) {
    CardRecord& hero = namedHero(request);
    auto& basic = request.player.basic;
    const int64_t slot = request.integer(2);
    request.need(slot >= 1 && slot <= getCardStar(hero.DataID), ERROR_INDEX);
    int64_t& level = hero.SkillLv[size_t(slot - 1)];
    request.need(level < hero.Level && level < TOP_OLDER_SKILL);
    refill(basic->SkillPoint, basic->SkillLastTime, vipPrivilege(GetVipLevel(basic.read())).skillPointSeconds, 20);
    request.need(basic->SkillPoint > 0);
    --basic->SkillPoint;
    request.payMoney(Repository.Expend[level + 1]->SkillExpend[size_t(slot - 1)]);
    ++level;
    request.extra = {{"uuid", hero.UUID}, {"skillIdx", slot}};
}

// ---- Destiny: the new values wait until the player takes them

void refine(Request& request) {
    CardRecord& hero = namedHero(request);
    request.payMoney(refinePrice(hero.DataID, request.player.basic.read().RoleLV));
    SpecialDataRecord drawn{refineRecord(hero.UUID)};
    for (size_t i = 0; i < hero.ChartValue.size(); ++i) drawn.Data[i] = request.server.roll(0, 100);
    request.player.specialData.add(drawn);
}

void saveRefineResult(Request& request) {
    CardRecord& hero = namedHero(request);
    const SpecialDataRecord* drawn = request.player.specialData.read(refineRecord(hero.UUID));
    request.need(drawn);
    std::copy_n(drawn->Data.begin(), hero.ChartValue.size(), hero.ChartValue.begin());
    request.player.specialData.remove(refineRecord(hero.UUID));
}

// ---- Hero souls

void soul(Request& request) {
    CardRecord& hero = namedHero(request);
    const int64_t batches = request.integer(2);
    request.need(hero.Level >= OpenLv_Soul && hero.Soul < TOP_SOUL && batches >= 0 && batches <= 100, ERROR_INDEX);
    auto row = soulRow(hero.Soul + 1);
    request.payGoods(row->GoodsID, row->Number1 + batches * row->Number2);
    request.payMoney(row->GoldConsume);
    const bool risen = request.server.chance(double(row->Odds1 + batches * row->Odds2) / 10000);
    if (risen) ++hero.Soul;
    request.extra = {{"cardUUID", hero.UUID}, {"succ", risen ? 1 : -1}};
}

// ---- Fragments, recruits, revivals

// Medals that any hero's fragments can be had for; the same prices as the screen shows.
void changeChips(Request& request) {
    const int64_t fragment = request.integer(1), count = request.integer(2);
    request.need(fragmentsOfHeroes(fragment) && count >= 1 && count <= 10, ERROR_INDEX);
    request.payGoods(UNIVERSAL_MEDAL, count * medalsPerFragment(fragment, request.player.base.read().registTime));
    request.player.addGoods(fragment, count);
}

void recruit(Request& request) {
    const int64_t hero = request.integer(1);
    auto row = Repository.Star[hero];
    request.need(row && row->Number[0] > 0 && CheckIsCard(hero), ERROR_INDEX);
    for (const CardRecord* owned : heroesOf(request.player)) request.need(!sameHero(owned->DataID, hero));
    request.payGoods(row->MaterialID[0], row->Number[0]);
    request.reward("card", hero, 1);
}

void resurrection(Request& request) {
    CardRecord& hero = namedHero(request);
    request.need(hero.HP <= 0);
    int64_t& revivals = request.player.today(COOL_MARCH_RESURRECTION).Flag[0];
    request.payDiamonds(revivalPrice(revivals));
    ++revivals;
    hero.HP = 100;
    request.extra["cardUUID"] = hero.UUID;
}

// ---- Practice in the union's field

constexpr int64_t HOUR = 3600;
struct PracticePlace {
    int64_t hours, diamonds, experience;
};
constexpr std::array<PracticePlace, 6> PRACTICE{{{2, 0, 15600}, {2, 0, 16800}, {2, 0, 18000}, {6, 100, 38400}, {6, 150, 64800}, {6, 200, 96000}}};

void startPractice(Request& request, CardRecord& hero, int64_t place) {
    request.need(hero.Practicing == 0);
    for (const CardRecord* other : heroesOf(request.player)) request.need(other->PracticingIndex != place);
    request.payDiamonds(PRACTICE[size_t(place - 1)].diamonds);
    hero.Practicing = request.now + PRACTICE[size_t(place - 1)].hours * HOUR;
    hero.PracticingIndex = place;
    request.extra = {{"index", place}, {"cardUUID", hero.UUID}};
}

void endPractice(Request& request, CardRecord& hero, int64_t place) {
    request.need(hero.PracticingIndex == place && hero.Practicing <= request.now);
    const PracticePlace& done = PRACTICE[size_t(place - 1)];
    const int64_t level = hero.Level, before = hero.Exp;
    gainExperience(hero.Level, hero.Exp, done.experience, std::min<int64_t>(request.player.basic.read().RoleLV, TOP_EXPERIENCE_LEVEL));
    hero.Practicing = hero.PracticingIndex = 0;
    Value gains = Value::array();
    for (int64_t goods : {500002, 500003, 500004, 500071}) {
        request.player.addGoods(goods, 5 * done.hours);
        gains.push_back({goods, 5 * done.hours});
    }
    request.player.basic->Money += 5000 * done.hours;
    gains.push_back({"money", 5000 * done.hours});
    request.extra = {{"index", place},
                     {"cardUUID", 0},
                     {"getTab",
                      {{"uuid", hero.UUID},
                       {"addExp", done.experience},
                       {"orignalExp", before},
                       {"newExp", hero.Exp},
                       {"upLevelFlag", hero.Level > level},
                       {"rewardTab", gains}}}};
}

void practicing(Request& request) {
    CardRecord& hero = namedHero(request);
    const int64_t place = request.integer(3);
    request.need(place >= 1 && place <= int64_t(PRACTICE.size()), ERROR_INDEX);
    if (request.integer(2) == 1) startPractice(request, hero, place);
    else endPractice(request, hero, place);
}

}  // namespace

void loadOlderHeroAnswers() {
    answer(SYS_CARD, "updateCardQuality", updateCardQuality);
    answer(SYS_CARD, "updateCardExp", updateCardExp);
    answer(SYS_CARD, "updateCardStar", updateCardStar);
    answer(SYS_CARD, "upSkill", upSkill);
    answer(SYS_CARD, "Refine", refine);
    answer(SYS_CARD, "SaveRefineResult", saveRefineResult);
    answer(SYS_CARD, "soul", soul);
    answer(SYS_CARD, "recruit", recruit);
    answer(SYS_PACKAGE, "change", changeChips);
    answer(SYS_CARD, "resurrection", resurrection);
    answer(SYS_CARD, "practicing", practicing);
}
