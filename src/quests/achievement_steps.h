// Finds the next step of an achievement chain and its goal. A chain is named by the id of its first row. Some chains
// have only one row, whose goal grows with each claim.
#pragma once

#include "quests/task_ids.h"
#include "runtime/repository.h"

struct AchieveStep {
    int64_t target = 0;
    int64_t row = 0;      // the row whose rewards are paid; 0 if the chain is complete
    int64_t repeats = 0;  // how often the last row was repeated; each time its goal grows
};

inline AchieveStep achieveStep(int64_t chain, int64_t claimed) {
    auto first = Repository.Achieve[chain];
    if (!first) return {};
    if (first->LastID == 0) return {first->DisplayNumber + claimed * first->Interval, chain, 0};
    if (chain + claimed <= first->LastID) {
        auto step = Repository.Achieve[chain + claimed];
        return step ? AchieveStep{step->DisplayNumber, chain + claimed, 0} : AchieveStep{};
    }
    auto last = Repository.Achieve[first->LastID];
    if (!last || last->Type != 0) return {};
    const int64_t repeats = claimed - (first->LastID - chain);
    return {last->DisplayNumber + repeats * last->Interval, first->LastID, repeats};
}
