// The early screens of the match-3 mode, as a player uses them.
#include "puzzle/early/early_screens.h"

#include "engine/director.h"
#include "items/equipment/item_record.h"
#include "puzzle/early/early_requests.h"
#include "puzzle/early/piece_panels.h"
#include "puzzle/map/map_screen.h"
#include "runtime/user_default.h"
#include "tests/puzzle/puzzle_game_test.h"
#include "ui/view.h"

namespace puzzle {

// Each test starts inside the match-3 mode with an empty purse, so a paid action leads to an offer
// or a refusal until the test calls `holds`.
class PuzzleEarly : public PuzzleGameTest {
protected:
    PuzzleEarly() {
        enterPuzzle();
        holds(0, 0);
    }
    // Both balances are set, not added to, so a later call also discards what was left.
    void holds(int64_t money, int64_t gold) { give("mBasicInfo", "Money", money), give("mBasicInfo", "Gold", gold); }
    // The wait lets answers and animations finish. Tests that need the moment in between call
    // `press` on the button itself, which lets no time pass.
    void press(const std::string& words, int n = 1) { tap(words, n), pass(0.6); }
    template <class T = Node>
    std::shared_ptr<T> member(const std::string& name) {
        return director().scene()->child<T>(name);
    }
    std::string slotName(int place) { return member<TableView>("lvItems")->shown(place)->child<Label>("name")->text; }
    // The pieces get the UIds 1, 2, 3 and so on in the order of the list. The guide flag is set
    // first, because otherwise the tip would lie over the list.
    void openPieces(std::initializer_list<int64_t> dataIds) {
        for (int64_t UId = 1; int64_t id : dataIds) give("mItemMgr", "DataID", id, UId++);
        LuaUserDefault.setBoolForKey("is10HaveGuided", true);
        open("win10_init");
    }
};

TEST_F(PuzzleEarly, TheCarouselShowsEachTravellerAndTakesNoTouchWhileItTurns) {
    open("win09_init");
    EXPECT_TRUE(sees("流星拳") && sees("Lv.0"));
    EXPECT_FALSE(member<Button>("btnLeft")->enabled);
    press("招募");
    until("点击屏幕继续");
    driver.touch({160, 240});
    press("提升能力");
    EXPECT_TRUE(sees("消除伤害 +10 → +14") && sees("生命力 +100 → +120")) << screen();

    // Pressed directly, so that the checks fall within the turn: after 0.2 seconds the first
    // traveller is still shown and a tap is refused, after 0.7 the second has arrived.
    member<Button>("btnRight")->press();
    pass(0.2);
    EXPECT_TRUE(sees("流星拳"));
    EXPECT_FALSE(driver.tap("btnRight"));
    pass(0.5);
    EXPECT_TRUE(sees("糖果雨") && sees("388") && !sees("→")) << "one who isn't owned brings the normal view back";
    press("招募");
    EXPECT_TRUE(sees("购买蓝钻"));

    open("win09_init", 7);
    EXPECT_FALSE(member<Button>("btnRight")->enabled);
    press("toMap");
    EXPECT_TRUE(isMapOpen());
}

TEST_F(PuzzleEarly, StrengtheningIsPaidOnceAndStopsAtTheHighestLevel) {
    sendCardGetRequest(1);
    pass(0.2);
    // Level 13 leaves two steps to the highest level, 15.
    give("mCardMgr", "Skill1Lv", 13, 4000001);
    open("win09_init");
    press("提升能力");
    press("XCmenuhomepageSelector09_04");
    press("金币强化");
    EXPECT_TRUE(sees("购买金币"));
    press("XCmenuhomepageSelector07_11");

    // The prices of the steps from 13 to 14 and from 14 to 15. After the first, 7845 - 3566 = 4279
    // remains, just enough for the next, so a double payment wouldn't be stopped by lack of money.
    holds(3566 + 4279, 0);
    // No time passes between the presses, so the second comes before the first has been answered.
    for (int twice = 0; twice < 2; ++twice) member<Button>("payMoney")->press();
    pass(1);
    EXPECT_EQ(basic().Money, 4279);
    EXPECT_TRUE(sees("Lv.14") && !sees("您确定要强化流星拳吗？"));
    press("XCmenuhomepageSelector09_04");
    press("金币强化");
    EXPECT_TRUE(sees("Lv.15") && sees("MAX") && !sees("+66 →")) << screen();

    press("出战");
    EXPECT_TRUE(isMapOpen());
    // Looking at the third traveller must not change the choice made by 出战: opened without a
    // number, the screen returns to 流星拳.
    open("win09_init", 3);
    open("win09_init");
    EXPECT_TRUE(sees("流星拳") && sees("开始") && sees("总战力 760")) << screen();
}

TEST_F(PuzzleEarly, TryingATravellerOpensTheFirstLevelAndStartsAWait) {
    give("mBasicInfo", "StaminaUpTime", gameTime());
    // One less than the level needs. The refused try must not start the wait, so the stored time
    // stays at 0.
    give("mBasicInfo", "Stamina", 4);
    open("win09_init", 2);
    press("试玩");
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("tryPlayTime2"), 0) << "it was refused";
    give("mBasicInfo", "Stamina", 5);
    open("win09_init", 2);
    press("试玩");
    EXPECT_EQ(member("player")->child<Sprite>("body")->picture, "XCM02_01.png");
    EXPECT_NEAR(double(LuaUserDefault.getIntegerForKey("tryPlayTime2")), double(gameTime()), 2);

    // The wait lasts 1200 seconds: 300 have passed, 900 are left, which is 15:00, or 14:59 if a
    // second goes by meanwhile.
    LuaUserDefault.setIntegerForKey("tryPlayTime2", gameTime() - 300);
    open("win09_init", 2);
    EXPECT_TRUE(sees("15:00") || sees("14:59")) << screen();
    EXPECT_FALSE(member<Button>("tryPlay")->enabled);
    // One second is left. The screen isn't opened again, so it has to notice the end of the wait
    // by itself.
    LuaUserDefault.setIntegerForKey("tryPlayTime2", gameTime() - 1199);
    pass(2);
    EXPECT_TRUE(member<Button>("tryPlay")->enabled && !member("imgTryTime")->visible);
}

TEST_F(PuzzleEarly, ANewPieceIsListedFirstAndCanBeRaisedAndWorn) {
    // UId 1 is the first piece that `openPieces` gives, here 11210001.
    newItemUIds->insert(1);
    openPieces({11210001, 11220001, 11340001, 11340002});
    // 11340001 and 11340002 are two levels of one series and share a row, so four pieces make
    // three rows.
    EXPECT_EQ(member<TableView>("lvItems")->count(), 3) << "one of a series";
    EXPECT_EQ(std::pair(slotName(1), slotName(2)), std::pair(std::string("星辰之刃"), std::string("御星外衣")));
    // Pays for exactly two raises, 200 and then 240.
    holds(440, 0);
    press("星辰之刃");
    // Opening the new piece doesn't move it yet. After the raises it stands third.
    EXPECT_EQ(slotName(1), "星辰之刃");
    for (int level = 2; level <= 3; ++level) {
        press("XCmenuhomepageSelector10_04");
        press("确定");
    }
    EXPECT_EQ(std::tuple(myBelongings().piece(1)->DataID, basic().Money, slotName(3)),
              std::tuple(11210003, 0, "星辰之刃"));
    press("穿上");
    EXPECT_TRUE(sees("攻击+40") && sees("总战力 900")) << screen();
    press("星辉之刃");
    press("穿上");
    EXPECT_TRUE(sees("总战力 1000")) << "one weapon at a time";
    press("星辉之刃");
    press("卸下");
    // The first message comes from the weapon that was replaced, the second from the one taken off
    // now. Nothing worn is left to count.
    EXPECT_TRUE(sees("攻击-40") && sees("攻击-60") && sees("总战力 0")) << screen();
}

TEST_F(PuzzleEarly, PiecesAreFilteredAndDrawn) {
    openPieces({11220001});
    press("显示全部");
    press("品质C");
    EXPECT_TRUE(sees("当前没有品质C的装备") && sees("显示品质C"));
    EXPECT_TRUE(member<Button>("filter9")->selected);
    press("显示品质C");
    // The purse is empty, so 购买金币 would appear if the touch also reached a button for coins under
    // the panel.
    driver.touch({88, 34});
    pass(0.5);
    EXPECT_FALSE(sees("收起") || sees("购买金币")) << "the touch only closes the panel";

    press("蓝钻抽取");
    press("确定");
    EXPECT_TRUE(sees("蓝钻不足！")) << "with one piece it is the server that refuses";
    holds(0, 256);
    // The player owns a piece of equipment that a draw for diamonds never gives.
    give("mItemMgr", "DataID", 11210001, 1);
    // A draw costs 128 and the purse holds twice that, so a second payment would succeed and leave
    // 0 instead of 128.
    for (int twice = 0; twice < 2; ++twice) member<Button>("confirm")->press();
    until("获得新装备");
    press("收下");
    EXPECT_EQ(basic().Gold, 128);
    EXPECT_TRUE(sees("显示全部") && sees("新") && !sees("您确定")) << screen();
}

TEST_F(PuzzleEarly, TheTipOverThePiecesIsShownOnce) {
    // Opened without `openPieces`, which would mark the tip as seen.
    open("win10_init");
    press("知道了");
    open("win10_init");
    EXPECT_FALSE(sees("知道了"));
    driver.back();
    pass(0.5);
    EXPECT_TRUE(isMapOpen());
}

TEST_F(PuzzleEarly, MissionsAreListedByStateAndAnAnswerChangesItsOwnRow) {
    // `MaxMap` is the level to play next: 1004 means three levels passed, which is 30% of the ten
    // that the first achievement asks for.
    give("mBasicInfo", "MaxMap", 1004);
    open("win26_init");
    press("免费装备");
    EXPECT_TRUE(sees("通关第4关卡解锁"));
    press("成就");
    EXPECT_TRUE(sees("30%") && !sees("星海行者") && !sees("显示已领取的成就")) << screen();

    press("每日任务");
    press("立即完成");
    EXPECT_TRUE(sees("购买蓝钻"));
    press("XCmenuhomepageSelector07_11");
    holds(0, 10);
    give("mBasicInfo", "MaxMap", 1026);
    // The purchase is still unanswered when the tab changes. Its answer must pay the 2000 coins
    // without marking the row that now stands in the same place as claimed.
    member<TableView>("lvMissions")->shown(1)->child<Button>("buy")->press();
    member<Button>("tab3")->press();
    pass(3);
    EXPECT_EQ(std::pair(basic().Money, basic().Gold), std::pair(2000L, 0L));
    EXPECT_TRUE(sees("50%") && !sees("已领取")) << screen();

    press("领取");
    pass(3);
    press("成就");
    EXPECT_FALSE(sees("初出茅庐"));
    press("显示已领取的成就");
    EXPECT_TRUE(sees("初出茅庐") && !sees("显示已领取的成就"));
    // The list offers no button for a claimed mission, so the request is sent directly to see the
    // refusal reported.
    sendMissionClaimRequest(3);
    until("这个任务现在不能领取");
}

TEST_F(PuzzleEarly, AQuestionAboutAFriendClosesWithItsAnswer) {
    open("win01_4_init", 2);
    EXPECT_TRUE(sees("拒收体力"));
    press("确定");
    EXPECT_FALSE(sees("取消"));
    // The question depends on the current setting: after agreeing to refuse energy, the player is
    // asked about accepting it again.
    open("win01_4_init", 2);
    EXPECT_TRUE(sees("同意接收体力"));
    win01_4_init(SEND_BATTLE, {.FriendName = "A"});
    pass(0.5);
    EXPECT_TRUE(sees("需要向 A 发送对战请求吗？对方接收后同意对战请求，即可对战！！"));
}

TEST_F(PuzzleEarly, AGameIsAdvertisedByItsWeightAndOnlyWithAPicture) {
    const auto entry = [](const char* pic, int weight) {
        return Value{{"pic", pic}, {"pro", weight}, {"app_id_ios", 7}};
    };
    const Value two = Value::array({entry("a", 30), entry("b", 70)});
    // The weights add up along the list: draws 1 to 30 fall to the first entry, 31 to 100 to the
    // second. Addresses are compared, so the result must point into `two`, which has to outlive
    // it.
    for (auto [draw, place] : {std::pair(1, 0u), {30, 0u}, {31, 1u}, {100, 1u}})
        EXPECT_EQ(advertisedGame(two, draw), &two[place]) << draw;

    // No games in three forms, then games whose pictures can't be shown: none of them may open the
    // advertisement.
    for (const Value& games : {Value(), Value(""), Value::array(), two}) login17Init(*director().scene(), games);
    pass(0.5);
    EXPECT_FALSE(sees("前往商店"));
    login17Init(*director().scene(), Value::array({entry("Early.poster", 1)}));
    pass(0.5);
    press("前往商店");
    EXPECT_TRUE(sees("前往商店"));
}

}  // namespace puzzle
