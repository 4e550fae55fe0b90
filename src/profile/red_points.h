// Red points of the main screen: something waits behind a button. Each flag is reckoned anew when the data behind it
// changes.
#pragma once

#include "runtime/declared.h"

enum MainLayer {
    MainLayer_Menu = 1,
    MainLayer_Task = 3,
    MainLayer_Sign,
    MainLayer_March,
    MainLayer_Card,
    MainLayer_Item,
    MainLayer_SL,
    MainLayer_Shop,
    MainLayer_Hangup,
};

struct RedPoints {
    bool hangup = false, shop = false, mine = false, challenges = false, card = false, ensign = false, mail = false;
    bool friendRequest = false, friendGift = false, sign = false, sevenSign = false, privateChat = false, item = false;
    bool task = false, welfare = false;
    int64_t huntEnds = 0;  // when the treasure hunt is over; 0 while none runs
};
inline Declared<RedPoints> redPoints;

void InitIsShowRedPoint_Hangup();
void InitIsShowRedPoint_Shop();
void InitIsShowRedPoint_JK();
void InitIsShowRedPoint_SL();
void InitIsShowRedPoint_Card();
void InitIsShowRedPoint_Ensign();
void InitIsShowRedPoint_Item();
void InitIsShowRedPoint_YX();
void InitIsShowRedPoint_Social();
void InitIsShowRedPoint_ChatModePrivate();
void InitIsShowRedPoint_Task();
void InitIsShowRedPoint_Welfare(bool reset = false);  // once lit, only a `reset` puts it out
void InitIsShowRedPoint_Sign();
void InitIsShowRedPoint_SevenSign();
void refreshAllRedPoints();  // when the main screen opens, and at 05:00

bool GetIsShowRedPoint_Social();
bool GetIsShowRedPoint_ChatModePrivate();
bool GetIsShowRedPoint_JK();
// Any other number than those above has none.
bool GetIsShowRedPoint_Building(int button);
