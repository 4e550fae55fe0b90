// Buffs, which are the effects that last on a fighter: their kinds, and the record of each active one.
#pragma once

#include "battle/rules/name_id.h"
#include "runtime/tables.h"

class Card;
struct SkillKind;

enum BuffType : uint8_t {
    BuffTypeNone = 0,
    BuffTypeDamage = 1,
    BuffTypeHeal = 2,
    BuffTypeStats = 3,
    BuffTypeStun = 4,
    BuffTypeSlience = 5,  // the bearer can't cast a special skill
    BuffTypeReact = 6,
    BuffTypeSuck = 7,
    BuffTypeNumb = 8,
    BuffTypeDisarmy = 9,  // the bearer can't act at all
    BuffTypeStatsForever = 10,
    BuffTypeHitMove = 11,
    BuffTypeHitFly = 12,
    BuffTypeInfDef = 13,       // the bearer loses only 1 HP with each damaging hit
    BuffTypeDamageShift = 14,  // the damage that the bearer takes is stored for a later skill
    BuffTypeTrans = 15,
    BuffTypeMax = 16,  // the bearer doesn't repeat its attack. Despite its name, this isn't the last type
    BuffTypeRelive = 17,
    BuffTypeImmcontrol = 18,
    BuffTypeShield = 19,
    BuffTypeLightSake = 20,  // the damage of light wave skills depends on how many fighters have this buff
    BuffTypeMutilSkillhitMove = 21,
    BuffTypeMutilShield = 22,  // a shield that absorbs a number of hits
    BuffTypePhysiDamage = 23,  // the bearer is immune to physical damage
    BuffTypeMagicAttack = 24,  // a shield against magic
    BuffTypeChangeSheep = 25,
    BuffTypeImmuneSheep = 26,
    BuffTypeDefence0 = 27,
    BuffTypeImmunDefence0 = 28,
    BuffTypeTransAttack = 29,
    BuffTypeImmunLongZhanAttack = 30,  // the bearer can't be grabbed
    BuffTypeImmunMovePosition = 31,    // the bearer can't be pulled
    BuffTypeImmuneNotDie = 32,
    BuffTypeSkillSubCD = 33,
    BuffTypePassiveSkill = 34,
    BuffTypeInPassiveSkill = 35,
    BuffTypeMagicDamage = 36,  // the bearer is immune to magic damage
    BUFF_TYPES
};

inline constexpr int BuffTriggerInstant = 1;  // the `Trigger` of buffs whose first tick comes at once

// How a figure reacts to a cast that hits it. The text of an event in the cast's animation names the reaction.
enum class CardCall : uint8_t { None, HitMove, longzhanhit };

inline constexpr int MAX_TICKS = 8;  // a skill's animation has up to eight events at which it hits, "Point" to "Point8"

// The animations that a buff shows on the fighter who has it. `first` plays once, then `loop` repeats until the buff
// ends.
struct BuffLook {
    NameId model, first, loop;
};

// A row of the Buff table, together with the stats and effects that it refers to. They are looked up once for each
// fight.
struct BuffKind {
    const BuffRow* row = nullptr;
    int ID = 0;
    BuffType type = BuffTypeNone;
    double duration = 0;  // how long the buff lasts, in seconds
    int hitsAbsorbed = 0;
    const StatsRow* stats = nullptr;  // the row with the buff's stats; null if there is none
    std::array<BuffLook, 3> looks;
    NameId transName, transBackEffect, triggerModel, triggerAction;
    bool playsGethit = false;

    int buffSeriesID() const { return ID / 1000; }
    int buffLevel() const { return ID % 1000; }
    bool changesStats() const { return type == BuffTypeStats || type == BuffTypeStatsForever; }
    bool changesHP() const { return type == BuffTypeDamage || type == BuffTypeHeal; }
    bool isInstant() const { return row->OnsetNumber <= 1 && duration == 0; }
    // True if the buff ticks at the events of the cast's animation.
    bool isCombo() const { return row->OnsetNumber > 1 && duration == 0; }
};

// The skill that has caused a hit. Buffs keep this record after the skill has ended.
struct Hit {
    const SkillKind* skill = nullptr;
    Card* owner = nullptr;
    Card* target = nullptr;  // the skill's main target
    double extraDamage = 0;  // stored damage that the skill releases
    uint32_t cast = 0;       // the number of the cast to which the hit belongs
};

struct Buff {
    const BuffKind* kind = nullptr;
    bool removed = false;  // true if the buff is over; the next step deletes it
    Hit hit;
    double time = 0, interval = 0;
    int currCount = 0, OnsetNumber = 0;
    bool isStatModify = false;  // true once the buff has ticked
    bool isInCritical = false, isInDeResist = false;
    int hitsLeft = 0;
    std::array<double, MAX_TICKS + 2> intervalTable{};  // the times of ticks 1, 2 … in seconds, then InfiniteTime
    std::array<CardCall, MAX_TICKS + 1> cardEffectTable{};
};
