// The way into the game and back into it.
#include "client_server.h"
#include "heroes/card_mgr.h"
#include "profile/basic_info.h"

TEST_F(ClientServerTest, GuestComesIntoTheGameWithAllHisData) {
    login();
    ASSERT_TRUE(until([&] { return inGame(); }, 2));
    EXPECT_EQ(GetBasicInfo().unit.MaxWorkCard, 2);
    EXPECT_EQ(GetCardMgr().getUnit(1001)->DataID, 50200024);
}
