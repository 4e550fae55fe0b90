// Which of its two active skills the dragon soul uses in fights.
#pragma once

int chosenEnsignSkill();  // older saves may have selected a passive skill, which isn't allowed any more
