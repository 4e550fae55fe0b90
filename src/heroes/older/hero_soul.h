// A hero's soul: five grades of nine steps, bought with fragments of souls, gold coins and luck.
#pragma once

void openHeroSoul(int64_t hero);

void loadHeroSoul();
