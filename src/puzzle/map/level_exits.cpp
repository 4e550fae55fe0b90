// Where a level leads while the map and its windows aren't there.
#include "puzzle/level_run.h"
#include "ui/toast.h"

namespace puzzle {

void uploadPuzzleLevel(std::function<void()> answered) { answered(); }
void showLevelResult(bool) { showTip("暂未开放"); }
void popUpGateWayView(int64_t) { showTip("暂未开放"); }
void returnToMap() { showTip("暂未开放"); }
void offerDiamonds(int64_t, int64_t, int64_t) { showTip("暂未开放"); }
void payForBooster(int64_t, bool, std::function<void(bool)> paid) { paid(false); }
void gui04_2Init() {}
void showBuyPowerMagicSuc() {}

}  // namespace puzzle
