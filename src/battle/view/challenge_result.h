// The result of a challenge: the rewards, the arena's score, and each hero's damage.
#pragma once

#include "battle/view/hero_damage.h"
#include "host/value.h"

// Shows the result. `rewards` is a list of [kind, id, count]. `otherData` is the arena's whole answer, or the data of
// the world boss.
void BattleResultLayer_init(bool finish, MissionType mode, const DamageByHero& dealt, const Value& rewards = {},
                            const Value& otherData = {});
