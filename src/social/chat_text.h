// Chat messages as they are shown: coloured text, broken into lines for each kind of view.
#pragma once

#include "engine/node.h"
#include "social/chat_constants.h"
#include "social/notices.h"

using ChatLines = std::vector<Notice>;

struct ChatMessage {
    ChatMsgMode mode = ChatMsgModeWorld;
    int64_t UUID = 0, sendTime = 0;
    Notice content;
    bool advertises = false;  // true if the text looks like advertising; a warning is shown below it

    int64_t playerId = 0, faceImage = 1, VipLevel = 0, unionId = 0;
    std::string playerName, unionName;

    // The lines for each kind of view. They are computed when the view first needs them.
    std::optional<ChatLines> msgTable, sysStrTable, friendStrTable, miniStrTable;
};
using ChatMessagePtr = std::shared_ptr<ChatMessage>;

// The kinds of views: a channel's list, the system's list, a private conversation, the town's small box.
enum class ChatLook { Channel, System, Friend, Mini };

// Breaks coloured text into lines of at most `width` pixels. A line can break between any two characters.
ChatLines getChatContent(const Notice& runs, double fontSize, double width);
const ChatLines& chatLines(ChatMessage& message, ChatLook look);

// Creates labels for a message, in a node that has their size in points. Text from players is never interpreted as
// markup. `ink` replaces the message's colours, which are meant for dark ground.
NodePtr createChatLabelTTF(ChatMessage& message, ChatLook look, std::optional<Colour> ink = {});
// Returns the height that a message's labels will have, without creating them.
double getChatMsgLblHeight(ChatMessage& message, ChatLook look);

// The time of a message, such as "05-15 12:00".
std::string chatTimeText(int64_t time);
// Returns false if the server wouldn't accept a text, and shows the reason as a toast.
bool checkChatText(const std::string& text);
