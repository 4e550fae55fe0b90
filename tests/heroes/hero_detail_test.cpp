// Tests the window with a hero's details: what raises the hero, and what that costs.
#include "heroes/hero_detail.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/rest_rules.h"
#include "home/town/town.h"
#include "items/package_mgr.h"
#include "profile/army_mgr.h"
#include "quests/guide/guide_state.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {

struct HeroDetails : GameTest {
    HeroDetails() { enterGame(); }
    const CardRecord& hero(int64_t uuid = 1001) { return *GetCardMgr().getUnit(uuid); }
    void show(int64_t uuid, const std::string& tab) {
        open("CardInfomationLayer_init", uuid, 1, 0);
        tap(tab);
        pass(0.3);
    }
};

TEST_F(HeroDetails, MedalsStrengthenAfterTheFirstReturn) {
    give("mBasicInfo", "Cup", 5000);
    show(1001, "天赋");
    tap("strengthen");
    EXPECT_TRUE(sees("需首次回城后方可进入，主公加油！"));
    give("mBasicInfo", "ReviveCount", 1);
    pass(1.5);
    for (int taps = 0; taps < 2; ++taps) tap("strengthen"), pass(0.5);
    EXPECT_FALSE(sees("强化+10"));
    tap("strengthen");
    pass(0.5);
    EXPECT_EQ(hero().Level, 4);
    tap("强化+10");
    pass(0.5);
    EXPECT_EQ(hero().Level, 14);
    EXPECT_TRUE(sees("+14"));
    pass(6);
    EXPECT_FALSE(sees("强化+10"));
}

TEST_F(HeroDetails, LargerStepsHaveTheSameConditionsAndShowTheirGain) {
    give("mBasicInfo", "Cup", 5000);
    show(1001, "天赋");
    EXPECT_TRUE(driver.hold("strengthen", 2.2));
    tap("强化+10");
    EXPECT_TRUE(sees("需首次回城后方可进入，主公加油！"));
    give("mBasicInfo", "ReviveCount", 1);
    give("mBasicInfo", "RookieStep", 1022);
    pass(1.5);
    tap("强化+10");
    EXPECT_TRUE(sees("需接取武将勋章强化任务后方可进入，主公加油！"));
    EXPECT_EQ(hero().Level, 1);

    give("mBasicInfo", "RookieStep", 1047);
    const int64_t before = GetCardMgr().GetCardFightStrenth(1001);
    tap("强化+10");
    pass(1);
    const int64_t after = GetCardMgr().GetCardFightStrenth(1001);
    EXPECT_GT(after, before);
    EXPECT_EQ(findView<HeroDetailView>()->child<Label>("strength")->words(), "战力 " + std::to_string(after));
    EXPECT_TRUE(sees("+" + std::to_string(after - before)));

    EXPECT_TRUE(driver.hold("strengthen", 2.2));
    pass(.5);
    EXPECT_EQ(hero().Level, 11) << "the end of a long press buys nothing";
    director().touchBegan(0, findView<HeroDetailView>()->middleOf("strengthen"));
    pass(2.2);
    director().touchMoved(0, {160, 470});
    director().touchEnded(0, {160, 470});
    pass(.5);
    tap("strengthen");
    pass(.5);
    EXPECT_EQ(hero().Level, 12) << "a long press that ended elsewhere doesn't swallow the next tap";
}

TEST_F(HeroDetails, TheGuideMayCloseTheStarsPopupBeforeItsEnd) {
    give("mBasicInfo", "RookieStep", 1015);
    give("mCardMgr", "DataID", 50100011, 1001);
    GuideTipTable->hasReceived = true;
    show(1001, "天赋");
    auto tab = findView<HeroDetailView>()->child("tab3");
    EXPECT_FALSE(tab->visible);
    SMGui0303_11();
    pass(0.5);
    EXPECT_TRUE(sees("免费"));
    SMGui0313_03();
    pass(0.5);
    SMGui0313_01();
    EXPECT_TRUE(tab->visible) << "advancement begins with the second star";
}

// After a star, the same button sells the next one for twice as many diamonds.
TEST_F(HeroDetails, TheNextStarIsOnlyBoughtAfterAQuestion) {
    constexpr int64_t FOUR_STARS = 50400005, STAR = 100000;
    give("mBasicInfo", "Gold", 5000);
    give("mCardMgr", "DataID", FOUR_STARS, 1001);
    show(1001, "天赋");
    SMGui0303_11();
    pass(1);
    const Vec2 rise = director().scene()->child("rise")->boundsInScene().centre();
    for (int taps = 0; taps < 2; ++taps) driver.touch(rise), pass(2.1);
    EXPECT_EQ(hero().DataID, FOUR_STARS + STAR);
    EXPECT_EQ(basic().Gold, 4200);
    tap("确定");
    pass(1);
    EXPECT_EQ(hero().DataID, FOUR_STARS + 2 * STAR);
    EXPECT_EQ(basic().Gold, 2600);
}

TEST_F(HeroDetails, AStarForDiamondsAsksFirstIfTheTownGivesItForFragments) {
    constexpr int64_t HUA_TUO = 50400008, FRAGMENTS = 510037, STAR = 100000;
    give("mBasicInfo", "Gold", 1600);
    give("mMapMgr", "honorPve", 3, 1010);
    give("mPackageMgr", "Count", 140, FRAGMENTS);
    give("mCardMgr", "DataID", HUA_TUO, 1001);
    gui01_Table->wasVisited = true;
    const auto buyStar = [this] {
        show(1001, "天赋");
        SMGui0303_11();
        pass(1);
        SMGui0313_03();
        pass(1);
    };
    give("mBasicInfo", "Money", 800);
    buyStar();
    EXPECT_EQ(hero().DataID, HUA_TUO);
    tap("取消");
    SMGui0313_01();

    give("mBasicInfo", "Money", 799);
    buyStar();
    EXPECT_EQ(std::tuple(hero().DataID, basic().Gold), std::tuple(HUA_TUO + STAR, 800)) << "the town costs 800 coins";
}

TEST_F(HeroDetails, OnlyStonesLightTheRedPointOfAdvancement) {
    give("mBasicInfo", "Cup", 5000);
    show(1001, "进阶");
    auto point = findView<HeroDetailView>()->child("advancePoint");
    EXPECT_FALSE(point->visible);
    EXPECT_TRUE(sees("0/1")) << "a hero doesn't count as their own copy";
    give("mPackageMgr", "Count", 10, 520013);
    pass(.1);
    EXPECT_TRUE(point->visible);
    EXPECT_TRUE(sees("10/10"));
}

TEST_F(HeroDetails, AHeroWithFourStarsAdvancesIfTheTownHasRaisedThemFromThree) {
    give("mPackageMgr", "Count", 500, 520013);
    constexpr int BEGINS_WITH_FOUR = 50400025, BEGINS_WITH_THREE = 50400001;
    for (int id : {BEGINS_WITH_FOUR, BEGINS_WITH_THREE}) {
        give("mCardMgr", "DataID", id, 1001);
        open("CardInfomationLayer_init", 1001, 1, 0);
        EXPECT_EQ(sees("进阶"), id == BEGINS_WITH_THREE);
    }
    tap("进阶");
    for (int step : {1, 2}) {
        tap("武魂石进阶");
        pass(.5);
        EXPECT_EQ(hero().Advanced, step);
        give("mCardMgr", "DataID", BEGINS_WITH_THREE + 100000, 1001);  // the fifth star
    }
}

TEST_F(HeroDetails, BooksRaiseTheSkillUntilTheyRunOut) {
    show(1001, "技能");
    give("mPackageMgr", "Count", 2, 520002);
    EXPECT_TRUE(sees("技能书 2")) << "the march has brought them";
    tap("升级");
    pass(0.5);
    EXPECT_EQ(hero().SkillLv[0], 2);
    EXPECT_TRUE(sees("造成253%攻击")) << "250% at level 1";
    EXPECT_EQ(heldGoods(520002), 0);
    pass(1);
    tap("升级");
    pass(0.2);
    EXPECT_TRUE(sees("技能书不足"));
}

TEST_F(HeroDetails, RestRefundsWhatTheQuestionPromises) {
    give("mCardMgr", "DataID", 50200020, 1003);  // a second hero, because the line-up can't be empty
    give("mCardMgr", "Level", 30, 1001);
    give("mCardMgr", "Skill1Lv", 5, 1001);
    // The hero has got some levels and skill levels for free, which aren't refunded.
    give("mSpecialDataMgr", "Data1", 20, unpaidRecord(1001));
    give("mSpecialDataMgr", "Data2", 3, unpaidRecord(1001));
    const int64_t medals = basic().Cup, books = heldGoods(SKILL_BOOK);
    show(1001, "天赋");
    tap("rest");
    auto promised = [](const char* what) {
        return std::atoll(mGuiMgr.windows.back().node->child<Label>(what)->text.c_str());
    };
    const int64_t medalsBack = promised("medals"), booksBack = promised("books");
    EXPECT_GT(std::min(medalsBack, booksBack), 0);
    tap("确定");
    pass(.5);
    EXPECT_EQ(basic().Cup, medals + medalsBack);
    EXPECT_EQ(heldGoods(SKILL_BOOK), books + booksBack);
}

TEST_F(HeroDetails, StarsCostDiamondsUpToTheHerosHighestStar) {
    give("mBasicInfo", "Gold", 250);
    show(1001, "天赋");
    tap("starUp");
    pass(0.5);
    tap("rise");
    pass(3);
    EXPECT_EQ(hero().DataID, 50300024);
    EXPECT_EQ(basic().Gold, 50);
    EXPECT_FALSE(sees("武将升星")) << "star 3 is the last of its family";
    EXPECT_FALSE(sees("升星"));
}

TEST_F(HeroDetails, AdvancementTakesStonesOrRestingCopies) {
    constexpr int64_t STONE = 520013;
    give("mPackageMgr", "Count", 30, STONE);
    give("mBasicInfo", "Gold", 1000);
    show(1001, "进阶");
    tap("武魂石进阶");
    pass(0.5);
    EXPECT_EQ(hero().Advanced, 1);
    EXPECT_EQ(heldGoods(STONE), 20);
    tap("武魂石进阶");
    EXPECT_TRUE(sees("请先升级武将星级"));

    give("mCardMgr", "DataID", 50300024, 1001);
    pass(1.5);
    tap("钻石进阶");
    EXPECT_TRUE(sees("进阶材料不足"));
    tap("copy1");
    pass(0.5);
    EXPECT_TRUE(sees("获取途径") && !sees("1/1")) << "the hero himself is no copy: " << screen();
    ClickReturnBtn();
    pass(0.5);
    game.server->player(game.server->lastPlayer())->addCard(50200024);  // gets the id 1003
    game.server->keep();
    pass(1.5);
    tap("钻石进阶");
    EXPECT_TRUE(sees("你确定要消耗200钻石和1张") && !sees("其中有")) << screen();
    tap("取消");
    give("mCardMgr", "DataID", 50300024, 1003);
    give("mCardMgr", "Level", 12, 1003);
    tap("钻石进阶");
    EXPECT_TRUE(sees("其中有3星、12级的")) << screen();
    tap("取消");
    give("mCardMgr", "ChartValue1", 99, 1003);
    GetArmyMgr().setArmyData(ArmyType_Tower, {1003});
    give("mDungeonMgr", "Card1ID", 1003, 1001);
    pass(0.5);
    tap("钻石进阶");
    EXPECT_TRUE(sees("其中有3星、12级、在城镇中培养过、在别处效力的")) << screen();
    tap("确定");
    pass(2);
    EXPECT_EQ(hero().Advanced, 2);
    EXPECT_EQ(GetAllCardCount(), 1) << "the copy is used up";
    EXPECT_EQ(heldGoods(STONE), 20) << "diamonds spare the stones";
}

TEST_F(HeroDetails, TheLastHeroCannotLeaveTheMarch) {
    show(1001, "天赋");
    tap("下阵");
    EXPECT_TRUE(sees("无法下阵,行军中至少要有一名武将上阵"));
    tap("确定");
    give("mCardMgr", "DataID", 50300005, 1003);
    give("mCardMgr", "Level", 3, 1001);
    const int64_t medals = basic().Cup;
    tap("下阵");
    EXPECT_FALSE(sees("在城镇中"));
    tap("取消");
    give("mBasicInfo", "RookieStepNew", 1);  // the player has begun in the town
    tap("下阵");
    EXPECT_TRUE(sees("在城镇中，等级和首个技能也会回到1级")) << screen();
    tap("确定");
    pass(0.5);
    EXPECT_EQ(hero().isWork, 1);
    EXPECT_GT(basic().Cup, medals);
    EXPECT_FALSE(sees("养成")) << "the details have closed";
}

}  // namespace
