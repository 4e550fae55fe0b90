// Red points on the main screen's buttons, which show that something waits there. Each is computed from the records
// when a screen asks for it, and nothing is stored.
#pragma once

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

bool GetIsShowRedPoint_Hangup();
bool GetIsShowRedPoint_Shop();
bool GetIsShowRedPoint_JK();  // true if the button of the gold mine and the treasure hunt gets a red point
bool GetIsShowRedPoint_SL();
bool GetIsShowRedPoint_Card();
bool GetIsShowRedPoint_Ensign();
bool GetIsShowRedPoint_Item();
bool GetIsShowRedPoint_Bag();
// True if using these goods of the bag now is worth the taps. The goods get a red point in the bag.
bool isWorthUsing(int64_t goods);
bool GetIsShowRedPoint_YX();
bool GetIsShowRedPoint_Social();
bool GetIsShowRedPoint_ChatModePrivate();
bool GetIsShowRedPoint_Task();
bool GetIsShowRedPoint_Welfare();
bool GetIsShowRedPoint_Sign();
bool GetIsShowRedPoint_SevenSign();
// True if the button with this number of the main screen gets a red point. False for unknown numbers.
bool GetIsShowRedPoint_Building(int button);
