#include "server/answers/friends.h"

#include "profile/feature_gates.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/server.h"
#include "social/friend_limits.h"

namespace {

constexpr size_t MOST_FRIENDS = 50;
enum {
    SENT = 3,
    OWN_ID = 4,
    FRIENDS_ALREADY = 5,
    HAD_ONE_TODAY = 6,
    NONE_LEFT = 7,
    LIST_FULL = 11,
    NOBODY = 13,
    PENDING = 14
};

FriendRecord friendRecord(const Stranger& one, int64_t now) {
    FriendRecord record;
    record.FriendId = one.id;
    record.FriendName = one.name;
    record.FriendFace = one.face;
    record.VipLevel = one.vip;
    record.Lv = one.level;
    record.Strenth = one.strength;
    record.MaxMapId = 100000 + one.stage;
    record.LastLoginTime = now - one.id * 7919 % 20000;
    return record;
}

}  // namespace

int64_t becomeFriends(Server& server, ServerPlayer& player, int64_t id) {
    const Stranger* one = server.strangers.withId(id);
    if (!one) return ERROR_INDEX;
    if (player.friends.has(id)) return FRIENDS_ALREADY;
    if (player.friends.all().size() >= MOST_FRIENDS) return LIST_FULL;
    player.friends.add(friendRecord(*one, serverNow()));
    if (player.event(id)) player.events.remove(id);
    return 0;
}

namespace {

// ---- Finding and keeping friends

void getList(Request&) {}

void queryPlayer(Request& request) {
    constexpr int64_t OWN = 17;
    const int64_t id = request.integer(1);
    if (id == request.player.id) return void(request.code = OWN);
    const Stranger* one = request.server.strangers.withId(id);
    request.need(one);
    const FriendRecord record = friendRecord(*one, request.now);
    request.extra = {{"PlayerID", id},
                     {"PlayerName", one->name},
                     {"FaceImage", one->face},
                     {"PersonalWords", ""},
                     {"RoleLV", one->level},
                     {"Strenth", one->strength},
                     {"MaxMap", record.MaxMapId},
                     {"StarCount", 0},
                     {"LastLoginTime", record.LastLoginTime}};
}

void recommandFriend(Request& request) {
    constexpr int SHOWN = 10, AROUND = 60;
    request.extra = Value::array();
    const int near = request.server.strangers.nearest(request.player.basic.read().ArenaScore);
    std::set<int> places;
    for (int tries = 0; tries < 100 && int(places.size()) < SHOWN; ++tries) {
        const int place = std::clamp(near + int(request.server.roll(-AROUND, AROUND)), 0, Strangers::COUNT - 1);
        if (!request.player.friends.has(request.server.strangers[place].id)) places.insert(place);
    }
    for (int place : places)
        request.extra.push_back(storedForm(friendRecord(request.server.strangers[place], request.now)));
}

void makeFriend(Request& request) {
    const int64_t id = request.integer(1);
    request.extra = {{"mode", request.argument(2)}, {"tag", request.argument(3)}};
    auto code = [&]() -> int64_t {
        if (id == request.player.id) return OWN_ID;
        if (request.player.friends.has(id)) return FRIENDS_ALREADY;
        if (request.player.friends.all().size() >= MOST_FRIENDS) return LIST_FULL;
        if (!request.server.strangers.withId(id)) return ERROR_KNOWN;
        if (request.player.event(id)) return PENDING;
        request.player.today(id);
        request.server.later(request.player, 10, "friendAccepts", id);
        return SENT;
    };
    request.code = code();
}

void friendAccepts(Server& server, ServerPlayer& player, const Value& id) {
    becomeFriends(server, player, integer(id));
}

void acceptAll(Request& request) {
    request.extra = Value::array();
    const Value& mails = request.table(1);
    for (const Value& one : mails) {
        const int64_t uid = integer(field(one, "UID"));
        const MailRecord* mail = request.player.mails.read(uid);
        if (!mail || mail->type != MAIL_APPLICATION) continue;
        if (becomeFriends(request.server, request.player, mail->sender) == LIST_FULL) break;
        request.player.mails.remove(uid);
        request.extra.push_back(uid);
    }
}

void loseFriend(Request& request, int64_t id) {
    request.need(request.player.friends.has(id), ERROR_INDEX);
    int64_t& lost = request.player.today(COOL_EVENT_DEL_FRIEND).Flag[0];
    request.need(lost < DelFriendMaxCount, PENDING);
    ++lost;
    request.player.friends.remove(id);
}

void delFriend(Request& request) { loseFriend(request, request.integer(1)); }
void delFriends(Request& request) {
    for (const Value& id : request.table(1)) loseFriend(request, integer(id));
}

void makeIntimate(Request& request) {
    const int64_t id = request.integer(1);
    if (!request.player.friends.has(id)) request.need(becomeFriends(request.server, request.player, id) == 0, NOBODY);
    request.player.friends[id].Intimate = 1;
}

void getFriendDetails(Request& request) {
    const int64_t id = request.integer(1);
    const Stranger* one = request.server.strangers.withId(id);
    request.need(one, ERROR_INDEX);
    Value army{{"fightStrenth", one->strength}}, heroes = Value::object();
    for (int slot = 1; slot <= 6; ++slot) {
        const CardRecord* hero = size_t(slot) <= one->heroes.size() ? &one->heroes[size_t(slot - 1)] : nullptr;
        army["Card" + std::to_string(slot) + "ID"] = hero ? hero->UUID : 0;
        if (hero) heroes[std::to_string(hero->UUID)] = storedForm(*hero);
    }
    request.extra = {{"playerId", id},
                     {"tag", request.argument(2)},
                     {"playerInfo", {{"2", army}, {"3", heroes}, {"5", {{"faceImage", one->face}}}}}};
}

// ---- Gifts of stamina

int64_t giveStamina(Request& request, int64_t id) {
    ServerPlayer& player = request.player;
    FriendRecord& record = player.friends[id];
    if (gameDayOf(record.PeachTime) >= gameDayOf(request.now)) return HAD_ONE_TODAY;
    int64_t& sent = player.today(COOL_EVENT_SEND_STAMINA).Flag[0];
    if (sent >= GetGiftCountWith(int64_t(player.friends.all().size()))) return NONE_LEFT;
    ++sent;
    record.PeachTime = request.now;
    if (request.server.chance(.6)) request.server.later(player, request.server.roll(20, 1800), "friendGives", id);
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
    int64_t last = 0;
    for (const Value& one : request.table(1)) {
        const int64_t id = one.is_object() ? integer(field(one, "FriendId")) : integer(one);
        last = giveStamina(request, id);
        if (last == NONE_LEFT) break;
        if (last == 0) request.extra.push_back(id);
    }
    request.need(!request.extra.empty(), last);
}

void mailFrom(ServerPlayer& player, const Stranger& one, int64_t type) {
    MailRecord mail;
    mail.type = type;
    mail.sender = one.id;
    mail.sender_name = one.name;
    mail.money = serverNow() - 600;
    mail.gold = one.face;
    mail.itemId = one.level;
    mail.item_count = one.strength;
    sendMail(player, mail);
}

void friendGives(Server& server, ServerPlayer& player, const Value& id) {
    if (player.friends.has(integer(id))) mailFrom(player, *server.strangers.withId(integer(id)), MAIL_GIFT);
}

// Each morning some friends think of the player, one asks for help with his hunt, and somebody new may apply.
void friendsWake(Server& server, ServerPlayer& player) {
    for (auto& [id, record] : player.friends.all()) {
        if (server.chance(.3)) server.later(player, server.roll(60, 4 * 3600), "friendGives", id);
        if (server.chance(.1)) mailFrom(player, *server.strangers.withId(id), MAIL_HUNT_HELP);
    }
    if (!CheckOpenSocial(player.basic.read()) || player.friends.all().size() >= MOST_FRIENDS) return;
    const int near = server.strangers.nearest(player.basic.read().ArenaScore);
    const Stranger& one = server.strangers[std::clamp(near + int(server.roll(-40, 40)), 0, Strangers::COUNT - 1)];
    if (!player.friends.has(one.id)) mailFrom(player, one, MAIL_APPLICATION);
}

}  // namespace

void loadFriendAnswers() {
    answer(SYS_SOCIAL, "getList", getList);
    answer(SYS_SOCIAL, "queryPlayer", queryPlayer);
    answer(SYS_SOCIAL, "recommandFriend", recommandFriend);
    answer(SYS_SOCIAL, "makeFriend", makeFriend);
    answer(SYS_SOCIAL, "acceptAllAddFriend", acceptAll);
    answer(SYS_SOCIAL, "delFriend", delFriend);
    answer(SYS_SOCIAL, "delFriends", delFriends);
    answer(SYS_SOCIAL, "makeIntimate", makeIntimate);
    answer(SYS_SOCIAL, "getFriendDetails", getFriendDetails);
    answer(SYS_SOCIAL, "sendPower", sendPower);
    answer(SYS_SOCIAL, "sendAllPower", sendAllPower);
    onTime("friendAccepts", friendAccepts);
    onTime("friendGives", friendGives);
    everyDay(friendsWake);
}
