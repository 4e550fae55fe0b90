// The sign-in window: a reward for each day of the month, and one for each of a player's first seven days.
#pragma once

void DailyCheckLayer_init();
void closeDailyCheckLayer();

enum SignTab { SIGN_TAB_MONTH = 1, SIGN_TAB_SEVEN };
void SMGui2301_01(SignTab tab);  // shows a tab, also when the window opens the next time
