// A chat message as it is shown: coloured runs, broken into lines once for each kind of view.
#pragma once

#include "engine/node.h"
#include "social/chat_constants.h"
#include "social/notices.h"

using ChatLines = std::vector<Notice>;

struct ChatMessage {
    ChatMsgMode mode = ChatMsgModeWorld;
    int64_t UUID = 0, sendTime = 0;
    Notice content;
    bool advertises = false;  // a warning stands below it

    int64_t playerId = 0, faceImage = 1, VipLevel = 0, unionId = 0;
    std::string playerName, unionName;

    // Each is made when a view first asks for it.
    std::optional<ChatLines> msgTable, sysStrTable, friendStrTable, miniStrTable;
};
using ChatMessagePtr = std::shared_ptr<ChatMessage>;

// The views: the list of a channel, that of the system's messages, a private talk, the town's small box.
enum class ChatLook { Channel, System, Friend, Mini };

// Breaks runs into lines of at most that width, between any two characters. Sizes count in pixels.
ChatLines getChatContent(const Notice& runs, double fontSize, double width);
const ChatLines& chatLines(ChatMessage& message, ChatLook look);

// The lines of a message as labels, in a node of their size in points. Whatever a player has typed stays plain text.
// `ink` replaces the runs' colours, which are made for a dark ground.
NodePtr createChatLabelTTF(ChatMessage& message, ChatLook look, std::optional<Colour> ink = {});
// The height of that node, without making it.
double getChatMsgLblHeight(ChatMessage& message, ChatLook look);

// "05-15  12:00"
std::string chatTimeText(int64_t time);
// False, with the reason as a toast, for a text that the server wouldn't take.
bool checkChatText(const std::string& text);
