// What the login scene shows of a forced update: its progress, and the countdown to the game's end.
#pragma once

void StartForceUpdate(int64_t totalSize);  // above 0
void ForceUpdateCurrSize(int64_t bytes);
void ForceUpdateEnd();
