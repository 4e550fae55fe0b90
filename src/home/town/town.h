// The state of the town that other screens and the dungeons' figures share.
#pragma once

#include "engine/node.h"
#include "runtime/declared.h"

struct Town {
    Ref<Node> gameLayer;      // the town's layer, while it is shown
    bool isHome = false;      // true if the town was opened after the main screen; fights then lead back to the town
    bool wasVisited = false;  // true if the player has visited the town since the login
    bool chestFlag = false;   // whether the town's top bar shows the dungeons' chests
    // The scroll position of the town, kept during the fight against a dungeon's boss.
    std::optional<double> dungeonBoss_OffsetY;
    // By dungeon index: the chance, from 0 to 1, that a tap is a critical hit.
    std::map<int64_t, double> dungeonCritical;
    // The target at which the guiding finger in the dungeons points: first the dungeon that needed a hero when the
    // player entered the town, then the button for an attack (`HINT_ATTACK`). 0 if no finger is shown.
    int64_t dungeonSetCardFlag = 0;
    std::optional<int64_t> rookieTipTime;  // when a new player began to look at the dungeons without tapping an enemy
};
constexpr int64_t HINT_ATTACK = 1;
inline Declared<Town> gui01_Table;

inline bool startsInTown = false;  // set by `./play --town`: each login leads to the town
