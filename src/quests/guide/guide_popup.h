// The popup of the growth road (成长之路), in which players accept guide tasks and claim their rewards, and the window
// of its reward boxes.
#pragma once

void showGuideTip();  // opens the popup with the current guide task, or redraws it
bool guideTipIsOpen();
// Opens the screen on which the current guide task is done, and closes the popup.
void acceptGuideTask();

void loadGuidePopup();
