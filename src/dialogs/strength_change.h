// The popup that shows a change of the army's strength, with numbers that roll from the old value to the new one.
#pragma once

void ShowFightChangeTip(int64_t before, int64_t after);
void ShowTopStrengthUpdateTip();  // shows the change that the player hasn't seen yet, if there is one

void loadStrengthChange();
