// The heroes' handbook of the older screens: catalogue, recommended line-ups, rankings and advice.
#pragma once

void gui74Init(int mode = 1, int type = 1);
int64_t SuggestSword(int64_t roleLevel);  // the fight strength that fits a role level
void loadHandbook();
