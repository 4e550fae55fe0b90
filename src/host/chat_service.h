// The chat service's app on this device: accounts with which players log in.
//
// A desktop has no such app. An account written into the settings as "ChatAccount" {"id", "nickname", "portrait",
// "sex"} plays one, and a text under "ChatLaunchData" the message through which the game was opened.
#pragma once

struct ChatAccount {
    std::string id;                  // 36 characters
    std::string nickname, portrait;  // "" where the player keeps them to himself
    int sex = 0;
};

bool cIsWeChatAvilible();
// Asks the player for his account; he may also turn away, and then nothing comes.
void cLoginToWeChat(std::function<void(const ChatAccount&)> answer);
// Answers once with the text that the message carried, {"id":"…"} for an invitation; without a message nothing comes.
void cCheckAppData(std::function<void(const std::string& extension)> answer);
