// Helps a player who keeps losing in the older arena or campaign to grow stronger.
#pragma once

#include "battle/view/older_result.h"

// Counts a result. His very first defeat shows him the way to the advice; after that every fourth one in the arena, and
// every fourth in a row on one stage, opens it.
enum class AfterDefeat { Nothing, Finger, Advice };
AfterDefeat checkShowStrengthenRookie(bool finished, MissionType mode, int64_t mission);

// Compares him with the stage's recommended strength, or with the strongest player where the outcome names one.
void showStrengthenLayer(MissionType mode, const FightOutcome& outcome);
// The same before a stage that is too strong for him, with a button that goes on all the same.
void showStrengthPrompt(int64_t mission, std::function<void()> fightAnyway);
// `player` has `info` and `army`, as the third entry of an answer's `rankTab`, and may have a `title`.
void showTopRankArmyInfo(const Value& player);
