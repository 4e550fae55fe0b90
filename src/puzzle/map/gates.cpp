// The closed gate at the end of a stretch of the map, and how it opens.
#include "engine/audio.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_view.h"
#include "puzzle/map/popups.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace puzzle {

// Shows the gate at the end of the page on which the player is.
void MapView::showGate() {
    const int64_t level = MIN_MAPID - 1 + pageOf(furthest) * GATE_WAY_MAX;
    const MapGate* rule = gateBehind(level);
    if (!rule) return;
    const auto gate = marks->add(at(loadLayout("Gui27", "gate"), gatePlace(level)));
    tunnel = gate;
    gate->child<Label>("needs")->set("★" + goalText(getCurrStarsNumber(), rule->star));
    const PlanetKey* key = keyOfStretch(level);
    const auto plate = gate->child<Plate>("key");
    plate->visible = key && key->level == level && isPassed(levelRecord(level));
    if (plate->visible) showReward(*plate, {key->itemId, 0});
}

void MapView::tryGate() {
    const MapGate* gate = gateBehind(furthest);
    if (!gate || !isPassed(levelRecord(furthest)))
        return showTip("通过第" + std::to_string(pageOf(furthest) * GATE_WAY_MAX) + "关才能开启时光隧道");
    if (getCurrStarsNumber() >= gate->star || !runningEvent(COOL_EVENT_TIMEUP_UNLOCK))
        UnlockMap(furthest, UNLOCK_MAP_STAR);
    else showTimeChannelTipView(GATE_COUNTDOWN);
}

void MapView::gateAnswered(int64_t error, const Value& extra) {
    if (error != 0) return;
    if (integer(field(extra, "way")) == UNLOCK_MAP_FRIEND_RE) return showTip("求助已发出，好友很快就到");
    closeGateTip();
    revealing = true;
    blockMap(true);
    const auto gift = rewardsIn(field(extra, "rewardTab"));
    if (gift.empty()) return openGate();
    showNotice({"时光隧道已开启", "magic-gate", "第一道大门为您打开，请收下这份贺礼。", gift},
               whileOpen(&MapView::openGate));
}

void MapView::openGate() {
    constexpr double SWING = .9;
    playEffect("level_up");
    if (tunnel) tunnel->play("open");
    after(SWING, [this] { pushNewGateWayPoint(); });
}

void leadToLevel(int64_t wayPoint) {
    const int64_t furthest = GetMaxMap();
    const auto map = findView<MapView>();
    if (map && wayPoint > furthest && gateBehind(furthest) && isPassed(levelRecord(furthest))) map->tryGate();
    else popUpGateWayView(std::min(wayPoint, furthest));
}

}  // namespace puzzle
