// What a member of a union hears and sees without asking.
#include "server/server.h"
#include "server/unions.h"
#include "social/chat_store.h"
#include "tests/game_test.h"

namespace {

struct UnionMemberTest : GameTest {
    UnionMemberTest() {
        enterGame();
        give("mBasicInfo", "RoleLV", 30);
        for (const KeptUnion& one : allUnions(*game.server))
            if (basic().unionID == 0 && one.limitType == 0) GetBasicInfo().request("joinUnion", one.id), pass(.2);
        EXPECT_NE(basic().unionID, 0);
    }
};

TEST_F(UnionMemberTest, SimulatedMembersTalk) {
    auto heard = [] {
        return std::ranges::any_of(getChatMsgTableByMode(ChatModeInfo.at(ChatModeMini)),
                                   [](auto& message) { return message->mode == ChatMsgModeUnion; });
    };
    EXPECT_TRUE(until(heard, 900));
}

TEST_F(UnionMemberTest, WhoeverIsRemovedIsToldWhyHisWindowsClose) {
    tap("SMGui01_01");
    tap("SMGui10_02");
    pass(3);
    EXPECT_TRUE(sees("退出军团")) << "the main screen's menu leads to his union: " << screen();
    give("mBasicInfo", "unionID", 0);
    until("主公已不在军团中", 1);
}

}  // namespace
