// The screen on which the player chooses his server, and the choice that the device remembers.
#pragma once

void login02Init();
