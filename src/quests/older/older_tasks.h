// The older screen of daily tasks and achievements.
#pragma once

// 1 shows the daily tasks, once they have opened; 2 the achievements.
void gui15Init(int tab = 1);
