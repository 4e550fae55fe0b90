// The kinds of fights.
#pragma once

#include "profile/army_record.h"

enum MissionType : int64_t {
    MissionType_None,
    MissionType_Normal,
    MissionType_Elite,
    MissionType_PVP,
    MissionType_PVPDefence,
    MissionType_March,
    MissionType_Instance,
    MissionType_Tower,
    MissionType_Friend,
    MissionType_DungeonBoss,
    MissionType_WorldBoss,
};

// The line-up for a kind of fight; 0 for trials, whose line-ups have the trial's id.
constexpr int64_t ArmyTypeArr(MissionType type) {
    switch (type) {
        case MissionType_PVP:
            return ArmyType_PVP;
        case MissionType_PVPDefence:
            return ArmyType_PVPDefence;
        case MissionType_March:
            return ArmyType_March;
        case MissionType_Instance:
            return 0;
        case MissionType_Tower:
            return ArmyType_Tower;
        case MissionType_DungeonBoss:
            return ArmyType_DungeonBoss;
        case MissionType_WorldBoss:
            return ArmyType_WorldBoss;
        default:
            return ArmyType_Normal;
    }
}
