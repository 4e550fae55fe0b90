// The price of going on after monsters have filled the road.
#pragma once

namespace puzzle {
constexpr int64_t RELIVE_PRICE = 40;  // the price in diamonds
}
