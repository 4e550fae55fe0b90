// The window that explains the rules of a feature.
#pragma once

// Opens the window. `number` refers to assets/data/texts/rules.txt, whose first lines list the windows.
void ShowRuleTip(int number);
