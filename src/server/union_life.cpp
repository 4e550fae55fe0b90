#include "server/union_life.h"

#include "modes/challenges/world_boss_rules.h"
#include "runtime/game_clock.h"
#include "runtime/texts.h"
#include "server/answers.h"
#include "server/answers/chat.h"
#include "server/fortunes.h"
#include "server/player_profile.h"
#include "server/server.h"

namespace {

enum UnionText {
    UNION_NAMES = 1,
    UNION_NOTICES,
    UNION_TALK,
    TALK_TO_LEADER,
    TALK_OF_LEADER,
    MORNING_TALK,
    BOSS_TALK,
};

constexpr int64_t MOST_DAYS = 7;  // the most past days for which the server makes up what simulated members did

int64_t beginOfGameDay(int64_t day) { return day * ONE_DAY_SEC - DailyRefreshTime; }

// Returns a random number from 0 up to `span`. It is always the same for the same player and occasion.
int64_t habitOf(Server& server, int64_t player, int64_t occasion, int64_t span) {
    return int64_t(luckOf(server, int(player - FIRST_SIMULATED_ID), LUCK_IN_UNION, occasion) * double(span));
}

// Begins a new day in a union. A simulated leader hands out as many red packets as the supplies allow, starting with
// another kind each day.
void beginUnionDay(KeptUnion& kept, int64_t day) {
    kept.day = day;
    kept.packets = {};
    for (KeptMember& member : kept.members) {
        member.givenToday = 0;
        member.taken = {};
    }
    for (int64_t turn = 0; turn < PACKET_KINDS; ++turn) {
        const int64_t kind = (day + turn) % PACKET_KINDS + 1;
        if (isSimulatedId(kept.leader().id) || kept.autoMode[size_t(kind - 1)] == '1')
            handOutPackets(kept, kind, beginOfGameDay(day));
    }
}

void visitUnion(Server& server, KeptUnion& kept, KeptMember& member, int64_t time) {
    member.visited = time;
    for (int64_t left = server.roll(1, 2); left > 0; --left)
        noteDonation(server, kept, member, server.chance(.3) ? DONATE_DIAMONDS : DONATE_MONEY, time);
    noteRoll(member, std::min(server.roll(1, 5), server.roll(1, 6)), time);
}

// Plays the simulated members' day up to `until`. Each visits the union once, between 07:00 and 23:00, and takes a red
// packet within two hours.
void liveUnionDay(Server& server, KeptUnion& kept, int64_t until) {
    for (KeptMember& member : kept.members) {
        if (!isSimulatedId(member.id)) continue;
        const int64_t visit = beginOfGameDay(kept.day) + 2 * HOUR + habitOf(server, member.id, kept.day, 16 * HOUR);
        if (visit > kept.livedUntil && visit <= until) visitUnion(server, kept, member, visit);
        for (size_t n = 0; n < kept.packets.size(); ++n) {
            const int64_t since = kept.packets[n].since;
            if (since != 0 && member.taken[n] == 0 && since + habitOf(server, member.id, since, 2 * HOUR) < until)
                takePacket(server, kept, member, int64_t(n) + 1);
        }
    }
    kept.livedUntil = until;
}

// Lets a simulated player join this union or apply for it. Chooses one who has no union and the necessary level.
void sendApplicant(Server& server, KeptUnion& kept, int64_t time) {
    constexpr size_t MOST_WAITING = 10;
    if (kept.limitType == UNION_CLOSED || kept.full() || kept.applications.size() >= MOST_WAITING) return;
    const int64_t first = server.roll(0, SIMULATED_PLAYERS - 1);
    for (int64_t step = 0; step < SIMULATED_PLAYERS; ++step) {
        const int64_t id = FIRST_SIMULATED_ID + (first + step) % SIMULATED_PLAYERS;
        if (kept.member(id) || kept.hasApplied(id) || isInAUnion(server, id)) continue;
        if (server.population.profile(id)->level < kept.limitLevel) continue;
        if (kept.limitType == UNION_OPEN) admitMember(server, kept, id, time);
        else kept.applications.push_back({id, time});
        return;
    }
}

void answerApplications(Server& server, KeptUnion& kept, int64_t now) {
    for (const auto& [id, time] : std::vector(kept.applications)) {
        if (std::abs(now - time) < LEADER_ANSWERS_AFTER) continue;
        kept.dropApplication(id);
        if (!kept.full() && !kept.member(id) && !isInAUnion(server, id)) admitApplicant(server, kept, id, now);
    }
}

// Lets simulated members leave and join a union with a simulated leader. They only join as long as enough players
// without a union are left who can apply to real leaders. Unions of a higher level get more new members.
void exchangeMembers(Server& server, KeptUnion& kept, int64_t time) {
    // The chance that a member leaves on a day, and the chance that a new one joins, for each level of the union.
    constexpr double LEAVES = .12, COMES = .06;
    constexpr int64_t STAY_ALONE = 200;
    if (!isSimulatedId(kept.leader().id)) return;
    std::vector<int64_t> mayLeave;
    for (const KeptMember& member : kept.members)
        if (isSimulatedId(member.id) && member.post == UNION_MEMBER) mayLeave.push_back(member.id);
    if (!mayLeave.empty() && server.chance(LEAVES))
        removeMember(server, kept, mayLeave[size_t(server.roll(0, std::ssize(mayLeave) - 1))], time);
    if (membersOfAll(server) < SIMULATED_PLAYERS - STAY_ALONE && server.chance(COMES * double(kept.level)))
        sendApplicant(server, kept, time);
}

// Brings a union without real members up to date. Only its experience grows, and members come and go.
void restUnion(Server& server, KeptUnion& kept, int64_t today) {
    constexpr int64_t A_MEMBER_A_DAY = 40;
    if (today <= kept.day) return;
    for (int64_t day = std::max(kept.day, today - MOST_DAYS) + 1; day <= today; ++day)
        exchangeMembers(server, kept, beginOfGameDay(day));
    kept.gain((today - kept.day) * int64_t(kept.members.size()) * A_MEMBER_A_DAY);
    kept.supplies = 100 * kept.level;  // enough for about one day of red packets
    beginUnionDay(kept, today);
    kept.livedUntil = beginOfGameDay(today);
}

std::vector<std::string> linesFor(const KeptMember& speaker, int64_t hour) {
    std::vector<std::string> all = textLines("unions", UNION_TALK);
    auto add = [&](UnionText kind) { std::ranges::copy(textLines("unions", kind), std::back_inserter(all)); };
    add(speaker.post == UNION_LEADER ? TALK_OF_LEADER : TALK_TO_LEADER);
    if (hour >= 5 && hour < 10) add(MORNING_TALK);
    if (bossCanBeFought(hour)) add(BOSS_TALK);
    return all;
}

}  // namespace

std::vector<KeptUnion> simulatedUnions(uint64_t seed) {
    constexpr int64_t FIRST_ID = 1001, UNIONS = 30, MEMBERS = 300;
    std::mt19937_64 dice(seed);
    // Stronger players are more likely to be in a union, and in one of a higher level.
    std::vector<std::pair<uint64_t, int64_t>> drawn;
    for (int64_t place = 0; place < SIMULATED_PLAYERS; ++place)
        drawn.emplace_back(uint64_t(place) + dice() % 400, FIRST_SIMULATED_ID + place);
    std::ranges::sort(drawn, std::greater());

    const auto &names = textLines("unions", UNION_NAMES), &notices = textLines("unions", UNION_NOTICES);
    std::vector<KeptUnion> all;
    auto next = drawn.begin();
    for (int64_t n = 0; n < UNIONS; ++n) {
        KeptUnion& one = all.emplace_back();
        one.id = FIRST_ID + n;
        one.name = names.at(size_t(n));
        one.notice = notices.at(size_t(n) % notices.size());
        one.logo = int64_t(dice() % UNION_LOGOS) + 1;
        one.level = 8 - n * 8 / UNIONS;
        one.experience = int64_t(dice() % uint64_t(UnionLvTab[one.level] / 100)) * 50;
        one.limitType = n % 7 == 6 ? UNION_CLOSED : n % 2 ? UNION_OPEN : UNION_ON_APPLICATION;
        one.limitLevel = n < 4 ? 20 - 5 * n : 0;
        one.day = gameDayOf(serverNow()) - 1;
        const int64_t unplaced = MEMBERS - (next - drawn.begin());
        const int64_t size = n == 0 || n == 16 ? unionCapacity(one.level)
                             : n == UNIONS - 1 ? unplaced
                                               : 12 - (n + 2) / 4;
        for (int64_t m = 0; m < size; ++m) {
            KeptMember& member = one.members.emplace_back();
            member.id = (next++)->second;
            member.post = m == 0 ? UNION_LEADER : m == 1 ? UNION_DEPUTY : UNION_MEMBER;
            member.given = int64_t(dice() % uint64_t(UnionLvTab[one.level] / 250)) * 50;
        }
    }
    return all;
}

void bringUpToDate(Server& server, KeptUnion& kept) {
    const int64_t now = serverNow(), today = gameDayOf(now);
    if (kept.day > today + 1) kept.day = today;  // the device's clock was set back
    if (std::ranges::all_of(kept.members, isSimulatedId, &KeptMember::id)) {
        restUnion(server, kept, today);
    } else {
        while (kept.day < today) {
            liveUnionDay(server, kept, beginOfGameDay(kept.day + 1));
            beginUnionDay(kept, std::max(kept.day + 1, today - MOST_DAYS));
            exchangeMembers(server, kept, beginOfGameDay(kept.day));
        }
        liveUnionDay(server, kept, now);
    }
    if (isSimulatedId(kept.leader().id)) return answerApplications(server, kept, now);
    kept.nextApplicant = std::max(kept.nextApplicant, now - MOST_DAYS * ONE_DAY_SEC);
    for (; kept.nextApplicant <= now; kept.nextApplicant += server.roll(8 * HOUR, 12 * HOUR))
        sendApplicant(server, kept, kept.nextApplicant);
}

void talkInUnions(Server& server) {
    constexpr int64_t PAUSE = 420;
    std::set<int64_t> heard;
    for (const ServerPlayer* player : server.playing()) {
        const int64_t id = player->basic.read().unionID;
        if (id == 0 || (serverNow() + id) % PAUSE != 0 || !heard.insert(id).second) continue;
        const auto kept = findUnion(server, id);
        if (!kept) continue;
        const KeptMember& speaker = kept->members[size_t(server.roll(0, int64_t(kept->members.size()) - 1))];
        const auto lines = linesFor(speaker, calendarOf(serverNow()).hour);
        if (isSimulatedId(speaker.id))
            sayToUnion(server, *server.population.profile(speaker.id),
                       lines[size_t(serverNow() / PAUSE) % lines.size()]);
    }
}
