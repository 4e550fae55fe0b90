// The base of all chat windows: a list of bubbles with portraits, and a text field. The windows' layouts have a <table>
// `messages`, a member `empty` and a <field> `input`.
#pragma once

#include "social/chat_text.h"
#include "ui/view.h"

class ChatView : public View {
protected:
    ChatView(const std::string& layout, const std::string& stackName, const std::string& sendHandler);

    // Shows messages and scrolls to the newest one, unless the player has scrolled back and `keepPlace` is set. Only
    // visible rows are created.
    void showMessages(std::vector<ChatMessagePtr> messages, bool keepPlace);
    virtual bool maySend() { return true; }  // false if the player may not send a message now
    virtual void send(const std::string& text) = 0;
    virtual std::string speakerOf(const ChatMessage& message) const { return message.playerName; }
    std::function<void(int64_t player)> onSpeaker;  // if set, called after a tap on a speaker's portrait

private:
    void sendTyped();
    NodePtr makeRow(ChatMessage& message) const;

    std::vector<ChatMessagePtr> shown;
    std::string lastSent;
};
