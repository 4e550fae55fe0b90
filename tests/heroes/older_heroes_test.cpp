// Tests the town's hero screens: what they take and give.
#include "battle/rules/world.h"
#include "engine/director.h"
#include "engine/figure.h"
#include "heroes/card_mgr.h"
#include "heroes/older/development.h"
#include "heroes/older/formation_screen.h"
#include "heroes/older/older_rules.h"
#include "items/older/older_pieces.h"
#include "items/package_mgr.h"
#include "login/server_values.h"
#include "modes/campaign/campaign_rules.h"
#include "profile/army_mgr.h"
#include "profile/feature_gates.h"
#include "profile/special_data.h"
#include "runtime/game_clock.h"
#include "tests/game_test.h"

namespace {

struct OlderHeroes : GameTest {
    OlderHeroes() {
        enterGame();
        give("mBasicInfo", "Money", 900000);
        give("mBasicInfo", "RoleLV", 50);
        give("mCardMgr", "Level", 46, 1001);
        give("mMapMgr", "honorPve", 3, 1030);  // winning this stage of the campaign opens the tabs of the hero screens
    }
    const CardRecord& hero() { return *GetCardMgr().getUnit(1001); }
};

TEST_F(GameTest, ExperienceStopsAtThePlayersLevel) {
    int64_t level = 1, experience = 0;
    gainExperience(level, experience, experienceFor(1) + 5, 10);
    EXPECT_EQ(level, 2);
    EXPECT_EQ(experience, 5);
    gainExperience(level, experience, 1000000000, 10);
    EXPECT_EQ(level, 10);
    EXPECT_EQ(experience, experienceFor(10)) << "the bar stays full";
    EXPECT_EQ(refinePrice(50300024, 20), 24000) << "this hero exists from star 2 on";
}

TEST_F(GameTest, StarUpWaitsForItsCampaignStage) {
    enterGame();
    give("mMapMgr", "honorPve", 3, 1009);
    open("gui32Init", 1001);
    EXPECT_TRUE(sees("通关征战2-4开启武将升星"));
    EXPECT_FALSE(sees("万能勋章"));
    give("mMapMgr", "honorPve", 3, 1010);
    open("gui32Init", 1001);
    EXPECT_TRUE(sees("万能勋章"));
}

TEST_F(OlderHeroes, TheDetailLeadsToTheForgeOnlyOnceItIsOpen) {
    open("win06_init", 2, 1001);
    tap("slot3");
    EXPECT_TRUE(sees("通关征战精英关1-1开启"));
    EXPECT_TRUE(sees("详细属性"));
    give("mMapMgr", "honorPve", 3, 2001);
    tap("slot3");
    pass(0.5);
    EXPECT_TRUE(sees("旧军甲") && sees("一键升级")) << screen();
}

TEST_F(OlderHeroes, AScreenRaisesTheHeroWhomItShowsAlsoAfterALookAtAnother) {
    for (int64_t goods : {500071, 500072, 500073, 500074}) give("mPackageMgr", "Count", 50, goods);
    give("mMapMgr", "honorPve", 3, 2001);
    give("mCardMgr", "DataID", 50300005, 1003);
    give("mCardMgr", "Quality", 1, 1003);
    give("mCardMgr", "Level", 40, 1003);
    auto raised = [](int64_t hero) {
        const CardRecord& record = *GetCardMgr().getUnit(hero);
        return std::pair(record.Quality, olderPiece(record.ItemID[0]).Level);
    };
    const auto before = raised(1001), others = raised(1003);
    for (auto [page, button] : {std::pair("gui30Init", "raise"), {"gui09Init", "levelUp"}}) {
        page == std::string("gui09Init") ? open(page, 1, 1001) : open(page, 1001);
        open("gui0603Init", 1003);
        driver.back();
        pass(.5);
        tap(button);
        pass(5);
    }
    EXPECT_EQ(raised(1001), std::pair(before.first + 1, before.second + 1));
    EXPECT_EQ(raised(1003), others);
}

TEST_F(OlderHeroes, AHerosPageFollowsOnlyTheScreenThatWasOpenedFromIt) {
    give("mCardMgr", "DataID", 50300005, 1003);
    give("mCardMgr", "DataID", 50300061, 1004);
    auto shownAfter = [this](int64_t opened, const char* chosen) {
        open("win06_init", 2, 1001);
        open("gui0603Init", opened);
        tap(chosen);
        driver.back();
        pass(.5);
        return findView<HeroPage>()->hero().UUID;
    };
    EXPECT_EQ(shownAfter(1001, "黄忠"), 1003);
    EXPECT_EQ(shownAfter(1003, "韩信"), 1001);
}

TEST_F(OlderHeroes, ScreensAboutAHeroWhoIsUsedUpCloseAndOthersNoLongerOfferTheHero) {
    constexpr int64_t OTHER = 1001, RISING = 1003, SPARE = 1004, WITH_DIAMONDS = 2;
    give("mBasicInfo", "Gold", 10000);
    give("mPackageMgr", "Count", 500, 520013);
    give("mCardMgr", "DataID", 50300005, RISING);
    give("mMapMgr", "honorPve", 3, 2001);
    for (int64_t shown : {SPARE, OTHER})
        for (std::string page : {"gui30Init", "gui31Init", "gui0603Init", "openHeroSoul", "win06_init", "gui09Init"}) {
            give("mCardMgr", "Advanced", 0, RISING);
            give("mCardMgr", "DataID", 50300005, SPARE);
            give("mCardMgr", "Quality", 3, SPARE);
            give("mCardMgr", "Level", OpenLv_Soul, SPARE);
            give("mCardMgr", "isWork", 1, SPARE);
            page == "win06_init" || page == "gui09Init" ? open(page, 2, shown) : open(page, shown);
            const NodePtr opened = mGuiMgr.windows.back().node.lock();
            EXPECT_EQ(sees("黄忠+1"), shown == SPARE || page != "win06_init") << page;
            GetCardMgr().HandleAdvance(RISING, WITH_DIAMONDS);
            pass(1);
            EXPECT_FALSE(GetCardMgr().getUnit(SPARE) || sees("黄忠+1")) << page << screen();
            EXPECT_EQ(opened->onScreen(), shown == OTHER) << page;
            opened->remove();
        }
}

TEST_F(OlderHeroes, AHerosPageStillLeafsAfterALookAtTheBagAndTheMenuLeadsBackToTheList) {
    give("mCardMgr", "DataID", 50300005, 1003);
    auto look = [this](const char* screen) {
        open("gui0603Init", 1001);
        tap("toggle");
        tap(screen);
        pass(.5);
    };
    open("gui07Init");
    open("win06_init", 2, 1001);
    look("武将");
    EXPECT_TRUE(sees("尚未拥有") && !sees("详细属性")) << screen();
    open("win06_init", 2, 1001);
    look("背包");
    for (int screens = 2; screens > 0; --screens) driver.back();
    pass(1);
    EXPECT_FALSE(sees("黄忠")) << screen();
    tap("following");
    EXPECT_TRUE(sees("黄忠")) << screen();
}

TEST_F(OlderHeroes, ATappedHeroPlaysAnAnimation) {
    for (const char* page : {"win06_init", "CardInfomationLayer_init"}) {
        page == std::string("win06_init") ? open(page, 2, 1001) : open(page, 1001);
        auto figure = std::dynamic_pointer_cast<Figure>(director().scene()->child("figure")->children().front());
        ASSERT_TRUE(figure);
        EXPECT_EQ(figure->playing(), "Standby");
        tap("showOff");
        EXPECT_EQ(figure->playing(), "Celebrate");
        tap("showOff");
        EXPECT_TRUE(figure->playing().starts_with("Skill")) << figure->playing();
        tap("close");
        pass(0.5);
    }
}

TEST_F(OlderHeroes, AButtonLeadsPlayersWithFewHeroesToNewOnes) {
    gui23Init({.army = ArmyType_PVP});
    tap("中排");
    EXPECT_FALSE(sees("招募更多")) << "a second tap there would buy a draw on the next screen";
    tap("全部");
    tap("招募更多");
    EXPECT_TRUE(sees("前往充值")) << screen();
}

TEST_F(OlderHeroes, EnoughFragmentsShowThatAStarIsPossible) {
    open("showCardChipsTip", hero().DataID, 1);
    EXPECT_FALSE(sees("可以升星"));
    give("mPackageMgr", "Count", 999, Repository.Star[hero().DataID + 100000]->MaterialID[0]);
    pass(.1);
    EXPECT_TRUE(sees("可以升星")) << screen();
}

TEST_F(OlderHeroes, TheMonthsHeroAsksForTheFragmentsOfHisNextStar) {
    give("mCardMgr", "DataID", 50300005, 1001);
    serverValues.G_SignIndex = 0;
    open("gui36Init");
    EXPECT_TRUE(sees("碎片 0/90")) << screen();
    tap("lookAtHero");
    tap("获取途径");
    EXPECT_TRUE(sees("再获得90个黄忠碎片,即可为他升星")) << screen();
    give("mCardMgr", "DataID", 50600005, 1001);
    open("gui36Init");
    EXPECT_TRUE(sees("已满星")) << screen();
}

TEST_F(OlderHeroes, ListsMarkTheHeroesOfTheTownsCampaignAlsoAfterAChange) {
    for (const char* list : {"gui07Init", "gui32Init"}) {
        GetArmyMgr().sendSetArmyRequest("delete", ArmyType_Campaign, 1001);
        pass(.5);
        open(list);
        EXPECT_FALSE(sees("出征")) << "he marches only on the main screen";
        GetArmyMgr().sendSetArmyRequest("add", ArmyType_Campaign, 1001);
        pass(.5);
        EXPECT_TRUE(sees("出征")) << list;
    }
}

TEST_F(OlderHeroes, TheTownRaisesADragonSoulToThePlayersLevelAndOneThatIsAlreadyAboveIt) {
    give("mPackageMgr", "Count", 999, 520005);
    for (auto [level, raised] : {std::pair(49, 50), {50, 50}, {60, 61}}) {  // the main screen can raise it to 60
        give("mCardMgr", "Level", level, GetEnsignFriendUUID());
        open("gui50Init");
        tap("levelUp");
        EXPECT_EQ(sees("龙魂技等级不能超过主公等级"), raised == level) << level << screen();
        pass(3);
        EXPECT_EQ(GetEnsignLevel(), raised);
    }
}

TEST_F(OlderHeroes, QualityTakesFourMaterials) {
    open("gui30Init", 1001);
    tap("raise");
    EXPECT_TRUE(sees("材料不够"));
    for (int64_t goods : {500071, 500072, 500073, 500074}) give("mPackageMgr", "Count", 50, goods);
    pass(1.5);
    tap("raise");
    pass(3);
    EXPECT_EQ(hero().Quality, 2);
    EXPECT_TRUE(sees("提升成功"));
    EXPECT_TRUE(sees("再升品3次，晋为蓝色武将"));
    EXPECT_FALSE(sees("+0"));
    give("mCardMgr", "Quality", TOP_QUALITY - 2, 1001);
    open("gui30Init", 1001);
    EXPECT_TRUE(sees("再升品2次，达到最高品阶")) << screen();
}

TEST_F(OlderHeroes, NoSkillPointsAreSoldForASkillThatCannotRise) {
    give("mBasicInfo", "SkillPoint", 0);
    give("mBasicInfo", "SkillLastTime", gameTime());
    give("mCardMgr", "Skill1Lv", hero().Level, 1001);
    open("gui33Init", 1001);
    tap("raise");
    EXPECT_TRUE(sees("技能等级不能超过武将等级哦") && !sees("需要花费")) << screen();
    give("mCardMgr", "Skill1Lv", hero().Level - 1, 1001);
    pass(1.5);
    tap("raise");
    EXPECT_TRUE(sees("需要花费")) << screen();
}

TEST_F(OlderHeroes, NoExperienceIsSoldForAHeroWhoCannotRise) {
    give("mCardMgr", "Level", basic().RoleLV, 1001);
    give("mCardMgr", "Exp", 1000000, 1001);
    open("gui31Init", 1001);
    tap("feed1");
    EXPECT_TRUE(sees("武将等级不能高于主公等级！") && !sees("总价")) << screen();
}

TEST_F(OlderHeroes, FedExperienceIsSentWhenTheTabIsLeft) {
    give("mPackageMgr", "Count", 60, 500001);
    open("gui31Init", 1001);
    tap("feed1");
    EXPECT_EQ(heldGoods(500001), 60) << "shown at once, told later";
    EXPECT_TRUE(sees("30"));
    tap("升星");
    pass(0.5);
    EXPECT_EQ(heldGoods(500001), 30);
    EXPECT_GT(hero().Exp + hero().Level, 46);
}

TEST_F(OlderHeroes, TheHeroStripKeepsItsOrderAndShowsFedLevelsAtOnce) {
    for (int64_t other : {1003, 1004}) {
        give("mCardMgr", "DataID", 50300005, other);
        give("mCardMgr", "Quality", 1, other);
    }
    give("mCardMgr", "Level", 20, 1003);
    give("mCardMgr", "Level", 1, 1004);
    give("mPackageMgr", "Count", 1, 500006);
    open("gui31Init", 1004);
    auto third = [] { return findView<CardTableView>()->child<TableView>("strip")->shown(3); };
    tap("feed6");
    const std::string ahead = findView<DevelopmentView>()->child("panel")->child<Label>("level")->words();
    EXPECT_EQ(third()->child<Label>("level")->words(), ahead);
    tap("升品");
    pass(0.5);
    ASSERT_GT(GetCardMgr().getUnit(1004)->Level, 20);
    EXPECT_TRUE(third()->child<Button>("choose")->selected)
        << "the third hero has a higher level now, but stays in third place";
    EXPECT_FALSE(sees("需要等级")) << "the next tab hears of the levels too";
}

TEST_F(OlderHeroes, TheLineUpShowsItsStrengthAfterALookAtTheForge) {
    give("mMapMgr", "honorPve", 3, 2001);
    give("mPackageMgr", "Count", 50, 520012);
    open("gui23Init");
    const int64_t before = GetCardMgr().GetCardFightStrenth(1001);
    open("gui14Init", 1, 1001);
    tap("giveName");
    pass(1);
    EXPECT_GT(GetCardMgr().GetCardFightStrenth(1001), before);
    ClickReturnBtn();
    pass(2);  // a line-up that is out of date raises an error
}

TEST_F(OlderHeroes, AMaterialLeadsToWhereItComesFrom) {
    open("gui32Init", 1001);
    tap("QVMenu32_11");
    pass(0.5);
    EXPECT_TRUE(sees(Repository.Goods[Repository.Star[hero().DataID + 100000]->MaterialID[0]]->Name)) << screen();
}

TEST_F(OlderHeroes, TheReturnKeyClosesTheComparisonOnlyAfterAWhile) {
    for (int64_t goods : {500071, 500072, 500073, 500074}) give("mPackageMgr", "Count", 50, goods);
    open("gui30Init", 1001);
    tap("raise");
    pass(2.5);
    ClickReturnBtn();
    EXPECT_TRUE(sees("提升成功"));
    pass(2);
    ClickReturnBtn();
    EXPECT_FALSE(sees("提升成功"));
}

TEST_F(OlderHeroes, ADrawnDestinyWaitsUntilItIsTaken) {
    open("gui0603Init", 1001);
    const auto before = hero().ChartValue;
    tap("draw");
    tap("确定");
    pass(0.5);
    EXPECT_EQ(hero().ChartValue, before);
    const SpecialDataRecord* drawn = GetSpecialDataMgr().getUnit(refineRecord(1001));
    ASSERT_TRUE(drawn);
    const int64_t first = drawn->Data[0];
    tap("take");
    pass(1.5);
    EXPECT_EQ(hero().ChartValue[0], first);
    EXPECT_FALSE(GetSpecialDataMgr().getUnit(refineRecord(1001)));
}

TEST_F(OlderHeroes, TheDestinysPriceFollowsThePlayersLevel) {
    open("gui0603Init", 1001);
    auto price = [] { return director().scene()->child("draw")->child<Label>("price")->words(); };
    const std::string before = price();
    give("mBasicInfo", "RoleLV", basic().RoleLV + 20);
    pass(.1);
    EXPECT_NE(price(), before);
}

TEST_F(OlderHeroes, AFingerThatLeavesAnItemFeedsNoMore) {
    give("mPackageMgr", "Count", 300, 500001);
    give("mCardMgr", "Level", 1, 1001);
    open("gui31Init", 1001);
    auto level = [] { return findView<DevelopmentView>()->child("panel")->child<Label>("level")->words(); };
    director().touchBegan(0, findView<DevelopmentView>()->child("feed1")->boundsInScene().centre());
    pass(1);
    const std::string fed = level();
    EXPECT_NE(fed, "Lv.1");
    director().touchMoved(0, {300, 470});
    pass(2);
    EXPECT_EQ(level(), fed);
    director().touchEnded(0, {300, 470});
}

TEST_F(OlderHeroes, FedLevelsAreStoredWhenAnotherScreenOpensAbove) {
    give("mPackageMgr", "Count", 10, 500004);
    open("gui31Init", 1001);
    tap("feed4");
    pass(.3);
    EXPECT_EQ(hero().Level, 46);
    open("gui07Init");
    EXPECT_GT(hero().Level, 46);
}

TEST_F(OlderHeroes, AHeldItemThatRunsOutIsOfferedOnce) {
    give("mPackageMgr", "Count", 20, 500001);
    give("mCardMgr", "Level", 1, 1001);
    open("gui31Init", 1001);
    director().touchBegan(0, findView<DevelopmentView>()->child("feed1")->boundsInScene().centre());
    until("总价");
    const NodePtr offer = director().scene()->children().back();
    pass(1);
    EXPECT_TRUE(offer->onScreen());
    EXPECT_TRUE(sees("拥有 0")) << screen();
    director().touchEnded(0, {300, 470});
}

TEST_F(OlderHeroes, QuickTapsOnAnItemThatHasRunOutBuyNoMore) {
    give("mBasicInfo", "Gold", 100);
    give("mCardMgr", "Level", 1, 1001);
    open("gui31Init", 1001);
    const Vec2 item = findView<DevelopmentView>()->child("feed2")->boundsInScene().centre();
    for (double height : {-30, 0, 30}) {
        for (int n = 0; n < 10; ++n) driver.touch(item + Vec2{0, height}), pass(.15);
        EXPECT_TRUE(sees("总价")) << screen();
        tap("QVMenu2003_02");
    }
    EXPECT_EQ(basic().Gold, 100);
}

TEST_F(OlderHeroes, ADestinyCanOnlyBeDrawnOnceTheLastOneIsInPlace) {
    open("gui0603Init", 1001);
    tap("draw");
    tap("确定");
    pass(0.5);
    const int64_t left = basic().Money;
    const Vec2 draw = director().scene()->child("draw")->boundsInScene().centre();
    for (int taps = 0; taps < 2; ++taps) driver.touch(draw), pass(.2);
    EXPECT_EQ(basic().Money, left) << "quick taps draw only once";
    tap("take");
    pass(0.1);
    driver.touch(draw);
    pass(0.6);
    EXPECT_FALSE(GetSpecialDataMgr().getUnit(refineRecord(1001)));
    tap("draw");
    pass(0.5);
    const SpecialDataRecord* drawn = GetSpecialDataMgr().getUnit(refineRecord(1001));
    ASSERT_TRUE(drawn);
    for (int64_t value : std::span(drawn->Data).first(6)) EXPECT_TRUE(sees(std::to_string(value))) << value << screen();
}

TEST_F(OlderHeroes, UniversalMedalsBecomeFragments) {
    const int64_t fragment = Repository.Star[50300024]->MaterialID[0];
    give("mPackageMgr", "Count", 12, UNIVERSAL_MEDAL);
    open("gui32Init", 1001);
    tap("万能勋章");
    pass(0.3);
    tap("兑换十次");
    pass(0.3);
    EXPECT_EQ(heldGoods(fragment), 10);
    EXPECT_EQ(heldGoods(UNIVERSAL_MEDAL), 2);
}

TEST_F(OlderHeroes, FragmentsRecruitFromTheList) {
    give("mPackageMgr", "Count", 60, Repository.Star[50300005]->MaterialID[0]);
    open("gui07Init");
    tap("可招募");
    pass(1);
    EXPECT_EQ(GetAllCardCount(), 2);
}

TEST_F(OlderHeroes, ALineUpFightsInItsStageAlsoAfterALookAtAnother) {
    open("gui22Init", 100103);
    tap("挑战");
    pass(1);
    open("gui22Init", 100106);
    driver.back();
    pass(.5);
    tap("开始战斗");
    until("自动中");
    EXPECT_EQ(gWorldData->missionID, 100103);
}

TEST_F(OlderHeroes, ALineUpIsSetBeforeAFight) {
    give("mCardMgr", "DataID", 50300005, 1003);
    bool started = false;
    auto lineUpAfter = [&](const char* hero) {
        if (hero) tap(hero);
        pass(0.3);
        return GetArmyMgr().getMaxIndexInArmy(ArmyType_PVP);
    };
    auto lineUp = [&] { gui23Init({.army = ArmyType_PVP, .start = [&] { started = true; }}), pass(.3); };
    lineUp();
    EXPECT_EQ(lineUpAfter(nullptr), 2) << "the main line-up, and the new one";
    EXPECT_EQ(lineUpAfter("黄忠"), 1);
    lineUp();
    EXPECT_EQ(lineUpAfter(nullptr), 1) << "a hero who was taken out isn't put back";
    EXPECT_EQ(lineUpAfter("黄忠"), 2);
    tap("开始战斗");
    EXPECT_TRUE(started);

    // A tower floor for heroes of one country takes all others out of the line-up.
    gui23Init({.army = ArmyType_PVP, .country = Repository.Card[50300005]->Country, .start = [] {}});
    pass(0.5);
    EXPECT_EQ(GetArmyMgr().getMaxIndexInArmy(ArmyType_PVP), 1);
    tap("黄忠");
    pass(0.3);
    tap("开始战斗");
    EXPECT_TRUE(sees("至少上阵一位武将！"));

    // The line-up for the arena's defence starts no fight. All available heroes are put into it, too.
    gui23Init({.mode = MissionType_PVPDefence});
    pass(.5);
    EXPECT_EQ(GetArmyMgr().getMaxIndexInArmy(ArmyType_PVPDefence), 2);

    // The main screen's tower, which has the same line-up as the town's, can leave a gap before a hero.
    gui23Init({.mode = MissionType_Tower});
    pass(.5);
    for (auto [key, value] : {std::pair("Card1ID", 0), {"Card2ID", 1003}, {"ChangedFlag", 9}})
        give("mArmyMgr", key, value, ArmyType_Tower);
    tap("黄忠");
    pass(.3);
    EXPECT_EQ(GetArmyMgr().getMaxIndexInArmy(ArmyType_Tower), 0);
}

TEST_F(OlderHeroes, TheStrongestLineUpUntilThePlayerChooses) {
    constexpr int64_t LAST = 1010;
    for (int64_t hero = 1003; hero <= LAST; ++hero) give("mCardMgr", "DataID", 50300005, hero);
    auto lineUp = [&](FormationRequest request) {
        request.start = [] {};
        gui23Init(request);
        pass(.5);
        EXPECT_FALSE(sees("错误代码")) << screen();
        return std::ranges::count(heroesOfLineUp(request.army), LAST) > 0;
    };
    auto goes = [&](int country = 0) {
        const bool goes = lineUp({.army = ArmyType_PVP, .country = country});
        driver.back();
        return goes;
    };
    EXPECT_FALSE(goes());
    give("mCardMgr", "Level", 40, LAST);
    EXPECT_TRUE(goes());
    EXPECT_FALSE(goes(Repository.Card[50300005]->Country + 1));
    EXPECT_TRUE(goes()) << "heroes who were barred from one fight come back";

    // In the expedition, heroes who have fallen make room for others until they are revived.
    for (auto& [uuid, hero] : GetCardMgr().units) give("mCardMgr", "HP", uuid == LAST ? 0 : 100, uuid);
    give("mBasicInfo", "Gold", 1000);
    EXPECT_FALSE(lineUp({.mode = MissionType_March}));
    EXPECT_EQ(heroesOfLineUp(ArmyType_March).size(), size_t(ARMY_PLACES));
    GetCardMgr().Resurrection(LAST);
    pass(.5);
    EXPECT_EQ(std::ranges::count(heroesOfLineUp(ArmyType_March), LAST), 1);
    driver.back();

    GetArmyMgr().sendSetArmyRequest("delete", ArmyType_PVP, LAST);
    pass(.2);
    EXPECT_FALSE(goes()) << "the player has chosen";

    // A full main line-up fights as it is, until the line-up is changed.
    for (int place = 2; place <= ARMY_PLACES; ++place)
        give("mArmyMgr", "Card" + std::to_string(place) + "ID", 1001 + place, ArmyType_Normal);
    EXPECT_FALSE(lineUp({.mode = MissionType_PVPDefence}));
    driver.back();

    // Other players attack while the player is away, so a look at the arena renews a defence that the game has filled.
    give("mArmyMgr", "ChangedFlag", -1, ArmyType_PVPDefence);
    open("gui42Init");
    pass(.5);
    EXPECT_EQ(std::ranges::count(heroesOfLineUp(ArmyType_PVPDefence), LAST), 1);
}

TEST_F(OlderHeroes, FallenHeroesMakeRoomInTheExpeditionsLineUp) {
    constexpr int64_t FIRST = 1001, SECOND = 1003, RESERVE = 1010, ZHOU_YU = 50300004;
    for (int64_t hero = SECOND; hero <= RESERVE; ++hero) {
        give("mCardMgr", "DataID", hero == RESERVE ? ZHOU_YU : 50300005, hero);
        give("mCardMgr", "Level", hero == RESERVE ? 1 : 40, hero);
        give("mCardMgr", "HP", 100, hero);
    }
    for (int place = 2; place <= ARMY_PLACES; ++place)
        give("mArmyMgr", "Card" + std::to_string(place) + "ID", SECOND + place - 2, ArmyType_Normal);
    int fights = 0;
    auto lineUp = [&] { gui23Init({.mode = MissionType_March, .start = [&] { ++fights; }}), pass(.5); };
    auto heroesFall = [&] {
        for (int64_t hero : heroesOfLineUp(ArmyType_March)) give("mCardMgr", "HP", 0, hero);
    };
    auto areFit = [](int64_t hero) { return GetCardMgr().getUnit(hero)->HP > 0; };

    // The player has never changed the line-up, so the game replaces its heroes.
    heroesFall();
    lineUp();
    EXPECT_EQ(heroesOfLineUp(ArmyType_March).size(), 3);
    EXPECT_TRUE(std::ranges::all_of(heroesOfLineUp(ArmyType_March), areFit));
    tap("开始战斗");
    EXPECT_EQ(fights, 1) << "all heroes who can fight go along, so nothing asks";
    driver.back();

    // The player has chosen these heroes. Each fallen one stays until the player taps another hero.
    for (int64_t hero = FIRST; hero < RESERVE; ++hero)
        if (GetCardMgr().getUnit(hero)) give("mCardMgr", "HP", 100, hero);
    lineUp();
    const int64_t chosen = heroesOfLineUp(ArmyType_March)[0];
    GetArmyMgr().sendSetArmyRequest("delete", ArmyType_March, chosen);
    GetArmyMgr().sendSetArmyRequest("add", ArmyType_March, chosen);
    heroesFall();
    tap("开始战斗");
    EXPECT_TRUE(sees("上阵的武将都已阵亡，请换人、复活或重置远征！")) << screen();
    tap(Repository.Card[ZHOU_YU]->Name);
    pass(.5);
    EXPECT_EQ(heroesOfLineUp(ArmyType_March).size(), ARMY_PLACES);
    EXPECT_EQ(std::ranges::count_if(heroesOfLineUp(ArmyType_March), areFit), 1);
    tap("开始战斗");
    EXPECT_EQ(fights, 1) << "others could join, so the game asks";
    tap("确定");
    EXPECT_EQ(fights, 2);
}

}  // namespace
