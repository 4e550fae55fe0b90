// The town's friends screen, from which players can also challenge friends.
#pragma once

void gui40Init();
void QVMenu40_01(int tab);  // selects a tab: 1 friends, 2 search, 3 applications, 4 recommendations
