// The server's answers about unions: joining and leaving, leading a union, donations, red packets and dice. They serve
// the town's screens and the newer ones.
#include "server/unions.h"

#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "runtime/plain_text.h"
#include "runtime/word_filter.h"
#include "server/answers.h"
#include "server/limits.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "server/union_life.h"
#include "server/union_values.h"

namespace {

// Returns a union, after adding what simulated players have done there since it was last read. The union is stored at
// once, because some of them may have joined it.
std::optional<KeptUnion> unionNow(Server& server, int64_t id) {
    auto kept = findUnion(server, id);
    if (!kept) return {};
    bringUpToDate(server, *kept);
    storeUnion(server, *kept);
    return kept;
}

KeptUnion askersUnion(Request& request) {
    auto kept = unionNow(request.server, request.player.basic.read().unionID);
    request.need(kept && kept->member(request.player.id), UNION_OUTSIDER);
    return *kept;
}

KeptUnion askersUnion(Request& request, UnionRight right) {
    KeptUnion kept = askersUnion(request);
    request.need(postHasRight(kept.member(request.player.id)->post, right), UNION_NO_RIGHT);
    return kept;
}

int64_t numberWithin(const Request& request, int n, int64_t least, int64_t most) {
    const int64_t number = request.integer(n);
    request.need(number >= least && number <= most, ERROR_INDEX);
    return number;
}

// ---- Unions in the forms that the client gets

// The members and applicants in the order in which they were last sent to the client. The client's requests name them
// by their places in these lists.
struct UnionLists {
    std::vector<int64_t> members;
    std::vector<int64_t> applicants;
    static void registerKeys(Keys<UnionLists>& keys) {
        keys.registerKey("members", &UnionLists::members);
        keys.registerKey("applicants", &UnionLists::applicants);
    }
    bool operator==(const UnionLists&) const = default;
};
struct UnionNotes {
    UnionLists listed;
    static void registerKeys(Keys<UnionNotes>& keys) { keys.registerKey("unionLists", &UnionNotes::listed); }
};

// Returns a union as its members see it; null if there is none. Without `ranking` the client keeps the rank that it
// knows.
Value ownUnionFor(Server& server, const std::vector<ServerPlayer*>& readers, int64_t id,
                  const std::vector<RankedUnion>& ranking = {}) {
    auto kept = findUnion(server, id);
    if (!kept) return {};
    std::ranges::stable_sort(kept->members, {}, &KeptMember::post);
    UnionLists listed;
    for (const KeptMember& member : kept->members) listed.members.push_back(member.id);
    for (const KeptApplication& one : kept->applications) listed.applicants.push_back(one.id);
    for (ServerPlayer* reader : readers)
        if (reader->notes.read<UnionNotes>().listed != listed) reader->notes.of<UnionNotes>().listed = listed;
    return ownUnionValue(server, *kept, ranking);
}

Value toldOwnUnion(Request& request, const std::vector<RankedUnion>& ranking) {
    return ownUnionFor(request.server, {&request.player}, request.player.basic.read().unionID, ranking);
}

// Sends changed unions to all members who are online, so that their open windows are up to date.
void tellMembers(Server& server) {
    for (int64_t id : takeChangedUnions(server)) {
        auto present = server.playing();
        std::erase_if(present, [id](const ServerPlayer* one) { return one->basic.read().unionID != id; });
        if (present.empty()) continue;
        const Value own = ownUnionFor(server, present, id);
        for (ServerPlayer* member : present) member->push(SYS_BASIC, "unionChanged", {{"selfData", own}});
    }
}

// Sends a player their union again, because their client may have missed what `tellMembers` has sent.
void tellUnionAgain(Server& server, ServerPlayer& player) {
    if (const int64_t id = player.basic.read().unionID)
        player.push(SYS_BASIC, "unionChanged", {{"selfData", ownUnionFor(server, {&player}, id)}});
}

// Returns the player whom a request names by their place in a list. The request also names the player's id, because the
// list may have changed in the meantime.
int64_t listedPlayer(const Request& request, std::vector<int64_t> UnionLists::*list, int argument, int idArgument) {
    const auto& ids = request.player.notes.read<UnionNotes>().listed.*list;
    const int64_t place = request.integer(argument);
    request.need(place >= 1 && place <= std::ssize(ids), ERROR_INDEX);
    const int64_t id = ids[size_t(place - 1)];
    request.need(request.integer(idArgument, id) == id, UNION_MEMBER_CHANGED);
    return id;
}

bool takes(const KeptUnion& kept, const BasicRecord& applicant) {
    return !kept.full() && kept.limitType != UNION_CLOSED && applicant.RoleLV >= kept.limitLevel;
}

// Returns a page of the unions' ranking and the player's own union. A player without a union first sees those that
// would accept them.
Value toldUnionInfo(Request& request, int64_t first = 1, int64_t last = UNION_PAGE) {
    auto ranking = unionRanking(request.server);
    const BasicRecord& player = request.player.basic.read();
    if (player.unionID == 0)
        std::ranges::stable_partition(ranking, [&](const RankedUnion& one) { return takes(one.kept, player); });
    Value info = Value::object();
    info["unionData"]["4"] = unionRankRows(request.server, ranking, first, last);
    if (Value own = toldOwnUnion(request, ranking); !own.is_null()) info["selfData"] = std::move(own);
    return info;
}

void storeAndTell(Request& request, const KeptUnion& kept) {
    storeUnion(request.server, kept);
    request.extra.update(toldUnionInfo(request));
}

void tellUnionPage(Request& request, int firstArgument) {
    const int64_t first = numberWithin(request, firstArgument, 1, 1000000);
    request.extra = toldUnionInfo(request, first, std::min(request.integer(firstArgument + 1), first + UNION_PAGE - 1));
}

void unionInfo(Request& request) {
    const int64_t id = request.integer(1);
    tellUnionPage(request, 2);
    if (id == 0) return;
    Value& rows = request.extra["unionData"]["4"] = Value::object();
    if (auto found = findUnion(request.server, id)) rows["1"] = foundUnionValue(request.server, *found);
}

// ---- Joining, founding and leaving unions

std::string freeUnionName(Request& request) {
    const std::string name = request.text(1);
    request.need(whyNoName(name, UNION_NAME).empty(), UNION_BAD_TEXT);
    request.need(std::ranges::count(allUnions(request.server), name, &KeptUnion::name) == 0, UNION_NAME_TAKEN);
    return name;
}

// Tells whether another union can be founded. Their number is limited because every change writes all unions to the
// world again. At the limit, an abandoned union is dissolved to make room. A union counts as abandoned if its leader is
// its only real player and has been away for one week per union level. The least developed of them goes first.
bool hasRoomForUnion(Server& server, int64_t now) {
    constexpr size_t MOST_UNIONS = 150;
    constexpr int64_t ABANDONED_AFTER = 7 * ONE_DAY_SEC;
    std::vector<KeptUnion> all = allUnions(server);
    if (all.size() < MOST_UNIONS) return true;
    std::erase_if(all, [&](const KeptUnion& one) {
        if (std::ranges::count_if(one.members, std::not_fn(isSimulatedId), &KeptMember::id) != 1) return true;
        const ProfilePtr leader = server.population.profile(one.leader().id);
        return leader && (leader->simulated() || now - leader->lastSeen <= ABANDONED_AFTER * one.level);
    });
    if (all.empty()) return false;
    KeptUnion& least =
        *std::ranges::min_element(all, {}, [](const KeptUnion& one) { return std::pair(one.level, one.experience); });
    const int64_t leader = least.leader().id;
    removeMember(server, least, leader, now);
    sendUnionMail(server, leader, "军团解散", "主公久未归来，军团" + least.name + "已经解散。");
    dissolveUnion(server, least.id);
    return true;
}

void createUnion(Request& request) {
    Server& server = request.server;
    request.needName();
    request.need(request.player.basic.read().unionID == 0, UNION_INSIDER);
    KeptUnion kept;
    kept.name = freeUnionName(request);
    kept.logo = numberWithin(request, 2, 1, UNION_LOGOS);
    request.need(hasRoomForUnion(server, request.now), UNION_TOO_LATE);
    request.payDiamonds(UNION_PRICE);
    kept.id = newUnionId(server);
    kept.day = gameDayOf(request.now);
    kept.livedUntil = request.now;
    kept.nextApplicant = request.now + FIRST_APPLICANT_AFTER;
    kept.members.emplace_back().id = request.player.id;
    givePost(server, kept, kept.members.back(), UNION_LEADER);
    kept.note(request.now, "A" + nameForLog(server, request.player.id) + "B" + nameForLog(kept.name) + "C");
    storeUnion(server, kept);
}

void joinUnion(Request& request) {
    const int64_t id = request.integer(1), asker = request.player.id;
    request.needName();
    auto kept = unionNow(request.server, id);
    const BasicRecord& basic = request.player.basic.read();
    request.extra = Value::array({id});
    if (!kept || basic.unionID != 0) return;
    request.need(!kept->full(), UNION_FULL);
    if (!takes(*kept, basic)) return;
    if (kept->limitType == UNION_OPEN) {
        admitMember(request.server, *kept, asker, request.now);
        request.extra.push_back(UNION_JOINED);
    } else if (!kept->hasApplied(asker)) {
        // If too many applications wait, a new one replaces the oldest. Otherwise a few players could block all others
        // by applying without end.
        if (kept->applications.size() == MOST_APPLICATIONS) kept->applications.erase(kept->applications.begin());
        kept->applications.push_back({asker, request.now});
        request.server.later(request.player, LEADER_ANSWERS_AFTER, "unionAnswers", id);
        request.extra.push_back(UNION_APPLIED);
    }
    storeUnion(request.server, *kept);
}

void unionAnswers(Server& server, ServerPlayer&, const Value& id) { unionNow(server, integer(id)); }

void unionReviewed(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_REVIEW);
    const int64_t applicant = listedPlayer(request, &UnionLists::applicants, 1, 3);
    // Another officer of the union may have answered this application already.
    if (flag(request.argument(2)) && !kept.member(applicant)) {
        if (isInAUnion(request.server, applicant)) {
            request.code = UNION_TOO_LATE;
        } else {
            request.need(!kept.full(), UNION_FULL);
            if (kept.hasApplied(applicant)) admitApplicant(request.server, kept, applicant, request.now);
        }
    }
    kept.dropApplication(applicant);
    storeAndTell(request, kept);
}

void deleteUnionReqs(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_REVIEW);
    kept.applications.clear();
    storeAndTell(request, kept);
}

void deleteUnionMember(Request& request) {
    const bool himself = flag(request.argument(2));
    KeptUnion kept = himself ? askersUnion(request) : askersUnion(request, RIGHT_REMOVE);
    const int64_t id = himself ? request.player.id : listedPlayer(request, &UnionLists::members, 1, 3);
    request.need(id != kept.leader().id, himself ? UNION_LEADER_STAYS : UNION_MEMBER_CHANGED);
    if (kept.member(id)) {
        removeMember(request.server, kept, id, request.now);
        if (id != request.player.id)
            sendUnionMail(request.server, id, "离开军团", "主公已被请出军团" + kept.name + "。");
    }
    storeAndTell(request, kept);
    if (id == request.player.id) request.extra = {{"selfFlag", true}};
}

void deleteUnion(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_DISSOLVE);
    request.need(kept.members.size() == 1, UNION_LEADER_STAYS);
    removeMember(request.server, kept, request.player.id, request.now);
    dissolveUnion(request.server, kept.id);
}

// ---- Leading a union: its officers and settings

void changePost(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_POSTS);
    const bool up = flag(request.argument(1));
    KeptMember* member = kept.member(listedPlayer(request, &UnionLists::members, 2, 3));
    request.need(member && (member->post == UNION_DEPUTY || (up && member->post == UNION_MEMBER)),
                 UNION_MEMBER_CHANGED);
    const UnionPost post = !up ? UNION_MEMBER : member->post == UNION_MEMBER ? UNION_DEPUTY : UNION_LEADER;
    givePost(request.server, kept, *member, post);
    if (post == UNION_LEADER) {
        givePost(request.server, kept, *kept.member(request.player.id), UNION_DEPUTY);
        // The leader's weekly reward is paid only once, even if the union gets a new leader.
        ServerPlayer* next = request.server.player(member->id);
        if (const CooldownRecord* claimed = request.player.event(COOL_UNION_LEADERGET); next && claimed)
            next->events.add(*claimed);
    }
    storeUnion(request.server, kept);
    request.extra = {{"unionInfo", toldUnionInfo(request)}, {"flag", up}};
}

void unionLimitType(Request& request) {
    constexpr std::array TYPES{"自由加入", "申请加入", "禁止加入"};
    KeptUnion kept = askersUnion(request, RIGHT_LIMIT);
    kept.limitType = numberWithin(request, 1, UNION_OPEN, UNION_CLOSED);
    kept.limitLevel = numberWithin(request, 2, 0, UNION_TOP_LIMIT);
    kept.note(request.now, nameForLog(request.server, request.player.id) + "H" + std::to_string(kept.limitLevel) + "I" +
                               TYPES[size_t(kept.limitType)]);
    storeAndTell(request, kept);
}

void unionName(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_NAME);
    kept.name = freeUnionName(request);
    storeAndTell(request, kept);
}

void unionLogo(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_NAME);
    kept.logo = numberWithin(request, 1, 1, UNION_LOGOS);
    storeAndTell(request, kept);
}

void unionNotice(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_NOTICE);
    kept.notice = request.text(1);
    request.need(kept.notice.empty() || (isPlainText(kept.notice, UNION_NOTICE_LETTERS) &&
                                         !CheckIsBadWords(kept.notice) && !CheckIsSpecialStr(kept.notice)),
                 UNION_BAD_TEXT);
    storeUnion(request.server, kept);
    request.extra = toldOwnUnion(request, unionRanking(request.server));
}

// ---- Donations and red packets

void donateToUnion(Request& request) {
    KeptUnion kept = askersUnion(request);
    const int64_t kind = numberWithin(request, 1, DONATE_MONEY, DONATE_DIAMONDS);
    request.need(request.player.today(COOL_UNION_DONATION).value()++ < DONATIONS_A_DAY, UNION_USED_UP);
    if (kind == DONATE_MONEY) request.payMoney(donationOf(kind).price);
    else request.payDiamonds(donationOf(kind).price);
    request.reward({UNION_POINT, donationOf(kind).gain});
    noteDonation(request.server, kept, *kept.member(request.player.id), kind, request.now);
    storeAndTell(request, kept);
}

void leaderReward(Request& request) {
    const KeptUnion kept = askersUnion(request, RIGHT_REWARD);
    request.need(kept.level >= UNION_REWARDS_LEVEL);
    request.need(!request.player.event(COOL_UNION_LEADERGET), UNION_USED_UP);
    request.player.event(COOL_UNION_LEADERGET, COOLDOWN_SEC, endOfSeason(request.now) - request.now);
    request.reward(leaderRewards(kept.level));
}

void offerUnionRed(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_RED_PACKETS);
    request.need(handOutPackets(kept, numberWithin(request, 1, 1, PACKET_KINDS), request.now), UNION_NO_SUPPLIES);
    storeAndTell(request, kept);
}

void getUnionRed(Request& request) {
    constexpr int64_t SOUL_FRAGMENT = 520005;
    KeptUnion kept = askersUnion(request);
    const int64_t kind = numberWithin(request, 1, 1, PACKET_KINDS);
    const size_t n = size_t(kind - 1);
    request.need(kept.packets[n].since != 0, UNION_NO_PACKETS);
    request.need(request.player.today(COOL_UNION_RED).Flag[n] == 0, UNION_USED_UP);
    const int64_t amount = takePacket(request.server, kept, *kept.member(request.player.id), kind);
    request.player.today(COOL_UNION_RED).Flag[n] = amount;
    request.player.event(COOL_UNION_RED_CUMU, COOLDOWN_INFI).Flag[n] += amount;
    request.reward(std::array{Reward(SOUL_FRAGMENT, amount), Reward(MONEY, amount), Reward(GOLD, amount)}[n]);
    request.extra = {{"index", kind}, {"getReward", amount}};
    storeAndTell(request, kept);
}

void setAutoMode(Request& request) {
    KeptUnion kept = askersUnion(request, RIGHT_RED_PACKETS);
    kept.autoMode = request.text(1);
    request.need(kept.autoMode.size() == PACKET_KINDS && kept.autoMode.find_first_not_of("01") == std::string::npos,
                 ERROR_INDEX);
    storeAndTell(request, kept);
}

// Answers a request for the union's diamonds with 0, because unions have none. No screen sends this request.
void getUnionGold(Request& request) {
    askersUnion(request);
    request.extra["gold"] = 0;
}

// ---- The union's dice game

// Takes the price for a roll of the union's dice. Players have a few games a day, and can roll several times in each.
// The first roll uses up one of today's games. Further rolls are free at first and then cost more and more diamonds.
// Each new game begins again with the lowest price.
void payForRoll(Request& request, int64_t mode) {
    ServerPlayer& player = request.player;
    if (!player.event(COOL_UNION_LUCKY_COUNT))
        player.today(COOL_UNION_LUCKY_COUNT).Flag = {DRAWS_A_DAY, FREE_ROLLS_A_DAY};
    auto& counts = player.today(COOL_UNION_LUCKY_COUNT).Flag;
    if (mode == DICE_ROLL) return request.need(counts[DICE_DRAWS_LEFT]-- > 0, UNION_USED_UP);
    const int64_t paidRoll = 1 - counts[DICE_FREE_ROLLS]--;
    request.need(paidRoll <= MOST_PAID_ROLLS);
    if (paidRoll > 0) request.payDiamonds(UnionLuckyCostTab[paidRoll]);
}

void unionLucky(Request& request) {
    ServerPlayer& player = request.player;
    KeptUnion kept = askersUnion(request);
    const int64_t mode = numberWithin(request, 1, DICE_ROLL, DICE_COLLECT);
    DiceFaces faces = player.event(COOL_UNION_LUCKY, COOLDOWN_INFI).Flag;
    request.need((faces[0] == 0) == (mode == DICE_ROLL));
    request.extra["mode"] = mode;
    if (mode == DICE_COLLECT) {
        request.reward(diceRewards(faces));
        noteRoll(*kept.member(player.id), winningDice(faces), request.now);
        player.events.remove(COOL_UNION_LUCKY);
        if (CooldownRecord* counts = player.event(COOL_UNION_LUCKY_COUNT))
            counts->Flag[DICE_FREE_ROLLS] = std::max<int64_t>(counts->Flag[DICE_FREE_ROLLS], 0);
        return storeUnion(request.server, kept);
    }
    request.need(winningDice(faces) < int64_t(faces.size()));
    payForRoll(request, mode);
    for (size_t die = 0; die < faces.size(); ++die) {
        if (faces[die] == WINNING_FACE) continue;
        const int64_t old = std::exchange(faces[die], request.server.roll(1, 6));
        request.extra["changeTab"][std::to_string(die + 1)] = Value::array({old, faces[die]});
    }
    player.event(COOL_UNION_LUCKY)->Flag = faces;
}

}  // namespace

void loadUnionAnswers() {
    answer(SYS_BASIC, "unionInfo", unionInfo);
    answer(SYS_BASIC, "moreUnionInfo", [](Request& request) { tellUnionPage(request, 1); });
    answer(SYS_BASIC, "createUnion", createUnion);
    answer(SYS_BASIC, "joinUnion", joinUnion);
    answer(SYS_BASIC, "unionReviewed", unionReviewed);
    answer(SYS_BASIC, "deleteUnionReqs", deleteUnionReqs);
    answer(SYS_BASIC, "deleteUnionMember", deleteUnionMember);
    answer(SYS_BASIC, "deleteUnion", deleteUnion);
    answer(SYS_BASIC, "changePost", changePost);
    answer(SYS_BASIC, "unionLimitType", unionLimitType);
    answer(SYS_BASIC, "unionName", unionName);
    answer(SYS_BASIC, "unionLogo", unionLogo);
    answer(SYS_BASIC, "notice", unionNotice);
    answer(SYS_BASIC, "unionExp", donateToUnion);
    answer(SYS_BASIC, "leaderReward", leaderReward);
    answer(SYS_BASIC, "offerUnionRed", offerUnionRed);
    answer(SYS_BASIC, "getUnionRed", getUnionRed);
    answer(SYS_BASIC, "setAutoMode", setAutoMode);
    answer(SYS_BASIC, "getUnionGold", getUnionGold);
    answer(SYS_BASIC, "unionLucky", unionLucky);
    onTime("unionAnswers", unionAnswers);
    whilePlayed(talkInUnions);
    whilePlayed(tellMembers);
    everyReconnection(tellUnionAgain);
}
