// Which of its two active skills the dragon soul uses in fights.
#pragma once

int chosenEnsignSkill();  // always an active skill, even if an older save has selected a passive one
