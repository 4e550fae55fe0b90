#include "server/union_values.h"

#include "heroes/card_record.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/union_life.h"

namespace {

// Returns a table whose keys are the positions of its values, such as "1" and "3". Some positions may be missing.
Value byPosition(std::initializer_list<std::pair<int, Value>> values) {
    Value table = Value::object();
    for (auto& [position, value] : values) table[std::to_string(position)] = value;
    return table;
}

ProfilePtr memberProfile(Server& server, int64_t id) {
    const ProfilePtr profile = server.population.profile(id);
    return profile ? profile : std::make_shared<PlayerProfile>();
}

Value unionMemberValue(Server& server, const KeptMember& member) {
    const ProfilePtr one = memberProfile(server, member.id);
    Value lineUp = Value::array(), heroes = Value::object();
    for (const CardRecord& hero : one->heroes) {
        lineUp.push_back(hero.UUID);
        heroes[std::to_string(hero.UUID)] = {
            {"dataID", hero.DataID}, {"level", hero.Level}, {"advanced", hero.Advanced}, {"quality", hero.Quality}};
    }
    Value row = byPosition({{1, member.id},
                            {2, one->name},
                            {3, one->level},
                            {4, member.post},
                            {6, one->strength},
                            {7, lineUp},
                            {8, heroes},
                            {9, one->lastLogin},
                            {12, one->face},
                            {13, Value::array({one->ensign.DataID, one->ensign.Level})},
                            {14, member.given},
                            {15, member.givenToday},
                            {16, member.given},
                            {17, member.taken[0]},
                            {18, member.taken[1]},
                            {19, member.taken[2]}});
    if (std::ranges::count(server.playing(), member.id, &ServerPlayer::id) == 0)
        row["10"] = std::max({one->lastSeen, one->lastLogin + 1, member.visited});
    if (!member.bestRolledAt.empty()) row["11"] = {{"score", member.bestRoll}, {"timeArr", member.bestRolledAt}};
    return row;
}

}  // namespace

std::vector<RankedUnion> unionRanking(Server& server) {
    std::vector<RankedUnion> ranking;
    for (KeptUnion& kept : allUnions(server)) {
        bringUpToDate(server, kept);
        storeUnion(server, kept);
        int64_t strength = 0;
        for (const KeptMember& member : kept.members) strength += memberProfile(server, member.id)->strength;
        ranking.push_back({std::move(kept), strength});
    }
    std::ranges::stable_sort(ranking, std::greater(), &RankedUnion::strength);
    return ranking;
}

Value unionRankRows(Server& server, const std::vector<RankedUnion>& ranking, int64_t first, int64_t last) {
    Value rows = Value::object();
    for (int64_t place = std::max<int64_t>(first, 1); place <= std::min(last, int64_t(ranking.size())); ++place) {
        const auto& [kept, strength] = ranking[size_t(place - 1)];
        Value row = byPosition({{1, kept.id},
                                {2, memberProfile(server, kept.leader().id)->name},
                                {3, kept.name},
                                {4, kept.level},
                                {5, kept.logo},
                                {6, strength},
                                {7, unionCapacity(kept.level)},
                                {8, kept.members.size()},
                                {9, kept.limitType},
                                {10, kept.limitLevel}});
        row["notice"] = kept.notice;
        rows[std::to_string(place)] = std::move(row);
    }
    return rows;
}

Value foundUnionValue(Server& server, const KeptUnion& kept) {
    Value members = Value::array();
    for (const KeptMember& member : kept.members) members.push_back(unionMemberValue(server, member));
    Value value = byPosition({{2, kept.name},
                              {3, unionCapacity(kept.level)},
                              {4, kept.level},
                              {5, kept.logo},
                              {7, members},
                              {8, memberProfile(server, kept.leader().id)->name},
                              {9, kept.limitType},
                              {10, kept.limitLevel},
                              {11, kept.experience}});
    value["uuid"] = kept.id;
    value["notice"] = kept.notice;
    return value;
}

Value ownUnionValue(Server& server, const KeptUnion& kept, const std::vector<RankedUnion>& ranking) {
    Value value = foundUnionValue(server, kept);
    for (int kind = 1; kind <= PACKET_KINDS; ++kind) {
        value[std::to_string(11 + kind)] = kept.packetsLeft(kind);
        value[std::to_string(17 + kind)] = kept.members.size();
    }
    value["15"] = kept.autoMode;
    value["16"] = kept.supplies * 1000;
    std::string log;
    for (const std::string& record : kept.log) log += record;
    value["message"] = log;
    if (const auto own = std::ranges::find(ranking, kept.id, [](auto& one) { return one.kept.id; });
        own != ranking.end())
        value["selfUnionRank"] = own - ranking.begin() + 1;
    value["requestMember"] = Value::array();
    for (const auto& [id, time] : kept.applications) {
        const ProfilePtr one = memberProfile(server, id);
        value["requestMember"].push_back(byPosition({{1, id},
                                                     {2, one->name},
                                                     {3, one->level},
                                                     {4, one->strength},
                                                     {5, one->face},
                                                     {6, time},
                                                     {12, one->face}}));
    }
    return value;
}
