// Everything about one hero, over the lists: his figure, stats, talents, skills, fates, and what raises him while he
// marches.
#pragma once

#include "heroes/hero_layer.h"

// `list` and `index` say where he stands; only one of those who march can be raised. One layer is open at a time.
void CardInfomationLayer_init(const HeroEntry& hero, HeroTab list, int index, bool onSkills = false);
void closeHeroDetail();

// ---- The buttons that the guide and the tasks press. Each does nothing while its screen is closed.
void SMGui0303_01();                                        // the talents' tab
void SMGui0303_02(const std::function<void()>& done = {});  // the skills' tab
void SMGui0303_11();                                        // opens the popup for the next star
void SMGui0313_01();                                        // closes it
void SMGui0313_03();                                        // buys the star

// ---- What the guide points at
Vec2 getCardDetailLayerClosePoint();
Vec2 getSkillUpMenuPoint();
Vec2 getCupLevelupMenuPoint();
Vec2 getStarUpMenuPoint();

void loadHeroDetail();
