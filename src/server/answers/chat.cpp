#include "server/answers/chat.h"

#include "heroes/hero_constants.h"
#include "runtime/texts.h"
#include "runtime/word_filter.h"
#include "server/answers.h"
#include "server/server.h"
#include "social/chat_constants.h"

namespace {

enum { SENT_PRIVATE = 1, FROM_PLAYER = 51, FROM_UNION, FROM_WORLD };
constexpr size_t KEPT = 20;
constexpr int64_t WEEK = 7 * 86400;

int64_t nextMessageId(Server& server) {
    Value& last = server.shared()["lastMessage"];
    last = std::max(integer(last), serverNow() * 1000) + 1;
    return integer(last);
}

Value entryOf(const char* operation, Value messages) {
    return entry<MessageRecord>(operation, 0, messages).write(0, 0).list();
}

// Keeps the last ones for those who come later.
void say(Server& server, const char* channel, const char* operation, Value message) {
    Value& kept = server.shared()[channel];
    kept.push_back(message);
    if (kept.size() > KEPT) kept.erase(0);
    server.tellAll(Value::array({entryOf(operation, Value::array({message}))}));
}

void sayToWorld(Server& server, const std::string& content, int64_t id, const std::string& name, int64_t face,
                int64_t vip) {
    say(server, "worldChat", "receiveMsgFromWorld",
        {{"msgContent", content},
         {"msgType", FROM_WORLD},
         {"relevantId", 0},
         {"senderId", id},
         {"sendTime", serverNow()},
         {"UUID", nextMessageId(server)},
         {"senderName", name},
         {"senderFaceImage", face},
         {"senderLevel", vip},
         {"unionId", 0},
         {"unionName", ""}});
}

// Letters of four bytes don't fit into older stores.
bool isAcceptable(const std::string& text) {
    return !text.empty() && text.size() <= size_t(SendChatMsgMaxStrLen) && !CheckIsBadWords(text) &&
           std::ranges::none_of(text, [](char byte) { return uint8_t(byte) >= 0xF0; });
}

void sendMsgToWorld(Request& request) {
    constexpr int64_t PAUSE = 5;
    const std::string content = text(field(request.table(1), "msgContent"));
    Value& last = request.player.notes["lastChat"];
    request.need(isAcceptable(content) && request.now - integer(last) >= PAUSE);
    last = request.now;
    sayToWorld(request.server, content, request.player.id, request.player.base.read().playerName,
               request.player.base.read().faceImage, request.player.vipLevel());
}

void keepMessage(ServerPlayer& player, const MessageRecord& message) {
    player.messages.add(message);
    player.push(SYS_MESSAGESMGR, "receiveMsgFromPlayer", Value::array({storedForm(message)}));
}

void sendMsgToPlayer(Request& request) {
    const Value& message = request.table(1);
    const int64_t to = integer(field(message, "relevantId"));
    const std::string content = text(field(message, "msgContent"));
    request.need(isAcceptable(content) && request.server.strangers.withId(to));
    keepMessage(request.player,
                {content, SENT_PRIVATE, to, request.player.id, request.now, nextMessageId(request.server)});
    if (request.server.chance(.7))
        request.server.later(request.player, request.server.roll(4, 40), "friendAnswers", to);
}

std::string anyLine(Server& server, int64_t kind) {
    const auto& lines = textLines("chatter", kind);
    return lines.empty() ? "……" : lines[size_t(server.roll(0, int64_t(lines.size()) - 1))];
}

void friendAnswers(Server& server, ServerPlayer& player, const Value& id) {
    keepMessage(player, {anyLine(server, 2), FROM_PLAYER, player.id, integer(id), serverNow(), nextMessageId(server)});
}

void getRecentMsgs(Request& request) {
    for (auto [channel, operation] :
         {std::pair{"worldChat", "receiveMsgFromWorld"}, {"systemChat", "receiveMsgFromSystem"}}) {
        const Value& kept = field(request.server.shared(), channel);
        request.player.push(SYS_MESSAGESMGR, operation, kept.is_null() ? Value::array() : kept);
    }
    request.player.push(SYS_MESSAGESMGR, "receiveMsgFromUnion", Value::array());
    std::vector<Value> own;
    for (auto& [id, message] : request.player.messages.all()) own.push_back(storedForm(message));
    if (own.size() > KEPT) own.erase(own.begin(), own.end() - KEPT);
    request.player.push(SYS_MESSAGESMGR, "receiveMsgFromPlayer", own);
}

void refuseUnion(Request& request) { request.need(request.player.basic.read().unionID != 0); }
void onlyTheServerWrites(Request&) {}

void forgetOldMessages(Server&, ServerPlayer& player) {
    std::vector<int64_t> old;
    for (auto& [id, message] : player.messages.all())
        if (serverNow() - message.sendTime > WEEK) old.push_back(id);
    for (int64_t id : old) player.messages.remove(id);
}

// ---- The others have something to say, too

void tellStrangersNews(Server& server, const Stranger& one) {
    const CardRecord& hero = one.heroes[size_t(server.roll(0, int64_t(one.heroes.size()) - 1))];
    switch (server.roll(1, 4)) {
        case 1:
            return tellNews(server, 100005, {one.name, hero.DataID, 3});
        case 2:
            return tellNews(server, 100039, {one.name, server.roll(1, 9)});
        case 3:
            return tellNews(server, 100021 + server.roll(0, 2), {one.name, server.roll(1, 3)});
        case 4:
            return tellNews(server, 100038, {one.name, server.roll(5, 6), server.roll(3, 6)});
    }
}

void chatter(Server& server) {
    Value& next = server.shared()["nextChatter"];
    if (serverNow() < integer(next)) return;
    const bool first = next.is_null();
    next = serverNow() + server.roll(40, 160);
    if (first) return;
    const Stranger& one = server.strangers[int(server.roll(0, Strangers::COUNT - 1))];
    if (server.chance(.25)) tellStrangersNews(server, one);
    else sayToWorld(server, anyLine(server, 1), one.id, one.name, one.face, one.vip);
}

}  // namespace

void tellNews(Server& server, int64_t noticeId, Value data) {
    say(server, "systemChat", "receiveMsgFromSystem",
        {{"noticeId", noticeId},
         {"data", std::move(data)},
         {"count", 1},
         {"sendTime", serverNow()},
         {"UUID", nextMessageId(server)}});
}

void loadChatAnswers() {
    answer(SYS_MESSAGESMGR, "getRecentMsgs", getRecentMsgs);
    answer(SYS_MESSAGESMGR, "sendMsgToWorld", sendMsgToWorld);
    answer(SYS_MESSAGESMGR, "sendMsgToPlayer", sendMsgToPlayer);
    answer(SYS_MESSAGESMGR, "sendMsgToUnion", refuseUnion);
    answer(SYS_MESSAGESMGR, "sendMsgToSystem", onlyTheServerWrites);
    onTime("friendAnswers", friendAnswers);
    everyDay(forgetOldMessages);
    whilePlayed(chatter);
}
