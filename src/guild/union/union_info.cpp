#include "guild/union/union_info.h"

#include "guild/union/union_log.h"
#include "modes/arena/rankings.h"

namespace {

UnionMember readUnionMember(const Value& record) {
    auto number = [&](int position) { return integer(at(record, position)); };
    UnionMember one;
    one.id = number(1);
    one.name = text(at(record, 2));
    one.level = number(3);
    one.post = number(4);
    one.strength = number(6);
    for (const Value& id : at(record, 7)) {
        const Value& hero = at(at(record, 8), integer(id));
        one.lineUp.push_back({integer(field(hero, "dataID")), integer(field(hero, "level")),
                              integer(field(hero, "advanced")), integer(field(hero, "quality"))});
    }
    one.lastLogin = number(9);
    one.lastLogout = number(10);
    one.bestRoll = integer(field(at(record, 11), "score"));
    for (const Value& time : field(at(record, 11), "timeArr")) one.bestRolledAt.push_back(integer(time));
    one.face = number(12);
    one.ensign = integer(at(at(record, 13), 1));
    one.ensignLevel = integer(at(at(record, 13), 2));
    one.contribution = number(14);
    one.contributionToday = number(15);
    one.experienceGiven = number(16);
    one.taken = {number(17), number(18), number(19)};
    return one;
}

// Reads a union from an answer. A union that was found by a search has the same form as the player's own, and has its
// id in a field.
UnionSummary readUnionSummary(const Value& record) {
    auto number = [&](int position) { return integer(at(record, position)); };
    const int64_t uuid = integer(field(record, "uuid"));
    return {.id = uuid ? uuid : number(1),
            .name = text(at(record, uuid ? 2 : 3)),
            .leader = text(at(record, uuid ? 8 : 2)),
            .notice = text(field(record, "notice")),
            .level = number(4),
            .logo = std::clamp<int64_t>(number(5), 1, UNION_LOGOS),
            .strength = number(6),
            .capacity = number(uuid ? 3 : 7),
            .members = uuid ? int64_t(at(record, 7).size()) : number(8),
            .limitType = std::clamp<int64_t>(number(9), UNION_OPEN, UNION_CLOSED),
            .limitLv = number(10)};
}

}  // namespace

void UnionHolder::setUnionInfo(const Value& answer) {
    if (answer.is_null()) return;
    const Value& rows = at(field(answer, "unionData"), rankType_union);
    for (auto& [key, row] : rows.items())
        if (key != "selfData") unions[std::atoll(key.c_str()) + rows.is_array()] = readUnionSummary(row);
    setSelfUnion(field(answer, "selfData"));
}

void UnionHolder::setSelfUnion(const Value& record) {
    ++intakes;
    selfUnion = {};
    if (record.is_null()) return;
    auto number = [&](int position) { return integer(at(record, position)); };
    static_cast<UnionSummary&>(selfUnion) = readUnionSummary(record);
    selfUnion.experience = number(11);
    selfUnion.packetsLeft = {number(12), number(13), number(14)};
    selfUnion.autoMode = text(at(record, 15));
    selfUnion.autoMode.resize(PACKET_KINDS, '0');
    selfUnion.supplies = number(16) / 1000;
    selfUnion.packetsHandedOut = {number(18), number(19), number(20)};
    selfUnion.message = decodeUnionLog(text(field(record, "message")));
    selfRank = integer(field(record, "selfUnionRank"), selfRank);
    memberInfo.clear();
    for (const Value& one : at(record, 7)) memberInfo.push_back(readUnionMember(one));
    if (field(record, "requestMember").is_null()) return;
    requestInfo.clear();
    for (const Value& one : field(record, "requestMember"))
        requestInfo.push_back({integer(at(one, 1)), text(at(one, 2)), integer(at(one, 3)), integer(at(one, 4)),
                               integer(at(one, 5)), integer(at(one, 6))});
}

void UnionHolder::emptyLists() {
    unions.clear();
    memberInfo.clear();
    requestInfo.clear();
}

const UnionMember* UnionHolder::member(int place) const {
    return place >= 1 && size_t(place) <= memberInfo.size() ? &memberInfo[size_t(place - 1)] : nullptr;
}

int UnionHolder::placeOf(int64_t id) const {
    auto found = std::ranges::find(memberInfo, id, &UnionMember::id);
    return found == memberInfo.end() ? 0 : int(found - memberInfo.begin()) + 1;
}

const UnionMember* UnionHolder::bestRoller() const {
    auto merit = [](const UnionMember& one) {
        return std::tuple(one.bestRoll, one.bestRolledAt.size(), -one.bestRolledAt[0]);
    };
    const UnionMember* best = nullptr;
    for (const UnionMember& one : memberInfo)
        if (!one.bestRolledAt.empty() && (!best || merit(one) > merit(*best))) best = &one;
    return best;
}

std::vector<UnionMember> UnionHolder::takers(int kind) const {
    std::vector<UnionMember> all = memberInfo;
    std::ranges::stable_sort(all, std::greater(),
                             [kind](const UnionMember& one) { return one.taken[size_t(kind - 1)]; });
    return all;
}
