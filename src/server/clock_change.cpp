#include "server/clock_change.h"

#include <chrono>
#include <filesystem>

#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "home/town/dungeon_record.h"
#include "host/clock.h"
#include "modes/challenges/instance_record.h"
#include "profile/event_flags.h"
#include "puzzle/puzzle_player.h"
#include "quests/task_record.h"
#include "runtime/game_clock.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "shop/recharge_table.h"
#include "social/friend_record.h"
#include "social/mail_record.h"
#include "social/message_record.h"

namespace {
constexpr int64_t LONGEST_TIMER = 62 * ONE_DAY_SEC;

// Moves the given time fields of all records of one kind, for example after the clock was set back.
template <class Record, class Move>
void moveMoments(Many<Record>& records, std::initializer_list<int64_t Record::*> moments, Move moved) {
    for (auto& [id, record] : records.all())
        for (auto moment : moments)
            if (moved(record.*moment) != record.*moment) records[id].*moment = moved(record.*moment);
}

bool endsWithAGameDay(const CooldownRecord& event) {
    return event.EndTime > 0 && event.EndTime == endOfGameDay(event.EndTime);
}

// False for an event that began under a wrong date. An event of today counts as begun even if somebody has put the
// clock right to some minutes before its start.
bool hasBegun(const CooldownRecord& event) { return gameDayOf(event.OccurTime) <= gameDayOf(serverNow()); }

// A player's absence from one game day to a later one, and what they had before it.
struct Absence {
    int64_t leftOn = 0, cameBackOn = 0;  // game days
    BasicRecord basic;
    CooldownRecord puzzle;               // the match-3 mode's sign-ins
    std::vector<CooldownRecord> events;  // the timed events that ended during the absence
    std::vector<TaskRecord> tasks;       // the daily and weekly tasks
    static void registerKeys(Keys<Absence>& keys) {
        keys.registerKey("leftOn", &Absence::leftOn);
        keys.registerKey("cameBackOn", &Absence::cameBackOn);
        keys.registerKey("basic", &Absence::basic);
        keys.registerKey("puzzle", &Absence::puzzle);
        keys.registerKey("events", &Absence::events);
        keys.registerKey("tasks", &Absence::tasks);
    }
};

struct AbsenceNotes {
    std::vector<Absence> absences;  // the player's latest absences, the oldest first
    static void registerKeys(Keys<AbsenceNotes>& keys) { keys.registerKey("latestAbsences", &AbsenceNotes::absences); }
};

// Gives a player back what they had before an absence that a wrong date made up.
void undoAbsence(ServerPlayer& player, const Absence& absence) {
    const int64_t now = serverNow();
    for (const CooldownRecord& ended : absence.events)
        if (endsWithAGameDay(ended) && hasBegun(ended)) player.events.add(ended);
    const BasicRecord& before = absence.basic;
    BasicRecord& basic = *player.basic;
    // Returns how many days of a month card have passed unused during the absence.
    auto daysLost = [&](int64_t days, int64_t claimed) {
        return monthCardDaysLeft(days, claimed, absence.leftOn * ONE_DAY_SEC) -
               monthCardDaysLeft(days, claimed, absence.cameBackOn * ONE_DAY_SEC);
    };
    if (basic.Card1Time > now) basic.Card1Count += daysLost(before.Card1Count, before.Card1Time);
    if (basic.Card2Time > now) basic.Card2Count += daysLost(before.Card2Count, before.Card2Time);
    basic.ArenaScore = std::max(basic.ArenaScore, before.ArenaScore);
    basic.ArenaStage = before.ArenaStage;
    basic.DailyMaxMap = std::max(basic.DailyMaxMap, before.DailyMaxMap);
    if (basic.SignTime > now && before.SignMask1 & ~basic.SignMask1) {  // the player has begun another month's sign-ins
        basic.SignMask1 = before.SignMask1;
        basic.SignMask2 = before.SignMask2;
        basic.SignTime = before.SignTime;
    }
    CooldownRecord* puzzle = player.events.find(puzzle::COOL_PUZZLE_VALUES);
    if (puzzle && puzzle->Flag[puzzle::DailyWeek] > puzzle::dayNumber(now))
        for (size_t value : {puzzle::DailyMask, puzzle::DailyWeek}) puzzle->Flag[value] = absence.puzzle.Flag[value];
    for (const TaskRecord& task : absence.tasks)
        if (const TaskRecord* later = player.tasks.read(task.TaskID); later && later->Time > now)
            player.tasks.add(task);
}

// Moves a number of a player's notes if it looks like a time. Counts, prices and ids are far from the times of these
// years.
int64_t movedIfMoment(const ClockSetBack& change, int64_t number) {
    return number <= change.noted + LONGEST_TIMER ? change.moved(number) : number;
}
}  // namespace

// Returns the time at which this program was built. A new world begins at this time if the device's date is impossible.
static int64_t buildDate() {
    const auto written = std::filesystem::last_write_time("/proc/self/exe");
    return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::file_clock::to_sys(written).time_since_epoch())
        .count();
}

void correctWrongDate(WorldNotes& world) {
    constexpr int64_t LONGEST_ABSENCE = 365 * ONE_DAY_SEC, DOUBT = ONE_DAY_SEC;
    const int64_t device = int64_t(hostClock.device());
    if (device < FIRST_RIGHT_DATE) {
        const int64_t present = std::max(world.clock ? world.clock : buildDate(), FIRST_RIGHT_DATE);
        return hostClock.correct(double(present), -HUGE_VAL, double(FIRST_RIGHT_DATE));
    }
    // The right date is hardly earlier than the last noted time, unless that time was wrong itself. This is possible
    // for a day after the world's time has jumped ahead. Later, the jump counts as the end of a pause.
    const bool hasJustLeapt = world.leaptFrom != 0 && world.clock - world.leaptTo < DOUBT;
    const int64_t earliest = (hasJustLeapt ? world.leaptFrom : world.clock) - MOST_DAYS_AHEAD * ONE_DAY_SEC;
    const bool tooEarly = device < earliest, tooLate = world.clock != 0 && device - world.clock >= LONGEST_ABSENCE;
    if ((!tooEarly && !tooLate) || hostClock.isSynchronized()) {
        world.doubtedDate = 0;
        return;
    }
    const int64_t kept = device - world.doubtedDate;  // seconds since the device's date was first doubted
    if (kept >= DOUBT && kept < LONGEST_ABSENCE) return;
    if (kept < 0 || kept >= DOUBT) world.doubtedDate = device;
    hostClock.correct(double(world.clock), double(world.doubtedDate), double(world.doubtedDate + DOUBT));
}

void ClockSetBack::move(Value& notes) const {
    if (notes.is_number_integer()) {
        if (const int64_t number = integer(notes); number > now) notes = movedIfMoment(*this, number);
    } else if (notes.is_number_float()) {
        if (const int64_t whole = integer(notes); movedIfMoment(*this, whole) != whole) notes = moved(whole);
    } else if (notes.is_object()) {
        for (auto& [name, note] : notes.items())
            if (name != "seed") move(note);
    }
}

// Moves the times in a player's records after the clock was set back. Times that only tell on which day something was
// claimed are changed in `returnToToday` instead.
void ClockSetBack::move(ServerPlayer& player) const {
    auto back = [this](int64_t moment) { return moved(moment); };
    PlayerBaseRecord& base = *player.base;
    BasicRecord& basic = *player.basic;
    for (int64_t* moment : {&base.registTime, &base.loginTime, &base.lastLoginTime, &base.lastLogoutTime,
                            &basic.StaminaUpTime, &basic.SkillLastTime, &basic.pvpNextTime, &basic.TowerCleanTime})
        *moment = moved(*moment);
    moveMoments(player.hangups, {&HangupRecord::worktime}, back);
    moveMoments(player.cards, {&CardRecord::Practicing}, back);
    moveMoments(player.mails, {&MailRecord::send_time, &MailRecord::open_time}, back);
    moveMoments(player.messages, {&MessageRecord::sendTime}, back);
    moveMoments(player.friends, {&FriendRecord::LastLoginTime}, back);
    moveMoments(player.dungeons,
                {&DungeonRecord::OpenTime, &DungeonRecord::EnemyStartTime, &DungeonRecord::EnemyEndTime,
                 &DungeonRecord::OriginalEndTime, &DungeonRecord::SpeedUpStartTime, &DungeonRecord::SpeedUpEndTime},
                back);
    // A timed event keeps its end if it began before the wrong date. An event that allows something once a day also
    // keeps it if the clock goes back by a day or two. Otherwise players could use it again by changing the date back
    // and forth.
    const bool daysStay = noted - now <= MOST_DAYS_AHEAD * ONE_DAY_SEC;
    for (auto& [id, unchanged] : player.events.all()) {
        CooldownRecord& event = player.events[id];
        const bool endStays =
            event.OccurTime <= now || endsWithAGameDay(event) || (daysStay && event.Type == COOLDOWN_DAY);
        event.OccurTime = moved(event.OccurTime);
        if (!endStays) event.EndTime = event.endedBefore(noted) ? moved(event.EndTime) - 1 : moved(event.EndTime);
        if (id == COOL_WELFARE_SELF_TIME) event.value() = endOfSeason(base.registTime) + 1;
        else if (id != COOL_DAILY_SIGN)
            for (int64_t& flag : event.Flag) flag = movedIfMoment(*this, flag);
    }
    // Timed events that only the wrong date has ended go on. Events that end with a game day follow in `returnToToday`.
    for (const Absence& absence : player.notes.read<AbsenceNotes>().absences)
        for (const CooldownRecord& ended : absence.events)
            if (hasBegun(ended) && !ended.endedBefore(now) && !endsWithAGameDay(ended) && !player.events.has(ended.ID))
                player.events.add(ended);
    move(player.notes.all());
    if (player.notes.contains("later"))
        for (Value& timer : player.notes["later"]) move(timer);
}

void noteAbsence(ServerPlayer& player) {
    const int64_t now = serverNow();
    Absence absence{
        .leftOn = player.notes.read<VisitNotes>().day, .cameBackOn = gameDayOf(now), .basic = player.basic.read()};
    for (auto& [id, event] : player.events.all())
        if (event.endedBefore(now)) absence.events.push_back(event);
    if (const CooldownRecord* puzzle = player.events.read(puzzle::COOL_PUZZLE_VALUES)) absence.puzzle = *puzzle;
    for (auto& [id, task] : player.tasks.all())
        if (task.Time) absence.tasks.push_back(task);
    // An absence that a wrong date has made up can be undone until the right date reaches the day on which the absence
    // ended. That takes at most as many days as the absence seemed to last. The absence for which this time ends first
    // is forgotten.
    constexpr size_t MOST_ABSENCES = 5;
    auto& absences = player.notes.of<AbsenceNotes>().absences;
    auto undoneUntil = [](const Absence& one) { return one.cameBackOn + (one.cameBackOn - one.leftOn); };
    if (absences.size() >= MOST_ABSENCES) absences.erase(std::ranges::min_element(absences, {}, undoneUntil));
    absences.push_back(std::move(absence));
}

void returnToToday(ServerPlayer& player) {
    const int64_t now = serverNow(), today = gameDayOf(now);
    auto back = [now](int64_t moment) { return std::min(moment, now); };
    // Removes daily counts, seasons and the like that began under the wrong date. `ClockSetBack` has moved their start
    // to the present moment.
    const auto events = player.events.all();
    for (auto& [id, event] : events)
        if (endsWithAGameDay(event) && event.OccurTime >= now - 1) player.events.remove(id);
    int64_t day = today;
    auto& absences = player.notes.of<AbsenceNotes>().absences;
    for (; !absences.empty() && absences.back().cameBackOn > today; absences.pop_back()) {
        undoAbsence(player, absences.back());
        day = std::min(day, absences.back().leftOn);
    }
    player.notes.of<VisitNotes>().day = day;
    BasicRecord& basic = *player.basic;
    for (int64_t* claimed : {&basic.SignTime, &basic.SevenTime, &basic.Card1Time, &basic.Card2Time})
        *claimed = back(*claimed);
    moveMoments(player.tasks, {&TaskRecord::Time}, back);
    moveMoments(player.instances, {&InstanceRecord::Time}, back);
    moveMoments(player.friends, {&FriendRecord::PeachTime}, back);
    if (CooldownRecord* sign = player.events.find(COOL_DAILY_SIGN))
        sign->Flag[LAST_SIGNED] = back(sign->Flag[LAST_SIGNED]);
}
