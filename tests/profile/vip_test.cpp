// Tests privileges that depend on the day as well as on the VIP level, and look-ups of the player's basic record.
#include "profile/basic_info.h"
#include "profile/vip_privileges.h"

#include <gtest/gtest.h>

#include "profile/role_level.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "shop/mall.h"

TEST(Vip, TheExpeditionPaysDoubleOnSaturdaysOfItsEvent) {
    auto date = [](int day) { return Value{{"year", 2026}, {"month", 8}, {"day", day}, {"hour", 5}}; };
    const Value event{
        {"Double_Activity_Time1", date(1)}, {"Double_Activity_Time2", date(8)}, {"Double_Activity_Time3", date(20)}};
    struct Case {
        int day, hour;
        bool open;
    };
    for (auto& c : std::vector<Case>{{1, 12, false},  // the event is announced, but hasn't begun
                                     {8, 4, false},
                                     {8, 5, true},
                                     {9, 4, true},
                                     {9, 5, false},
                                     {15, 12, true},
                                     {22, 12, false}}) {
        BasicRecord player;
        player.RoleLV = 1;
        const int64_t time = timeOf({.year = 2026, .month = 8, .day = c.day, .hour = c.hour});
        EXPECT_EQ(GetMarchOpenDouble(player, event, time), c.open) << c.day << " " << c.hour;
        EXPECT_FALSE(GetMarchOpenDouble(player, Value::object(), time));
        player.Recharge = VipLevelCostData[10];
        EXPECT_TRUE(GetMarchOpenDouble(player, event, time));
    }
}

TEST(BasicRecord, LooksUpStrengthLevelsAndOffers) {
    if (!Repository.Exp[1]) loadLevels();
    const int64_t third = Repository.Exp[3]->FightupExp, fourth = Repository.Exp[4]->FightupExp;
    EXPECT_EQ(getLevelAndCurrCPWithCP(0).level, 1);
    EXPECT_EQ(getLevelAndCurrCPWithCP(third - 1).level, 2);
    const StrengthLevel at = getLevelAndCurrCPWithCP(third + 1);
    EXPECT_EQ(at.level, 3);
    EXPECT_EQ(at.above, 1);
    EXPECT_EQ(at.next, fourth);
    EXPECT_EQ(getLevelAndCurrCPWithCP(1e15).width, 0) << "the highest level has no next one";

    EXPECT_EQ(basicInfo::seachID(MallConfig[2].ItemId)->days, MallConfig[2].EndTime);
    EXPECT_FALSE(basicInfo::seachID(-5));
}
