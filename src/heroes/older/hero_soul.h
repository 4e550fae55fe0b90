// The screen of a hero's soul. It has five grades with nine steps each. A step costs soul fragments and gold coins, and
// may fail.
#pragma once

void openHeroSoul(int64_t hero);

void loadHeroSoul();
