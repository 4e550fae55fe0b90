// A row of the Skill table, together with the buffs and effects that it refers to. They are looked up once, so that the
// steps of a fight needn't search.
#pragma once

#include "battle/rules/buff.h"
#include "battle/rules/target_kinds.h"

enum SkillMode : uint8_t {
    SkillModeNone = 0,
    SkillModeFull = 1,
    SkillModeLink = 2,
    SkillModeMultiple = 3,
    SkillModeFixTrack = 4,
    SkillModeCollisionCard = 5,
    SkillModeCollisionSkill = 6,
    SkillModeCenterLink = 7,
    SkillModeCollisionAnimaCard = 8,
    SkillModeGroundLink = 9,
    SkillModeMulAttacks = 10,
    SkillModeBulletCenter = 11,
    SkillModeTargetCenter = 12,
    SkillModeMultiBulletCenter = 13,
    SkillModeSustainedEffect = 14,
    SkillModeMovePosition = 15,
    SkillModeCollisionXSkill = 16,
    SkillModeContinueLink = 17,
};

enum SkillPositionB : uint8_t {
    SkillPositionBNone = 0,
    SkillPositionBPoint = 1,  // the skill appears at the caster's launch point
    SkillPositionBSC = 3,     // the skill appears in the middle of the view
    SkillPositionBSO = 4,     // the skill appears in the lower corner on the caster's side
    SkillPositionSlef = 7,    // the caster itself; only used by skill mode 12
};

// Families of skills that have rules of their own.
enum SkillFamily : int {
    FamilyGrab = 23003,     // the caster grabs the nearest enemy and holds it
    FamilyNearest = 23049,  // the skill aims at the nearest enemy
    FamilyTether = 23052,   // the skill ties two figures together until one of them dies
    FamilyLightWave = 23054,
    FamilyArrow = 22037,  // an arrow, which flies to the hit point and turns along its path
    FamilyArrow2 = 22046,
};

struct SkillKind {
    const SkillRow* row = nullptr;
    int ID = 0;
    SkillMode mode = SkillModeNone;

    struct Offer {
        int ID = 0;
        const BuffKind* buff = nullptr;  // the skill's buff; null if there is none
        int chance = 0;
    };
    std::array<Offer, 3> buffs;
    const BuffKind* oneselfBuff = nullptr;
    const BuffKind* friendlyBuff = nullptr;

    NameId SkillAction1, SkillAction2, SkillAction3, ReadyAction1, ReadyAction2;
    NameId Model, ReleaseEffectA, ReleaseEffectB, ReleaseEffectC, ReleaseEffectC1, ReleaseEffectD;
    NameId InitDropPoint2, DropPointB, GethitModel, GethitEffect1, GethitEffect2;
    // Seconds after a hit at which the figures react: the moments of "GetHit" in ReleaseEffectB and DropPointB, or -1.
    std::array<double, 2> getHitDelay{-1, -1};

    int family() const { return ID / 1000; }
    bool isLongzhanSkill() const { return family() == FamilyGrab; }
    bool isVarrekSkill() const { return family() == FamilyNearest; }
    bool isArrow() const { return family() == FamilyArrow || family() == FamilyArrow2; }
    int skillOnsetNumber() const { return buffs[0].buff ? buffs[0].buff->row->OnsetNumber : 1; }
    // True if a normal attack with this skill hits a single target. `isByHand` is true if it also hits at once.
    bool isPlainBlow() const {
        return skillOnsetNumber() < 2 && mode != SkillModeLink && row->GravityB == 0 && row->SkillNumber == 1;
    }
    bool isByHand() const { return isPlainBlow() && row->SpeedB == 0; }
    bool isCombo() const { return buffs[0].buff && buffs[0].buff->isCombo(); }
};
