// The popup of the growth road, where guide tasks are accepted and claimed, and the window of its reward boxes.
#pragma once

void showGuideTip();  // anew, if it is open
bool guideTipIsOpen();
// Opens what the current task is about, and closes the popup.
void acceptGuideTask();

void loadGuidePopup();
