// Configuration that doesn't come from the game servers: switches, advertised games, and limited-time activities. It is
// kept in the local database, with one row for each client version.
#pragma once

#include "host/value.h"

struct RemoteConfig {
    // The advertised games and the limited-time activities; null until loaded.
    Value AdvertisementGameList, LIMIT_ACTIVITY_IDS, LIMIT_ACTIVITY_MAP;
    int64_t SwitchControlByServer = 0;
    bool VersionNotMatchStopNetwork = false;
};
extern RemoteConfig remoteConfig;

// The present state of the limited-time activities.
struct LimitActivities {
    bool showVersionOpen = false;  // true if an activity is announced or open, whose title and text follow
    std::string showVersionOpenTitle, showVersionOpenDetail;
    bool showLimitRank = false;  // true if the ranking of an activity is shown
    std::string limitActivityID;
    bool operator==(const LimitActivities&) const = default;
};
extern LimitActivities limitActivities;

// Loads the stored configuration for this client version.
void applyStoredConfig();
// Updates `limitActivities` for the present time and this client version.
void UpdateLimitActivtyDataByHttpDownload();

// Applies the version check's answer: the switches, and whether this version may go online.
void SerServerVersionTable(const Value& answer);
void ResetSwitchControlByServer(int64_t switches);
void SetVersionNotMatchStopNetwork();
void AdvertisementGameListCallback(const Value& list);
void ActivityListCallback(const Value& ids, const Value& activities);
bool IsSwitchControlOpenByServer(int64_t mask);

// Checks a condition such as ">=1.6.2 && <2.0 || =1.5.9.3" for a version number. Missing parts of a version count as 0.
// An invalid condition is false.
bool versionConditionHolds(const std::string& condition, int64_t version);
