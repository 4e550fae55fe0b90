// A login with device ids that are typed in, for looking at a player's record from another device. No button opens this
// screen.
#pragma once

void loadDebugLogin();
