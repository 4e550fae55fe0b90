// A fighter in a battle, which the code calls a `Card`: a hero, monster, soldier, base camp, boss or dragon soul.
#pragma once

#include "battle/rules/body.h"
#include "battle/rules/cue.h"
#include "battle/rules/role.h"
#include "battle/rules/skill_kind.h"

class Skill;

enum CardState : int {
    StateMoveRest = 20,
    StateActionReady = 21,
    StateAction = 22,
    StateStun = 23,
    StateDisarmy = 25,
    StateDie = 26,
    StateRelife = 27,
    StateAppear = 28,
};

enum : int { CardGroupFriend = 1, CardGroupEnemy = 2, DungeonBossGroup = 100 };
enum : int { CardTypeAttributeHero = 1, CardTypeAttributeBuliding = 3, CardTypeAttributeSoldier = 4 };
enum : int { CardTypeWarrior = 1, CardTypeTank = 2, CardTypeMage = 3, CardTypePriest = 4 };
enum : int { CardPosTypeFront = 1, CardPosTypeMiddle = 2, CardPosTypeBack = 3 };
// Which figures an attack reaches: only flying ones (`PosType` 1), only those with `PosType` 2, or all.
enum : int { RangeHitSky = 1, RangeHitLand = 2, RangeHitAll = 3 };

// Events that give anger to a side's dragon soul, which needs anger to be called into the fight.
enum AngerType : uint8_t {
    AngerTypeInitial = 1,
    AngerTypeAttack = 2,
    AngerTypeCritical = 3,
    AngerTypeAttacked = 4,
    AngerTypeCriticaled = 5,
};

// Stages of a cast that begins with a wind-up and a dash. If the cast is interrupted earlier, it continues with stage
// 3000.
enum ActionReadyStage : int {
    ActionReadyStageNone = 0,
    ActionReadyStage1000 = 1000,  // the caster's wind-up begins
    ActionReadyStage1100 = 1100,
    ActionReadyStage2000 = 2000,  // the caster begins to dash towards the enemy
    ActionReadyStage2100 = 2100,
    ActionReadyStage2200 = 2200,  // the skill itself begins
    ActionReadyStage3000 = 3000,  // the caster returns and the closing animation plays
    ActionReadyStage3100 = 3100,
};

inline constexpr double SkillHitPosY = 10;  // the height above a figure's feet at which skills hit it
inline constexpr double MoveSpeed = 60;     // the speed of figures that enter the field, in points a second

// The data from which a fighter is created.
struct CardEntry {
    int64_t UUID = 0;  // the fighter's record id; the fighters of a side are sorted by it
    int DataID = 0;
    int Level = 1, TempLevel = 0, Advanced = 0;
    std::array<int, 6> SkillID{};  // the ids of the skills; for 0, the skill of the Card row is used
    std::array<int, 6> SkillLv{1, 1, 1, 1, 1, 1};
    bool robotFlag = false;    // true for heroes of a simulated player
    bool DekaronBoss = false;  // true if the figure's fall is shown in slow motion
    // Data id and level of the side's dragon soul, which strengthens its fighters; 0 if there is none.
    int ensignDataID = 0, ensignLevel = 0;
    std::vector<StatValues> equipment;  // the stats of each piece of equipment that the hero wears
    std::vector<int> extStatsID;        // further rows of the Stats table; their `MaxHPPct` raises the HP
    // The shares of health and anger that the fighter has kept from the expedition's last fight.
    double HPShare = 1, angerShare = 0;
};

// A skill of one fighter, with the time of its last use.
struct SkillUse {
    int ID = 0;
    const SkillKind* kind = nullptr;
    double CD = 0;    // the skill's cool-down in seconds
    double time = 0;  // the fight's time when the skill was last used
};

struct Outcome {
    bool critical = false, resisted = false;
};

class Card : public Role {
public:
    // ---- Identity (card_creation.cpp)
    Card(GameScene& world, const CardEntry& entry, int group);

    int64_t UUID = 0;
    int GID = 0;
    int64_t No = 0;  // the number by which screens know the fighter: its record id, or else its data id
    int group = 0;
    int tag = -1;  // the hero's slot in the line-up, 1 to 6
    std::string Name;
    int Attribute = 0, CardType = 0, PosType = 0, AttackType = 0, Range = 0;
    double Scale = 0, Speed = 0, Distance = 0, MoveRest = 0;
    bool isbasecamp = false, isEnsign = false, DekaronBoss = false, robotFlag = false;
    NameId Model;
    const Body* body = nullptr;  // the fighter's own body, or a sheep's while a spell has turned the fighter into one
    bool isWorldBoss() const { return No >= 55600001 && No <= 55600013; }
    bool isSoldier() const { return Attribute == CardTypeAttributeSoldier; }
    int otherSide() const { return group % 2 + 1; }

    int Skill0 = 0, SkillID1 = 0, SkillID2 = 0, SkillID3 = 0, SkillID4 = 0, SkillID5 = 0, SkillID6 = 0;
    int TransAttack = 0, TransSkill = 0;
    int SkillID1Rdm = 0;
    std::vector<SkillUse> tbSkill;
    NameId StuntWords, StuntEffect, AttackEffect, PassiveEffect;  // the names of the fighter's sounds

    // ---- Place on the battlefield, set by `GameScene`
    // True once the fighter has entered the field; before that it neither acts nor looks for targets.
    bool isOn = false;
    int initrow = 0, row = 0;
    double groupMoveX = 0, groupMoveY = 0;  // the fighter's place in the formation
    bool isGoingNextRound = false;
    bool isKeepAction = true;  // true if the fighter goes on attacking by itself

    // ---- Vitals and anger (card_vitals.cpp)
    StatValues stat;        // the fighter's present stats, its HP included
    StatValues statActive;  // the sum of all changes by stat buffs
    double MaxHP = 1, MovingSpeed = 0, AttackInterval = 0, AttackIntervalPct = 10000;
    double Anger = 0, MaxAnger = 0;
    struct AngerGain {
        double initial = 0, attack = 0, critical = 0, gethit = 0, gethitCritical = 0;
    } AngerData;

    double getHP() const { return stat.HP; }
    double getMaxHP() const { return MaxHP; }
    void setHP(double value) { stat.HP = value; }
    double getAttack() const { return stat.Attack; }
    double getMagicAttack() const { return stat.Magic; }
    double getAnger() const { return Anger; }
    double getMaxAnger() const { return MaxAnger; }
    void setAnger(double value) { Anger = value; }
    void addAnger(double amount);
    void addAngerType(AngerType event);
    bool isDead() const { return state == StateDie || state == StateDestory; }
    bool isRelife() const { return state == StateRelife; }
    bool isStanding() const { return !isDead() && !isRelife(); }
    bool isHitlfy() const { return state == StateHitfly; }

    // Sums of damage and healing, listed by the other fighter's `tag` + 1: damage taken, healing received, damage
    // dealt, healing given.
    struct Statistics {
        std::array<double, 8> damaged{}, healed{}, damage{}, heal{};
    } statistics;
    double getTotalDamaged() const;
    double getTotalHealed() const;
    double getTotalDamage() const;
    double getTotalHeal() const;

    // ---- Steps and states (card_states.cpp)
    void update(double seconds);
    void stay();
    void celebrate();
    // Lets the fighter walk to a place. If the fighter can't walk now, the function returns false, and the fighter goes
    // as soon as it can. With a pace of 0 the fighter walks at its own speed.
    bool moveTo(double x, double y, double pace = 0);
    void resetState();
    bool checkAppearSkill();
    void die();
    void makeDestory();

    // ---- The animation that the fighter plays (card_states.cpp). The places of slots and some rules depend on it.
    struct Playing {
        NameId name;
        bool loop = false;
        double elapsed = 0, pace = 1;
        uint32_t serial = 0;  // grows with each new animation, so that a view notices it
    } playing;
    NameId anNameDefault;  // the animation that the fighter plays after one that isn't repeated
    bool isAmDoDefault = true;
    bool hidden = false;  // true while the fighter is invisible during its revival
    void setAnimationName(NameId name, bool loop = false);
    // Returns the position of a named point of the skeleton, relative to the fighter's feet. It is mirrored for
    // enemies, who face the other way.
    Vec2 slotOffset(BodySlot slot) const;
    Vec2 actionPoint() const { return {posX + actionPosX, posY + actionPosY}; }
    Vec2 hitPoint() const { return {posX, posY + SkillHitPosY}; }
    Vec2 centrePoint() const;

    // ---- Skills (card_casting.cpp)
    double SkillID1_CD = 0, CDTime = 0;  // the special skill's cool-down and how much of it has passed
    bool CDTimeUp = false;
    std::shared_ptr<Skill> preGenSkill, continuedSpellSkill;
    double actionPosX = 0, actionPosY = 0;  // where the fighter's skills start, relative to its feet
    bool isCanDoAction = true;
    bool isInActionRelease = false;
    ActionReadyStage skillActionPreStage = ActionReadyStageNone;
    double readyActionOldPosX = 0, readyActionOldPosY = 0;
    bool isNeedDelayMove = false;
    double delayMovePosX = 0, delayMovePosY = 0;

    void reSetSkillCDTime() { CDTimeUp = false, CDTime = 0; }
    bool isHaveStunt() const { return SkillID1 != 0; }
    bool isSkillCDTimeUp() const { return !isSoldier() && isHaveStunt() && CDTime >= SkillID1_CD; }
    bool isGeneralSkill(int id) const;
    bool isStuntSkill(int id) const { return id == SkillID1; }
    bool isPassiveSkill(int id) const { return id == SkillID2; }
    bool doStunt();
    bool doAction(int skill = 0);  // uses a skill; 0 is the normal attack
    void castAtOnce(int skill);    // casts a skill without an animation; used for the skills that open a round
    void finishSpell(Skill& skill);
    void findActionPoint();
    double castTimeLeft() const { return (actionAnimationTime - actionTime) / actionTimeScale; }
    void breakActionReady();
    void breakSpellAction();
    void breakContinuedSpellSkill();
    void breakActionCombo();
    bool isInMovingSkill() const;

    // ---- Targets (card_targets.cpp)
    Card* searchMinTarget();
    Card* seachNearestTargets();
    Card* cwSeachNearestTargets();
    Card* getMiniTargetRole() const;

    // ---- Hits and revival (card_hits.cpp)
    void handleAction(const Hit& hit);
    // Changes the health without a skill, so it counts for no statistics and no life steal.
    void changeHP(double amount);
    double shiftDamage = 0;  // damage that is stored for a later skill

    // ---- Buffs (card_buffs.cpp)
    std::vector<Buff> tbBuff;
    std::array<int, BUFF_TYPES> tbBuffType{};
    double buffshield = 0, maxbuffshield = 0, magicBuffshield = 0, maxMagicBuffshield = 0;
    void handleBuff(const BuffKind* buff, const Hit& hit, int chance = 10000);
    void removeBuff(int id);
    void removeAllBuffs();
    void removeMagicShield() { magicBuffshield = maxMagicBuffshield = 0; }
    bool has(BuffType type) const { return tbBuffType[type] > 0; }
    bool isInStun() const { return has(BuffTypeStun); }
    bool isInSlience() const { return has(BuffTypeSlience); }
    bool isInInfDef() const { return has(BuffTypeInfDef); }
    bool isInDamageShift() const { return has(BuffTypeDamageShift); }
    bool isInTrans() const { return has(BuffTypeTrans); }
    bool isInTypeMax() const { return has(BuffTypeMax); }
    bool isImmcontrol() const { return has(BuffTypeImmcontrol); }
    bool isInLightSake() const { return has(BuffTypeLightSake); }
    bool isBuffTypePhysiDamage() const { return has(BuffTypePhysiDamage); }
    bool isInSheep() const { return has(BuffTypeChangeSheep); }
    bool isImmuseInSheep() const { return has(BuffTypeImmuneSheep); }
    bool buffTypeImmunDefence0() const { return has(BuffTypeImmunDefence0); }
    bool isInTransAttack() const { return has(BuffTypeTransAttack); }
    bool isImmunLongZhanAttack() const { return has(BuffTypeImmunLongZhanAttack); }
    bool isBuffTypePassiveSkill() const { return has(BuffTypePassiveSkill); }
    bool isBuffTypeInPassiveSkill() const { return has(BuffTypeInPassiveSkill); }
    bool isBuffTypeMagicDamage() const { return has(BuffTypeMagicDamage); }
    bool isByImmcontrol() const;
    bool isImmunMovePosition() const;
    bool buffTypeDefence0() const { return has(BuffTypeDefence0) && !buffTypeImmunDefence0(); }

    // ---- In the town's dungeons, where hits only show numbers and nobody dies (card_dungeon.cpp)
    int dungeonCellIndex = 0;  // 1 to 6 for fighters with a panel, which are the enemies and the boss
    int dungeonPosId = 0;      // an enemy's position in the dungeon, 1 to 3
    bool isDungeonTarget = false, isDungeonPanelShown = false;
    double dungeonTapBaseDamage = -100;
    void initDungeonPosId(int cellIndex, int posId = 0);
    void setIsDungeonTarget(bool on);
    void EmemyHitedInDungeon();  // called when the player taps this fighter
    void hurry(double pace);     // speeds up the fighter's present action

    // ---- Set by the scripts of some fights (instance_script.cpp)
    bool isSteady = false;                             // true if the fighter doesn't react to blows and can't be pushed
    bool isUncontrollable = false;                     // true if the fighter can't be stunned, disarmed or thrown up
    std::function<double(double change)> finalChange;  // adjusts each change of the fighter's HP, after all other rules

    // ---- Forced moves (card_moves.cpp)
    bool isInHitMove = false;
    bool isLongzhanhit = false;  // true while this fighter holds `grabbed`, false while it is only about to grab it
    Card* grabbed = nullptr;
    Card* bylongzhanhit = nullptr;  // the fighter that has grabbed this one, or is about to
    // Clears all pointers to other fighters; used for dragon souls, which outlive a round.
    void forgetOthers();
    double groundY() const;  // the ground below the fighter while it flies or is carried, else `posY`
    void pullTo(double x);
    void drive(Vec2 to, double pace, NameId animation);  // called by a skill that moves its caster

private:
    friend class Skill;
    friend class GameScene;
    // Creation of the fighter
    void chooseSkills(const CardEntry& entry, const CardRow& row);
    void composeStats(const CardEntry& entry, const CardRow& row);
    // States of the fighter
    void _stat();
    void SM();
    void _animation();
    void _move();
    void _hitfly();
    bool isTimeOver();
    void _moveRest();
    void _stun();
    void _disarmy();
    void _die();
    void _delayMove();
    void _actionReady();
    void _action();
    void _stateAppear();
    void chooseNextAction();
    void _reachTarget();
    void endReadyAction();
    // Casting of the fighter's skills
    SkillUse* skillUse(int id);
    const SkillKind* chooseSkill(int asked);
    const SkillKind* bossStunt(const SkillUse& stunt);
    void setActionId(const SkillKind& skill, bool readyDone);
    void playCast(const SkillKind& skill);
    bool prepareSkill(const SkillKind& skill);
    void doSpell();
    void soundRelease();
    void addSkillDelayGetHit(const Hit& hit);
    // Hits on the fighter
    void hitInDungeon(const Hit& hit);
    bool rollCriticalTap();
    Outcome statModify(const Hit& hit, const BuffKind* buff, BuffType type, double pct, double share, Outcome forced);
    double _finalStat(double change, const Hit* hit, const BuffKind* buff);
    void showTip(double change, int style);
    void applyHP(double change, Outcome outcome);
    void GetHit(const Hit* hit);
    void tellHitEffect(NameId model, NameId effect, bool ordinary = false);
    bool checkCanRelife();
    void _relife();
    void comeBack();
    // Buffs on the fighter
    bool refuses(BuffType type) const;
    void actAtOnce(const BuffKind& buff, const Hit& hit);
    void readComboTicks(Buff& buff);
    void startTiming(Buff& buff);
    void _buff();
    void tickBuff(size_t index, int tick);
    Buff* findBuff(int id);
    Buff* firstBuff(BuffType type);
    Buff* getMutilShieldBuff() { return firstBuff(BuffTypeMutilShield); }
    Buff* getRelifeBufferCell() { return firstBuff(BuffTypeRelive); }
    void setBuffType(const Buff& buff, bool on);
    void startEffect(const Buff& buff);
    void endEffect(BuffType type);
    void applyStats(const BuffKind& buff);
    void dropStats(const BuffKind& buff);
    void standFree();
    void hold(CardState how, double seconds, NameId animation);
    void stun(double seconds);
    void disarmy(double seconds);
    void slient();
    void trans(const BuffKind& buff);
    void initshield(const BuffKind& buff);
    void removeshield();
    void initMagicshield(const BuffKind& buff);
    void changeSheep();
    void recovFromSheep();
    void takeShape(const Body* shape);
    void removeBuffsOfTargetsWithSkill(const Skill& skill);
    // Forced moves of the fighter
    void call(CardCall what, const Hit& hit, int onset = 0);
    void hitFly();
    void throwUp(double vx, double vy, double landing);
    void walkHome();
    void skillhitMove(const Buff& buff);
    void multilSkillhitMove(const Buff& buff, int onset);
    void longzhanhit(const Hit& hit, int onset);
    void longzhanHitting();
    void endLongzhanhit();
    void endLongzhanhithitfly();

    NameId stuntActionName;
    const Body* ownBody = nullptr;
    NameId requested;
    bool requestedLoop = false, isAmDone = true;
    double requestedPace = 1;
    // The length of the animation that plays. Every step needs it, so it is looked up only when body or name change.
    struct {
        const Body* body = nullptr;
        NameId name;
        double seconds = -1;
    } measured;
    NameId transName, transBackEffect;

    bool isDriven = false;  // true while the fighter's own skill moves it; only the skill ends that
    // The time and the length of a stun, disarmament, death, revival or entrance.
    double stateTime = 0, stateDuration = 0;
    bool AppearIsAnimate = false;
    double dungeonDamageCritical = 1, dungeonTapTime = 0;
    double dc_time = -1;               // when it was last decided at random whether a tap is critical
    std::vector<double> dungeonCoins;  // the times at which the coins that still fly were thrown
    int dungeonTapCount = 1, dungeonAttackedCnt = 0;
    double relifeEventTime = 0, dieDuration = 0;
    int relifeCount = 0;

    const SkillKind* action = nullptr;  // the fighter's current or last action
    double actionPreTime = 0, actionPreIntervalTime = 0;
    double actionTime = 0, actionKeyTime = 0, actionAnimationTime = 0, actionIntervalTime = 0, actionTimeScale = 1;
    bool isInActionKeyTime = false, isActionKeyDone = true, isActionAnimationDone = true, isContiningSpell = false;
    bool checkBoss = false;

    struct DelayedGetHit {
        double time, delayTime;
        Hit hit;
    };
    std::vector<DelayedGetHit> tbSkillDelayGetHit;
    const SkillKind* lastSkill = nullptr;

    struct ActiveStats {
        int StatsID;
        StatValues gain;
    };
    std::vector<ActiveStats> tbStatActive;
    int shieldbuffID = 0;

    double fspeedx = 0, fspeedy = 0, hitflyPointY = 0;
};
