// A picture of the screen for the player's friends.
#pragma once

#include "engine/widgets.h"

// Mode 1 shuts the button for three seconds, so that a second share can't begin meanwhile.
void shareWeiXin(const std::shared_ptr<Button>& button, int mode = 1);
