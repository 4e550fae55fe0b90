// Notices that the match-3 map shows when it opens: that the server has replaced the player's data, or that the game is
// offline. Also asks questions about the login with the chat service.
#pragma once

#include "runtime/declared.h"
#include "runtime/slot.h"

struct DataNotices {
    bool conflict = false, offline = false;  // whether these notices still have to be shown
    int64_t stage = 1001;
    std::string time;
};
inline Declared<DataNotices> dataNotices;

// Called when the server has replaced the player's data on this device. The notice names the stage that the new data
// has reached, and the time of the change.
inline void armDataConflictTip(int64_t stage, const std::string& time) {
    dataNotices->conflict = true;
    dataNotices->stage = stage;
    dataNotices->time = time;
}
inline void armOfflineTip() { dataNotices->offline = true; }

// Show the notice about replaced data, or the one about being offline, if it still has to be shown. Return whether they
// have shown it.
bool ShowDataConflictTip();
bool ShowOfflineTip();

enum WeixinPrompt { WEIXIN_REWARD = 1, WEIXIN_CHOICE, WEIXIN_NOTICE, WEIXIN_LOGOUT };
// Shows a question about the login with the chat service. `text` replaces its usual text.
void ShowLoginWexin(int kind, const std::string& text = "");
// Called with the player's answer to the question about the login with the chat service: true, false, or nothing for
// "later".
inline Slot<std::optional<bool>> LoginWexinCallBack;
// The message that the match-3 map shows when it opens the next time. "1": the guest's progress was linked to the
// account. "2": it wasn't. "3": like "1", with advice on several devices.
inline std::string LoginWexinFlag;
