// The screen on which players draw new destiny values for a hero, for gold coins. They can accept or reject the new
// values.
#pragma once

void gui0603Init(int64_t hero = 0);

void loadDestiny();
