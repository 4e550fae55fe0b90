// Whether one of a hero's six older pieces can be raised now. Each takes the piece's record id, and says no to an
// unknown one. Records of pieces keep neither quality nor suit level, so it is always the first step that counts.
#pragma once

enum ItemMode { ITEM_LEVEL_MODE = 1, ITEM_QUALITY_MODE };  // the first has no quality-up
ItemMode getItemMode(int64_t piece);

bool getItemIsCanQualityUp(int64_t piece);
bool getItemIsCanStarUp(int64_t piece);
bool getItemIsCanSuitLvUp(int64_t piece, int64_t heroLevel, int64_t hero);
