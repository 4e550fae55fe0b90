// Configuration from outside the game servers: switches, advertised games, and activities that run for a limited time.
// Kept in the local database, a row for each client version.
#pragma once

#include "host/value.h"

struct RemoteConfig {
    Value AdvertisementGameList, LIMIT_ACTIVITY_IDS, LIMIT_ACTIVITY_MAP;  // null until loaded
    int64_t SwitchControlByServer = 0;
    bool VersionNotMatchStopNetwork = false;
};
extern RemoteConfig remoteConfig;

// What the limited activities come to now.
struct LimitActivities {
    bool showVersionOpen = false;  // one is announced or open; its title and text:
    std::string showVersionOpenTitle, showVersionOpenDetail;
    bool showLimitRank = false;  // the ranking of one is shown
    std::string limitActivityID;
    bool operator==(const LimitActivities&) const = default;
};
extern LimitActivities limitActivities;

// Takes over what is stored for this client version.
void applyStoredConfig();
// Evaluates the activities for this moment and client version.
void UpdateLimitActivtyDataByHttpDownload();

// What the version check says of switches, and whether this version may still go online.
void SerServerVersionTable(const Value& answer);
void ResetSwitchControlByServer(int64_t switches);
void SetVersionNotMatchStopNetwork();
void AdvertisementGameListCallback(const Value& list);
void ActivityListCallback(const Value& ids, const Value& activities);
bool IsSwitchControlOpenByServer(int64_t mask);

// Whether a condition such as ">=1.6.2 && <2.0 || =1.5.9.3" holds for a packed version. Missing numbers of a version
// read 0. A text that is no condition never holds.
bool versionConditionHolds(const std::string& condition, int64_t version);
