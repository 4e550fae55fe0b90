// What the chat windows share: a list of bubbles with portraits, and a line to write in. Their layouts have a <table>
// `messages`, a member `empty` and a <field> `input`.
#pragma once

#include "social/chat_text.h"
#include "ui/view.h"

class ChatView : public View {
protected:
    ChatView(const std::string& layout, const std::string& stackName, const std::string& sendHandler);

    // Shows the newest, unless the reader has scrolled back and `keepPlace` lets him stay there. Only the rows that
    // can be seen are built.
    void showMessages(std::vector<ChatMessagePtr> messages, bool keepPlace);
    virtual bool maySend() { return true; }  // asked before the text is checked
    virtual void send(const std::string& text) = 0;
    virtual std::string speakerOf(const ChatMessage& message) const { return message.playerName; }
    std::function<void(int64_t player)> onSpeaker;  // if set, a speaker's portrait can be tapped

private:
    void sendTyped();
    NodePtr makeRow(ChatMessage& message) const;

    std::vector<ChatMessagePtr> shown;
    std::string lastSent;
};
