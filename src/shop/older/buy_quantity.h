// The dialog that asks how many of one article the player wants to buy.
#pragma once

#include "host/value.h"

enum { BUY_FOR_POINTS = 1, BUY_GOODS };  // what `item` is: an offer of the points shop, or goods

// It sends the purchase, for goods with `extData`; whoever opens it takes the answer and closes it. Timeline 2 shows
// the balance too.
void gui2003Init(int64_t item, int64_t count, int coinType, int64_t unitPrice, int mode, int timeline = 1,
                 Value extData = {});
void QVMenu2003_02();  // closes it
