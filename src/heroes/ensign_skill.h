// Which of its two active skills the player's dragon soul casts in a fight.
#pragma once

int chosenEnsignSkill();  // older saves may have chosen a skill that only strengthens
