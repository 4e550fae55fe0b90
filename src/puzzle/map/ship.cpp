// The player's raft, and its flight to a level that has just been opened.
#include "engine/action.h"
#include "engine/audio.h"
#include "profile/player_base.h"
#include "puzzle/level_requests.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_view.h"
#include "puzzle/map/popups.h"
#include "puzzle/tutorial/dispatcher.h"
#include "puzzle/tutorial/story.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"

namespace puzzle {

static Vec2 mooringOf(int64_t wayPoint) { return placeOf(wayPoint) + Vec2{0, 12}; }

void MapView::showmyship() {
    SetAvatar(*ship->child<Sprite>("face"));
    showVipBadge(*ship, GetPlayerBase().unit.vipLevel);
}

void MapView::placeShip() {
    ship->anchor = {.5, 0};
    ship->position = mooringOf(furthest);
    showmyship();
}

// Blocks touches on the map, but not in the windows above it. Such windows may open while the map is still opening.
void MapView::blockMap(bool blocked) {
    if (blocker) blocker->remove();
    if (!blocked) return;
    const auto node = add(make<Node>(), 1);
    node->blockTouches();
    blocker = node;
}

void MapView::starMoveAnimation(int64_t wayPoint, int held, Then then) {
    const Vec2 from = toLocal(pages->content()->toScene().apply(placeOf(wayPoint))),
               chest = toLocal(middleOf("starChest"));
    for (int star = held; star < 3; ++star) {
        const auto flying = add(at(make<Stars>(1, 1, 20), from + Vec2{(star - 1) * 11., -18}));
        flying->run(sequence({delay(star * .25), ease(Ease::In, moveTo(.5, chest)), call([this] {
                                  playEffect("star_up");
                                  child("starChest")->run(sequence({scaleTo(.08, 1.25), scaleTo(.12, 1)}));
                              }),
                              removeSelf()}));
    }
    after(.6, [=] { dailyanimation3(from, rewardsIn(*lastLevelPay), then); });
}

static void talkAt(int64_t wayPoint, bool firstList, Then then) {
    ENABLE_ROOKIE2() ? playDialogue(wayPoint, firstList, std::move(then)) : then();
}

void MapView::pushNewGateWayPoint() { talkAt(GetMaxMap(), true, whileOpen(&MapView::flyToNewLevel)); }

void MapView::flyToNewLevel() {
    const int64_t next = GetMaxMap();
    // The player can't interrupt the ship's flight past a gate, or to a level at which an introduction follows.
    blockMap(next == 1004 || next == RescueTriggerMapId + 1 || gateBehind(next - 1));
    windowsBelow = mGuiMgr.size();
    moveship(next, true);
    after(.3, [=, this] {
        playEffect("ZP_push.mp3");
        const auto burst = pages->content()->add(at(make<Sprite>("Map.burst"), placeOf(next)), 2);
        burst->run(sequence({together({scaleTo(.4, 2.6), fadeTo(.4, 0)}), removeSelf()}));
        furthest = next;
        rememberProgress();
        showPages();
        ship->run(sequence({delay(.3), ease(Ease::SineInOut, moveTo(.5, mooringOf(next)))}));
        after(1.1, [this] { talkAt(furthest, false, whileOpen(&MapView::arrive)); });
    });
}

bool MapView::isOpenNewGame() const {
    constexpr double DRAGGED = 240;
    return mGuiMgr.size() > windowsBelow || std::abs(pages->offset().y - offsetFor(furthest)) > DRAGGED;
}

void MapView::arrive() {
    revealing = false;
    // Here the rescue missions are introduced first. The map shows its notices after that.
    if (furthest == RescueTriggerMapId + 1) return showRescueGuider();
    if (!isOpenNewGame()) popUpGateWayView(furthest);
    gui27OnintLastCallBack();
}

}  // namespace puzzle
