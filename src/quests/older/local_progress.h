// Which of the two tutorials a player follows, and what this device remembers of his progress in it.
#pragma once

// The "new" track is that of the older lessons. It counts in `RookieStepNew`, and only while `RookieStep`, the live
// guide's, hasn't begun.
bool CheckIsNewRookie();

void SaveRookieLocal(int64_t step);  // on the player's track, be it lower or higher
// Brings the record up to the server's step. When that falls to 0 all begins anew, also the announcements of features.
void SetRookieStep(int64_t step);
int64_t GetRookieLocal();  // the record, once it has caught up with the server

// Of the announcements that the chapter map makes once, from 1.
bool hasSeenModuleOpen(int module);
void noteModuleOpen(int module);
