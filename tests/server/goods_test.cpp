// Equipment, goods, chests and shops.
#include "items/equipment/equipment_levels.h"
#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "modes/campaign/map_record.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/vip_tables.h"
#include "quests/guide/guide_steps.h"
#include "server/answers/guide.h"
#include "server/answers/shops.h"
#include "server_test.h"

namespace {
constexpr int64_t SWORD = 10014102, HELMET = 10024102;  // two purple pieces of equipment with two stars
}

TEST_F(ServerTest, PiecesAreWornRefinedAndTakenApart) {
    player->addItem(SWORD, .5), player->addItem(SWORD, 1), player->addItem(HELMET, 0);
    const int64_t first = 100000001, second = first + 1, helmet = first + 2;
    EXPECT_GT(player->items[second].SubClassVal, player->items[first].SubClassVal);
    const int64_t naked = player->armies.read(ArmyType_TopStrength)->fightStrenth;
    EXPECT_EQ(ask(SYS_ITEMGROUP, "equipe", 1001, 2, first), ERROR_KNOWN);
    EXPECT_EQ(extra["error"], "装备与部位不符");
    EXPECT_EQ(ask(SYS_ITEMGROUP, "equipe", 1001, 1, first), 0);
    EXPECT_GT(player->armies.read(ArmyType_TopStrength)->fightStrenth, naked);
    EXPECT_EQ(ask(SYS_ITEMGROUP, "autoEquipe", Value::array({{second, 1, 1}, {first, 2, 1}, {helmet, 1, 2}})), 0);
    EXPECT_EQ(player->itemGroups[1001].ItemID, (std::array<int64_t, 4>{second, helmet}));
    EXPECT_EQ(player->itemGroups[1002].ItemID[0], first);
    EXPECT_EQ(ask(SYS_ITEMGROUP, "equipe", 1003, 1, first), ERROR_KNOWN) << "the third column opens at stage 150";

    EXPECT_EQ(ask(SYS_ITEM, "decompose", Value{first}), ERROR_KNOWN) << "a worn piece can't be taken apart";
    player->addItem(SWORD, 0);
    auto row = Repository.Item[SWORD];
    EXPECT_EQ(ask(SYS_ITEM, "decompose", Value{first + 3}), 0);
    EXPECT_EQ(extra["rewardTab"]["goods"], Value::array({{row->DecomposeGoodsID, row->DecomposeNumber}}));

    auto price = Repository.Refine[row->RefineID];
    player->addGoods(520001, price->Number), basic().Money = price->Consumption;
    EXPECT_EQ(ask(SYS_ITEM, "refine", first, Value{1}), ERROR_KNOWN) << "one attribute must stay unlocked";
    EXPECT_EQ(ask(SYS_ITEM, "refine", first, Value::array()), 0);
    EXPECT_NE(player->items[first].Refine[0], "");
    EXPECT_EQ(basic().Money, 0);
}

// The guide asks for this at stage 90 already, ten stages before the player can put equipment on. The bag may be full
// by then.
TEST_F(ServerTest, AWeaponIsKeptForTheGuideWhileOtherPiecesAreTakenApart) {
    player->addItem(SWORD, 0), player->addItem(HELMET, 0);
    const int64_t sword = 100000001, helmet = sword + 1;
    basic().RookieStep = STEP_EQUIP;
    EXPECT_EQ(ask(SYS_ITEM, "decompose", Value::array({helmet, sword})), ERROR_KNOWN);
    EXPECT_TRUE(player->items.has(helmet) && player->items.has(sword));
    EXPECT_EQ(ask(SYS_ITEM, "decompose", Value::array({helmet})), 0);

    player->items.remove(sword);
    fillBag(HELMET);
    settleStep(*player);
    EXPECT_NE(player->items.all().rbegin()->second.DataID, HELMET) << "a missing weapon also comes into a full bag";
}

TEST_F(ServerTest, SlotsRiseAsFarAsTheBestStageAllows) {
    player->addGoods(520018, 100), player->addGoods(520014, 3);
    EXPECT_EQ(ask(SYS_ITEMGROUP, "lvUp", 1001, 1, Value{{"520014", 3}}), 0);
    EXPECT_EQ(extra, (Value{{"groupIdx", 1001}, {"itemIdx", 1}, {"before", 0}, {"after", 1}}));
    EXPECT_EQ(ask(SYS_ITEMGROUP, "lvUp", 1001, 1, Value{{"520018", 100}}), ERROR_KNOWN);
    EXPECT_EQ(player->goodsCount(520018), 100);
    EXPECT_EQ(ask(SYS_ITEMGROUP, "lvUp", 1001, 1, Value{{"520018", -1}}), ERROR_KNOWN);
    // No stage allows level 201, so a slot at level 200 takes no more stones.
    basic().HistoryMaxMap = STAGE_KEY + LAST_STAGE;
    int64_t& experience = player->itemGroups[1001].Exp[0] = 0;
    for (int level = 1; level <= TOP_SLOT_LEVEL; ++level) experience += EquipExpTab(level);
    EXPECT_EQ(ask(SYS_ITEMGROUP, "lvUp", 1001, 1, Value{{"520018", 1}}), ERROR_KNOWN);
    EXPECT_EQ(player->goodsCount(520018), 100);
    EXPECT_EQ(GetMaxUpLv(0).level, 20);
    EXPECT_EQ(GetMaxUpLv(4999).next, 200);
    EXPECT_EQ(usableColumns(199, 6), 3);
}

TEST_F(ServerTest, EachKindOfGoodsHasItsEffect) {
    const struct {
        int64_t goods, count;
        const char* kind;
        int64_t amount;
    } cases[] = {{500003, 2, "cup", 120},
                 {540006, 1, "stamina", 30},
                 {540001, 3, "money", 3 * Repository.Goods[540001]->SellPrice}};
    for (auto& [goods, count, kind, amount] : cases) {
        EXPECT_NE(ask(SYS_PACKAGE, "use", goods, count, false, 0), 0) << "the player has none";
        player->addGoods(goods, count + 1);
        EXPECT_EQ(ask(SYS_PACKAGE, "use", goods, count, false, 0), 0);
        EXPECT_EQ(extra["rewardTab"][kind], Value::array({{0, amount}})) << goods;
        EXPECT_EQ(player->goodsCount(goods), 1);
    }
    player->addGoods(530101, 1), player->addGoods(510006, 500), player->addGoods(530026, 5);
    EXPECT_EQ(ask(SYS_PACKAGE, "use", 530101, 1, false, 0), 0);
    EXPECT_EQ(extra["code"], true);
    EXPECT_EQ(player->goodsCount(530101), 1) << "a gift code isn't used up";
    EXPECT_EQ(ask(SYS_PACKAGE, "use", 510006, 500, false, 0), 0);
    EXPECT_EQ(extra["rewardTab"]["card"][0][0], 50100011);
    EXPECT_EQ(player->goodsCount(510006), 500 - Repository.Star[50100011]->Number[0]);
    player->addGoods(530002, 2);
    EXPECT_EQ(ask(SYS_PACKAGE, "use", 530002, 2, false, 0), 0);
    EXPECT_EQ(extra["rewardTab"]["goods"].size(), 4) << "each kind is listed once";
    EXPECT_EQ(ask(SYS_PACKAGE, "synthesize", 530026), 0);
    EXPECT_EQ(player->goodsCount(530023), 1);
}

TEST_F(ServerTest, ChestsTakeAKeyBeforeDiamonds) {
    basic().Gold = 280;
    player->addGoods(520019, 1);
    EXPECT_EQ(ask(SYS_PACKAGE, "lucky", 1, 1), 0);
    EXPECT_EQ(basic().Gold, 280);
    EXPECT_EQ(ask(SYS_PACKAGE, "lucky", 1, 1), 0);
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_EQ(ask(SYS_PACKAGE, "lucky", 2, 10), ERROR_NOTENOUGH_GOLD);
    EXPECT_FALSE(extra.contains("rewardTab"));
    basic().Gold = 5000, basic().ItemPackageNum = 9;
    EXPECT_EQ(ask(SYS_PACKAGE, "lucky", 2, 10), ERROR_KNOWN) << "equipment would be lost";
    EXPECT_EQ(basic().Gold, 5000);
}

TEST_F(ServerTest, OneHeroInThreeFromTheChestIsGifted) {
    // Base of the ids of heroes with two stars; a gifted hero has three or more.
    constexpr int64_t AT_TWO_STARS = 50200000;
    std::vector<bool> gifted;
    std::set<size_t> places;  // at which of three draws the gifted hero came
    while (gifted.size() < 60) {
        const int draws = gifted.size() % 20 < 10 ? 10 : 1;
        player->addGoods(draws == 10 ? 520021 : 520019, 1);
        ASSERT_EQ(ask(SYS_PACKAGE, "lucky", 1, draws), 0);
        for (const Value& hero : extra["rewardTab"]["card"])
            gifted.push_back(!Repository.Card[AT_TWO_STARS + integer(hero[0]) % 1000]);
    }
    for (size_t round = 0; round < gifted.size() / 3; ++round) {
        const auto first = gifted.begin() + long(round) * 3;
        ASSERT_EQ(std::count(first, first + 3, true), 1) << "round " << round;
        places.insert(size_t(std::find(first, first + 3, true) - first));
    }
    EXPECT_EQ(places.size(), 3u) << "nobody can tell which draw it will be";
}

TEST_F(ServerTest, ShopsSellOnceAndRenew) {
    const int64_t places = shopEvent(1);
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", places + 1), 0) << "the free recruit";
    EXPECT_EQ(extra["DataID"], 50200020);
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", places + 1), 1) << "sold out";
    player->events[places + 2].Flag = {101001};
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", places + 2), 0) << "the second recruit is free, too";
    player->events[places + 2].Flag = {101001};
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", places + 2), ERROR_NOTENOUGH_MONEY);

    EXPECT_EQ(ask(SYS_PACKAGE, "autoRefreshShop"), 0);
    EXPECT_EQ(player->events[places + 1].Flag[OFFER_SOLD], 1) << "no renewal is due";
    hostClock.advance(6 * 3600 + 1);
    EXPECT_EQ(ask(SYS_PACKAGE, "autoRefreshShop"), 0);
    EXPECT_EQ(extra, Value::array());
    EXPECT_EQ(player->events[places + 1].Flag[OFFER_SOLD], 0);

    basic().Gold = 250;
    for (int64_t left : {150, 50}) {
        EXPECT_EQ(ask(SYS_PACKAGE, "refreshShopByShopType", 1), 0);
        EXPECT_EQ(basic().Gold, left);
    }
    EXPECT_EQ(ask(SYS_PACKAGE, "refreshShopByShopType", 1), ERROR_NOTENOUGH_GOLD);
    EXPECT_EQ(player->events[COOL_HEROSHOP_REFRESH].value(), 2);
    hostClock.advance(6 * 3600);
    EXPECT_EQ(ask(SYS_PACKAGE, "refreshShopByShopType", 1), 0) << "new stock is due, so it is free";
    EXPECT_EQ(basic().Gold, 50);
}

TEST_F(ServerTest, EachShopSellsOnlyForItsOwnCurrency) {
    for (auto [shop, currency] : {std::pair(5, 2), {6, 4}, {7, 5}, {8, 3}})
        for (int renewal = 0; renewal < 20; ++renewal) {
            renewShop(*server, *player, shop);
            for (int place = 1; place <= 12; ++place) {
                const int64_t offer = player->events[shopEvent(shop) + place].Flag[OFFER_ROW];
                ASSERT_EQ(Repository.Shop[offer]->CurrencyTybe, currency) << offer;
            }
        }
    basic().MarchCoin = 3000;
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", shopEvent(8) + 1), 0);
    EXPECT_LT(basic().MarchCoin, 3000);
}

TEST_F(ServerTest, TheSeniorBlackShopSellsOnlyFromItsVipLevelOn) {
    basic().Gold = 1000;
    for (int level : {6, 7}) {
        basic().Recharge = VipLevelCostData[level];
        EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", shopEvent(2) + 1) == 0, level == 7);
    }
}

TEST_F(ServerTest, TheUnionShopOffersTownGoodsOnlyToPlayersOfTheTown) {
    auto everOffered = [&] {
        std::set<int> goods;
        for (int renewal = 0; renewal < 50; ++renewal) {
            renewShop(*server, *player, 6);
            for (int place = 1; place <= 12; ++place)
                goods.insert(Repository.Shop[player->events[shopEvent(6) + place].Flag[OFFER_ROW]]->GoodsID);
        }
        return goods;
    };
    const std::vector<int> forTheTownAlone{500074, 520004, 520010, 520011, 520012, 540005};
    const std::set<int> before = everOffered();
    for (int goods : forTheTownAlone) EXPECT_FALSE(before.contains(goods)) << goods;
    player->maps[1001].honorPve = 1;
    const std::set<int> after = everOffered();
    for (int goods : forTheTownAlone) EXPECT_TRUE(after.contains(goods)) << goods;
}

TEST_F(ServerTest, TheTownsBagSellsAndExchangesGoods) {
    player->addGoods(520003, 1), player->addGoods(540001, 5);
    basic().LuckyScore = 5;
    EXPECT_NE(ask(SYS_PACKAGE, "change", 510002, 1), 0) << "no hero needs it";
    player->addCard(50300001), player->addCard(50300004);
    EXPECT_NE(ask(SYS_PACKAGE, "change", 510001, 1), 0) << "it costs three points";
    EXPECT_EQ(ask(SYS_PACKAGE, "change", 510002, 1), 0);
    EXPECT_EQ(player->goodsCount(520003), 0);
    EXPECT_EQ(ask(SYS_PACKAGE, "saleItem", Value::array({540001})), 0);
    EXPECT_NE(ask(SYS_PACKAGE, "saleItem", Value::array({540001})), 0);
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInSpecialShop", 1001, 1, 6), 0);
    EXPECT_EQ(player->goodsCount(500002), 10);
    EXPECT_NE(ask(SYS_PACKAGE, "buyItemInSpecialShop", 1001, 1, 6), 0);
}

TEST_F(ServerTest, OnlyHeroesAreRecruitedFromFragments) {
    player->addGoods(510005, 100), player->addGoods(520011, 10);
    EXPECT_EQ(ask(SYS_CARD, "recruit", 50100010), 0);
    EXPECT_NE(ask(SYS_CARD, "recruit", 51500001), 0) << "this id belongs to a piece of equipment";
    EXPECT_NE(ask(SYS_CARD, "recruit", 50200010), 0) << "a new hero begins with the lowest star";
}

TEST_F(ServerTest, ASlotAtItsLimitStillGainsExperience) {
    // The experience of an equipment slot; level 20 begins at about 1612, the next at 1720.
    player->itemGroups[1001].Exp[0] = 1620;
    player->addGoods(520015, 2);
    basic().HistoryMaxMap = 100299;
    EXPECT_NE(ask(SYS_ITEMGROUP, "lvUp", 1001, 1, Value{{"520015", 2}}), 0);
    player->addGoods(520014, 1);
    EXPECT_EQ(ask(SYS_ITEMGROUP, "lvUp", 1001, 1, Value{{"520014", 1}}), 0);
    EXPECT_EQ(extra["after"], 20);
}

TEST_F(ServerTest, SweptGuardBossesGiveTheirGiftCodesOnce) {
    basic().MaxMarch = 1002;  // the player has beaten the first guard boss before
    basic().MaxMap = 101000, basic().Money = 1000, basic().Gold = 1000;
    ASSERT_EQ(ask(SYS_CITYMAP, "clean", 1, 2), 0);
    ASSERT_EQ(ask(SYS_CITYMAP, "clean", 3), 0);
    EXPECT_EQ(player->goodsCount(530101), 0);
    EXPECT_EQ(player->goodsCount(530102), 1);
}
