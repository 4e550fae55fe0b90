/*
 * Works out the points for one event by testing which alternative the variant holds. At most one
 * test succeeds, and an event of any other kind is worth 0.
 */
#include "puzzle/rules/events.h"

namespace puzzle {

int pointsOf(const Event& event) {
    int points = 0;
    if (auto* wave = std::get_if<Wave>(&event)) {
        // `CellAction::score` already includes the hits in `buff`, so adding those here would
        // count them twice.
        for (const SubsetAction& action : wave->set)
            for (const CellAction& cell : action.list) points += cell.score;
        for (const Drop& drop : wave->downAction) points += drop.istoy ? TOY_SCORE : 0;
    }
    if (auto* crash = std::get_if<SnowmanCrashed>(&event))
        for (const Hit& hit : crash->hits) points += hit.score;
    if (auto* award = std::get_if<StepsAwarded>(&event)) points = int(award->cells.size()) * STEP_SCORE;
    if (auto* death = std::get_if<BossDied>(&event)) points = death->score;
    if (auto* gift = std::get_if<ScoreToppedUp>(&event)) points = gift->score;
    if (std::holds_alternative<GroundhogArrived>(event)) points = GROUNDHOG_SCORE;
    return points;
}

}  // namespace puzzle
