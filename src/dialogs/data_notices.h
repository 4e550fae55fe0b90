// Notices about what has happened to the game's data, and the prompts of a login with the chat service. The puzzle map
// shows them when it opens.
#pragma once

#include "runtime/declared.h"
#include "runtime/slot.h"

struct DataNotices {
    bool conflict = false, offline = false;  // armed
    int64_t stage = 1001;
    std::string time;
};
inline Declared<DataNotices> dataNotices;

// The server has replaced all data; the notice names the stage and the moment.
inline void armDataConflictTip(int64_t stage, const std::string& time) {
    dataNotices->conflict = true;
    dataNotices->stage = stage;
    dataNotices->time = time;
}
inline void armOfflineTip() { dataNotices->offline = true; }

// Each shows its notice once after it was armed, and tells whether it did.
bool ShowDataConflictTip();
bool ShowOfflineTip();

enum WeixinPrompt { WEIXIN_REWARD = 1, WEIXIN_CHOICE, WEIXIN_NOTICE, WEIXIN_LOGOUT };
// `text` replaces the prompt's own.
void ShowLoginWexin(int kind, const std::string& text = "");
// What the prompt was answered: true, false, or none for "later". Its caller fills it.
inline Slot<std::optional<bool>> LoginWexinCallBack;
// Which message the puzzle map shows when it next opens: "1" the guest's record was bound, "2" it was not, "3" as "1",
// with advice on several devices.
inline std::string LoginWexinFlag;
