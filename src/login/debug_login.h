// Logging in under identifiers that are typed in, to look at a player's record from another device. No control leads
// here.
#pragma once

void loadDebugLogin();
