// The price for continuing a match-3 level after monsters have filled its road.
#pragma once

namespace puzzle {
constexpr int64_t RELIVE_PRICE = 40;  // the price in diamonds for continuing the level
}
