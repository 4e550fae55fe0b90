// The map of the country war, from which all its other screens open.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// Joins the war or asks how it stands; the stage run goes on until the answer opens the map. `then` gets the map's root
// layer once that is on the screen.
void enterCountryWar(std::function<void(Node& root)> then = {});
// Ends the running fight and switches to the map. `reply` is the answer to `joinCountryWar` or `getAllCityInfo`.
NodePtr CountryWarLayer_init(const Value& reply);
