// The older friends screen, from which friends are also challenged to a friendly fight.
#pragma once

void gui40Init();
void QVMenu40_01(int tab);  // 1 friends, 2 search, 3 applications, 4 recommendations
