// Tests the hero shop: free recruits, prices and renewals.
#include "heroes/hero_shop.h"
#include "heroes/card_mgr.h"
#include "heroes/free_recruits.h"
#include "net/network_wait.h"
#include "profile/cooldown.h"
#include "shop/renewals.h"
#include "tests/game_test.h"

namespace {

struct HeroShop : GameTest {
    HeroShop() {
        enterGame();
        tap("武将");
        tap("tab3");
        pass(0.3);
    }
    void buyFirst() {
        getBuyCardMenuPoint()->press();
        pass(3);
    }
};

TEST(Renewals, ComeAtFixedHoursOfTheDay) {
    const int64_t noon = 1715745600, hour = 3600;  // noon in UTC+8, and the seconds of an hour
    EXPECT_EQ(nextRenewal(noon - 1, 6 * hour), noon);
    EXPECT_EQ(nextRenewal(noon, 6 * hour), noon + 6 * hour);
    EXPECT_EQ(lastRenewal(noon + 5 * hour, 6 * hour), noon);
}

TEST_F(HeroShop, TheFirstTwoHeroesAreFreeAndJoinTheMarch) {
    const size_t offers = heroesOnSale().size();
    for (int64_t free : {1, 2}) {
        buyFirst();
        EXPECT_EQ(GetAllCardCount(), 1 + free);
    }
    EXPECT_EQ(heroesOnSale().size(), offers - 2);
    EXPECT_EQ(marchingHeroes(), 3);
    getBuyCardMenuPoint()->press();
    pass(0.1);
    EXPECT_TRUE(sees("金币不足"));

    give("mBasicInfo", "Money", 5000);
    buyFirst();
    EXPECT_LT(basic().Money, 5000);
    EXPECT_EQ(GetAllCardCount(), 4);
    EXPECT_EQ(marchingHeroes(), 3) << "the fourth rests";
}

TEST_F(HeroShop, StockChangesAtItsHoursAndForDiamonds) {
    auto renewedAt = [] { return GetCooldownMgr().GetCoolDownInfoByID(COOL_EVENT_SHOP_1)->OccurTime; };
    give("mCooldownMgr", "OccurTime", renewedAt() - 86400, COOL_EVENT_SHOP_1);
    const int64_t before = renewedAt();
    pass(2);
    EXPECT_GT(renewedAt(), before) << "the open shop looks after itself";

    tap("刷新");
    EXPECT_TRUE(sees("钻石不足"));
    give("mBasicInfo", "Gold", 400);
    give("mCooldownMgr", "Flag1", 2, COOL_HEROSHOP_REFRESH);
    pass(1.5);
    tap("刷新");
    pass(0.3);
    EXPECT_TRUE(sees("刷新成功"));
    EXPECT_EQ(basic().Gold, 250) << "the third renewal";
}

TEST_F(HeroShop, ShowsNewStockThatAnotherShopHasFetched) {
    constexpr int64_t LAST_ROW = 108085;
    const std::string name = Repository.Card[Repository.Shop[LAST_ROW]->GoodsID]->Name;
    ASSERT_FALSE(sees(name));
    give("mCooldownMgr", "Flag1", LAST_ROW, COOL_EVENT_SHOP_1 + 1);
    pass(0.1);
    EXPECT_TRUE(sees(name)) << "the button would recruit this hero";
}

TEST_F(HeroShop, ASecondCopyOfAHeroDoesNotJoinTheMarch) {
    const int64_t offered = heroesOnSale().front().dataId;
    give("mCardMgr", "DataID", offered, 1001);
    buyFirst();
    EXPECT_EQ(marchingHeroes(), 1);
    EXPECT_TRUE(sees("上阵后即可强化、升星和进阶")) << "the details are those of the resting hero";
}

TEST_F(HeroShop, AsksOnceBeforeItSellsAHeroWhoseFragmentsAreComplete) {
    constexpr int64_t HUA_TUO = 107001, OTHER = 107002, FRAGMENTS = 510037;
    const auto offer = [this](int64_t row) {
        give("mCooldownMgr", "Flag1", row, COOL_EVENT_SHOP_1 + 1);
        give("mCooldownMgr", "Flag2", 0, COOL_EVENT_SHOP_1 + 1);
    };
    for (int64_t recruit : FREE_RECRUITS) give("mCooldownMgr", "Flag2", 1, recruit);
    give("mBasicInfo", "Gold", 640);
    give("mPackageMgr", "Count", 100, FRAGMENTS);
    offer(HUA_TUO);
    buyFirst();
    offer(OTHER);
    tap("确定");
    EXPECT_EQ(basic().Gold, 640) << "the shop has got new stock since it asked";

    offer(HUA_TUO);
    pass(1.5);
    buyFirst();
    EXPECT_EQ(basic().Gold, 640) << screen();
    tap("确定");
    pass(3);
    EXPECT_EQ(std::tuple(basic().Gold, GetAllCardCount()), std::tuple(320, 2));
    offer(HUA_TUO);
    showHeroTab(HEROES_ON_SALE);
    pass(1.5);
    buyFirst();
    EXPECT_EQ(basic().Gold, 0) << "the player has answered that question before";
}

TEST_F(HeroShop, AFailedRenewalKeepsTheOldOffersAndIsTriedAgain) {
    auto& renewedAt = GetCooldownMgr().getUnit(COOL_EVENT_SHOP_1)->OccurTime;
    tap("上阵(");
    renewedAt -= 86400;  // the client takes the offers for a day old, but the server finds nothing to renew
    openHeroShop();
    EXPECT_TRUE(StopShowCloseTip());
    EXPECT_TRUE(sees("下次刷新"));
    EXPECT_TRUE(getBuyCardMenuPoint());
    auto asks = [&](int frames) {
        int requests = 0;
        for (; frames > 0; --frames) pass(1. / 60), requests += StopShowCloseTip();
        return requests > 0;
    };
    pass(1);
    EXPECT_FALSE(asks(25 * 60));
    EXPECT_TRUE(asks(10 * 60));
}

}  // namespace
