// The treasure hunt of the gold mine: a dig that takes hours, and friends who shorten it.
#pragma once

struct Hunt {
    enum { IDLE, DIGGING, FINISHED } state = IDLE;
    int64_t left = 0;     // hunts today
    int64_t level = 1;    // of the treasure
    int64_t seconds = 0;  // until the dig ends
};
Hunt currentHunt();
std::string treasurePicture(int64_t level);

void SMGui22_02();  // opens its dialog

void loadTreasureHunt();
