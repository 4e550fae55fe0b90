// The popup that rolls the line-up's fight strength from its old value to the new one.
#pragma once

void ShowFightChangeTip(int64_t before, int64_t after);
void ShowTopStrengthUpdateTip();  // the change that he hasn't been told of yet, if any

void loadStrengthChange();
