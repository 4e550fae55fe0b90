// Whether the player can afford to raise a hero now: what lights the red points.
#pragma once

struct RaisesReady {
    bool skill = false, level = false;  // `level` also stands for advancement, and for the dragon soul's level
    bool any() const { return skill || level; }
};
RaisesReady UpSatisfied(int64_t dataId, int64_t uuid);

bool UpSkillSatisfied(int64_t uuid);
bool UpLevelSatisfied(int64_t uuid);
bool UpAdvanceSatisfied(int64_t uuid);
bool UpEnsignSatisfied();

struct StarUpReady {
    bool ready = false;
    int64_t held = 0, needed = 0, material = 0;
};
// The fragments for a hero at the star of this data id.
StarUpReady UpStarSatisfied(int64_t dataId);

// Whether one of the hero's six older pieces can be raised: in any way, or in that one.
bool GetIsHaveItemCanShowRedPointByCardUUID(int64_t uuid);
bool GetIsHaveItemCanQualityUpByCardUUID(int64_t uuid);
bool GetIsHaveItemCanStarUpByCardUUID(int64_t uuid);
bool GetIsHaveItemCanSuitLvUpByCardUUID(int64_t uuid);

// Some steps of advancement wait for the hero's star.
constexpr bool starAllowsAdvance(int star, int64_t advanced) {
    return advanced == 0 ? star != 1 && star != 4 : advanced == 1 ? star != 2 && star != 5 : true;
}
