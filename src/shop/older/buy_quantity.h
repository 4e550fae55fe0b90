// The dialog that asks how many of one article the player wants to buy.
#pragma once

#include "host/value.h"

// `mode` 1: `item` is an offer of the points shop; 2: goods, and `extData` goes along with the purchase. Timeline 2
// shows the balance too.
void gui2003Init(int64_t item, int64_t count, int coinType, int64_t unitPrice, int mode, int timeline = 1,
                 Value extData = {});
