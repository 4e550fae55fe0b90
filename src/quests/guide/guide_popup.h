// The popup of the growth road (成长之路), in which players accept guide tasks and claim their rewards, and the window
// of its reward boxes.
#pragma once

void showGuideTip();  // opens the popup, or redraws it
bool guideTipIsOpen();
// Opens the screen that the current task is about, and closes the popup.
void acceptGuideTask();

void loadGuidePopup();
