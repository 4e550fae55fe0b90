// What the town screen shares with other screens and with the figures of its dungeons.
#pragma once

#include "engine/node.h"
#include "runtime/declared.h"

struct Town {
    Ref<Node> gameLayer;      // while it is shown
    bool isHome = false;      // it was entered since the main screen was last opened: fights lead back here
    bool wasVisited = false;  // since the login
    bool chestFlag = false;   // its top bar shows the chests of the home dungeons
    std::optional<double> dungeonBoss_OffsetY;  // where it was scrolled to, while a boss is fought
    std::map<int64_t, double> dungeonCritical;  // by dungeon index: the chance, 0 to 1, that a tap is critical
    // The dungeon that waited for a hero when the town was entered, then `HINT_ATTACK`; 0 for no finger.
    int64_t dungeonSetCardFlag = 0;
    std::optional<int64_t> rookieTipTime;  // since when a new player has looked at the caves without tapping an enemy
};
constexpr int64_t HINT_ATTACK = 1;
inline Declared<Town> gui01_Table;

inline bool startsInTown = false;  // `./play --town`: each login leads here
