// What a relive on the road costs.
#pragma once

namespace puzzle {
constexpr int64_t RELIVE_PRICE = 40;  // diamonds
}
