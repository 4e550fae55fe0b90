// Values that client and server both compute have to be the same.
#include "heroes/card_mgr.h"
#include "items/equipment/item_group_record.h"
#include "server/fights.h"
#include "server/server.h"
#include "tests/game_test.h"

TEST_F(GameTest, ClientAndServerComputeTheSameLineUpCheck) {
    enterGame();
    give("mCardMgr", "Level", 57, 1001);
    give("mCardMgr", "Advanced", 2, 1001);
    give("mCardMgr", "Level", 5, 1002);
    ServerPlayer& player = *game.server->player(g_client.GetPlayerId());
    player.addItem(10014102, .3);
    player.itemGroups[1001].ItemID[0] = 100000001;
    player.itemGroups[1001].Exp[0] = 500;
    game.server->keep();
    pass(0.1);
    CheckCardsBeforeFighting(ArmyType_Normal);
    Request request(*game.server, player, SYS_BASIC, "towerReadyGo", Value::array());
    openFight(request, "tower", ArmyType_Tower);
    EXPECT_EQ(fightCheck.CheckFightStrength, player.notes["fights"]["tower"]["check"]);
    EXPECT_EQ(fightCheck.CheckErrorCardStats, 0);
}
