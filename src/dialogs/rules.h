// The window that explains the rules of a feature.
#pragma once

// Opens the window. `number` is 1 to 10 and refers to assets/data/texts/rules.txt.
void ShowRuleTip(int number);
