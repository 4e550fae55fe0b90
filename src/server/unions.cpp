#include "server/unions.h"

#include "server/answers/chat.h"
#include "server/answers/mails.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/union_life.h"

// A union's values are stored by name. A value that an older world lacks keeps its initial value.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(KeptMember, id, post, given, givenToday, taken, visited, bestRoll,
                                                bestRolledAt)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(KeptApplication, id, time)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(KeptPackets, since)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(KeptUnion, id, name, notice, logo, level, experience, supplies,
                                                limitType, limitLevel, members, applications, packets, autoMode, log,
                                                day, livedUntil, nextApplicant)

KeptMember* KeptUnion::member(int64_t player) {
    auto found = std::ranges::find(members, player, &KeptMember::id);
    return found == members.end() ? nullptr : &*found;
}

const KeptMember& KeptUnion::leader() const { return *std::ranges::min_element(members, {}, &KeptMember::post); }

int64_t KeptUnion::packetsLeft(int64_t kind) const {
    const size_t n = size_t(kind - 1);
    if (packets[n].since == 0) return NOT_HANDED_OUT;
    return std::ranges::count(members, 0, [n](const KeptMember& one) { return one.taken[n]; });
}

bool KeptUnion::hasApplied(int64_t player) const {
    return std::ranges::count(applications, player, &KeptApplication::id) > 0;
}

void KeptUnion::dropApplication(int64_t player) {
    std::erase_if(applications, [&](const KeptApplication& one) { return one.id == player; });
}

void KeptUnion::gain(int64_t amount) {
    supplies += amount / 5;
    experience += amount;
    while (level < topUnionLevel() && experience >= UnionLvTab[level]) experience -= UnionLvTab[level++];
    experience = std::min(experience, UnionLvTab[level]);
}

void KeptUnion::note(int64_t time, const std::string& coded) {
    constexpr size_t RECORDS_KEPT = 60;
    log.push_back("/b" + std::to_string(time) + "/t" + coded);
    if (log.size() > RECORDS_KEPT) log.erase(log.begin());
}

// ---- Storing and finding unions

namespace {

// All unions of the world. They are stored once for all players.
struct SharedUnions {
    Value byId;  // all unions by id; null before the first ones are founded
    int64_t last = 0;
    std::vector<int64_t> changed;
    // The simulated players' unions by the player's id. Made again after a change as soon as it is needed, and not
    // stored.
    mutable std::unordered_map<int64_t, int64_t> unionOfMember;
    static void registerKeys(Keys<SharedUnions>& keys) {
        keys.registerKey("unions", &SharedUnions::byId);
        keys.registerKey("lastUnion", &SharedUnions::last);
        keys.registerKey("changedUnions", &SharedUnions::changed);
    }
};

// Returns a union's stored form. Members' initial values are left out, because each change writes all unions again.
Value storedUnion(const KeptUnion& kept) {
    static const Value INITIAL = KeptMember{};
    Value stored = kept;
    for (Value& member : stored["members"])
        for (auto& [name, value] : INITIAL.items())
            if (member[name] == value) member.erase(name);
    return stored;
}

const Value& storedUnions(Server& server) {
    const SharedUnions& unions = server.shared().read<SharedUnions>();
    if (unions.byId.is_null())
        for (const KeptUnion& one : simulatedUnions(uint64_t(server.shared().read<WorldNotes>().seed))) {
            storeUnion(server, one);
            server.shared().of<SharedUnions>().last = one.id;
        }
    return unions.byId;
}

const Value& unionWithId(Server& server, int64_t id) { return field(storedUnions(server), std::to_string(id)); }

const Value& unionOfSimulated(Server& server, int64_t player) {
    const Value& all = storedUnions(server);
    auto& unionOfMember = server.shared().read<SharedUnions>().unionOfMember;
    if (unionOfMember.empty())
        for (const Value& stored : all)
            for (const Value& member : field(stored, "members"))
                unionOfMember[integer(field(member, "id"))] = integer(field(stored, "id"));
    const auto found = unionOfMember.find(player);
    return unionWithId(server, found == unionOfMember.end() ? 0 : found->second);
}

}  // namespace

std::optional<KeptUnion> findUnion(Server& server, int64_t id) {
    const Value& stored = unionWithId(server, id);
    if (stored.is_null()) return {};
    return stored.get<KeptUnion>();
}

std::vector<KeptUnion> allUnions(Server& server) {
    std::vector<KeptUnion> all;
    for (const Value& stored : storedUnions(server)) all.push_back(stored.get<KeptUnion>());
    return all;
}

void storeUnion(Server& server, const KeptUnion& kept) {
    SharedUnions& unions = server.shared().of<SharedUnions>();
    Value &stored = unions.byId[std::to_string(kept.id)], now = storedUnion(kept);
    // `livedUntil` moves whenever a union is read. This doesn't count as a change of the union.
    if (!stored.is_null()) stored["livedUntil"] = now["livedUntil"];
    if (stored != now && std::ranges::count(unions.changed, kept.id) == 0) unions.changed.push_back(kept.id);
    stored = std::move(now);
    unions.unionOfMember.clear();
}

std::vector<int64_t> takeChangedUnions(Server& server) {
    if (server.shared().read<SharedUnions>().changed.empty()) return {};
    return std::exchange(server.shared().of<SharedUnions>().changed, {});
}

void dissolveUnion(Server& server, int64_t id) {
    SharedUnions& unions = server.shared().of<SharedUnions>();
    unions.byId.erase(std::to_string(id));
    unions.unionOfMember.clear();
    forgetUnionChat(server, id);
}

int64_t newUnionId(Server& server) {
    storedUnions(server);
    return ++server.shared().of<SharedUnions>().last;
}

int64_t membersOfAll(Server& server) {
    int64_t members = 0;
    for (const Value& stored : storedUnions(server)) members += std::ssize(field(stored, "members"));
    return members;
}

int64_t unionLevelOf(Server& server, const ServerPlayer& player) {
    return integer(field(unionWithId(server, player.basic.read().unionID), "level"));
}

UnionTag unionOf(Server& server, const PlayerProfile& profile) {
    if (!profile.simulated()) return {profile.unionId, text(field(unionWithId(server, profile.unionId), "name"))};
    const Value& stored = unionOfSimulated(server, profile.id);
    return {integer(field(stored, "id")), text(field(stored, "name"))};
}

// ---- What members do in their union

bool isInAUnion(Server& server, int64_t player) {
    if (isSimulatedId(player)) return !unionOfSimulated(server, player).is_null();
    const ServerPlayer* real = server.player(player);
    return real && real->basic.read().unionID != 0;
}

// Returns a player's name for a union's log. Characters that are codes in the log are replaced by wide characters,
// which look alike. So is the bracket that would begin a colour.
std::string nameForLog(const std::string& name) {
    std::string written;
    for (char letter : name) {
        if ((letter >= 'A' && letter <= 'L') || letter == '/' || letter == '[')
            written += {'\xef', '\xbc', char(0x80 + letter - ' ')};
        else written += letter;
    }
    return written;
}

std::string nameForLog(Server& server, int64_t player) {
    const ProfilePtr profile = server.population.profile(player);
    return profile ? nameForLog(profile->name) : "";
}

void givePost(Server& server, const KeptUnion& kept, KeptMember& member, int64_t post) {
    member.post = post;
    if (ServerPlayer* real = server.player(member.id)) {
        real->basic->unionID = kept.id;
        real->basic->unionPost = post;
    }
}

void admitMember(Server& server, KeptUnion& kept, int64_t player, int64_t time) {
    kept.dropApplication(player);
    kept.members.emplace_back().id = player;
    givePost(server, kept, kept.members.back(), UNION_MEMBER);
    kept.note(time, "D" + nameForLog(server, player) + "EF");
}

void admitApplicant(Server& server, KeptUnion& kept, int64_t player, int64_t time) {
    admitMember(server, kept, player, time);
    sendUnionMail(server, player, "军团申请通过", "主公申请的军团" + kept.name + "接纳了您。");
}

void removeMember(Server& server, KeptUnion& kept, int64_t player, int64_t time) {
    std::erase_if(kept.members, [&](const KeptMember& one) { return one.id == player; });
    kept.note(time, nameForLog(server, player) + "G");
    if (ServerPlayer* real = server.player(player)) real->basic->unionID = real->basic->unionPost = 0;
}

void sendUnionMail(Server& server, int64_t player, const std::string& title, const std::string& text) {
    ServerPlayer* real = server.player(player);
    if (!real) return;
    // Only mails about unions have this type and no sender. The last one is removed, because a player who joins and
    // leaves all day would otherwise fill their mailbox.
    MailRecord letter{.sender_name = "系统", .title = title, .content = text, .type = MAIL_TYPE_SYS2};
    removeMailsFrom(*real, letter.sender, letter.type);
    sendMail(*real, letter);
}

void noteDonation(Server& server, KeptUnion& kept, KeptMember& donor, int64_t kind, int64_t time) {
    const auto [price, gain] = donationOf(kind);
    kept.gain(gain);
    donor.given += gain;
    donor.givenToday += gain;
    kept.note(time, nameForLog(server, donor.id) + (kind == DONATE_MONEY ? "J金币X" : "J钻石X") +
                        std::to_string(price) + "KX" + std::to_string(gain) + "L");
}

void noteRoll(KeptMember& member, int64_t winning, int64_t time) {
    constexpr size_t TIMES_KEPT = 99;
    if (winning < member.bestRoll) return;
    if (winning > std::exchange(member.bestRoll, winning)) member.bestRolledAt.clear();
    if (member.bestRolledAt.size() < TIMES_KEPT) member.bestRolledAt.push_back(time);
}

bool handOutPackets(KeptUnion& kept, int64_t kind, int64_t time) {
    KeptPackets& packets = kept.packets[size_t(kind - 1)];
    const int64_t cost = packetCost(kind, kept.level);
    if (kept.level < UNION_REWARDS_LEVEL || packets.since != 0 || kept.supplies < cost) return false;
    kept.supplies -= cost;
    packets.since = time;
    return true;
}

int64_t takePacket(Server& server, KeptUnion& kept, KeptMember& taker, int64_t kind) {
    // The average content of a red packet for each unit of supplies that it costs: fragments, coins or diamonds.
    constexpr std::array<double, PACKET_KINDS> CONTENT{.03, 5, .125};
    const size_t n = size_t(kind - 1);
    const int64_t average = std::llround(CONTENT[n] * double(packetCost(kind, kept.level)));
    return taker.taken[n] = average + server.roll(-average / 2, average / 2);
}
