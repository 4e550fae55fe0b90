// Registers the town's screens of friends, mail and chat at startup.

#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "runtime/openers.h"
#include "social/older/friends_list.h"
#include "social/older/mailbox.h"
#include "social/older/player_card.h"
#include "social/older/town_chat.h"

void loadOlderSocial() {
    bindOpener("gui48Init", [](const Words&) { gui48Init(); });
    bindOpener("gui40Init", [](const Words&) { gui40Init(); });
    bindOpener("gui0104Init", [](const Words&) { gui0104Init(); });
    bindOpener("gui0107Init", [](const Words&) {
        const playerBase& own = GetPlayerBase();
        gui0107Init({own.GetPlayerId(), own.GetPlayerName(), "", "", own.GetFaceImage(), GetRoleLV()});
    });
}
