// Which of its two active skills the player's dragon soul casts in a fight.
#pragma once

#include "battle/rules/world.h"
#include "heroes/card_mgr.h"

// Older saves may have chosen a skill that only strengthens.
inline int chosenEnsignSkill() {
    const CardRecord* ensign = GetCardMgr().GetFlag();
    return ensign && ensign->chosenSkill() == Ensign_Def_Skill ? Ensign_Def_Skill : Ensign_Atk_Skill;
}
