// Tests the screen of the dragon soul, which players can call for help in fights: when it opens, and what its levels
// and grades cost.
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_layer.h"
#include "heroes/soul_stats.h"
#include "tests/game_test.h"

namespace {

struct DragonSoul : GameTest {
    DragonSoul() { enterGame(); }
    const CardRecord& ensign() { return *GetCardMgr().GetFlag(); }
    void press(const std::string& button) {
        tap(button);
        pass(1.5);
    }
};

TEST_F(DragonSoul, IsLockedUntilStage70) {
    openDragonSoul();
    pass(0.1);
    EXPECT_TRUE(sees("需通关第70关后方可开启，主公加油"));
    give("mBasicInfo", "HistoryMaxMap", 100071);
    pass(1.5);
    openDragonSoul();
    pass(0.5);
    EXPECT_TRUE(sees("龙魂强化＋1"));
    driver.back();
    EXPECT_TRUE(sees("龙魂强化＋1")) << "the return key doesn't close the dragon soul's screen";
}

TEST_F(DragonSoul, LevelsAndGradesTakeMaterial) {
    open("SoulLayer_init");
    tap("levelUp");
    EXPECT_TRUE(sees("金币不足"));
    give("mBasicInfo", "Money", 100000);
    pass(1.5);
    tap("levelUp");
    EXPECT_TRUE(sees("材料不够"));
    give("mPackageMgr", "Count", 10000, 520005);
    pass(1.5);
    press("levelUp");
    EXPECT_EQ(ensign().Level, 2);

    give("mPackageMgr", "Count", 10000, 520006);
    tap("龙魂进阶");
    const int64_t grade = ensign().DataID;
    press("gradeUp");
    if (ensign().DataID == grade) {
        EXPECT_TRUE(sees("10/100")) << "a failure adds a tenth of the limit";
    }
    for (int tries = 0; tries < 10 && ensign().DataID == grade; ++tries) press("gradeUp");
    EXPECT_EQ(ensign().DataID, grade + 1) << "a full blessing makes the advance certain";

    tap("选用");
    pass(0.3);
    EXPECT_EQ(ensign().Exp, 2);
}

TEST_F(DragonSoul, RatesAreShownOnlyIfASoulRaisesOne) {
    auto stats = loadLayout("SMGui16", "stats");
    StatsRow now, next;
    now.MaxHP = 4500, next.MaxHP = 9000;
    fillSoulStats(*stats, now, next);
    EXPECT_EQ(stats->child<Label>("next1")->words(), "9000");
    EXPECT_FALSE(stats->child("rates")->visible);
    next.CriticalRdm = 150;
    fillSoulStats(*stats, now, next);
    EXPECT_TRUE(stats->child("rates")->visible);
    EXPECT_EQ(stats->child<Label>("next4")->words(), "1.5%");
    EXPECT_FALSE(stats->child("arrow5")->visible);
}

}  // namespace
