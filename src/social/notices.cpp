#include "social/notices.h"

#include "home/town/town.h"
#include "host/log.h"
#include "social/chat_constants.h"
#include "social/moving_chat.h"

static Colour colourOf(const Value& colour) {
    if (!colour.is_structured()) return ColorTable(integer(colour));
    auto part = [&](int n) { return uint8_t(std::clamp<int64_t>(integer(at(colour, n), 255), 0, 255)); };
    return {part(1), part(2), part(3)};
}

Notice noticeRuns(const Value& runs) {
    Notice notice;
    for (const Value& run : runs)
        if (at(run, 1).is_string()) notice.push_back({text(at(run, 1)), colourOf(at(run, 2))});
    return notice;
}

// The most notices that wait to be shown. Further copies of a notice are ignored, because there is no time to show all.
constexpr int64_t MOST_NOTICES = 100;

void queueNotice(const Notice& notice, int priLv) {
    if (gui01_Table->gameLayer) {  // the town has no line of news, so the notice scrolls over the screen
        if (moveNoticeTable->size() < MOST_NOTICES) moveNoticeTable->push_back({notice, priLv});
        return;
    }
    auto& waiting = MovingChatTable->notices;
    waiting.push_back(notice);
    if (waiting.size() > MOST_NOTICES) waiting.pop_front();
}

void notifiedByServer(const Value& notice) {
    if (!notice.is_structured()) return logerror("a notice is a %s", notice.type_name());
    const Value& msg = field(notice, "msg");
    const Value& id = field(notice, "NoticeID");
    if (msg.is_null() && id.is_null())
        return logerror("公告 格式错误 msgTab.NoticeID : %s",
                        notice.dump(-1, ' ', false, Value::error_handler_t::replace).c_str());
    const Notice runs = id.is_null() ? noticeRuns(msg) : receiveNotice(integer(id), field(notice, "data"));
    if (runs.empty()) return;
    for (int64_t n = std::min(integer(field(notice, "count"), 1), MOST_NOTICES); n > 0; --n) queueNotice(runs, 1);
}

// ---- The text form of a notice

namespace {
struct Unreadable {};

class NoticeReader {
public:
    explicit NoticeReader(std::string_view text) : rest(text) {}

    Value read() {
        if (name() != "return") throw Unreadable();
        Value table = constructor(0);
        skip(';');
        blanks();
        if (!rest.empty()) throw Unreadable();
        return table;
    }

private:
    void blanks() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r\n"), rest.size())); }
    bool skip(char wanted) {
        blanks();
        if (rest.empty() || rest.front() != wanted) return false;
        rest.remove_prefix(1);
        return true;
    }
    void need(char wanted) {
        if (!skip(wanted)) throw Unreadable();
    }
    std::string name() {
        blanks();
        size_t length = 0;
        while (length < rest.size() && (std::isalnum(static_cast<unsigned char>(rest[length])) || rest[length] == '_'))
            ++length;
        return take(length);
    }
    std::string take(size_t length) {
        std::string taken(rest.substr(0, length));
        rest.remove_prefix(length);
        return taken;
    }

    // Reads a table of the notice's text. Values without a name are numbered from 1. A table with only such values is a
    // list.
    Value constructor(int depth) {
        if (depth > 32) throw Unreadable();
        need('{');
        Value list = Value::array(), named = Value::object();
        while (!skip('}')) {
            blanks();
            std::string_view before = rest;
            std::string key;
            if (skip('[')) {
                Value index = value(depth);
                key = index.is_string() ? index.get<std::string>() : std::to_string(integer(index));
                need(']');
                need('=');
            } else if (key = name(); key.empty() || !skip('=')) {
                rest = before;
                key.clear();
            }
            if (key.empty()) list.push_back(value(depth));
            else named[key] = value(depth);
            if (!skip(',') && !skip(';')) {
                need('}');
                break;
            }
        }
        if (named.empty()) return list;
        for (size_t i = 0; i < list.size(); ++i) named[std::to_string(i + 1)] = list[i];
        return named;
    }

    Value value(int depth) {
        blanks();
        if (rest.empty()) throw Unreadable();
        char first = rest.front();
        if (first == '{') return constructor(depth + 1);
        if (first == '"' || first == '\'') return quoted(first);
        if (first == '-' || std::isdigit(static_cast<unsigned char>(first))) return numeral();
        std::string word = name();
        if (word == "true" || word == "false") return word == "true";
        throw Unreadable();
    }

    Value numeral() {
        size_t length = std::min(rest.find_first_not_of("+-.0123456789eE"), rest.size());
        Value number = Value::parse(take(length), nullptr, false);
        if (!number.is_number()) throw Unreadable();
        return number;
    }

    std::string quoted(char quote) {
        std::string text;
        rest.remove_prefix(1);
        while (!rest.empty() && rest.front() != quote) {
            char letter = rest.front();
            rest.remove_prefix(1);
            if (letter == '\\' && !rest.empty()) {
                letter = rest.front() == 'n' ? '\n' : rest.front() == 't' ? '\t' : rest.front();
                rest.remove_prefix(1);
            }
            text += letter;
        }
        need(quote);
        return text;
    }

    std::string_view rest;
};
}  // namespace

std::optional<Value> parseNotice(std::string_view text) {
    try {
        return NoticeReader(text).read();
    } catch (const Unreadable&) {
        return {};
    }
}
