/*
 * Shows the cities on a large map that can be moved and zoomed, and the same state on a little map
 * beside it. refresh redraws both from `warNews`, and moveViewport keeps the frame on the little
 * map in line with the visible part of the large one. The city markers of the large map are the
 * source of all positions; littleScale converts them for the little map. Routes are drawn on both
 * maps by showRoute.
 */
#include "guild/war/war_map_view.h"

#include "guild/war/war_news.h"
#include "profile/player_base.h"

namespace {

constexpr double FARTHEST_ZOOM = 0.55;
// This city is no camp's home, but it is drawn with the large walls like the homes.
constexpr int CAPITAL = 21;

struct CampPictures {
    const char *greatCity, *city, *flag, *dot;
};
// The index is the number of the camp, with the neutral one at 0. The numbers in the file names
// follow a different order.
constexpr std::array<CampPictures, 4> CAMP_PICTURES{{
    {"SMGUI30_18.png", "SMGUI30_14.png", "SMGUI30_22.png", "SMGUI50_41.png"},
    {"SMGUI30_21.png", "SMGUI30_17.png", "SMGUI30_25.png", "SMGUI50_42.png"},
    {"SMGUI30_20.png", "SMGUI30_16.png", "SMGUI30_23.png", "SMGUI50_44.png"},
    {"SMGUI30_19.png", "SMGUI30_15.png", "SMGUI30_24.png", "SMGUI50_43.png"},
}};
const CampPictures& picturesOf(int city) { return CAMP_PICTURES[size_t(warNews->city(city).country)]; }

void drawRoad(Node& line, Vec2 from, Vec2 to, double width) {
    constexpr Colour ROUTE{229, 65, 43, 255};
    const Vec2 way = to - from;
    // The bar starts at `from` and turns around that end. atan2 gives radians, which become
    // degrees with the opposite sign: a way of {10, 10} gives -45.
    line.add(at(make<Fill>(ROUTE, Size{way.length(), width}), from, {0, .5}))->rotation =
        -std::atan2(way.y, way.x) * 180 / M_PI;
}

}  // namespace

WarMapView::WarMapView(NodePtr littleMap, std::function<void(int, Vec2)> cityMenu)
    : View("SMGui50.03"), littleMap(std::move(littleMap)) {
    on("cityMenu", [cityMenu](Node& city) { cityMenu(city.tag, city.boundsInScene().centre()); });
    view->pinch = true;
    view->bounce = false;
    view->minZoom = FARTHEST_ZOOM;
    view->setZoom(FARTHEST_ZOOM, {});
    // Dragging and pinching don't call refresh, so the frame is updated all the time.
    onFrame = [this](double) { moveViewport(); };
}

void WarMapView::refresh() {
    refreshCities();
    refreshLittleMap();
}

void WarMapView::refreshCities() {
    for (int city = 1; city <= WAR_CITIES; ++city) {
        auto node = marker(city);
        const bool great = isCampHome(city) || city == CAPITAL;
        node->child<Sprite>("walls")->show(great ? picturesOf(city).greatCity : picturesOf(city).city);
        node->child<Sprite>("flag")->show(picturesOf(city).flag);
        node->child<Label>("name")->set(inCampColour(warNews->city(city).country, warCityName(city)));
        // A camp's home is never marked as closed, whatever isWarCityOpen says.
        node->child("closed")->visible = !isCampHome(city) && !isWarCityOpen(city);
        node->child("marked")->visible = city == warNews->markedCity;
    }
    child("me")->position = marker(myWarCity())->position;
    SetAvatar(*child<Sprite>("portrait"));
}

void WarMapView::refreshLittleMap() {
    auto dots = littleMap->child("dots");
    // The dots are created anew each time, so the old ones must go first.
    dots->removeChildren();
    for (int city = 1; city <= WAR_CITIES; ++city)
        dots->add(at(make<Sprite>(picturesOf(city).dot), marker(city)->position * littleScale()));
    moveViewport();
}

void WarMapView::moveViewport() {
    // Dividing by the zoom turns screen lengths into map lengths. At zoom 0.55, a window 550 wide
    // shows 1000 units of the map.
    const double scale = littleScale() / view->zoom();
    auto viewport = littleMap->child("viewport");
    viewport->size = {view->size.w * scale, view->size.h * scale};
    viewport->position = (Vec2{view->size.w / 2, view->size.h / 2} - view->content()->position) * scale;
}

void WarMapView::centreOn(int city, bool animated) {
    // Markers measure their height from below, while scrolling counts from the top. On a map 1000
    // high, a city at 300 is 700 from the top. Half the window is then subtracted to bring the
    // city to the middle.
    const Vec2 place = marker(city)->position, fromTop{place.x, view->content()->size.h - place.y};
    view->scrollTo(fromTop * view->zoom() - Vec2{view->size.w / 2, view->size.h / 2}, animated);
}

void WarMapView::showRoute(const std::vector<int>& route) {
    // The same route isn't drawn twice. An empty route removes the lines from both maps.
    if (std::exchange(shownRoute, route) == route) return;
    auto great = child("line"), little = littleMap->child("line");
    great->removeChildren(), little->removeChildren();
    for (size_t i = 1; i < route.size(); ++i) {
        const Vec2 from = marker(route[i - 1])->position, to = marker(route[i])->position;
        drawRoad(*great, from, to, 5);
        drawRoad(*little, from * littleScale(), to * littleScale(), 1.5);
    }
}
