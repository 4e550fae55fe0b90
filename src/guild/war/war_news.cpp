#include "guild/war/war_news.h"

#include "modes/challenges/attempts.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"

void WarNews::takeCities(const Value& infos) {
    for (int index = 1; index <= WAR_CITIES; ++index)
        if (const Value& info = at(infos, index); info.is_object())
            cities[size_t(index)] = {int(std::clamp<int64_t>(integer(field(info, "country")), 0, 3)),
                                     integer(field(info, "playerCount"))};
    markedCity = int(integer(field(infos, "markedCity"), markedCity));
}

void WarNews::take(const Value& extra) {
    takeCities(field(extra, "infos"));
    if (extra.contains("records")) {
        records.clear();
        for (const Value& record : field(extra, "records")) records.push_back(text(record));
    }
    if (!extra.contains("merit")) return;
    merit = integer(field(extra, "merit"));
    weekMerit = integer(field(extra, "weekMerit"));
    selfRank = integer(field(extra, "selfRank"));
    ranks = field(extra, "ranks");
    for (int64_t n = 0; Task & task : tasks) {
        const Value& told = at(field(extra, "tasks"), ++n);
        task = {integer(field(told, "reached")), std::max<int64_t>(integer(field(told, "claimed")), 0)};
    }
}

static int firstFlagOf(CooldownId id, int64_t most) {
    const CooldownRecord* record = GetCooldownMgr().GetCoolDownInfoByID(id);
    return record ? int(std::clamp<int64_t>(record->value(), 0, most)) : 0;
}

int myWarCamp() { return firstFlagOf(COOL_COUNTRYWAR_COUNTRY, 3); }
int myWarCity() { return std::max(firstFlagOf(COOL_COUNTRYWAR_CITY, WAR_CITIES), 1); }
bool warRests() {
    constexpr int64_t MONDAY = 1, WAR_BEGINS = 5;
    return weekdayOf(gameTime()) == MONDAY && calendarOf(gameTime()).hour < WAR_BEGINS;
}
bool warSalaryIsDue() { return !GetCooldownMgr().GetCoolDownInfoByID(COOL_COUNTRYWAR_DAILYSALARY); }
const CooldownRecord* warMarch() { return GetCooldownMgr().GetCoolDownInfoByID(COOL_COUNTRYWAR_MOVE); }
bool isWarCityOpen(int city) { return GetCooldownMgr().GetCoolDownInfoByID(COOL_COUNTRYWAR_CITYOPEN + city); }

std::optional<WarCount> warCount(CooldownId id) {
    const CooldownRecord* record = GetCooldownMgr().GetCoolDownInfoByID(id);
    if (!record) return {};
    if (id == COOL_COUNTRYWAR_DEFENCE) return WarCount{record->Flag[TRIES_LEFT], 0, 0};
    const int64_t period = id == COOL_COUNTRYWAR_DIG ? WAR_DIG_SECONDS : WAR_ATTACK_SECONDS;
    const auto [count, nextIn] =
        attemptsAfter(record->Flag[TRIES_LEFT], gameTime() - record->Flag[LAST_TRY], period, WAR_MOST_COUNTS);
    return WarCount{count, nextIn, std::max<int64_t>(record->Flag[DIG_LOCKED_UNTIL] - gameTime(), 0)};
}

std::string inCampColour(int camp, const std::string& words) {
    return std::string("[") + warCamp(camp).colour + "]" + words + "[/]";
}

// Returns the text of a record in the war's log. A record consists of one digit for the camp that took the city, one
// for its former owner, and the number of the city.
std::string warLogLine(const std::string& record) {
    if (record.size() < 3) return "";
    const int taker = record[0] - '0', holder = record[1] - '0';
    const std::string who = inCampColour(taker, warCamp(taker).name),
                      city = warCityName(std::atoi(record.substr(2, 2).c_str()));
    if (holder == 0) return who + "占领了" + city;
    return who + "攻占了" + inCampColour(holder, warCamp(holder).name) + "的" + inCampColour(holder, city);
}

std::string warTimeLeft(int64_t now) {
    const Calendar clock = calendarOf(now);
    const int64_t today = ONE_DAY_SEC - clock.hour * 3600 - clock.min * 60 - clock.sec;
    return std::to_string((7 - weekdayOf(now)) % 7) + "天" + std::to_string(today / 3600) + "小时" +
           std::to_string(today % 3600 / 60) + "分";
}
