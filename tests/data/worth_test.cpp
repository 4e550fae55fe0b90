// Checks what the tables give and ask for: everything has a source and a use, and no deal that can be repeated pays for
// itself.
#include "tests/data/tables_test.h"

#include "guild/union/union_rules.h"
#include "guild/war/war_rules.h"
#include "heroes/card_record.h"
#include "heroes/older/older_rules.h"
#include "heroes/raise_prices.h"
#include "heroes/stat_sum.h"
#include "home/mine/mine_rules.h"
#include "items/drops.h"
#include "items/equipment/equipment_levels.h"
#include "items/goods_record.h"
#include "modes/challenges/world_boss_rules.h"
#include "modes/mode_rewards.h"
#include "profile/role_level.h"
#include "quests/task_ids.h"
#include "quests/task_rewards.h"
#include "shop/chests.h"
#include "shop/older/event_shops.h"
#include "shop/older/lucky_draw.h"
#include "shop/prices.h"

namespace {

// Anything that can be paid or given. Currencies go by their kind; goods, heroes and pieces of equipment by their id
// alone.
using Thing = std::pair<std::string, int64_t>;
using Amounts = std::map<Thing, double>;
Thing currency(RewardKind kind) { return {wordOf(kind), 0}; }
const Thing DRAW_POINTS{"points", 0}, ANY_HERO{"hero", 0};

Thing thing(int64_t id) { return {"", id}; }
Thing thing(const Reward& reward) {
    if (reward.id) return thing(reward.id);
    if (reward.kind == INSTANCE_COIN) return thing(CoinGoodsID.instanceCoin);
    return currency(reward.kind == HONOR_COIN ? PVP_COIN : reward.kind);
}
std::string nameOf(const Thing& one) {
    const auto& [kind, id] = one;
    if (id == 0) return kind;
    if (auto goods = Repository.Goods[id]) return goods->Name;
    if (auto card = Repository.Card[id]) return card->Name;
    return std::to_string(id);
}

void add(Amounts& all, const std::vector<Reward>& rewards, double times = 1) {
    for (const Reward& reward : rewards) all[thing(reward)] += double(reward.count) * times;
}

// Adds the rewards that one line of a reward package gives on average.
void addLine(Amounts& all, const ItemPkgRow& line, double times) {
    if (line.ItemType == DROP_PACKAGE) {
        for (const ItemPkgRow& one : Repository.ItemPkg[line.ItemID]->rows)
            addLine(all, one, times * one.ItemRate / Repository.ItemPkg[line.ItemID]->totalRate);
        return;
    }
    all[thing(rewardOf({line.ItemType, line.ItemID, 0}))] +=
        times * (line.MinCount + std::max(line.MinCount, line.MaxCount)) / 2;
}
Amounts averageDrop(int64_t drop) {
    Amounts all;
    for (const ItemPkgRow& line : Repository.ItemPkg[Repository.Drop[drop]->ItemPkgID]->rows)
        addLine(all, line, (line.ItemRate == 0 ? 100 : line.ItemRate) / 100);
    return all;
}
Amounts averagePrize(int64_t chest) {
    Amounts all{{DRAW_POINTS, 1}};
    for (const ItemPkgRow& line : Repository.ItemPkg[chest]->rows)
        addLine(all, line, line.ItemRate / Repository.ItemPkg[chest]->totalRate);
    return all;
}

// A deal that players can repeat as often as they like, on one day or day after day.
struct Deal {
    std::string name;
    Amounts takes, gives;
};

void addShops(std::vector<Deal>& deals) {
    const std::array<Thing, 7> PAID_IN{currency(MONEY),      currency(GOLD),        currency(PVP_COIN),
                                       currency(MARCH_COIN), currency(UNION_POINT), thing(CoinGoodsID.instanceCoin),
                                       DRAW_POINTS};
    for (int64_t id : Repository.Shop.ids())
        if (auto row = Repository.Shop[id]; row->GoodsID)
            deals.push_back({"shop row " + std::to_string(id),
                             {{PAID_IN.at(size_t(row->CurrencyTybe)), row->Value}},
                             {{thing(row->GoodsID), std::max(row->GoodsNumber, 1)}}});
    for (int64_t id : Repository.Exchange.ids())
        if (auto row = Repository.Exchange[id])
            deals.push_back(
                {row->Name, {{DRAW_POINTS, row->DemandNumber}}, {{thing(row->GoodsID), row->ExchangeNumber}}});
    for (const FestOffer& offer : FestShopData)
        deals.push_back({"festival shop",
                         {{thing(540008), std::ranges::min(offer.numCurrPrice)}},
                         {{thing(offer.sold), offer.sold.count}}});
    for (const DiscountOffer& offer : DiscountShopData)
        deals.push_back({"discount shop",
                         {{currency(GOLD), offer.numCurrPrice.back()}},
                         {{thing(offer.propID), offer.num.back()}}});
    for (int64_t goods = 500001; goods <= 500006; ++goods)
        if (auto* offer = experienceOffer(goods))
            deals.push_back({"experience", {{currency(GOLD), offer->diamonds}}, {{thing(goods), 1}}});
    for (auto [kind, money] : {std::pair(DONATE_MONEY, MONEY), {DONATE_DIAMONDS, GOLD}})
        deals.push_back({"union donation",
                         {{currency(money), donationOf(kind).price}},
                         {{currency(UNION_POINT), donationOf(kind).gain}}});
    for (const PractisingPlace& place : PRACTISING_PLACES) {
        if (place.price == 0) continue;
        Amounts lesson{{currency(CUP), double(place.experience / EXPERIENCE_A_MEDAL)}};
        add(lesson, place.rewards());
        deals.push_back({"practising place", {{currency(GOLD), place.price}}, lesson});
    }
    // Buying gold coins for diamonds at the highest role level. Some purchases bring two or three times the coins.
    constexpr double MEAN_MULTIPLE = 1.25;
    deals.push_back({"gold coins",
                     {{currency(GOLD), DianJinCostData[1]}},
                     {{currency(MONEY), double(moneyForGold(ROLE_LEVEL_MAX)) * MEAN_MULTIPLE}}});
}

void addChests(std::vector<Deal>& deals) {
    for (const ShopChest& chest : SHOP_CHESTS) {
        Amounts ten = averagePrize(chest.package);
        for (auto& [what, amount] : ten) amount *= 10;
        deals.push_back({"chest", {{thing(chest.key), 1}}, averagePrize(chest.package)});
        deals.push_back({"ten draws", {{thing(chest.scroll), 1}}, ten});
        deals.push_back({"chest", {{currency(GOLD), chest.priceOfTen / 10.}}, averagePrize(chest.package)});
    }
    deals.push_back({"silver chest", {{currency(MONEY), SILVER_DRAW}}, averagePrize(SILVER_CHEST)});
    deals.push_back({"gold chest", {{currency(GOLD), TEN_GOLD_DRAWS / 10.}}, averagePrize(GOLD_CHEST)});
    for (int n = 1; n <= MYSTERY_CHESTS; ++n)
        deals.push_back({"mystery chest", {{currency(GOLD), MYSTERY_DRAW}}, averagePrize(mysteryChest(n))});
}

void addUses(std::vector<Deal>& deals) {
    for (int64_t id : Repository.Goods.ids()) {
        auto goods = Repository.Goods[id];
        if (goods->SellPrice) deals.push_back({goods->Name, {{thing(id), 1}}, {{currency(MONEY), goods->SellPrice}}});
        if (goods->Subclass == FOR_HERO_LEVELS)
            deals.push_back({goods->Name, {{thing(id), 1}}, {{currency(CUP), goods->Value / EXPERIENCE_A_MEDAL}}});
        if (goods->Subclass == OPENS_AS_BOX && goods->Value)
            deals.push_back({goods->Name, {{thing(id), 1}}, averageDrop(goods->Value)});
    }
    deals.push_back({"crossing stone", {{thing(STONE_SHARD), SHARDS_OF_A_STONE}}, {{thing(BOSS_ENTRY_STONE), 1}}});
    for (int64_t id : Repository.Item.ids())
        if (auto piece = Repository.Item[id]; piece->DecomposeGoodsID)
            deals.push_back(
                {"taking apart", {{thing(id), 1}}, {{thing(piece->DecomposeGoodsID), piece->DecomposeNumber}}});
    for (int64_t id : Repository.Star.ids())
        if (auto star = Repository.Star[id]; Repository.Card[id] && star->MaterialID[0])
            deals.push_back({"fragments", {{thing(star->MaterialID[0]), star->Number[0]}}, {{thing(id), 1}}});
}

// Adds the deals of the endless tower. Once a day, players can pay coins for the rewards of the floors that they have
// already won, without a fight.
void addSweeps(std::vector<Deal>& deals) {
    for (int64_t id : Repository.Tower.ids()) {
        Deal sweep{"sweeping floor " + std::to_string(id), {{currency(MONEY), Repository.Tower[id]->Consume}}, {}};
        for (int drop : Repository.Tower[id]->Drop)
            for (auto& [what, amount] : averageDrop(drop)) sweep.gives[what] += amount;
        deals.push_back(sweep);
    }
}

// Adds the achievements that count purchases and never end. Each time players claim one, they also get a tenth of the
// achievement chest.
void addClaims(std::vector<Deal>& deals) {
    auto claim = [&](int chain, Amounts takes) {
        auto row = Repository.Achieve[AchieveID(chain)], chest = Repository.Achieve[AchieveChestTaskID];
        for (auto& [what, amount] : takes) amount *= row->Interval;
        Amounts gives;
        add(gives, taskRewards(*row));
        add(gives, taskRewards(*chest), 10. / chest->Interval);
        deals.push_back({row->Name, takes, gives});
    };
    constexpr int HEROES_OWNED = 3, ADVANCEMENTS = 9, DIAMONDS_GAINED = 11, REFININGS = 17;
    for (int64_t id : Repository.Card.ids())
        if (kindOfId(id) == CARD) deals.push_back({"owning heroes", {{thing(id), 1}}, {{ANY_HERO, 1}}});
    claim(HEROES_OWNED, {{ANY_HERO, 1}});
    // Its own diamonds count for its next step. If they were enough, claiming all achievements would never end.
    claim(DIAMONDS_GAINED, {{currency(GOLD), 1}});
    const auto firstStep = Repository.Advanced[1001001];
    claim(ADVANCEMENTS, {{thing(firstStep->GoodsID), firstStep->Number6}});
    const RefineRow* cheapest = nullptr;
    for (int64_t id : Repository.Refine.ids())
        if (auto row = Repository.Refine[id];
            row->StatsNumber && (!cheapest || row->Consumption < cheapest->Consumption))
            cheapest = &*row;
    claim(REFININGS, {{thing(cheapest->MaterialID), cheapest->Number}, {currency(MONEY), cheapest->Consumption}});
}

std::vector<Deal> allDeals() {
    std::vector<Deal> deals;
    addShops(deals), addChests(deals), addUses(deals), addSweeps(deals), addClaims(deals);
    return deals;
}

class WorthTest : public TablesTest {
protected:
    // All materials that heroes, the dragon soul and equipment ask for, step after step.
    static std::set<Thing> materials() {
        std::set<Thing> all;
        auto ask = [&](const auto& goods) {
            for (int64_t id : goods)
                if (id) all.insert(thing(id));
        };
        for (int64_t id : ends(Repository.Expend)) ask(Repository.Expend[id]->GoodsID);
        for (int64_t id : Repository.Upgrade.ids()) ask(Repository.Upgrade[id]->MaterialID);
        for (int64_t id : Repository.Star.ids()) ask(Repository.Star[id]->MaterialID);
        for (int64_t id : Repository.Intensify.ids()) ask(Repository.Intensify[id]->GoodsID);
        for (int64_t id : ends(Repository.Advanced)) ask(std::array{Repository.Advanced[id]->GoodsID});
        for (int64_t id : Repository.Soul.ids()) ask(std::array{Repository.Soul[id]->GoodsID});
        for (int64_t id : Repository.Refine.ids()) ask(std::array{Repository.Refine[id]->MaterialID});
        return all;
    }
};

// For each currency, the test works out what every thing costs at least and what it brings back at most. No deal may
// bring back more than it takes.
TEST_F(WorthTest, NothingPaysForItself) {
    constexpr int LONGEST_CHAIN = 5;
    const std::vector<Deal> deals = allDeals();
    for (const Thing& money :
         std::initializer_list<Thing>{currency(MONEY), currency(GOLD), currency(CUP), DRAW_POINTS, currency(PVP_COIN),
                                      currency(UNION_POINT), currency(MARCH_COIN), thing(CoinGoodsID.instanceCoin)}) {
        Amounts cost{{money, 1}}, value{{money, 1}};
        auto sum = [](const Amounts& amounts, const Amounts& prices, double otherwise) {
            double all = 0;
            for (auto& [what, amount] : amounts) {
                auto price = prices.find(what);
                all += amount * (price == prices.end() ? otherwise : price->second);
            }
            return all;
        };
        constexpr double NOT_FOR_SALE = 1e15;
        for (int n = 0; n < LONGEST_CHAIN; ++n)
            for (const Deal& deal : deals) {
                const double paid = sum(deal.takes, cost, NOT_FOR_SALE), back = sum(deal.gives, value, 0);
                if (paid < NOT_FOR_SALE)
                    for (auto& [what, amount] : deal.gives)
                        if (what != money && amount > 0)
                            cost[what] = std::min(cost.contains(what) ? cost[what] : NOT_FOR_SALE, paid / amount);
                if (deal.takes.size() == 1 && deal.takes.begin()->first != money) {
                    const auto& [what, amount] = *deal.takes.begin();
                    value[what] = std::max(value[what], back / amount);
                }
            }
        for (const Deal& deal : deals) {
            const double paid = sum(deal.takes, cost, NOT_FOR_SALE), back = sum(deal.gives, value, 0);
            EXPECT_LE(back, paid * 1.001) << deal.name << " brings back more " << nameOf(money) << " than it takes";
        }
    }
}

// Levels are dearer for heroes with four stars or more. They also reach the talents a little later, so a hero with four
// stars may be slightly weaker for a while.
TEST_F(WorthTest, MoreStarsAreWorthTheirDearerLevels) {
    auto levelFor = [](int star, double medals) {
        int64_t level = 1;
        while (level < CardMaxLevel && (medals -= double(getLevelupCost(star, level, 1))) >= 0) ++level;
        return level;
    };
    for (double medals = 1000; medals < 1e6; medals *= 1.2) {
        const int64_t cheap = levelFor(3, medals), dear = levelFor(4, medals);
        for (int id : NoGetCardData) {
            auto strength = [&](int star) {
                CardRecord hero{.DataID = 50000000 + star * 100000 + heroNumber(id), .Level = star > 3 ? dear : cheap};
                hero.SkillLv.fill(1);
                return double(fightStrength(hero, nullptr, {}));
            };
            if (getCardStar(id) > 3) continue;  // this hero begins with four stars
            EXPECT_GE(strength(4), .93 * strength(3)) << id << " with " << medals << " medals";
            EXPECT_GE(strength(6), strength(3)) << id << " with " << medals << " medals";
        }
    }
}

// A hero who rests gives back what the levels cost today. Older builds took these prices.
TEST_F(WorthTest, HeroesOfOlderSavesGiveBackAllTheirMedals) {
    for (int level = 1; level <= CardMaxLevel; ++level) {
        const double grown = .05 * std::pow(level - 1, 1.1);
        EXPECT_GE(Repository.Expend[level]->MedalExpend[0], std::floor(10 + grown)) << level;
        EXPECT_GE(Repository.Expend[level]->MedalExpend[1], std::floor(15 + 1.5 * grown - 1e-6)) << level;
    }
}

// A mystery chest costs more than the gold chest, and closes after two hours.
TEST_F(WorthTest, AMysteryChestBringsGoodHeroesAtLeastAsOftenAsTheGoldChest) {
    auto chance = [](int64_t chest) {
        double all = 0;
        for (auto& [what, amount] : averagePrize(chest))
            if (auto card = Repository.Card[what.second]; card && card->Star >= 3) all += amount;
        return all;
    };
    for (int n = 1; n <= MYSTERY_CHESTS; ++n) EXPECT_GE(chance(mysteryChest(n)), chance(GOLD_CHEST)) << n;
}

double pricePerPiece(const ShopRow& offer) { return double(offer.Value) / std::max(offer.GoodsNumber, 1); }

TEST_F(WorthTest, LargerLotsCostNoMoreForEachPiece) {
    // A shop's offers of the same goods for the same currency, in lots of different sizes.
    std::map<std::tuple<int64_t, int64_t, int>, std::vector<Row<ShopRow>>> lots;
    for (int64_t id : Repository.Shop.ids())
        if (auto row = Repository.Shop[id]; row->GoodsID)
            lots[{id / 100000, row->GoodsID, row->CurrencyTybe}].push_back(row);
    for (auto& [goods, offers] : lots) {
        std::ranges::stable_sort(offers, {}, [](auto& offer) { return offer->GoodsNumber; });
        for (size_t n = 1; n < offers.size(); ++n)
            EXPECT_LE(pricePerPiece(*offers[n]), pricePerPiece(*offers[n - 1])) << "shop row " << offers[n]->ID;
    }
}

// The office shop, which is for players with a rank in the country war, never runs out. So each piece there must cost
// as much as in a small lot of the advanced shop, which is open to all.
TEST_F(WorthTest, TheOfficeShopHasThePricesOfSmallLots) {
    constexpr int64_t ADVANCED_SHOP = 4;
    for (int64_t offer = 1; offer <= Repository.Shop[warShopRow(1)]->Total; ++offer) {
        const auto sold = Repository.Shop[warShopRow(offer)];
        double dearest = 0;
        for (int64_t id : Repository.Shop.ids())
            if (auto row = Repository.Shop[id]; id / 100000 == ADVANCED_SHOP && row->GoodsID == sold->GoodsID)
                dearest = std::max(dearest, pricePerPiece(*row));
        if (dearest > 0) EXPECT_EQ(pricePerPiece(*sold), dearest) << "offer " << offer;
    }
}

// Each day the first purchase in the discount shop costs less than the same goods in any other shop. Later ones cost no
// more than in the office shop, which never runs out.
TEST_F(WorthTest, TheDiscountShopIsNeverDearerThanOthers) {
    constexpr int DIAMONDS = 1, OFFICE_SHOP = 7;
    for (const DiscountOffer& offer : DiscountShopData)
        for (int64_t id : Repository.Shop.ids()) {
            auto row = Repository.Shop[id];
            if (row->GoodsID != offer.propID || row->CurrencyTybe != DIAMONDS) continue;
            EXPECT_LT(double(offer.numCurrPrice[0]) / offer.num[0], pricePerPiece(*row)) << "shop row " << id;
            for (size_t n = 1; id / 100000 == OFFICE_SHOP && n < offer.num.size(); ++n)
                EXPECT_LE(double(offer.numCurrPrice[n]) / offer.num[n], pricePerPiece(*row)) << "purchase " << n + 1;
        }
}

TEST_F(WorthTest, AHigherArenaGradeNeverPaysLess) {
    constexpr int RANK_4_TO_10 = 3;
    for (size_t grade = 1; grade < ArenaReward.size(); ++grade)
        for (const RewardTier& tier : ArenaReward[grade - 1])
            for (const Reward& below : ArenaReward[grade][RANK_4_TO_10].rewards)
                EXPECT_GE(std::ranges::find(tier.rewards, below.kind, &Reward::kind)->count, below.count)
                    << "grade " << grade;
}

TEST_F(WorthTest, EverythingHasASourceAndAUse) {
    std::set<Thing> earned, asked = materials();
    for (const Deal& deal : allDeals()) {
        for (auto& [what, amount] : deal.gives) earned.insert(what);
        for (auto& [what, amount] : deal.takes) asked.insert(what);
    }
    auto give = [&](const std::vector<Reward>& rewards) {
        for (const Reward& reward : rewards)
            if (reward.kind != ITEM) earned.insert(thing(reward));
    };
    for (const std::string& name : rewardTableNames())
        for (const RewardTier& tier : RewardTable(name.c_str())) give(tier.rewards);
    for (int64_t id : Repository.Task.ids()) give(taskRewards(*Repository.Task[id]));
    for (int64_t id : Repository.Achieve.ids()) give(taskRewards(*Repository.Achieve[id]));
    for (int64_t id : Repository.Guidetask.ids()) give(taskRewards(*Repository.Guidetask[id]));
    for (int64_t id : ends(Repository.Drop))
        for (auto& [what, amount] : averageDrop(id)) earned.insert(what);
    for (int64_t id : Repository.Mirror.ids()) earned.insert(thing(Repository.Mirror[id]->GoodsID));

    for (int64_t id : Repository.Mirror.ids()) asked.insert(thing(Repository.Mirror[id]->GoodsID));
    for (int64_t id :
         std::array<int64_t, 5>{MINE_KEY, HUNT_REFRESH_CARD, HUNT_HELP_CARD, BOSS_ENTRY_STONE, UNIVERSAL_MEDAL})
        asked.insert(thing(id));
    for (int stone = EQUIP_STONE_FIRST; stone <= EQUIP_STONE_LAST; ++stone) asked.insert(thing(stone));

    give(leaderRewards(1));
    // Left out are the gift codes that guard bosses drop, which players read and keep, and a row that only holds the
    // medals' picture.
    constexpr int64_t FIRST_CODE = 530101, LAST_CODE = 530120, MEDAL_PICTURE = 540010;
    for (int64_t id : Repository.Goods.ids()) {
        if ((id >= FIRST_CODE && id <= LAST_CODE) || id == MEDAL_PICTURE) continue;
        auto goods = Repository.Goods[id];
        EXPECT_TRUE(earned.contains(thing(id))) << "nothing gives " << goods->Name << " " << id;
        EXPECT_TRUE(asked.contains(thing(id)) || goods->Subclass == GIVES_STAMINA)
            << "no use for " << goods->Name << " " << id;
    }
    for (const RewardKind kind : {MONEY, GOLD, PVP_COIN, UNION_POINT, MARCH_COIN}) {
        EXPECT_TRUE(earned.contains(currency(kind))) << "nothing gives " << wordOf(kind);
        EXPECT_TRUE(asked.contains(currency(kind))) << "there is no use for " << wordOf(kind);
    }
}

// Players need these materials without end, so rewards that are paid only once don't count as a source.
TEST_F(WorthTest, MaterialsHaveRepeatableSources) {
    std::set<Thing> lasting;
    auto give = [&](const Amounts& gives) {
        for (auto& [what, amount] : gives) lasting.insert(what);
    };
    for (const Deal& deal : allDeals()) give(deal.gives);
    std::set<int64_t> once;
    for (int64_t id : Repository.Mission.ids()) once.insert(Repository.Mission[id]->FirstKill);
    for (int64_t id : ends(Repository.Drop))
        if (!once.contains(id)) give(averageDrop(id));
    for (const Thing& material : materials())
        EXPECT_TRUE(lasting.contains(material)) << nameOf(material) << " comes only once";
}

// Each quality of a hero or a piece needs more of these materials than shops have, so they must also drop in fights.
TEST_F(WorthTest, MaterialsOfQualitiesDropInFights) {
    std::set<Thing> dropped;
    for (int64_t id : ends(Repository.Drop))
        for (auto& [what, amount] : averageDrop(id)) dropped.insert(what);
    for (int64_t id : ends(Repository.Upgrade))
        for (int material : Repository.Upgrade[id]->MaterialID)
            EXPECT_TRUE(material == 0 || dropped.contains(thing(material))) << nameOf(thing(material));
}

}  // namespace
