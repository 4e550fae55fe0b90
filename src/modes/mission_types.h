// Which kind of fight a screen has opened.
#pragma once

enum MissionType : int64_t {
    MissionType_None, MissionType_Normal, MissionType_Elite, MissionType_PVP, MissionType_PVPDefence, MissionType_March,
    MissionType_Instance, MissionType_Tower, MissionType_Friend, MissionType_DungeonBoss, MissionType_WorldBoss,
};
