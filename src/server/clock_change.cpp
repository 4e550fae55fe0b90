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

// Records what a player has lost by an absence of more than two days.
struct Absence {
    int64_t cameBackOn = 0;                // the game day on which the absence ended
    std::vector<CooldownRecord> events;    // timed events that ended during the absence
    int64_t card1Days = 0, card2Days = 0;  // how many days of the player's month cards passed unused
    int64_t signIns = 0, firstSignIn = 0;  // the match-3 mode's cycle of sign-ins, which the next sign-in may replace
    static void registerKeys(Keys<Absence>& keys) {
        keys.registerKey("endedOn", &Absence::cameBackOn);
        keys.registerKey("events", &Absence::events);
        keys.registerKey("card1Days", &Absence::card1Days);
        keys.registerKey("card2Days", &Absence::card2Days);
        keys.registerKey("signIns", &Absence::signIns);
        keys.registerKey("firstSignIn", &Absence::firstSignIn);
    }
};

struct AbsenceNotes {
    std::vector<Absence> absences;  // the player's latest long absences, the oldest first
    static void registerKeys(Keys<AbsenceNotes>& keys) { keys.registerKey("absences", &AbsenceNotes::absences); }
};

// Gives the player back what they lost by an absence that never happened, because the device had a wrong date. Such an
// absence ends in the future.
void undoAbsence(ServerPlayer& player, const Absence& absence) {
    const int64_t now = serverNow();
    for (const CooldownRecord& ended : absence.events) {
        // This timed event also began while the device had the wrong date.
        if (gameDayOf(ended.OccurTime) > gameDayOf(now)) continue;
        const CooldownRecord* next = player.events.read(ended.ID);
        const bool boughtAnew = next && !endsWithAGameDay(*next) && next->EndTime > ended.EndTime;
        if (!ended.endedBefore(now) && !boughtAnew) player.events.add(ended);
    }
    BasicRecord& basic = *player.basic;
    if (basic.Card1Time > now) basic.Card1Count += absence.card1Days;
    if (basic.Card2Time > now) basic.Card2Count += absence.card2Days;
    CooldownRecord* puzzle = player.events.find(puzzle::COOL_PUZZLE_VALUES);
    if (puzzle && puzzle->Flag[puzzle::DailyWeek] > puzzle::dayNumber(now)) {
        puzzle->Flag[puzzle::DailyMask] = absence.signIns;
        puzzle->Flag[puzzle::DailyWeek] = absence.firstSignIn;
    }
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
    // The world notes its time in `clock` only once a minute.
    const int64_t device = int64_t(hostClock.device()), present = world.clock + 60;
    if (device < FIRST_RIGHT_DATE) {
        const int64_t earliest = std::max(world.clock ? present : buildDate(), FIRST_RIGHT_DATE);
        return hostClock.correct(double(earliest), -HUGE_VAL, double(FIRST_RIGHT_DATE));
    }
    // The device's date may be earlier than the time that the world has noted last. It is right if the noted time was
    // wrong: the world's time has then jumped past the device's date.
    const bool tooEarly =
        device < world.clock - MOST_DAYS_AHEAD * ONE_DAY_SEC && (world.leaptFrom == 0 || device < world.leaptFrom);
    const bool tooLate = world.clock != 0 && device - world.clock >= LONGEST_ABSENCE;
    if ((!tooEarly && !tooLate) || hostClock.isSynchronized()) {
        world.doubtedDate = 0;
        return;
    }
    const int64_t kept = device - world.doubtedDate;  // seconds since the device's date was first doubted
    if (kept >= DOUBT && kept < LONGEST_ABSENCE) return;
    if (kept < 0 || kept >= DOUBT) world.doubtedDate = device;
    hostClock.correct(double(present), double(world.doubtedDate), double(world.doubtedDate + DOUBT));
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
    // Timed events that end at midnight allow something once a day. Their ends don't move if the clock goes back by a
    // day or two. Otherwise players could change the date back and forth to use them again.
    const bool daysStay = noted - now <= MOST_DAYS_AHEAD * ONE_DAY_SEC;
    for (auto& [id, unchanged] : player.events.all()) {
        CooldownRecord& event = player.events[id];
        event.OccurTime = moved(event.OccurTime);
        if (!endsWithAGameDay(event) && !(daysStay && event.Type == COOLDOWN_DAY))
            event.EndTime = event.endedBefore(noted) ? moved(event.EndTime) - 1 : moved(event.EndTime);
        if (id != COOL_DAILY_SIGN)
            for (int64_t& flag : event.Flag) flag = movedIfMoment(*this, flag);
    }
    move(player.notes.all());
    if (player.notes.contains("later"))
        for (Value& timer : player.notes["later"]) move(timer);
}

void noteAbsence(ServerPlayer& player) {
    const int64_t now = serverNow(), left = player.notes.read<VisitNotes>().dayTurned;
    const BasicRecord& basic = player.basic.read();
    auto daysLost = [&](int64_t days, int64_t claimed) {
        return monthCardDaysLeft(days, claimed, left) - monthCardDaysLeft(days, claimed, now);
    };
    Absence absence{.cameBackOn = gameDayOf(now),
                    .card1Days = daysLost(basic.Card1Count, basic.Card1Time),
                    .card2Days = daysLost(basic.Card2Count, basic.Card2Time)};
    for (auto& [id, event] : player.events.all())
        if (event.endedBefore(now)) absence.events.push_back(event);
    if (const CooldownRecord* puzzle = player.events.read(puzzle::COOL_PUZZLE_VALUES)) {
        absence.signIns = puzzle->Flag[puzzle::DailyMask];
        absence.firstSignIn = puzzle->Flag[puzzle::DailyWeek];
    }
    constexpr size_t MOST_ABSENCES = 5;
    auto& absences = player.notes.of<AbsenceNotes>().absences;
    absences.push_back(std::move(absence));
    if (absences.size() > MOST_ABSENCES) absences.erase(absences.begin());
}

void returnToToday(ServerPlayer& player) {
    const int64_t now = serverNow(), ahead = (player.gameDay() - gameDayOf(now)) * ONE_DAY_SEC;
    auto back = [now](int64_t moment) { return std::min(moment, now); };
    for (auto& [id, event] : player.events.all())
        if (endsWithAGameDay(event)) player.events[id].EndTime -= ahead;
    for (int64_t season : {COOL_ENDLESSTOWER_FLOOR, COOL_ARENA_COUNT})
        if (CooldownRecord* event = player.events.find(season)) event->EndTime = endOfSeason(now);
    auto& absences = player.notes.of<AbsenceNotes>().absences;
    for (; !absences.empty() && absences.back().cameBackOn > gameDayOf(now); absences.pop_back())
        undoAbsence(player, absences.back());
    BasicRecord& basic = *player.basic;
    for (int64_t* claimed : {&basic.SignTime, &basic.SevenTime, &basic.Card1Time, &basic.Card2Time})
        *claimed = back(*claimed);
    moveMoments(player.tasks, {&TaskRecord::Time}, back);
    moveMoments(player.instances, {&InstanceRecord::Time}, back);
    moveMoments(player.friends, {&FriendRecord::PeachTime}, back);
    if (CooldownRecord* sign = player.events.find(COOL_DAILY_SIGN))
        sign->Flag[LAST_SIGNED] = back(sign->Flag[LAST_SIGNED]);
}
