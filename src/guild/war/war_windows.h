// What opens over the war map. `parent` is the map's root layer.
#pragma once

#include "host/value.h"
#include "ui/view.h"

// `place` is the city's, in the root layer.
void openCityPopup(int city, Node& parent, Vec2 place);
void CountryWarListLayer_init(Node& parent);
void CountryWarTaskLayer_init(Node& parent);
void CountryWarOfficeLayer_init(Node& parent);
void CountryWarOfficeLayerShop_init(Node& parent);
// `reply` is the answer to `prepareToAttack`.
void CountryWarPrepareLayer_init(Node& parent, int city, const Value& reply);

bool anyWarTaskDone();  // and still to be claimed

// Keeps touches from the map, and the second finger, which only zooms that, from itself.
class WarWindow : public View {
protected:
    explicit WarWindow(const std::string& layout);
};
