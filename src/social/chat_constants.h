// Channels of the chat, the tabs that show them, and its limits.
#pragma once

#include "engine/geometry.h"
#include "runtime/declared.h"

// The channels of chat messages.
enum ChatMsgMode { ChatMsgModeWorld = 1, ChatMsgModeUnion, ChatMsgModePrivate, ChatMsgModeSystem };

// The tabs of the chat window.
enum ChatMode { ChatModeWorld = 1, ChatModeUnion, ChatModePrivate, ChatModeMini, ChatModeFriend, ChatModeSystem };

// The channels that each tab shows. The friends' tab isn't listed, because it shows a single conversation.
inline const std::map<ChatMode, std::vector<ChatMsgMode>> ChatModeInfo{
    {ChatModeWorld, {ChatMsgModeWorld}},     {ChatModeUnion, {ChatMsgModeUnion}},
    {ChatModePrivate, {ChatMsgModePrivate}}, {ChatModeMini, {ChatMsgModeWorld, ChatMsgModeUnion, ChatMsgModeSystem}},
    {ChatModeSystem, {ChatMsgModeSystem}},
};
inline const std::map<ChatMode, std::string> ChatModeName{
    {ChatModeWorld, "世界频道"}, {ChatModeUnion, "军团频道"},      {ChatModePrivate, "私聊频道"},
    {ChatModeMini, "迷你频道"},  {ChatModeFriend, "好友私聊频道"}, {ChatModeSystem, "系统频道"},
};
constexpr int ChatModeShowMsgMaxCount = 10000;                    // the most messages that a channel keeps
inline Declared<std::map<ChatMode, int>> ChatModeUnreadMsgCount;  // unread messages by tab, counted by the chat screens

// Widths of lines, sizes of fonts and widths of bubbles in the chat's views, in pixels.
constexpr int WrapMaxWidth = 500, WrapMaxWidthFriend = 782, WrapMaxWidthMini = 645, WrapMaxWidthSystem = 530;
constexpr int FontSizeDefault = 24, FontSizeFriend = 34, FontSizeMini = 22;
constexpr int MsgBgMaxWidth = 500, MsgBgMaxWidthSystem = 540, MsgBgMaxWidthPrivate = 795;
constexpr int SendChatMsgMaxStrLen = 150;

// Colours of chat text, numbered from 1. Any other number uses the last one.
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

// Ids of server notices, from `NoticeID(1)` to `NoticeID(39)`.
constexpr int NoticeID(int n) { return 100000 + n; }
