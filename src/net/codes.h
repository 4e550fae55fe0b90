// The numbers of services, player-data systems, messages and operations, for client and server.
#pragma once

enum Service {
    SERVICE_NONE = 0,  // used for messages to the account server and the gate server
    SERVICE_CLIENT = 1,
    SERVICE_REMOTESERVER = 2,
    SERVICE_ZONESERVER = 3,
    SERVICE_ACCOUNTSERVER = 4,
    SERVICE_WORLDSERVER = 5,  // the server that runs the world and keeps the players' data
    SERVICE_GATESERVER = 6,
};

enum SystemId {
    SYS_NONE = 0,
    SYS_PLAYER = 1,
    SYS_BASIC = 2,
    SYS_CARD = 3,
    SYS_ARMY = 4,
    SYS_MISSION = 5,
    SYS_MAP = 6,
    SYS_PACKAGE = 7,
    SYS_SOCIAL = 8,
    SYS_MAIL = 9,
    SYS_COOLDOWN = 10,
    SYS_ACTIVITY = 11,  // activities, for which the client has no unit
    SYS_WECHAT = 12,    // chat accounts, for which the client has no unit
    SYS_ITEM = 13,
    SYS_DUNGEON = 14,
    SYS_INSTANCE = 15,
    SYS_TASK = 16,
    SYS_MARCH = 17,
    SYS_SPECIALRANK = 18,
    SYS_SPECIALDATA = 19,
    SYS_MESSAGESMGR = 20,
    SYS_COIN = 21,
    SYS_HANGUP = 22,
    SYS_CITYMAP = 23,
    SYS_ITEMGROUP = 24,
    SYS_CACHE_PACKET = 101,   // the counter of packets, a system that only the client has
    SYS_WECHAT_FRIEND = 102,  // the chat service's friends, a system that only the client has
};

// Returns the number of a message or operation; 0 if codes.cpp doesn't list the name.
int cGetMessageCode(const std::string& name);
// Returns the name of a message or operation; "nil" for an unknown number.
const std::string& messageName(int64_t code);
