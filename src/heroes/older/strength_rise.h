// The older screens' popup for a rise of the best line-up's strength. The town calls it when it stands alone on the
// screen.
#pragma once

#include "runtime/declared.h"

struct StrengthRise {
    std::optional<int64_t> oldNum;  // what the player has been shown last
    int64_t newNum = 0;
};
inline Declared<StrengthRise> gui28Data;

void gui28Init();
void Gui28Close();
// The number with its lowest digits moved on by one each, as a counter rolls; it keeps its length.
int64_t rolledOn(int64_t number, int digits);

void loadStrengthRise();
