// Shares a picture of the screen with the player's friends.
#pragma once

#include "engine/widgets.h"

// Shares a picture. Mode 1 disables the button for three seconds, so that no second picture is shared meanwhile.
void shareWeiXin(const std::shared_ptr<Button>& button, int mode = 1);
