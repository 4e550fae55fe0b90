// Which of the two tutorials a player follows, and the progress that this device has recorded.
#pragma once

// True if the player follows the town's lessons. They count in `RookieStepNew`, and only while `RookieStep`, which
// belongs to the main screen's guide, is 0.
bool CheckIsNewRookie();

void SaveRookieLocal(int64_t step);  // records a step of the player's tutorial, even if it is lower than the one before
// Sets the tutorial step that this device has recorded to the server's step. If the server's step is 0 again, the
// tutorial starts anew, including the announcements of features.
void SetRookieStep(int64_t step);
int64_t GetRookieLocal();  // returns the recorded step after updating it from the server

// Record which announcements the player has seen on the chapter map. `module` counts from 1.
bool hasSeenModuleOpen(int module);
void noteModuleOpen(int module);

// Record whether the player has seen the town's opening to its end, which leads into the first fight.
bool hasSeenTownOpening();
void noteTownOpening();
