// The treasure hunt of the gold mine. A hunt takes hours, and friends can shorten it.
#pragma once

struct Hunt {
    enum { IDLE, DIGGING, FINISHED } state = IDLE;
    int64_t left = 0;     // how many hunts are left today
    int64_t level = 1;    // level of the treasure
    int64_t seconds = 0;  // seconds until the hunt ends
};
Hunt currentHunt();
std::string treasurePicture(int64_t level);

void SMGui22_02();  // opens the dialog of the treasure hunt

void loadTreasureHunt();
