// The windows that open over the war map. `parent` is the map's root layer.
#pragma once

#include "host/value.h"
#include "ui/view.h"

// Opens the window of a city beside the city. `place` is the city's position on the map.
void openCityPopup(int city, Node& parent, Vec2 place);
void CountryWarListLayer_init(Node& parent);
void CountryWarTaskLayer_init(Node& parent);
void CountryWarOfficeLayer_init(Node& parent);
void CountryWarOfficeLayerShop_init(Node& parent);
// Opens the siege screen of a city. `reply` is the server's answer to `prepareToAttack`.
void CountryWarPrepareLayer_init(Node& parent, int city, const Value& reply);

bool anyWarTaskDone();  // true if a finished task can be claimed; false before the war's map was first opened

// The base of the war's windows. It blocks touches on the map, and ignores the second finger, which is only used to
// zoom the map.
class WarWindow : public View {
protected:
    explicit WarWindow(const std::string& layout);
};
