// Shows a forced update on the login scene: its progress, and the countdown to the restart.
#pragma once

void StartForceUpdate(int64_t totalSize);  // shows a forced update of `totalSize` bytes, which must be above 0
void ForceUpdateCurrSize(int64_t bytes);
void ForceUpdateEnd();
