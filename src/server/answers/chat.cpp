#include "server/answers/chat.h"

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "runtime/game_clock.h"
#include "runtime/plain_text.h"
#include "runtime/repository.h"
#include "runtime/texts.h"
#include "runtime/word_filter.h"
#include "server/answers.h"
#include "server/limits.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "social/chat_constants.h"
#include "social/friend_limits.h"
#include "social/friend_record.h"
#include "social/message_record.h"

namespace {

constexpr size_t LINES_KEPT = 20;  // how many lines each channel keeps for players who log in later

// The chat's last lines, in the form that the client gets. All players share them.
struct SharedChat {
    Value world, news;
    ById<Value> unions;
    int64_t lastMessage = 0;  // the last message's id
    ById<Value> chatterSaid;  // what simulated players have said last, by the kind of chat line
    int64_t nextChatter = 0;
    static void registerKeys(Keys<SharedChat>& keys) {
        keys.registerKey("worldChat", &SharedChat::world);
        keys.registerKey("systemChat", &SharedChat::news);
        keys.registerKey("unionChat", &SharedChat::unions);
        keys.registerKey("lastMessage", &SharedChat::lastMessage);
        keys.registerKey("chatterSaid", &SharedChat::chatterSaid);
        keys.registerKey("nextChatter", &SharedChat::nextChatter);
    }
};

// Counts the chat lines that the server sends to all players in one second. Their number is limited so that players can
// still read them.
struct ChatPace {
    int64_t second = 0;
    int64_t lines = 0, news = 0;  // lines and news that were sent in this second
    int64_t waiting = 0;          // players' lines that haven't been sent yet
    static void registerKeys(Keys<ChatPace>& keys) {
        keys.registerKey("chatSecond", &ChatPace::second);
        keys.registerKey("chatLines", &ChatPace::lines);
        keys.registerKey("chatNews", &ChatPace::news);
        keys.registerKey("chatWaiting", &ChatPace::waiting);
    }
};

bool mayLeave(Server& server, int64_t ChatPace::*kind, int64_t most) {
    ChatPace& pace = server.shared().of<ChatPace>();
    if (pace.second != serverNow()) pace = {.second = serverNow(), .waiting = pace.waiting};
    return pace.*kind < most && ++(pace.*kind);
}

// Returns a new message's id. Ids grow with the time, so that messages of one second keep their order.
int64_t nextMessageId(Server& server) {
    int64_t& last = server.shared().of<SharedChat>().lastMessage;
    return last = std::max(last, serverNow() * 1000) + 1;
}

void keepLast(Value& list, Value entry) {
    list.push_back(std::move(entry));
    if (list.size() > LINES_KEPT) list.erase(0);
}

Value chatPush(const char* operation, const Value& message) {
    return Value::array({entry<MessageRecord>(operation, 0, Value::array({message})).write(0, 0).list()});
}

Value spokenLine(Server& server, const PlayerProfile& speaker, const std::string& text, int64_t type, int64_t time) {
    const UnionTag ownUnion = unionOf(server, speaker);
    return {{"msgContent", text},
            {"msgType", type},
            {"relevantId", 0},
            {"senderId", speaker.id},
            {"sendTime", time},
            {"UUID", nextMessageId(server)},
            {"senderName", speaker.name},
            {"senderFaceImage", speaker.face},
            {"senderLevel", speaker.vip},
            {"unionId", ownUnion.id},
            {"unionName", ownUnion.name}};
}

void sayToWorld(Server& server, const PlayerProfile& speaker, const std::string& text) {
    const Value line = spokenLine(server, speaker, text, MSG_TYPE_RECEIVE_WORLD, serverNow());
    keepLast(server.shared().of<SharedChat>().world, line);
    server.tellAll(chatPush("receiveMsgFromWorld", line));
}

Value newsItem(Server& server, int64_t noticeId, Value data, int64_t time) {
    return {{"noticeId", noticeId},
            {"data", std::move(data)},
            {"count", 1},
            {"sendTime", time},
            {"UUID", nextMessageId(server)}};
}

// Sends a news line to all players, unless too many were sent in this second.
void spreadNews(Server& server, const Value& news) {
    if (!mayLeave(server, &ChatPace::news, NEWS_A_SECOND)) return;
    keepLast(server.shared().of<SharedChat>().news, news);
    server.tellAll(chatPush("receiveMsgFromSystem", news));
}

// ---- Chat lines that players write

std::string writtenText(const Request& request) {
    const std::string content = text(field(request.table(1), "msgContent"));
    request.need(!content.empty() && content.size() <= size_t(SendChatMsgMaxStrLen));
    request.need(!CheckIsBadWords(content) && isPlainText(content, content.size()) && !CheckIsSpecialStr(content));
    return content;
}

struct ChatNotes {
    int64_t toMany = 0;  // when the player last wrote to the world channel or the union's channel
    int64_t toFriends = 0;
    int64_t answerDue = 0;  // when a simulated friend answers the player's private message
    // The player's lines to the world that haven't been sent yet, by the time when they were written.
    ById<std::string> waiting;
    int64_t heard = 0;  // when the last one of the player's waiting chat lines was sent
    static void registerKeys(Keys<ChatNotes>& keys) {
        keys.registerKey("lastChat", &ChatNotes::toMany);
        keys.registerKey("lastTalk", &ChatNotes::toFriends);
        keys.registerKey("friendAnswers", &ChatNotes::answerDue);
        keys.registerKey("linesWaiting", &ChatNotes::waiting);
        keys.registerKey("lastHeard", &ChatNotes::heard);
    }
};

// Refuses a chat line that comes too soon after the player's last one. Lines to a channel need a longer pause than
// lines to a friend. Players without a name can't write.
void takeTurnToSpeak(Request& request, int64_t ChatNotes::*listeners = &ChatNotes::toMany,
                     int64_t pause = WORLD_CHAT_PAUSE) {
    request.needName();
    int64_t& last = request.player.notes.of<ChatNotes>().*listeners;
    request.need(std::abs(request.now - last) >= pause, CHAT_TOO_SOON);
    last = request.now;
}

// Sends players' waiting lines to the world channel, as many as may leave in this second. Players whose last line is
// the longest ago come first. Lines that have waited too long are dropped.
void letSpeak(Server& server, std::vector<ServerPlayer*> players) {
    std::erase_if(players, [](ServerPlayer* one) { return one->notes.read<ChatNotes>().waiting.empty(); });
    std::ranges::stable_sort(players, {}, [](ServerPlayer* one) { return one->notes.read<ChatNotes>().heard; });
    int64_t waiting = 0;
    for (ServerPlayer* one : players) {
        auto& notes = one->notes.of<ChatNotes>();
        std::erase_if(notes.waiting, [](auto& line) { return std::abs(serverNow() - line.first) > LONGEST_SILENCE; });
        if (!notes.waiting.empty() && mayLeave(server, &ChatPace::lines, WORLD_LINES_A_SECOND)) {
            sayToWorld(server, profileOf(*one), notes.waiting.begin()->second);
            notes.waiting.erase(notes.waiting.begin());
            notes.heard = serverNow();
        }
        waiting += std::ssize(notes.waiting);
    }
    server.shared().of<ChatPace>().waiting = waiting;
}

void sendMsgToWorld(Request& request) {
    const std::string content = writtenText(request);
    takeTurnToSpeak(request);
    request.player.notes.of<ChatNotes>().waiting[request.now] = content;
    if (request.server.shared().of<ChatPace>().waiting++ == 0) letSpeak(request.server, {&request.player});
}

void letAllSpeak(Server& server) {
    if (server.shared().read<ChatPace>().waiting > 0) letSpeak(server, server.playing());
}

void sendMsgToUnion(Request& request) {
    request.need(request.player.basic.read().unionID != 0);
    const std::string content = writtenText(request);
    takeTurnToSpeak(request);
    sayToUnion(request.server, profileOf(request.player), content);
}

// Stores a private message in a player's records. Each conversation keeps its last hundred messages, so that nobody can
// fill another player's records.
void deliverMessage(ServerPlayer& player, const MessageRecord& message, int64_t partner) {
    constexpr size_t MOST = 100;
    std::vector<int64_t> talk;
    for (auto& [id, kept] : player.messages.all())
        if (kept.senderId == partner || kept.relevantId == partner) talk.push_back(id);
    if (talk.size() >= MOST) player.messages.remove(talk.front());
    player.messages.add(message);
    player.push(SYS_MESSAGESMGR, "receiveMsgFromPlayer", Value::array({storedForm(message)}));
}

void sendMsgToPlayer(Request& request) {
    Server& server = request.server;
    const int64_t from = request.player.id, to = integer(field(request.table(1), "relevantId"));
    request.need(request.player.friends.has(to), NOT_A_FRIEND);
    const std::string content = writtenText(request);
    takeTurnToSpeak(request, &ChatNotes::toFriends, FRIENDS_CHAT_PAUSE);
    MessageRecord message{content, MSG_TYPE_SEND_PLAYER, to, from, request.now, nextMessageId(server)};
    deliverMessage(request.player, message, to);
    message.msgType = MSG_TYPE_RECEIVE_PLAYER;
    if (ServerPlayer* other = server.player(to)) return deliverMessage(*other, message, from);
    // If the player sends several messages in a row, a simulated friend answers only once.
    int64_t& answerDue = request.player.notes.of<ChatNotes>().answerDue;
    if (request.now < answerDue) return;
    const int64_t seconds = server.roll(4, 40);
    answerDue = request.now + seconds;
    server.later(request.player, seconds, "friendAnswers", to);
}

void forgetOldMessages(Server&, ServerPlayer& player) {
    std::vector<int64_t> old;
    for (auto& [id, message] : player.messages.all())
        if (serverNow() - message.sendTime > 7 * ONE_DAY_SEC) old.push_back(id);
    for (int64_t id : old) player.messages.remove(id);
}

// ---- Lines and news of simulated players

enum Chatter { TO_THE_WORLD = 1, AS_AN_ANSWER };

// Picks a random chat line for a simulated player, but none of the last twenty lines.
std::string anyChatter(Server& server, Chatter kind) {
    const auto& lines = textLines("chatter", kind);
    Value& said = server.shared().of<SharedChat>().chatterSaid[kind];
    std::vector<size_t> fresh;
    for (size_t line = 0; line < lines.size(); ++line)
        if (std::ranges::count(said, Value(line)) == 0) fresh.push_back(line);
    if (fresh.empty()) return "……";
    const size_t line = fresh[size_t(server.roll(0, int64_t(fresh.size()) - 1))];
    keepLast(said, line);
    return lines[line];
}

ProfilePtr anySpeaker(Server& server) {
    return server.population.simulated(int(server.roll(0, SIMULATED_PLAYERS - 1)));
}

void friendAnswers(Server& server, ServerPlayer& player, const Value& about) {
    const int64_t id = integer(about);
    if (!player.friends.has(id)) return;
    const std::string answer = anyChatter(server, AS_AN_ANSWER);
    deliverMessage(player, {answer, MSG_TYPE_RECEIVE_PLAYER, player.id, id, serverNow(), nextMessageId(server)}, id);
}

// Returns a news line about a simulated player. It tells only what their profile shows, too. Null if there is nothing
// of this kind to tell.
Value deedOf(Server& server, const PlayerProfile& one, int64_t kind, int64_t time) {
    constexpr int64_t ALL_TRIALS_OPEN = 201, ORANGE = 5;
    const CardRecord& hero = one.heroes[size_t(server.roll(0, int64_t(one.heroes.size()) - 1))];
    const int star = getCardStar(hero.DataID);
    if (kind == 1 && star == 3) return newsItem(server, NoticeID(5), {one.name, hero.DataID, star}, time);
    if (kind == 2 && hero.Advanced > 0) return newsItem(server, NoticeID(39), {one.name, hero.Advanced}, time);
    if (kind == 3 && one.stage >= ALL_TRIALS_OPEN)
        return newsItem(server, NoticeID(21) + server.roll(0, 2), {one.name, server.roll(1, 3)}, time);
    if (const auto worn = one.worn.find(hero.UUID); kind == 4 && worn != one.worn.end())
        for (auto& [piece, level] : worn->second)
            if (const auto row = Repository.Item[piece.DataID]; row->Quality == ORANGE)
                return newsItem(server, NoticeID(38), {one.name, ORANGE, row->Star}, time);
    return {};
}

Value anyDeed(Server& server, int64_t time) {
    for (const int64_t kind = server.roll(1, 4);;)
        if (Value news = deedOf(server, *anySpeaker(server), kind, time); !news.is_null()) return news;
}

void chatter(Server& server) {
    const int64_t wait = server.shared().read<SharedChat>().nextChatter - serverNow();
    constexpr int64_t LONGEST_PAUSE = 160;
    if (wait > 0 && wait <= LONGEST_PAUSE) return;
    server.shared().of<SharedChat>().nextChatter = serverNow() + server.roll(40, LONGEST_PAUSE);
    // If nobody was online for some time, simulated players wait for a moment before they write their first chat line.
    if (wait < -LONGEST_PAUSE || wait > 0) return;
    if (server.chance(.25)) return spreadNews(server, anyDeed(server, serverNow()));
    const ProfilePtr one = anySpeaker(server);
    sayToWorld(server, *one, anyChatter(server, TO_THE_WORLD));
}

// Fills the chat for a player who logs in. Simulated players don't write while nobody is online, so their lines of the
// last quarter of an hour are made up now.
void fillSilence(Server& server) {
    constexpr int64_t LINES = 6, APART = 150;
    const Value& kept = server.shared().read<SharedChat>().world;
    if (!kept.empty() && serverNow() - integer(field(kept.back(), "sendTime")) < (LINES + 1) * APART) return;
    // These news are so old that the main screen's news line skips them.
    for (int64_t ago : {LINES, LINES - 1})
        keepLast(server.shared().of<SharedChat>().news, anyDeed(server, serverNow() - ago * APART));
    for (int64_t line = LINES; line >= 1; --line) {
        const ProfilePtr one = anySpeaker(server);
        const int64_t time = serverNow() - line * APART + server.roll(0, APART / 2);
        const Value said = spokenLine(server, *one, anyChatter(server, TO_THE_WORLD), MSG_TYPE_RECEIVE_WORLD, time);
        keepLast(server.shared().of<SharedChat>().world, said);
    }
}

void getRecentMsgs(Request& request) {
    ServerPlayer& player = request.player;
    fillSilence(request.server);
    auto push = [&](const char* operation, const Value& lines) {
        player.push(SYS_MESSAGESMGR, operation, lines.is_null() ? Value::array() : lines);
    };
    const SharedChat& shared = request.server.shared().read<SharedChat>();
    push("receiveMsgFromWorld", shared.world);
    push("receiveMsgFromSystem", shared.news);
    push("receiveMsgFromUnion", shared.unions.get(player.basic.read().unionID));
    Value own;
    for (auto& [id, message] : player.messages.all()) keepLast(own, storedForm(message));
    push("receiveMsgFromPlayer", own);
}

}  // namespace

void sayToUnion(Server& server, const PlayerProfile& speaker, const std::string& text) {
    const Value line = spokenLine(server, speaker, text, MSG_TYPE_RECEIVE_UNIO, serverNow());
    const int64_t ownUnion = integer(field(line, "unionId"));
    if (ownUnion == 0) return;
    keepLast(server.shared().of<SharedChat>().unions[ownUnion], line);
    for (ServerPlayer* member : server.playing())
        if (member->basic.read().unionID == ownUnion) server.tell(member->id, chatPush("receiveMsgFromUnion", line));
}

void forgetUnionChat(Server& server, int64_t unionId) { server.shared().of<SharedChat>().unions.erase(unionId); }

void tellNews(Server& server, int64_t noticeId, Value data) {
    spreadNews(server, newsItem(server, noticeId, std::move(data), serverNow()));
}

void loadChatAnswers() {
    answer(SYS_MESSAGESMGR, "getRecentMsgs", getRecentMsgs, BOTH_GAMES);
    answer(SYS_MESSAGESMGR, "sendMsgToWorld", sendMsgToWorld);
    answer(SYS_MESSAGESMGR, "sendMsgToPlayer", sendMsgToPlayer);
    answer(SYS_MESSAGESMGR, "sendMsgToUnion", sendMsgToUnion);
    answer(SYS_MESSAGESMGR, "sendMsgToSystem", acknowledge);  // only the server writes to the news channel
    onTime("friendAnswers", friendAnswers);
    everyDay(forgetOldMessages);
    whilePlayed(chatter);
    whilePlayed(letAllSpeak);
}
