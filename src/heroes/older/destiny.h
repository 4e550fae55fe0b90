// A hero's six destiny values, drawn anew for gold coins and taken only if the player likes them.
#pragma once

void gui0603Init(int64_t hero = 0);

void loadDestiny();
