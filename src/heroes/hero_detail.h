// Everything about one hero, over the lists: stats, talents, skills, fates, and what raises him while he marches.
#pragma once

#include "heroes/hero_layer.h"

// `list` and `index` say where he stands; only one of those who march can be raised. One layer is open at a time.
void CardInfomationLayer_init(const HeroEntry& hero, HeroTab list, int index, bool onSkills = false);
void closeHeroDetail();

// ---- What the guide points at
Vec2 getCardDetailLayerClosePoint();
Vec2 getSkillUpMenuPoint();
Vec2 getCupLevelupMenuPoint();
Vec2 getStarUpMenuPoint();

void loadHeroDetail();
