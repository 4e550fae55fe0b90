#include "server/answers/friends.h"

#include "heroes/card_record.h"
#include "profile/feature_gates.h"
#include "puzzle/early/early_rules.h"
#include "puzzle/puzzle_player.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/strength.h"
#include "server/unions.h"
#include "social/friend_limits.h"

FriendRecord friendRecord(Server& server, const PlayerProfile& profile) {
    const UnionTag ownUnion = unionOf(server, profile);
    return {.FriendId = profile.id,
            .FriendName = profile.name,
            .MaxMapId = profile.puzzleMap,
            .MaxStart = profile.stars,
            .FriendFace = profile.face,
            .VipLevel = profile.vip,
            .WeChatNickname = profile.outside.nickname,
            .WeChatMD5 = profile.outside.headmd5,
            .PersonalWords = profile.words,
            .Lv = profile.level,
            .Strenth = profile.strength,
            .UnionID = ownUnion.id,
            .UnionName = ownUnion.name,
            .LastLoginTime = profile.lastSeen};
}

static bool hasRoomForFriend(const ServerPlayer& player) {
    return player.friends.all().size() < SOCIAL_FRIEND_MAX_COUNT;
}

static void addFriend(Server& server, ServerPlayer& player, const PlayerProfile& other) {
    player.friends.add(friendRecord(server, other));
    player.events.remove(other.id);
    removeMailsFrom(player, other.id, MAIL_TYPE_FRIEND);
}

int64_t becomeFriends(Server& server, ServerPlayer& player, int64_t id) {
    const ProfilePtr profile = server.population.profile(id);
    if (!profile || id == player.id) return ERROR_INDEX;
    if (player.friends.has(id)) return IS_YOUR_FRIEND_ALREADY;
    if (!hasRoomForFriend(player)) return IS_YOUR_FRIEND_FULL;
    if (ServerPlayer* other = server.player(id)) {
        if (!hasRoomForFriend(*other)) return OTHERS_FRIENDS_FULL;
        addFriend(server, *other, profileOf(player));
    }
    addFriend(server, player, *profile);
    return 0;
}

void applicationAnswered(Server& server, int64_t applicant, int64_t asked) {
    if (ServerPlayer* player = server.player(applicant)) player->events.remove(asked);
}

namespace {

// ---- The list of friends

// Updates a friend's entry from their profile. What the two players share stays: the time of the last gift, and the
// intimacy.
void renewFriend(Server& server, ServerPlayer& player, const PlayerProfile& profile) {
    FriendRecord &record = player.friends[profile.id], fresh = friendRecord(server, profile);
    fresh.PeachTime = record.PeachTime;
    fresh.Intimate = record.Intimate;
    record = fresh;
}

void renewFriends(Server& server, ServerPlayer& player) {
    for (auto& [id, record] : player.friends.all())
        if (ProfilePtr profile = server.population.profile(id)) renewFriend(server, player, *profile);
}

void getFriendList(Request& request) { renewFriends(request.server, request.player); }

void getFriendDetails(Request& request) {
    const ProfilePtr one = request.server.population.profile(request.integer(1));
    request.need(bool(one), ERROR_INDEX);
    if (request.player.friends.has(one->id)) renewFriend(request.server, request.player, *one);
    request.extra = {{"playerId", one->id}, {"tag", request.integer(2, 0)}};
    Value heroes = heroesValue(*one);
    for (const CardRecord& hero : one->heroes)
        heroes[std::to_string(hero.UUID)]["bonus"] = bonusValue(request.server, *one, hero);
    request.extra["playerInfo"] = {
        {"2", armyValue(*one)}, {"3", heroes}, {"5", {{"faceImage", one->face}}}, {"7", wornValue(*one)}};
}

// ---- Finding friends

void queryPlayer(Request& request) {
    const int64_t id = request.integer(1);
    request.need(id != request.player.id, QUERY_OWN_ID);
    const ProfilePtr one = request.server.population.profile(id);
    request.need(one && !one->name.empty());
    request.extra = {{"PlayerID", id},
                     {"PlayerName", one->name},
                     {"FaceImage", one->face},
                     {"UnionName", unionOf(request.server, *one).name},
                     {"PersonalWords", one->words},
                     {"RoleLV", one->level},
                     {"Strenth", one->strength},
                     {"MaxMap", one->puzzleMap},
                     {"StarCount", one->stars},
                     {"LastLoginTime", one->lastSeen}};
}

// Returns players who could become the player's friends, in random order: real ones, or simulated ones who have got
// about as far as the player.
std::vector<ProfilePtr> possibleFriends(Server& server, const ServerPlayer& player, bool real) {
    constexpr size_t AROUND = 120;
    auto players =
        real ? server.population.real()
             : server.population.around(
                   puzzle::isPuzzlePlayer(player.basic.read()) ? &PlayerProfile::puzzleMap : &PlayerProfile::stage,
                   player, AROUND);
    std::erase_if(players, [&](const ProfilePtr& one) {
        return one->simulated() == real || one->id == player.id || player.friends.has(one->id);
    });
    std::shuffle(players.begin(), players.end(), server.random);
    return players;
}

// Suggests ten players. Up to five real ones come first, because they would be hard to find among 500 simulated ones.
// The rest is left for simulated players, who always accept.
void recommandFriend(Request& request) {
    constexpr size_t SHOWN = 10;
    request.extra = Value::array();
    for (auto [real, upTo] : {std::pair{true, SHOWN / 2}, {false, SHOWN}})
        for (const ProfilePtr& one : possibleFriends(request.server, request.player, real))
            if (request.extra.size() < upTo) request.extra.push_back(storedForm(friendRecord(request.server, *one)));
}

// True if the player can send another friend request. Simulated players accept each request. So requests that wait for
// them count as friends already, or the player could get more friends than the list can hold.
bool mayApply(const ServerPlayer& player) {
    const auto asked = std::ranges::count_if(player.events.all(), [](auto& one) { return isSimulatedId(one.first); });
    return player.friends.all().size() + size_t(asked) < SOCIAL_FRIEND_MAX_COUNT;
}

int64_t applyForFriendship(Server& server, ServerPlayer& player, int64_t id) {
    constexpr int64_t THINKS_IT_OVER = 10;
    if (id == player.id) return MAKE_FRIEND_WITH_SELF;
    if (player.friends.has(id)) return IS_YOUR_FRIEND_ALREADY;
    if (!mayApply(player)) return IS_YOUR_FRIEND_FULL;
    if (!server.population.profile(id) || player.base.read().playerName.empty()) return ERROR_KNOWN;
    if (player.event(id)) return ERROR_MAKE_ALREADY;
    player.today(id);
    if (ServerPlayer* other = server.player(id)) sendMailFrom(profileOf(player), *other, MAIL_TYPE_FRIEND);
    else server.later(player, THINKS_IT_OVER, "friendAccepts", id);
    return SEND_MAKE_SUCC;
}

void makeFriend(Request& request) {
    request.code = applyForFriendship(request.server, request.player, request.integer(1));
    request.extra = {{"mode", request.integer(2, 0)}, {"tag", request.integer(3, 0)}};
}

void friendAccepts(Server& server, ServerPlayer& player, const Value& id) {
    becomeFriends(server, player, integer(id));
    player.events.remove(integer(id));
}

void acceptAllAddFriend(Request& request) {
    request.extra = Value::array();
    int64_t refusal = 0;
    for (const Value& one : request.table(1)) {
        const int64_t uid = integer(field(one, "UID"));
        const MailRecord* mail = request.player.mails.read(uid);
        if (!mail || mail->type != MAIL_TYPE_FRIEND) continue;
        if (int64_t code = becomeFriends(request.server, request.player, mail->sender)) refusal = code;
        else request.extra.push_back(uid);
    }
    if (request.extra.empty()) request.code = refusal;
}

// Accepts an invitation from outside the game. A simulated player becomes a friend at once. A real player gets a friend
// request, because the server can't check that they have sent the invitation.
void makeIntimate(Request& request) {
    const int64_t id = request.integer(1);
    const ProfilePtr one = request.server.population.profile(id);
    request.need(one && id != request.player.id, INTIMATE_NOBODY);
    if (one->simulated()) becomeFriends(request.server, request.player, id);
    if (request.player.friends.has(id)) request.player.friends[id].Intimate = 1;
    else request.code = applyForFriendship(request.server, request.player, id);
}

// ---- Ending a friendship

// Removes a friend, and the gifts and calls for help that they have sent.
void dropFriend(ServerPlayer& player, int64_t id) {
    player.friends.remove(id);
    for (int64_t type : {MAIL_TYPE_STAMINA, MAIL_TYPE_HUNTTREASURE}) removeMailsFrom(player, id, type);
}

void endFriendship(Request& request, int64_t id) {
    request.need(request.player.friends.has(id), ERROR_INDEX);
    int64_t& ended = request.player.today(COOL_EVENT_DEL_FRIEND).value();
    request.need(ended < DelFriendMaxCount, DEL_FRIEND_LIMIT);
    ++ended;
    dropFriend(request.player, id);
    if (ServerPlayer* other = request.server.player(id)) {
        dropFriend(*other, request.player.id);
        sendMailFrom(profileOf(request.player), *other, MAIL_TYPE_DEL_FRINEND);
        other->push(SYS_SOCIAL, "passiveDelFriend");
    }
}

void delFriend(Request& request) { endFriendship(request, request.integer(1)); }
void delFriends(Request& request) {
    for (const Value& id : request.table(1)) endFriendship(request, integer(id));
}

// ---- Gifts of stamina

int64_t giveStamina(Request& request, int64_t id) {
    Server& server = request.server;
    ServerPlayer& player = request.player;
    FriendRecord& record = player.friends[id];
    if (gameDayOf(record.PeachTime) >= gameDayOf(request.now)) return GIFT_SENT_TODAY;
    ServerPlayer* other = server.player(id);
    if (other && !puzzle::IsAcceptPower(other->basic.read())) return GIFTS_UNWANTED;
    int64_t& sent = player.today(COOL_EVENT_SEND_STAMINA).value();
    if (sent >= GetGiftCountWith(int64_t(player.friends.all().size()))) return GIFTS_USED_UP;
    ++sent;
    record.PeachTime = request.now;
    if (other) sendMailFrom(profileOf(player), *other, MAIL_TYPE_STAMINA);
    else if (server.chance(.6)) server.later(player, server.roll(20, 1800), "friendGives", id);
    return 0;
}

void sendPower(Request& request) {
    const int64_t id = request.integer(1);
    const int64_t refusal = giveStamina(request, id);
    request.need(refusal == 0, refusal);
    request.extra = Value::array({id});
}

void sendAllPower(Request& request) {
    request.extra = Value::array();
    int64_t last = ERROR_INDEX;
    for (const Value& one : request.table(1)) {
        const int64_t id = one.is_object() ? integer(field(one, "FriendId")) : integer(one);
        last = giveStamina(request, id);
        if (last == GIFTS_USED_UP) break;
        if (last == 0) request.extra.push_back(id);
    }
    request.need(!request.extra.empty(), last);
}

// ---- Gifts and requests that simulated players send by themselves

struct GiftsOfADay {
    int64_t day = 0;
    std::vector<int64_t> from;
    static void registerKeys(Keys<GiftsOfADay>& keys) {
        keys.registerKey("day", &GiftsOfADay::day);
        keys.registerKey("from", &GiftsOfADay::from);
    }
};
struct FriendNotes {
    GiftsOfADay gifts;
    static void registerKeys(Keys<FriendNotes>& keys) { keys.registerKey("friendGifts", &FriendNotes::gifts); }
};

// A simulated friend sends a gift of stamina, at most once a day like a real one. It replaces the friend's last gift.
void friendGives(Server& server, ServerPlayer& player, const Value& about) {
    const int64_t id = integer(about), today = player.gameDay();
    if (!player.friends.has(id) || !puzzle::IsAcceptPower(player.basic.read())) return;
    GiftsOfADay& gifts = player.notes.of<FriendNotes>().gifts;
    if (gifts.day != today) gifts = {.day = today};
    if (std::ranges::count(gifts.from, id) > 0) return;
    gifts.from.push_back(id);
    removeMailsFrom(player, id, MAIL_TYPE_STAMINA);
    sendMailFrom(*server.population.profile(id), player, MAIL_TYPE_STAMINA);
}

// Each morning some simulated friends send a gift or ask for help with a treasure hunt, and another simulated player
// sends a friend request.
void friendsWake(Server& server, ServerPlayer& player) {
    constexpr int64_t APPLICATIONS_WAITING = 10;
    renewFriends(server, player);
    const bool puzzling = puzzle::isPuzzlePlayer(player.basic.read());
    if (!puzzling && !CheckOpenSocial(player.basic.read())) return;
    for (auto& [id, record] : player.friends.all()) {
        const ProfilePtr one = server.population.profile(id);
        if (!one || !one->simulated()) continue;
        if (server.chance(.3)) server.later(player, server.roll(60, 4 * 3600), "friendGives", id);
        if (!puzzling && server.chance(.1)) sendMailFrom(*one, player, MAIL_TYPE_HUNTTREASURE);
    }
    const auto waiting =
        std::ranges::count_if(player.mails.all(), [](auto& mail) { return mail.second.type == MAIL_TYPE_FRIEND; });
    if (!hasRoomForFriend(player) || waiting >= APPLICATIONS_WAITING) return;
    if (auto players = possibleFriends(server, player, false); !players.empty())
        sendMailFrom(*players.front(), player, MAIL_TYPE_FRIEND);
}

}  // namespace

void loadFriendAnswers() {
    everyLogin(SYS_SOCIAL, "getList", getFriendList, BOTH_GAMES);
    answer(SYS_SOCIAL, "queryPlayer", queryPlayer, BOTH_GAMES);
    answer(SYS_SOCIAL, "recommandFriend", recommandFriend, BOTH_GAMES);
    answer(SYS_SOCIAL, "makeFriend", makeFriend, BOTH_GAMES);
    answer(SYS_SOCIAL, "acceptAllAddFriend", acceptAllAddFriend, BOTH_GAMES);
    answer(SYS_SOCIAL, "delFriend", delFriend, BOTH_GAMES);
    answer(SYS_SOCIAL, "delFriends", delFriends, BOTH_GAMES);
    answer(SYS_SOCIAL, "makeIntimate", makeIntimate, BOTH_GAMES);
    answer(SYS_SOCIAL, "getFriendDetails", getFriendDetails, BOTH_GAMES);
    answer(SYS_SOCIAL, "sendPower", sendPower, BOTH_GAMES);
    answer(SYS_SOCIAL, "sendAllPower", sendAllPower, BOTH_GAMES);
    onTime("friendAccepts", friendAccepts);
    onTime("friendGives", friendGives);
    everyDay(friendsWake);
}
