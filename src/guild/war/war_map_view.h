// The map of the country war with its cities, which players can move and zoom, and the small overview map.
#pragma once

#include "ui/view.h"

class WarMapView : public View {
public:
    // `littleMap` has the members `line`, `dots` and `viewport`. `cityMenu` is called after a tap on a city, with the
    // city's position in the scene.
    WarMapView(NodePtr littleMap, std::function<void(int city, Vec2 inScene)> cityMenu);

    void refresh() override;
    void centreOn(int city, bool animated);
    void showRoute(const std::vector<int>& route);

private:
    NodePtr marker(int city) const { return child("city" + std::to_string(city)); }
    void refreshCities();
    void refreshLittleMap();
    void moveViewport();
    double littleScale() const { return littleMap->size.w / view->content()->size.w; }

    const NodePtr littleMap;
    const std::shared_ptr<ScrollView> view = child<ScrollView>("view");
    std::vector<int> shownRoute;
};
