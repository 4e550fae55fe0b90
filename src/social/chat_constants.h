// Channels of the chat, the tabs that show them, and its limits.
#pragma once

#include "engine/geometry.h"

// The channel that a message belongs to.
enum ChatMsgMode { ChatMsgModeWorld = 1, ChatMsgModeUnion, ChatMsgModePrivate, ChatMsgModeSystem };

// The tab that shows messages.
enum ChatMode { ChatModeWorld = 1, ChatModeUnion, ChatModePrivate, ChatModeMini, ChatModeFriend, ChatModeSystem };

struct ChatModeRow {
    const char* name;
    std::vector<int> channels;
    int shown;         // messages kept
    int wrapWidth;     // points at which a line breaks
    int fontSize;
};

inline const std::array<ChatModeRow, 6> CHAT_MODES{{
    {"世界频道",     {ChatMsgModeWorld},                                       10000, 500, 24},
    {"军团频道",     {ChatMsgModeUnion},                                       10000, 500, 24},
    {"私聊频道",     {ChatMsgModePrivate},                                     10000, 500, 24},
    {"迷你频道",     {ChatMsgModeWorld, ChatMsgModeUnion, ChatMsgModeSystem},  10000, 330, 22},
    {"好友私聊频道", {},                                                       0,     782, 34},
    {"系统频道",     {ChatMsgModeSystem},                                      10000, 530, 24},
}};
inline const ChatModeRow& ChatModeInfo(ChatMode mode) { return CHAT_MODES[size_t(mode - 1)]; }

constexpr int MsgBgMaxWidth = 500, MsgBgMaxWidthSystem = 540, MsgBgMaxWidthPrivate = 795;
constexpr int SendChatMsgMaxStrLen = 150;

// Colours of chat text, from 1; the last one serves for any other number.
inline const std::array<Colour, 11> CHAT_COLOURS{{{174, 199, 233}, {234, 182, 99}, {0, 255, 0}, {255, 255, 255}, {152, 255, 144},
    {255, 129, 141}, {255, 217, 116}, {62, 239, 255}, {245, 129, 254}, {234, 147, 11}, {255, 255, 255}}};
inline Colour ColorTable(int64_t n) { return n >= 1 && n <= 11 ? CHAT_COLOURS[size_t(n - 1)] : CHAT_COLOURS.back(); }

// Server notices: `NoticeID(1)` to `NoticeID(39)`.
constexpr int NoticeID(int n) { return 100000 + n; }
