// Channels of the chat, the tabs that show them, and its limits.
#pragma once

#include "engine/geometry.h"
#include "runtime/declared.h"

// The channel that a message belongs to.
enum ChatMsgMode { ChatMsgModeWorld = 1, ChatMsgModeUnion, ChatMsgModePrivate, ChatMsgModeSystem };

// The tab that shows messages.
enum ChatMode { ChatModeWorld = 1, ChatModeUnion, ChatModePrivate, ChatModeMini, ChatModeFriend, ChatModeSystem };

// The channels that a tab shows; the friends' tab shows one talk instead.
inline const std::map<ChatMode, std::vector<ChatMsgMode>> ChatModeInfo{
    {ChatModeWorld, {ChatMsgModeWorld}},     {ChatModeUnion, {ChatMsgModeUnion}},
    {ChatModePrivate, {ChatMsgModePrivate}}, {ChatModeMini, {ChatMsgModeWorld, ChatMsgModeUnion, ChatMsgModeSystem}},
    {ChatModeSystem, {ChatMsgModeSystem}},
};
inline const std::map<ChatMode, std::string> ChatModeName{
    {ChatModeWorld, "世界频道"}, {ChatModeUnion, "军团频道"},      {ChatModePrivate, "私聊频道"},
    {ChatModeMini, "迷你频道"},  {ChatModeFriend, "好友私聊频道"}, {ChatModeSystem, "系统频道"},
};
constexpr int ChatModeShowMsgMaxCount = 10000;                    // messages that a tab keeps
inline Declared<std::map<ChatMode, int>> ChatModeUnreadMsgCount;  // counted by the chat screens

// In pixels.
constexpr int WrapMaxWidth = 500, WrapMaxWidthFriend = 782, WrapMaxWidthMini = 665, WrapMaxWidthSystem = 530;
constexpr int FontSizeDefault = 24, FontSizeFriend = 34, FontSizeMini = 22;
constexpr int MsgBgMaxWidth = 500, MsgBgMaxWidthSystem = 540, MsgBgMaxWidthPrivate = 795;
constexpr int SendChatMsgMaxStrLen = 150;

// Colours of chat text, from 1; the last one serves for any other number.
inline const std::array<Colour, 11> CHAT_COLOURS{{{174, 199, 233},
                                                  {234, 182, 99},
                                                  {0, 255, 0},
                                                  {255, 255, 255},
                                                  {152, 255, 144},
                                                  {255, 129, 141},
                                                  {255, 217, 116},
                                                  {62, 239, 255},
                                                  {245, 129, 254},
                                                  {234, 147, 11},
                                                  {255, 255, 255}}};
inline Colour ColorTable(int64_t n) { return n >= 1 && n <= 11 ? CHAT_COLOURS[size_t(n - 1)] : CHAT_COLOURS.back(); }

// Server notices: `NoticeID(1)` to `NoticeID(39)`.
constexpr int NoticeID(int n) { return 100000 + n; }
