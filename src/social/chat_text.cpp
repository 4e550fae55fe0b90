#include "social/chat_text.h"

#include "engine/label.h"
#include "host/log.h"
#include "net/replies.h"
#include "runtime/game_clock.h"
#include "runtime/text.h"
#include "runtime/word_filter.h"

namespace {

struct ChatMetrics {
    std::optional<ChatLines> ChatMessage::*lines;
    double fontSize, width;  // the font's size and a line's width in pixels, which decide where text breaks
    double points;           // the font size in which the text is drawn
};
// clang-format off
const ChatMetrics CHAT_METRICS[] = {
    {&ChatMessage::msgTable,       FontSizeDefault, WrapMaxWidth,       10},
    {&ChatMessage::sysStrTable,    FontSizeDefault, WrapMaxWidthSystem, 10},
    {&ChatMessage::friendStrTable, FontSizeFriend,  WrapMaxWidthFriend, 9.5},
    {&ChatMessage::miniStrTable,   FontSizeMini,    WrapMaxWidthMini,   9},
};
// clang-format on
constexpr double CHAT_LINE_SPACING = 1.3;

const ChatMetrics& metricsOf(ChatLook look) { return CHAT_METRICS[size_t(look)]; }
bool showsWarning(const ChatMessage& message, ChatLook look) { return message.advertises && look == ChatLook::Channel; }

// Returns a message with its speaker's name for the town's small chat box, which shows no portraits. Each message
// begins with space for the channel's picture.
Notice withSpeaker(const ChatMessage& message) {
    Notice runs = message.content;
    if (message.mode == ChatMsgModePrivate) return runs;
    const std::string speaker = message.mode == ChatMsgModeSystem ? "" : "[" + message.playerName + "]:";
    runs.insert(runs.begin(), {"         " + speaker, WHITE});
    return runs;
}

}  // namespace

ChatLines getChatContent(const Notice& runs, double fontSize, double width) {
    ChatLines lines;
    double taken = 0;
    for (const NoticeRun& run : runs) {
        bool begun = false;  // true if the last line already contains a part of this coloured text
        // A label ends with its last letter. So a text that consists only of spaces has no width, such as the text
        // before each piece of news in the town's chat box.
        const bool isBlank = run.text.find_first_not_of(' ') == run.text.npos;
        for (const std::string& character : str2tab(run.text)) {
            const bool spaced = !lines.empty() && character[0] >= 1 && character[0] <= 'z';
            // In other texts, a space is about as wide as an i.
            const double needed = isBlank ? 0 : textWidth(character == " " ? "i" : character, fontSize) + spaced;
            if (character.size() == 4) dlog("含有表情的str : %s", run.text.c_str());
            if (needed > width) logwarn("数据出现问题,maxWidth一定要大于等于一个字的宽度");
            if (lines.empty() || taken + needed > width) {
                lines.emplace_back();
                taken = 0;
                begun = false;
            }
            if (!std::exchange(begun, true)) lines.back().push_back({"", run.colour});
            lines.back().back().text += character;
            taken += needed;
        }
    }
    return lines;
}

const ChatLines& chatLines(ChatMessage& message, ChatLook look) {
    const ChatMetrics& metrics = metricsOf(look);
    std::optional<ChatLines>& lines = message.*metrics.lines;
    if (!lines)
        lines = getChatContent(look == ChatLook::Mini ? withSpeaker(message) : message.content, metrics.fontSize,
                               metrics.width);
    return *lines;
}

double getChatMsgLblHeight(ChatMessage& message, ChatLook look) {
    const size_t lines = chatLines(message, look).size() + showsWarning(message, look);
    return double(lines) * metricsOf(look).points * CHAT_LINE_SPACING;
}

NodePtr createChatLabelTTF(ChatMessage& message, ChatLook look, std::optional<Colour> ink) {
    constexpr double WARNING_POINTS = 8.5;
    const double points = metricsOf(look).points, step = points * CHAT_LINE_SPACING;
    auto block = make<Node>();
    block->size.h = getChatMsgLblHeight(message, look);
    Vec2 pen{0, block->size.h - step / 2};
    auto write = [&](const std::string& text, double size, Colour colour) {
        pen.x += block->add(at(make<Label>(text, size, colour), pen, {0, .5}))->size.w;
        block->size.w = std::max(block->size.w, pen.x);
    };
    for (const Notice& line : chatLines(message, look)) {
        for (const NoticeRun& run : line) write(run.text, points, ink.value_or(run.colour));
        pen = {0, pen.y - step};
    }
    if (showsWarning(message, look))
        write("提示：非官方发布的信息，请不要轻信，谨防受骗", WARNING_POINTS, ink ? colourOf("red") : ColorTable(5));
    return block;
}

std::string chatTimeText(int64_t time) { return dateText(time, "%m-%d  %H:%M"); }

bool checkChatText(const std::string& text) {
    const char* fault = text.empty()                                 ? "请输入需要发送的聊天内容"
                        : text.size() > size_t(SendChatMsgMaxStrLen) ? "内容过长无法发送"
                        : CheckIsBadWords(text)                      ? "不能包含敏感词"
                        : CheckIsSpecialStr(text)                    ? "不能包含表情或特殊符号"
                                                                     : nullptr;
    if (fault) tellPlayer(fault);
    return !fault;
}
