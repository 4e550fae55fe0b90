// The map of the country war.
#pragma once

#include "host/value.h"

// Ends the running fight and switches to the map. `reply` is the answer to `joinCountryWar` or `getAllCityInfo`.
void CountryWarLayer_init(const Value& reply);
