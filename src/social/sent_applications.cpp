#include "social/sent_applications.h"

#include "host/log.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"

namespace {

constexpr const char* APPLICATIONS_KEY = "AddFriendInfo";
constexpr size_t APPLICATION_WIDTH = 20;

struct StoredApplication : SentApplication {
    int64_t playerId;
};

std::vector<StoredApplication> readApplications() {
    const std::string all = LuaUserDefault.getStringForKey(APPLICATIONS_KEY);
    std::vector<StoredApplication> records;
    for (size_t at = 0; at + APPLICATION_WIDTH <= all.size(); at += APPLICATION_WIDTH) {
        auto digits = [&](size_t from, size_t count) { return std::atoll(all.substr(at + from, count).c_str()); };
        records.push_back({{int(digits(8, 1)), digits(9, 10)}, digits(0, 8)});
    }
    return records;
}

void writeApplications(const std::vector<StoredApplication>& records) {
    std::string all;
    for (const StoredApplication& one : records) {
        char record[64];
        std::snprintf(record, sizeof record, "%08d%01d%010lld,", int(one.playerId), one.state, (long long)one.time);
        all += record;
    }
    LuaUserDefault.setStringForKey(APPLICATIONS_KEY, all);
    LuaUserDefault.flush();
}

}  // namespace

SentApplication getAddFriendInfo(int64_t playerId) {
    for (const StoredApplication& one : readApplications())
        if (one.playerId == playerId) return one;
    return {};
}

void setAddFriendInfo(int64_t playerId, int state) {
    if (playerId < 0 || playerId > 99999999 || state < 0 || state > 9)
        return logwarn("the application to %lld fits into no record", (long long)playerId);
    auto records = readApplications();
    const StoredApplication fresh{{state, gameTime()}, playerId};
    if (auto old = std::ranges::find(records, playerId, &StoredApplication::playerId); old != records.end())
        *old = fresh;
    else records.push_back(fresh);
    writeApplications(records);
}

void delAddFriendInfo() {
    auto records = readApplications();
    if (std::erase_if(records, [](auto& one) { return gameDayOf(one.time) != gameDayOf(gameTime()); }))
        writeApplications(records);
}
