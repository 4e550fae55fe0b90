#include "server/population.h"

#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "server/fortunes.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "server/world_store.h"

// Sets a simulated player's result in the arena by score. All fights of today count from the morning on, so that the
// ranking on the season's last evening is the final one.
static void takeArenaStanding(PlayerProfile& one, const SeasonStanding& standing) {
    const int64_t daysLeft = (endOfSeason(serverNow()) - serverNow()) / ONE_DAY_SEC;
    const int64_t gained = standing.gain * (7 - daysLeft) / 7;
    one.grade = standing.grade;
    one.score = standing.carried + gained;
    one.wins = (standing.before + gained) / 16;  // in the arena, five wins and two losses bring 80 points
    one.losses = one.wins * 2 / 5;
}

// Brings the profile of an absent player into the current season. Each season begins with half of the last one's
// points, as the player will find it at the next login.
static ProfilePtr inThisSeason(ProfilePtr& one) {
    const int64_t now = serverNow();
    if (one->seasons.empty() || one->seasons.rbegin()->first >= now) return one;
    auto next = std::make_shared<PlayerProfile>(*one);
    while (next->seasons.rbegin()->first < now) {
        const auto [end, last] = *next->seasons.rbegin();
        next->seasons[end + 7 * ONE_DAY_SEC] = {last.grade, next->score = last.score / 2};
    }
    next->seasons.keepLatest(ARENA_SEASONS_KEPT, endOfSeason(now));
    return one = next;
}

uint64_t Population::seed() const { return uint64_t(server.shared().read<WorldNotes>().seed); }

int64_t Population::began() const { return server.world->began; }

const std::vector<std::string>& Population::names() {
    if (namesByPlace.empty()) {
        loadRepository();
        namesByPlace = simulatedNames(seed());
    }
    return namesByPlace;
}

bool Population::isSimulatedName(const std::string& name) { return std::ranges::count(names(), name) > 0; }

ProfilePtr Population::simulated(int place) {
    place = std::clamp(place, 0, SIMULATED_PLAYERS - 1);
    const int64_t today = gameDayOf(serverNow());
    if (std::exchange(madeOn, today) != today) made.fill(nullptr);
    ProfilePtr& one = made[size_t(place)];
    if (!one) {
        const std::string& name = names()[size_t(place)];
        const int64_t age = std::max<int64_t>(today - gameDayOf(began()), 0);
        PlayerProfile profile = simulatedPlayer(seed(), place, age, GetTimeTran(1, serverNow()));
        profile.name = name;
        takeArenaStanding(profile, arenaSeason(server, serverNow())[size_t(place)]);
        one = std::make_shared<PlayerProfile>(std::move(profile));
    }
    return one;
}

void Population::makeAhead() {
    simulated(0);  // this call also drops yesterday's profiles of simulated players
    if (const auto next = std::ranges::find(made, nullptr); next != made.end()) simulated(int(next - made.begin()));
    constexpr int AT_ONCE = 4;
    auto next = namedPlayers().upper_bound(readUpTo);
    for (int n = 0; n < AT_ONCE && next != namedPlayers().end(); ++n) profile(readUpTo = *next++);
}

std::set<int64_t>& Population::namedPlayers() {
    if (!namedIds) {
        const auto ids = server.world->namedPlayers();
        namedIds.emplace(ids.begin(), ids.end());
    }
    return *namedIds;
}

ProfilePtr Population::profile(int64_t id) {
    if (id >= FIRST_SIMULATED_ID && id < FIRST_SIMULATED_ID + SIMULATED_PLAYERS)
        return simulated(int(id - FIRST_SIMULATED_ID));
    if (auto found = kept.find(id); found != kept.end()) return inThisSeason(found->second);
    const ServerPlayer* player = server.player(id);
    return player ? inThisSeason(kept[id] = std::make_shared<PlayerProfile>(profileOf(*player))) : nullptr;
}

std::vector<ProfilePtr> Population::real() {
    constexpr int READ_AT_ONCE = 50;
    const std::set<int64_t>& ids = namedPlayers();
    const bool complete = std::distance(ids.upper_bound(readUpTo), ids.end()) <= READ_AT_ONCE;
    std::vector<ProfilePtr> all;
    for (int64_t id : ids)
        if (complete || kept.contains(id) || server.players.contains(id))
            if (ProfilePtr one = profile(id)) all.push_back(one);
    if (complete && !ids.empty()) readUpTo = *ids.rbegin();
    return all;
}

std::vector<ProfilePtr> Population::others(int64_t id) {
    std::vector<ProfilePtr> all = real();
    std::erase_if(all, [&](const ProfilePtr& one) { return one->id == id; });
    for (int place = SIMULATED_PLAYERS - 1; place >= 0; --place) all.push_back(simulated(place));
    return all;
}

std::vector<ProfilePtr> Population::ranking(int64_t PlayerProfile::*value, const ServerPlayer& asker) {
    std::vector<ProfilePtr> all = others(asker.id);
    all.insert(std::ranges::find_if(all, [&](auto& one) { return one->id > asker.id; }),
               std::make_shared<PlayerProfile>(profileOf(asker)));
    std::ranges::stable_sort(all, std::greater(), value);
    return all;
}

std::vector<ProfilePtr> Population::around(int64_t PlayerProfile::*value, const ServerPlayer& asker, size_t count) {
    const int64_t own = profileOf(asker).*value;
    std::vector<ProfilePtr> all = others(asker.id);
    std::ranges::stable_sort(all, {}, [&](const ProfilePtr& one) { return std::abs((*one).*value - own); });
    all.resize(std::min(count, all.size()));
    return all;
}

int64_t rankIn(const std::vector<ProfilePtr>& ranking, int64_t id) {
    auto found = std::ranges::find(ranking, id, &PlayerProfile::id);
    return found == ranking.end() ? 0 : found - ranking.begin() + 1;
}
