// Names of the figures' animations that the rules use.
#pragma once

#include "battle/rules/name_id.h"

inline const NameId WALK("Walk"), CELEBRATE("Celebrate"), GETHIT("Gethit"), STANDBY("Standby"), DIE("Die"),
    STUN("Stun"), SKILL_A("SkillA"), SKILL_B("SkillB");
