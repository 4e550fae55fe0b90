// Whether the player can pay for raising a hero now. The red points depend on this.
#pragma once

struct CardRecord;

struct RaisesReady {
    bool skill = false, level = false;  // whether a skill or level can be raised now; `level` includes advancement
    bool any() const { return skill || level; }
};
RaisesReady UpSatisfied(int64_t dataId, int64_t uuid);

// True for a marching hero whom the player can raise. The pages of resting heroes offer nothing.
bool canBeRaised(const CardRecord& hero);

bool UpSkillSatisfied(int64_t uuid);
bool UpLevelSatisfied(int64_t uuid);
bool UpAdvanceSatisfied(int64_t uuid);
bool UpEnsignSatisfied();
// False if the dragon soul stands at the player's own level, where the town's page stops raising it. The main screen
// has no such limit, and a soul that it has raised above the player's level can also rise in the town.
bool townRaisesSoul();

struct StarUpReady {
    bool ready = false;
    int64_t held = 0, needed = 0, material = 0;
};
// Whether there are enough fragments for a hero with the number of stars in this data id.
StarUpReady UpStarSatisfied(int64_t dataId);

// True if one of the six pieces of equipment that a hero wears in the town can be improved: in any way, or in the way
// that the function's name says.
bool GetIsHaveItemCanShowRedPointByCardUUID(int64_t uuid);
bool GetIsHaveItemCanQualityUpByCardUUID(int64_t uuid);
bool GetIsHaveItemCanStarUpByCardUUID(int64_t uuid);
bool GetIsHaveItemCanSuitLvUpByCardUUID(int64_t uuid);

// True if a hero with this data id has enough stars for the next step of advancement.
bool starAllowsAdvance(int64_t dataId, int64_t advanced);
