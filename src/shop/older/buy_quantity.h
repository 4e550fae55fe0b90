// The dialog in which players choose how many of an item they want to buy.
#pragma once

#include "host/value.h"

enum { BUY_FOR_POINTS = 1, BUY_GOODS };  // the meaning of `item`: an offer of the points shop, or goods

// Opens the dialog, which also sends the purchase to the server, with `extData` if that is given. The caller handles
// the server's answer and closes the dialog. Timeline 2 also shows the player's balance.
void gui2003Init(int64_t item, int64_t count, int coinType, int64_t unitPrice, int mode, int timeline = 1,
                 Value extData = {});
void QVMenu2003_02();  // closes the dialog
