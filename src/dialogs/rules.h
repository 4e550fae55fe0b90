// The window with the rules of a feature.
#pragma once

// 1 to 10; assets/data/texts/rules.txt holds them.
void ShowRuleTip(int number);
