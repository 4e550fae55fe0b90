// The map of the country war, from which all other screens of the war open.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// Joins the war, or asks for its state. The fight on the main screen continues until the answer opens the map. `then`
// receives the map's root layer when it is on the screen.
void enterCountryWar(std::function<void(Node& root)> then = {});
// Ends the running fight and opens the map. `reply` is the answer to `joinCountryWar` or `getAllCityInfo`.
NodePtr CountryWarLayer_init(const Value& reply);
