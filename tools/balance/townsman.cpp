#include "tools/balance/townsman.h"

#include "heroes/older/older_rules.h"
#include "host/clock.h"
#include "modes/campaign/campaign_rules.h"
#include "profile/event_flags.h"
#include "profile/stamina_rules.h"
#include "server/line_ups.h"
#include "server/strength.h"
#include "shop/older/lucky_draw.h"
#include "shop/prices.h"
#include "tools/balance/habits.h"
#include "tools/balance/month.h"

namespace {

constexpr double DINNER = 19.5 * HOUR;  // the hour of a meal, which gives stamina

// ---- Heroes

// The strength that a hero would have with the highest level and quality that the player's heroes have. It decides
// which heroes the player raises.
int64_t worthOf(const Player& player, int64_t dataId) {
    CardRecord raised;
    raised.DataID = dataId;
    raised.SkillLv.fill(1);
    for (const CardRecord* hero : heroesOf(player.records())) {
        raised.Level = std::max(raised.Level, hero->Level);
        raised.Quality = std::max(raised.Quality, hero->Quality);
    }
    return heroStrength(player.records(), raised);
}

// Lines up the player's best heroes. Each hero is lined up only once, even if the player has several copies.
void lineUpTheBest(Player& player) {
    auto heroes = heroesOf(player.records());
    std::ranges::stable_sort(heroes, std::greater(),
                             [&](const CardRecord* hero) { return worthOf(player, hero->DataID); });
    std::set<int> known;
    std::erase_if(heroes, [&](const CardRecord* hero) { return !known.insert(heroNumber(hero->DataID)).second; });
    if (heroes.size() > ArmyCardMaxNum) heroes.resize(ArmyCardMaxNum);
    std::ranges::stable_sort(heroes, {}, [](const CardRecord* hero) { return Repository.Card[hero->DataID]->PosType; });
    Value line = Value::array();
    for (const CardRecord* hero : heroes) line.push_back(hero->UUID);
    player.ask(SYS_ARMY, "setArmyData", player.army, line);
}

bool owns(const Player& player, int64_t dataId) {
    return std::ranges::any_of(heroesOf(player.records()),
                               [&](const CardRecord* hero) { return sameHero(hero->DataID, dataId); });
}

// Returns how many fragments a hero still needs for the next star.
int64_t lacks(const Player& player, const CardRecord& hero) {
    const auto next = Repository.Star[hero.DataID + 100000];
    return next && Repository.Card[hero.DataID + 100000] ? next->Number[0] - player.goods(next->MaterialID[0]) : 0;
}

void recruitFromFragments(Player& player) {
    player.errand = "recruits from fragments";
    for (int64_t hero : Repository.Star.ids())
        if (fragmentsOfHeroes(Repository.Star[hero]->MaterialID[0]) && !Repository.Card[hero - 100000] &&
            !owns(player, hero))
            player.tries(SYS_CARD, "recruit", hero);
    player.errand = "universal medals";
    for (const CardRecord* hero : player.march())
        for (int64_t left = lacks(player, *hero); left > 0 && left <= player.goods(UNIVERSAL_MEDAL); left -= 10)
            player.tries(SYS_PACKAGE, "change", Repository.Star[hero->DataID]->MaterialID[0],
                         std::min<int64_t>(left, 10));
}

void raiseLevels(Player& player, const CardRecord& hero) {
    const int64_t top = std::min(player.basic().RoleLV, TOP_EXPERIENCE_LEVEL);
    for (int64_t pill = FIRST_PILL; pill <= LAST_PILL; ++pill)
        while (hero.Level < top && player.goods(pill) > 0) {
            const int64_t needed = (experienceFor(hero.Level) - hero.Exp) / Repository.Goods[pill]->Value + 1;
            player.ask(SYS_CARD, "updateCardExp", hero.UUID,
                       Value{{std::to_string(pill), std::min(needed, player.goods(pill))}});
        }
}

// ---- Shops

void shop(Player& player) {
    enum { HEROES = 1, ARENA = 5, UNION, TRIALS, EXPEDITION };
    constexpr double CLEARLY_BETTER = 1.15;
    player.errand = "shops";
    player.ask(SYS_PACKAGE, "autoRefreshShop");
    const auto best = player.march();
    buyIn(player, HEROES, [&](const ShopRow& offer) {
        int64_t least = best.size() < ArmyCardMaxNum ? 0 : INT64_MAX;
        for (const CardRecord* hero : best) least = std::min(least, worthOf(player, hero->DataID));
        return !owns(player, offer.GoodsID) && double(worthOf(player, offer.GoodsID)) > double(least) * CLEARLY_BETTER;
    });
    for (int one : {ARENA, UNION, EXPEDITION, TRIALS})
        buyIn(player, one, [&](const ShopRow& offer) {
            const int64_t id = offer.GoodsID;
            const bool raisesStar = std::ranges::any_of(best, [&](const CardRecord* hero) {
                return lacks(player, *hero) > 0 && Repository.Star[hero->DataID]->MaterialID[0] == id;
            });
            return raisesStar || (id >= 500071 && id <= 500074) || (id >= 520010 && id <= 520011) ||
                   id == UNIVERSAL_MEDAL || id == DRAGON_FRAGMENT || id == DRAGON_ESSENCE;
        });
}

// Draws heroes for the diamonds that the player has left over. The first ten draws are sure to bring a hero of three
// stars.
void drawHeroes(Player& player) {
    constexpr int64_t KEPT = 400;
    player.errand = "draws";
    if (!player.records().events.read(COOL_LUCKY_GOLD_TIMES)) player.tries(SYS_PACKAGE, "lucky", "gold", 1);
    while (player.basic().Gold >= TEN_GOLD_DRAWS + KEPT && player.tries(SYS_PACKAGE, "lucky", "gold", 10)) {
    }
}

void buyStamina(Player& player) {
    // The highest price for stamina that the player pays, and the diamonds that they keep.
    constexpr int64_t FAIR = 50, KEPT = 320;
    player.errand = "bought stamina";
    for (int64_t price; (price = staminaPrice(player.flags(COOL_BUY_STAMINA)[0] + 1)) <= FAIR;)
        if (player.basic().Gold < price + KEPT || !player.tries(SYS_BASIC, "buyStamina", BUY_STAMINA_GET, price))
            return;
}

}  // namespace

Townsman::Townsman(int seed, bool pays, const std::string& folder, int length)
    : firstMidnight(firstMidnightIn(folder, length)),
      player(seed, firstMidnight + NOON_VISIT, true, folder, ArmyType_Campaign),
      pays(pays) {
    constexpr int64_t TO_THE_TOWN = 1;
    player.errand = "name";
    player.ask(SYS_PLAYER, "SetPlayerName", "无名小卒", TO_THE_TOWN);
}

void Townsman::grow() {
    lineUpTheBest(player);
    recruitFromFragments(player);
    shop(player);
    lineUpTheBest(player);
    player.errand = "dragon soul";
    while (player.tries(SYS_CARD, "flagLevel", DRAGON_SOUL) || player.tries(SYS_CARD, "flagQuality", DRAGON_SOUL)) {
    }
    for (const CardRecord* hero : player.march()) {
        player.errand = "stars";
        while (player.tries(SYS_CARD, "updateCardStar", hero->UUID)) {
        }
        player.errand = "levels";
        raiseLevels(player, *hero);
    }
    player.errand = "skills";
    for (const CardRecord* hero : player.march())
        for (int slot = 1; slot <= getCardStar(hero->DataID); ++slot)
            while (player.tries(SYS_CARD, "upSkill", hero->UUID, slot)) {
            }
    raiseQualities(player);
}

void Townsman::visit(double begins) {
    hostClock.set(begins);
    player.logIn();
    claimRewards(player);
    if (pays) spendPocketMoney(player);
    drawHeroes(player);
    buyStamina(player);
    do grow();
    while (fightNextStage(player, 1) || fightNextStage(player, 2));
    visitTown(player, begins + VISIT);
    claimRewards(player);
    grow();
}

const TownDay& Townsman::playDay() {
    const double midnight = firstMidnight + double(days.size()) * ONE_DAY_SEC;
    for (double begins : {NOON_VISIT, DINNER}) visit(midnight + begins);
    const auto& stages = player.records().maps.all();
    return days.emplace_back(frontierOf(stages, 1), frontierOf(stages, 2), player.strength(), player.basic().RoleLV,
                             std::exchange(player.ledger, {}));
}

std::vector<std::string> Townsman::standsStill() const {
    constexpr size_t FEW = 3;
    std::string idle;
    size_t count = 0;
    for (size_t n = 1; n < days.size(); ++n) {
        const TownDay &before = days[n - 1], &day = days[n];
        const bool newStage = day.stage > before.stage || day.eliteStage > before.eliteStage;
        if (newStage || isFelt(before.strength, day.strength)) continue;
        idle += " " + std::to_string(n + 1);
        ++count;
    }
    if (count <= FEW) return {};
    return {"These days bring neither a new stage nor strength to speak of:" + idle + "."};
}
