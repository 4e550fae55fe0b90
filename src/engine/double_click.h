// A double click pays once in the dear currency, wherever its price stands.
#pragma once

#include <cstdint>
#include <functional>

constexpr double DOUBLE_CLICK = .35;                           // seconds from its first half to its second, at most
inline std::function<int64_t()> dearPurse = [] { return 0; };  // what the player has of that currency
