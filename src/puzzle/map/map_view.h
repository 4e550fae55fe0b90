// The view of the level map. Its functions stand in map_screen, pages, avatars, ship, gates, menu and guides.
#pragma once

#include <set>

#include "puzzle/progress.h"
#include "ui/view.h"

namespace puzzle {

using Then = std::function<void()>;

// ---- Places on the map's scroll. They count from the lower left corner of its first page.

constexpr double PAGE_HEIGHT = 1000;
constexpr int pageOf(int64_t wayPoint) { return int(wayPoint - MIN_MAPID) / GATE_WAY_MAX + 1; }
constexpr int END_PAGE = pageOf(MAX_MAPID) + 1;
Vec2 placeOf(int64_t wayPoint);
Vec2 gatePlace(int64_t gateLevel);  // a gate's place, at the foot of the next page
// Returns a place beside a level, on the side where the page has more room.
Vec2 placeBeside(int64_t wayPoint, double distance);

// The state of the match-3 map that is kept while the map is closed.
struct MapMemory {
    int64_t lastShown = 0;  // the furthest level that the map has shown as open
    bool lastShownPassed = false;
    bool signInShown = false, offersShown = false;
    Value MaxPlayerInfo;
};
inline Declared<MapMemory> gui27_Table;

class MapView : public View {
public:
    MapView(bool probe, int64_t target);
    void refresh() override;

    void showAnew();                 // redraws the pages from the records, and scrolls to the ship
    void leaveLevel(int64_t level);  // celebrates a level that was passed for the first time
    void tryGate();
    void refrshAllTips();
    void gui27OnintLastCallBack();  // the last step of opening the map: lets touches through, and shows the news once
    // Adds a caged pet beside a level, scrolls there, and returns the pet's node.
    NodePtr showGuideSign(int64_t wayPoint);

private:
    // Opening the map (map_screen.cpp)
    void opened() override;
    void showDailySignOnce(Then then);
    void gui27InitNextStep();
    void featureAnimation(int64_t level, Then then);
    void showNews();
    void fetchToday();
    void rememberProgress();

    // The map's pages and the marks on them (pages.cpp)
    void showPages();
    void fillPage(Node& page, int row);
    void showLandmarks(Node& page, int number);
    void showMarks();
    void showTopPlayer();
    double offsetFor(int64_t wayPoint) const;
    void moveship(int64_t wayPoint, bool animated = false);
    void tapWayPoint(int wayPoint);

    // The friends' portraits on the map (avatars.cpp)
    void showfriendship();
    void overlapanimation(int wayPoint);

    // The player's ship (ship.cpp)
    void showmyship();
    void placeShip();
    void starMoveAnimation(int64_t wayPoint, int held, Then then);
    void pushNewGateWayPoint();
    bool isOpenNewGame() const;  // true if the player has opened a window or scrolled away since the ship set out
    void flyToNewLevel();
    void arrive();
    void blockMap(bool blocked);

    // The gate at the end of a page (gates.cpp)
    void showGate();
    void gateAnswered(int64_t error, const Value& extra);
    void openGate();

    // The map's buttons and tips (menu.cpp)
    void bindMenu();
    void showPurses();
    void showButtons();
    void showEndlessEnergyNotice();

    const bool probe;
    const int64_t target;
    const int64_t newlyPassed;  // the level that was passed since the map was last shown, or 0
    int64_t furthest;           // the furthest level that the pages show; lower than `MaxMap` until the ship has flown
    bool revealing = false;     // the ship has yet to fly to a new level
    int windowsBelow = 0;       // the number of windows that were open when the ship set out
    bool newsShown = false, missionTip = false, friendTip = false;
    std::set<std::string> hinted;  // the hints that were shown since the map was opened
    std::shared_ptr<TableView> pages;
    NodePtr marks = make<Node>();  // holds everything that stands on the map's pages
    Ref<Node> friends;             // the part of `marks` with the friends' portraits
    std::shared_ptr<Layout> ship = loadLayout("Gui27", "ship");
    Ref<Layout> tunnel;
    Ref<Node> blocker;
    std::set<int> spreadStacks;  // the levels whose friends the player has spread out by a tap
};

}  // namespace puzzle
