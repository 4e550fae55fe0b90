// The app of a chat service on this device, through which players can log in.
//
// A desktop has no such app. The setting "ChatAccount" {"id", "nickname", "portrait", "sex"} simulates an account. The
// setting "ChatLaunchData" simulates the message through which the player opened the game.
#pragma once

struct ChatAccount {
    std::string id;                  // the account's id, which has 36 characters
    std::string nickname, portrait;  // the nickname and portrait; "" if the player doesn't share them
    int sex = 0;
};

bool cIsWeChatAvilible();
// Asks the player to log in. `answer` is called only if they agree.
void cLoginToWeChat(std::function<void(const ChatAccount&)> answer);
// Calls `answer` with the text of the message through which the game was opened, such as {"id":"…"} for an invitation.
// Each message is answered once. Without a message `answer` isn't called.
void cCheckAppData(std::function<void(const std::string& extension)> answer);
