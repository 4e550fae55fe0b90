// Tests line-ups, which the client changes first by the same rules as the server, and the texts of VIP levels.
#include "dialogs/strength_change.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "profile/army_mgr.h"
#include "profile/vip_privileges.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "server/server.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {
// Adds a hero of a position type to the client's records, with the id 2000 + n.
void addHero(int64_t n, int position) {
    for (int64_t id : Repository.Card.ids())
        if (CheckIsCard(id) && Repository.Card[id]->PosType == position) {
            CardRecord hero;
            hero.UUID = 2000 + n;
            hero.DataID = id;
            GetCardMgr().addUnit(hero);
            return;
        }
}
std::vector<int64_t> slots(int64_t army) {
    auto& all = GetArmyMgr().getUnit(army)->CardID;
    return {all.begin(), all.begin() + GetArmyMgr().getMaxIndexInArmy(army)};
}
}  // namespace

TEST_F(GameTest, HeroesAreSortedByPositionWithoutGaps) {
    enterGame();
    armyMgr& armies = GetArmyMgr();
    armies.addUnit({ArmyType_PVP, {}, 0, 1});
    for (auto [n, position] : {std::pair{1, 2}, {2, 1}, {3, 3}, {4, 1}, {5, 3}, {6, 3}, {7, 3}}) addHero(n, position);
    auto add = [&](int64_t n) { return armies.LocalHandleSetCardRequest("add", ArmyType_PVP, 2000 + n); };
    EXPECT_EQ((std::vector{add(1).slot, add(2).slot, add(3).slot, add(4).slot}), (std::vector{1, 1, 3, 2}));
    EXPECT_EQ(slots(ArmyType_PVP), (std::vector<int64_t>{2002, 2004, 2001, 2003}));
    EXPECT_EQ(add(4).error, ERROR_INDEX) << "the hero is in the line-up already";
    EXPECT_EQ(add(-2000).error, ERROR_INDEX) << "no hero would leave a gap";
    EXPECT_EQ(add(5).error + add(6).error, 0);
    EXPECT_EQ(add(7).error, ERROR_INDEX) << "six are all";
    EXPECT_EQ(armies.LocalHandleSetCardRequest("delete", ArmyType_PVP, 2004).error, 0);
    EXPECT_EQ(slots(ArmyType_PVP), (std::vector<int64_t>{2002, 2001, 2003, 2005, 2006}));
    EXPECT_EQ(armies.LocalHandleSetCardRequest("delete", ArmyType_PVP, 2004).error, ERROR_KNOWN);
}

TEST_F(GameTest, ALineUpFollowsTheMainOneUntilItsFirstChange) {
    enterGame();
    const auto main = slots(ArmyType_Normal);
    ASSERT_FALSE(main.empty());
    addHero(1, 3);
    GetArmyMgr().LocalHandleSetCardRequest("add", ArmyType_Tower, 2001);
    EXPECT_EQ(slots(ArmyType_Tower).size(), main.size() + 1);
    GetArmyMgr().LocalHandleSetCardRequest("delete", ArmyType_Tower, main[0]);
    EXPECT_EQ(slots(ArmyType_Tower), std::vector<int64_t>{2001}) << "the second change copies nothing";
}

TEST_F(GameTest, TheServerTakesOverAChangedSlot) {
    enterGame();
    const int64_t hero = slots(ArmyType_Normal)[0];
    auto onServer = [&] { return game.server->value(g_client.GetPlayerId(), "mArmyMgr", "Card1ID", ArmyType_PVP); };
    // The client refuses "add" without asking the server, because the hero is already in the line-up.
    for (const char* mode : {"update", "add"}) {
        GetArmyMgr().sendSetArmyRequest(mode, ArmyType_PVP, hero);
        pass(0.2);
        EXPECT_EQ(onServer(), hero) << mode;
        EXPECT_EQ(slots(ArmyType_PVP), std::vector{hero}) << mode;
    }
    GetArmyMgr().sendSetArmyRequest("delete", ArmyType_PVP, hero);
    pass(0.2);
    EXPECT_EQ(onServer(), 0);
    EXPECT_EQ(GetArmyMgr().getUnit(ArmyType_PVP)->fightStrenth, 0);
}

TEST_F(GameTest, OneMessageSumsUpAllRisesOfTheStrength) {
    enterGame();
    auto rise = [](int before, int after) {
        GetArmyMgr().HandleUpdateTopStrengthCallback(0, {{"before", before}, {"after", after}});
    };
    GetBasicInfo().unit.RookieStep = 1001;
    rise(80, 100);
    ShowTopStrengthUpdateTip();
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("SMGui09"));
    GetBasicInfo().unit.RookieStep = 1047;
    rise(100, 120), rise(120, 150);
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("SMGui09")) << "the message waits for a window to close";
    ShowTopStrengthUpdateTip();
    until("+50", 3);
    tap("菜单");
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("SMGui09")) << "a tap closes the message";
}

TEST_F(GameTest, TheMessageAndTheHeaderShowTheSameStrength) {
    enterGame();
    ServerPlayer& player = *game.server->player(g_client.GetPlayerId());
    std::vector<int64_t> heroes;
    for (int hero : {50100011, 50200020, 50300005}) heroes.push_back(player.addCard(hero).UUID);
    give("mBasicInfo", "Gold", 1);  // any change makes the server compute the strengths of the line-ups
    auto header = [] { return GetAllCardsFightStrenthDirect(ArmyType_Normal); };
    const int64_t before = header();
    EXPECT_EQ(topStrength->TopStrength_New, before) << "the strongest rests";
    GetCardMgr().setCardisWork(heroes[0], 1);
    pass(.2);
    EXPECT_LT(header(), before);
    EXPECT_EQ(topStrength->TopStrength_New, header());
}

TEST(VipPrivileges, GoByTheLevel) {
    auto at = [](int level) {
        return BasicRecord{.Recharge = level > 1 ? VipLevelCostData[level] : 0, .HistoryMaxMap = level ? 100012 : 0};
    };
    EXPECT_EQ(GetVipLevel(at(0)), 0);
    EXPECT_EQ(GetNextNeedVipLevelPVEReset(at(3)), 6);
    EXPECT_EQ(GetNextNeedVipLevelPVEReset(at(14)), 15);
    EXPECT_EQ(GetEnsignAddLevel(at(8), 16), 2);
    EXPECT_EQ(GetEnsignAddLevel(at(8), 17), 1);
    EXPECT_EQ(GetEnsignAddLevel(at(12), 24), 3);
}

TEST(VipPrivileges, AreDescribedLineByLine) {
    auto text = [](int level, size_t line) {
        std::string all;
        auto lines = GetVipPrivilegeStr(level);
        for (auto& part : lines[line == 0 ? 0 : line < lines.size() ? line : lines.size() - 1]) all += part.text;
        return all;
    };
    EXPECT_EQ(text(1, 99), "  每天可点金10次") << "only what this level adds";
    EXPECT_EQ(text(2, 99), "  包含V1所有内容");
    EXPECT_EQ(text(9, 99), "  包含V8及以下所有内容");
    EXPECT_EQ(text(5, 5), "  地城升级CD时间降至50%");
    EXPECT_EQ(text(5, 7), "  技能点回复时间降至3分/点");
    EXPECT_EQ(text(7, 7), "  竞技场失败积分同样+2");
    EXPECT_EQ(text(13, 2), "  试炼台活动掉落奖励双倍") << "what helps outside the town comes first";
    EXPECT_EQ(text(13, 3), "  城镇特权（在城镇中生效）：");
}
