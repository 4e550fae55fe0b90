// The screen on which players choose their server. The device remembers the choice.
#pragma once

void login02Init();
