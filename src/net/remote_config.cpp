#include "net/remote_config.h"

#include <charconv>

#include "host/log.h"
#include "net/local_db.h"
#include "runtime/client_version.h"
#include "runtime/game_clock.h"
#include "runtime/text.h"

RemoteConfig remoteConfig;
LimitActivities limitActivities;

// ---- The configuration in the local database

namespace {
Value storedConfig() {
    Value config;
    if (LocalDB().Exec("CREATE TABLE IF NOT EXISTS Tbl_httpLuaConfigFile (ID INTEGER primary key, data BLOB);") != 0)
        logwarn("create Tbl_httpLuaConfigFile table error");
    else if (LocalDB().GetLuaObj(
                 "SELECT data FROM Tbl_httpLuaConfigFile WHERE ID = " + std::to_string(SERVER_VERSION) + ";", config) !=
             0)
        logwarn("SELECT from Tbl_httpLuaConfigFile error");
    return config.is_object() ? config : Value::object();
}

// Changes some fields of the stored configuration and keeps the others.
void store(const Value& fields) {
    Value config = storedConfig();
    config.update(fields);
    LocalDB().SaveLuaObj(
        "INSERT OR REPLACE INTO Tbl_httpLuaConfigFile(ID, data) VALUES(" + std::to_string(SERVER_VERSION) + ", ?);",
        config);
}
}  // namespace

void applyStoredConfig() {
    Value config = storedConfig();
    remoteConfig.AdvertisementGameList = field(config, "AdvertisementGameList");
    remoteConfig.SwitchControlByServer = integer(field(config, "SwitchControlByServer"));
    remoteConfig.LIMIT_ACTIVITY_IDS = field(config, "LIMIT_ACTIVITY_IDS");
    remoteConfig.LIMIT_ACTIVITY_MAP = field(config, "LIMIT_ACTIVITY_MAP");
    limitActivities = {};
    if (remoteConfig.LIMIT_ACTIVITY_IDS.is_structured()) UpdateLimitActivtyDataByHttpDownload();
}

void ResetSwitchControlByServer(int64_t switches) {
    dlog("ResetSwitchControlByServer:%lld", (long long)switches);
    remoteConfig.SwitchControlByServer = switches;
    store({{"SwitchControlByServer", switches}});
}

void SetVersionNotMatchStopNetwork() { remoteConfig.VersionNotMatchStopNetwork = true; }

// Applies the version check's answer. The answer also names the address of a list of games, which this client doesn't
// fetch.
void SerServerVersionTable(const Value& answer) {
    constexpr int64_t WARN_STOP = 3, VERSION_WARN_STOP = 10;
    ResetSwitchControlByServer(integer(field(answer, "SwtichControl")));
    if (integer(field(answer, "warn")) == WARN_STOP || integer(field(answer, "versionWarn")) >= VERSION_WARN_STOP)
        SetVersionNotMatchStopNetwork();
    // Activities in the answer itself are added to the stored ones, but aren't stored.
    const Value& named = field(answer, "activities");
    Value& all = remoteConfig.LIMIT_ACTIVITY_MAP;
    if (all.is_null()) all = Value::object();
    if (named.is_object() && all.is_object()) all.update(named);
    UpdateLimitActivtyDataByHttpDownload();
}

void AdvertisementGameListCallback(const Value& list) {
    remoteConfig.AdvertisementGameList = list;
    store({{"AdvertisementGameList", list}});
}

void ActivityListCallback(const Value& ids, const Value& activities) {
    if (!activities.is_structured()) return;
    remoteConfig.LIMIT_ACTIVITY_IDS = ids;
    remoteConfig.LIMIT_ACTIVITY_MAP = activities;
    store({{"LIMIT_ACTIVITY_IDS", ids}, {"LIMIT_ACTIVITY_MAP", activities}});
    UpdateLimitActivtyDataByHttpDownload();
}

bool IsSwitchControlOpenByServer(int64_t mask) { return (remoteConfig.SwitchControlByServer & mask) != 0; }

// ---- Conditions on the version

namespace {
std::optional<int64_t> packedVersion(std::string_view text) {
    int64_t packed = 0;
    for (int64_t weight : {100000000, 1000000, 1000, 1}) {
        int64_t part = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), part);
        if (error != std::errc() || part < 0 || part > 999999) return {};
        packed += part * weight;
        text.remove_prefix(size_t(end - text.data()));
        if (text.empty()) return packed;
        if (text[0] != '.') return {};
        text.remove_prefix(1);
    }
    return {};
}

std::optional<bool> comparisonHolds(std::string_view text, int64_t version) {
    size_t digits = text.find_first_of("0123456789");
    if (digits == std::string_view::npos) return {};
    auto wanted = packedVersion(text.substr(digits));
    if (!wanted) return {};
    std::string_view sign = text.substr(0, digits);
    if (sign == ">=") return version >= *wanted;
    if (sign == "<=") return version <= *wanted;
    if (sign == ">") return version > *wanted;
    if (sign == "<") return version < *wanted;
    if (sign == "=" || sign == "==") return version == *wanted;
    return {};
}
}  // namespace

bool versionConditionHolds(const std::string& condition, int64_t version) {
    std::string plain = condition;
    std::erase(plain, ' ');
    bool holds = false;
    for (auto& alternative : Split(plain, "||")) {
        bool all = true;
        for (auto& comparison : Split(alternative, "&&")) {
            auto result = comparisonHolds(comparison, version);
            if (!result) return false;
            all &= *result;
        }
        holds |= all;
    }
    return holds;
}

// ---- Limited-time activities

namespace {
// Returns a time whose date or hour may be missing; missing parts are taken from the present time.
int64_t momentOf(const Value& moment, const Calendar& now, int64_t missing) {
    return timeOf({.year = integer(field(moment, "year"), now.year),
                   .month = integer(field(moment, "month"), now.month),
                   .day = integer(field(moment, "day"), now.day),
                   .hour = integer(field(moment, "hour"), now.hour),
                   .min = integer(field(moment, "min"), missing),
                   .sec = integer(field(moment, "sec"), missing)});
}

bool holdsNow(const Value& window) {
    if (!window.is_object()) return false;
    int64_t now = gameTime();
    Calendar calendar = calendarOf(now);
    return momentOf(field(window, "startTime"), calendar, 0) <= now &&
           now <= momentOf(field(window, "endTime"), calendar, 59);
}
}  // namespace

void UpdateLimitActivtyDataByHttpDownload() {
    limitActivities = {};
    const Value& activities = remoteConfig.LIMIT_ACTIVITY_MAP;
    if (!activities.is_structured()) return;
    for (auto& [key, activity] : activities.items()) {
        if (!versionConditionHolds(text(field(activity, "checkVersionStr")), SERVER_VERSION)) continue;
        const Value& windows = field(activity, "openTime");
        bool ready = holdsNow(field(activity, "readyTime"));
        bool open = std::ranges::any_of(windows, holdsNow);
        if (!open && holdsNow(field(activity, "rewardTime"))) {
            limitActivities.showLimitRank = true;
            // The activities of an array are numbered from 1.
            limitActivities.limitActivityID = activities.is_array() ? std::to_string(std::stoll(key) + 1) : key;
        }
        if (ready || open) {
            limitActivities.showVersionOpen = true;
            limitActivities.showVersionOpenTitle = text(field(activity, "title"));
            limitActivities.showVersionOpenDetail = text(field(activity, "context"));
        }
    }
}
