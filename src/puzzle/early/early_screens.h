// Functions that open the match-3 mode's early screens. No button of the map leads to them.
#pragma once

#include "engine/node.h"
#include "net/remote_config.h"
#include "social/friend_record.h"

namespace puzzle {

void win09_init(int slot = 0);  // opens the travellers, with number `slot` in the middle; 0: the chosen one
void win10_init();              // opens the screen of the player's equipment
void win26_init();              // opens the missions

enum FriendQuestion { GIVE_POWER = 1, SWITCH_POWER, SEND_BATTLE, ACCEPT_BATTLE };
void win01_4_init(FriendQuestion type, const FriendRecord& who);

// Advertises another game, which is drawn from a list by weight. Does nothing if the list is empty, or the game's
// picture is missing.
void login17Init(Node& parent, const Value& games = remoteConfig.AdvertisementGameList);
// Chooses the game to advertise: the first one at which the sum of the weights reaches `draw`. Null if the sum stays
// below.
const Value* advertisedGame(const Value& games, int64_t draw);

void loadEarlyScreens();

}  // namespace puzzle
