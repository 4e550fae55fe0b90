// Advice for players who keep losing in the town's arena or in the campaign.
#pragma once

#include "battle/view/older_result.h"

// Counts the result of a fight, and returns how the player is offered advice. After a player's first defeat a finger
// points at the advice. After every fourth defeat in the arena, and every fourth in a row in one stage, the advice
// opens by itself.
enum class AfterDefeat { Nothing, Finger, Advice };
AfterDefeat checkShowStrengthenRookie(bool finished, MissionType mode, int64_t mission);

// Opens the advice. It compares the player's strength with that recommended for the stage, or with the strongest player
// if `outcome` has one.
void showStrengthenLayer(MissionType mode, const FightOutcome& outcome);
// Opens the advice before a stage that is too hard, with a button that starts the fight anyway.
void showStrengthPrompt(int64_t mission, std::function<void()> fightAnyway);
// Opens the window of a strong player. `player` has `info` and `army`, like the third entry of `rankTab` in an answer,
// and may have a `title`.
void showTopRankArmyInfo(const Value& player);
