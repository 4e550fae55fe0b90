// How a level is entered and how it ends.
#include "puzzle/level_run.h"
#include "ui/toast.h"

namespace puzzle {

Value LevelRun::record() const {
    Value uses = Value::object();
    for (auto [item, count] : itemCost) uses[std::to_string(item)] = count;
    return {{"wayPoint", wayPoint}, {"PVEScore", PVEScore}, {"itemCost", uses},
            {"costStep", costStep}, {"lastStep", lastStep}, {"costTime", costTime}};
}

void gui17_Init(int64_t wayPoint, const std::vector<int64_t>&) {
    *PGameData = {.wayPoint = wayPoint};
    showTip("暂未开放");
}
void pveReOpenTimeType() {}
void PgameEnd(bool) {}

}  // namespace puzzle
