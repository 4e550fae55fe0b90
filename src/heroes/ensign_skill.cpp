#include "heroes/ensign_skill.h"

#include "battle/rules/world.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"

int chosenEnsignSkill() {
    const CardRecord* ensign = GetCardMgr().GetFlag();
    return ensign && ensign->chosenSkill() == Ensign_Def_Skill ? Ensign_Def_Skill : Ensign_Atk_Skill;
}
