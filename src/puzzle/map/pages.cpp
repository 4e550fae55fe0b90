// The pages of the map, each with twenty levels, and the marks that stand on them.
#include <numbers>

#include "engine/action.h"
#include "profile/player_base.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_view.h"
#include "puzzle/map/popups.h"
#include "puzzle/windows/parts.h"
#include "ui/toast.h"

namespace puzzle {

// The place of a level on the winding path. The picture `Map.page` draws the path along the same wave.
Vec2 placeOf(int64_t wayPoint) {
    constexpr double FIRST = 110, STEP = 45, SWING = 76;
    const double slot = double((wayPoint - MIN_MAPID) % GATE_WAY_MAX);
    return {160 + SWING * std::sin((slot + .5) * std::numbers::pi / 5),
            (pageOf(wayPoint) - 1) * PAGE_HEIGHT + FIRST + slot * STEP};
}

// The map's last page is shorter than the others: it ends above the moon in its picture.
constexpr double SUMMIT_HEIGHT = 640, MAP_HEIGHT = (END_PAGE - 1) * PAGE_HEIGHT + SUMMIT_HEIGHT;
static double heightOfPage(int page) { return page == END_PAGE ? SUMMIT_HEIGHT : PAGE_HEIGHT; }

Vec2 gatePlace(int64_t gateLevel) { return {160, pageOf(gateLevel) * PAGE_HEIGHT + 44}; }

Vec2 placeBeside(int64_t wayPoint, double distance) {
    const Vec2 place = placeOf(wayPoint);
    return place + Vec2{place.x > 160 ? -distance : distance, 0};
}

void MapView::showPages() {
    pages->rowSize = [](int row) { return Size{320, heightOfPage(END_PAGE + 1 - row)}; };
    showRows("pages", END_PAGE, &MapView::fillPage);
    if (!marks->parent()) pages->content()->add(marks, 1);
    if (!ship->parent()) pages->content()->add(ship, 2);
    pages->onScroll = [this] {
        const double foot = MAP_HEIGHT - pages->offset().y - pages->size.h, height = placeOf(furthest).y - foot;
        child("toShip")->visible = height < -20 || height > pages->size.h + 20;
        // The tips disappear, since the player looks at the levels below them.
        const NodePtr tips = child("tips");
        tips->stopActions();
        tips->run(fadeTo(.1, 0));
    };
    showMarks();
}

// Fills a row of the map's list with a page. The list counts from the top, the map's pages from the bottom.
void MapView::fillPage(Node& node, int row) {
    const int page = END_PAGE + 1 - row;
    node.size.h = heightOfPage(page);
    node.child<Sprite>("wash")->show(page == END_PAGE ? "Map.end" : "Map.page" + std::to_string((page + 1) / 2));
    showLandmarks(node, page);
    for (int slot = 1; slot <= GATE_WAY_MAX; ++slot) {
        const int64_t wayPoint = MIN_MAPID - 1 + (page - 1) * GATE_WAY_MAX + slot;
        const auto seal = node.child<Button>("seal" + std::to_string(slot));
        seal->visible = wayPoint <= MAX_MAPID;
        seal->tag = int(wayPoint);
        seal->position = placeOf(MIN_MAPID + slot - 1);
        const bool open = wayPoint <= furthest, current = wayPoint == furthest && !isPassed(levelRecord(wayPoint));
        const auto disc = seal->child<Sprite>("disc");
        disc->show(current ? "Map.seal.current" : open ? "Map.seal.passed" : "Map.seal.locked");
        const double size = slot % 5 == 0 ? 1.2 : 1;
        disc->stopActions();
        disc->scale = {size, size};
        if (current) disc->run(forever(ease(Ease::SineInOut, sequence({scaleTo(.6, size * 1.16), scaleTo(.6, size)}))));
        seal->child<Label>("number")->set(levelNumber(wayPoint));
        const auto stars = seal->child<Stars>("stars");
        stars->visible = open && !current;
        stars->count = int(std::max<int64_t>(levelRecord(wayPoint).honorPve, 0));
    }
}

// Shows a page's landmarks: a place beside its tenth level, and beside its last level a caged pet, which is free once
// that level is passed. The palace stands above all pages.
void MapView::showLandmarks(Node& node, int page) {
    const bool end = page == END_PAGE;
    node.child("place")->visible = node.child("captive")->visible = !end;
    if (std::exchange(node.child("summit")->visible, end) != end && end) static_cast<Layout&>(node).play("feast");
    if (end) return;
    const std::string planet = std::to_string((page + 1) / 2), pet = std::to_string((page - 1) % 6 + 1);
    const bool free = isPassed(levelRecord(MIN_MAPID - 1 + page * GATE_WAY_MAX));
    node.child<Sprite>("place")->show("Map.place" + std::to_string(page));
    node.child<Sprite>("island")->show("Map.island" + planet);
    node.child<Sprite>("pet")->show((free ? "Story.pet" : "Story.sad") + pet);
    node.child("cage")->visible = !free;
}

void MapView::showMarks() {
    marks->removeChildren();
    const auto mark = [&](const char* part, Vec2 place) { return marks->add(at(loadLayout("Gui27", part), place)); };
    // Signs stand on the outer side of a level's mark, and friends on the inner side.
    for (int64_t level = furthest; level <= MAX_MAPID; ++level)
        if (MapCondition(level)->randomStorm.type) {
            mark("storm", placeBeside(level, -27));
            break;
        }
    const auto rescue = std::ranges::lower_bound(RESCUE_MISSIONS, furthest, {}, &RescueMission::target);
    if (rescue != RESCUE_MISSIONS.end()) mark("rescue", placeOf(rescue->target) + Vec2{15, 15});
    for (int level : {1007, 1009, 1013}) mark("feature", placeBeside(level, -32))->child("button")->tag = level;
    showGate();
    showfriendship();
    showTopPlayer();
}

void MapView::showTopPlayer() {
    if (const NodePtr old = marks->find("topPlayer")) old->remove();
    const auto badge = marks->add(at(loadLayout("Gui27", "top"), {160, (END_PAGE - 1) * PAGE_HEIGHT + 82}));
    badge->name = "topPlayer";
    const Value& top = gui27_Table->MaxPlayerInfo;
    const playerBase& me = GetPlayerBase();
    const bool own = isPassed(levelRecord(MAX_MAPID));
    const int64_t other = integer(field(top, "PlayerId"));
    if (own) showPlayer(*badge, me.GetPlayerId(), me.GetPlayerName(), me.GetFaceImage(), me.unit.vipLevel);
    else if (other == 0) showPlayer(*badge, 0, "暂无人通关", 5, 0);
    else
        showPlayer(*badge, other, text(field(top, "Name")), integer(field(top, "FaceImage")),
                   integer(field(top, "VipLevel")));
    const int64_t stars = own ? getCurrStarsNumber() : other ? integer(field(top, "StartCount")) : 0;
    badge->child<Label>("stars")->set("★" + std::to_string(stars));
}

double MapView::offsetFor(int64_t wayPoint) const {
    const double aboveTheFoot = wayPoint == MAX_MAPID ? 40 : 150;  // at the last level, the palace is visible too
    return MAP_HEIGHT - std::max(placeOf(wayPoint).y - aboveTheFoot, 0.) - pages->size.h;
}

void MapView::moveship(int64_t wayPoint, bool animated) { pages->scrollTo({0, offsetFor(wayPoint)}, animated); }

void MapView::tapWayPoint(int wayPoint) {
    // If the furthest level is passed, a shut gate stands in front of the next one, and a tap leads to that gate.
    if (wayPoint > nextLevel(levelRecord(furthest))) return showTip("先通过前面的关卡吧");
    leadToLevel(wayPoint);
}

}  // namespace puzzle
