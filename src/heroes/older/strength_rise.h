// The popup that shows a rise in the army's strength. The town opens it while no window covers the town.
#pragma once

#include "runtime/declared.h"

struct StrengthRise {
    std::optional<int64_t> oldNum;  // the strength that the player has seen last
    int64_t newNum = 0;
};
inline Declared<StrengthRise> gui28Data;

void gui28Init();
void Gui28Close();
// Returns the number with each of its lowest digits increased by one, like a rolling counter. The number of digits
// stays the same.
int64_t rolledOn(int64_t number, int digits);

void loadStrengthRise();
