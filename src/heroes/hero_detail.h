// The page about one hero: figure, stats, talents, skills and fates. Marching heroes can also be raised here.
#pragma once

#include "heroes/hero_layer.h"

// Opens the page, which replaces an open one. `list` and `index` are the hero's position; only marching heroes can be
// raised.
void CardInfomationLayer_init(const HeroEntry& hero, HeroTab list, int index, bool onSkills = false);
void closeHeroDetail();

// ---- Functions for the guide and the tasks. Each presses a button, or does nothing while its screen is closed
void SMGui0303_01();                                        // opens the talents' tab
void SMGui0303_02(const std::function<void()>& done = {});  // opens the skills' tab
void SMGui0303_11();                                        // opens the popup for the next star
void SMGui0313_01();                                        // closes the popup for the next star
void SMGui0313_03();                                        // buys the star in that popup

// ---- What the guide points at
std::shared_ptr<Button> getCardDetailLayerClosePoint();
std::shared_ptr<Button> getSkillUpMenuPoint();
std::shared_ptr<Button> getCupLevelupMenuPoint();
std::shared_ptr<Button> getStarUpMenuPoint();

void loadHeroDetail();
