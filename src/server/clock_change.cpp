#include "server/clock_change.h"

#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "home/town/dungeon_record.h"
#include "modes/challenges/instance_record.h"
#include "profile/event_flags.h"
#include "quests/task_record.h"
#include "runtime/game_clock.h"
#include "social/friend_record.h"
#include "social/mail_record.h"
#include "social/message_record.h"

namespace {
constexpr int64_t LONGEST_TIMER = 62 * ONE_DAY_SEC;

// Changes these moments of every record of a unit.
template <class Record, class Move>
void moveMoments(Many<Record>& records, std::initializer_list<int64_t Record::*> moments, Move moved) {
    for (auto& [id, record] : records.all())
        for (auto moment : moments)
            if (moved(record.*moment) != record.*moment) records[id].*moment = moved(record.*moment);
}

bool endsWithAGameDay(const CooldownRecord& event) {
    return event.EndTime > 0 && event.EndTime == endOfGameDay(event.EndTime);
}

// For a number that may be anything. No count, price or id comes near the moments of these years.
int64_t movedIfMoment(const ClockSetBack& change, int64_t number) {
    return number <= change.noted + LONGEST_TIMER ? change.moved(number) : number;
}
}  // namespace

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

// Moments that only say on which day something was claimed stay: see `returnToToday`.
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
    for (auto& [id, unchanged] : player.events.all()) {
        CooldownRecord& event = player.events[id];
        event.OccurTime = moved(event.OccurTime);
        if (!endsWithAGameDay(event))
            event.EndTime = event.endedBefore(noted) ? moved(event.EndTime) - 1 : moved(event.EndTime);
        if (id != COOL_DAILY_SIGN)
            for (int64_t& flag : event.Flag) flag = movedIfMoment(*this, flag);
    }
    move(player.notes.all());
    if (player.notes.contains("later"))
        for (Value& timer : player.notes["later"]) move(timer);
}

void returnToToday(ServerPlayer& player) {
    const int64_t now = serverNow(), ahead = (player.gameDay() - gameDayOf(now)) * ONE_DAY_SEC;
    auto back = [now](int64_t moment) { return std::min(moment, now); };
    BasicRecord& basic = *player.basic;
    for (int64_t* claimed : {&basic.SignTime, &basic.SevenTime, &basic.Card1Time, &basic.Card2Time})
        *claimed = back(*claimed);
    moveMoments(player.tasks, {&TaskRecord::Time}, back);
    moveMoments(player.instances, {&InstanceRecord::Time}, back);
    moveMoments(player.friends, {&FriendRecord::PeachTime}, back);
    for (auto& [id, event] : player.events.all())
        if (endsWithAGameDay(event)) player.events[id].EndTime -= ahead;
    if (CooldownRecord* sign = player.events.find(COOL_DAILY_SIGN))
        sign->Flag[LAST_SIGNED] = back(sign->Flag[LAST_SIGNED]);
}
