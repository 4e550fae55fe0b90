// The result of a challenge: rewards, the arena's score, and what each hero has dealt.
#pragma once

#include "battle/view/hero_damage.h"
#include "host/value.h"

// `rewards` is a list of [kind, id, count]. `otherData` is the arena's whole answer, or the news of the world boss.
void BattleResultLayer_init(bool finish, MissionType mode, const DamageByHero& dealt, const Value& rewards = {},
                            const Value& otherData = {});
