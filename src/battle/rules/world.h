// The battle world: both sides of a fight, its clock and its chance, stepped with or without a window.
#pragma once

#include "battle/rules/battle_random.h"
#include "battle/rules/combat_data.h"
#include "battle/rules/fight_tables.h"
#include "battle/rules/skill.h"

enum : int { DungeonMode = 1, CombatMode = 2 };
enum : int {
    CombatTypeMap = 1,
    CombatTypeArena = 2,
    CombatTypeMarch = 4,
    CombatTypeTower = 5,
    CombatTypeInstance = 6,
    CombatTypeView = 7,
    CombatTypeMirror = 8,
    CombatTypeFriend = 9,
    CombatTypeCountryWar = 10,
    CombatTypeDekaron = 11,
    CombatTypeWorldBoss = 12,
};

inline constexpr double MINFPSTIME = 0.018;  // seconds of one step
inline constexpr double WORLD_WIDTH = 320, WORLD_HEIGHT = 568;
inline constexpr double MaxZorder = 568;         // who stands at height y is drawn at this - y: the lower in front
enum : int { PosTypeSky = 1, PosTypeLand = 2 };  // a figure's `PosType` on the field; all others stand on land too
inline constexpr size_t ArmyCardMaxNum = 6;      // heroes of a line-up
inline constexpr int SIDES = 3;                  // lists by side have an unused place 0

// Who fights on a side: figures ordered by record id, and the data ids of its base camp and ensign or 0.
struct SideEntries {
    std::vector<CardEntry> cards;
    int baseCamp = 0;
    CardEntry ensign;
};

enum : int { Ensign_Atk_Skill = 1, Ensign_Def_Skill = 2 };
inline constexpr double maxEnsignAnger = 10000;

// The dragon soul of a side. It stands on the field only for the one skill for which it was called.
struct Ensign {
    std::unique_ptr<Card> card;  // its `CDTime` counts since the last call
    double ensignAnger = 0;
    int ensignSkillType = 0;     // for which it has come; 0 while it is away
    bool isInLongAnima = false;  // it is still appearing
    // Seconds since it was called; when it has appeared and acts; when it leaves.
    double animaEnsignBgTime = 0, spLongChuXianDura = 0, animaEnsignBgDura = 0;
};

class InstanceScript;
struct BasicRecord;

class GameScene {
public:
    explicit GameScene(int combatType = CombatTypeMap, int worldMode = CombatMode);
    GameScene(const GameScene&) = delete;
    ~GameScene();

    int combatType, worldMode;
    CombatData combatData;
    int currRound = 1;           // stage of the run; its level is the enemies'
    int64_t missionID = 100001;  // the one that its screen was opened with
    int64_t MissionID = 0;       // 100000 + stage, or the guard boss's row
    double WorldScale;           // of figures and effects
    // A stage of the chapter campaign is a single fight without camps, although it has the combat type of the run.
    bool isCampaign() const { return combatType == CombatTypeMap && combatData.MissionID != 0; }
    bool isStageRun() const { return combatType == CombatTypeMap && !isCampaign(); }
    bool isPlayersFight() const {
        return combatType == CombatTypeArena || combatType == CombatTypeView || combatType == CombatTypeFriend;
    }

    // ---- Sides. Cards stay in memory until the next `setSides`, since buffs and skills speak of them.
    std::vector<std::unique_ptr<Card>> allCards;
    std::vector<Card*> cards;                                       // those on the field, camps and dying ones included
    std::array<std::vector<Card*>, SIDES> currentCards;             // without camps
    std::array<std::array<std::vector<Card*>, 4>, SIDES> rowCards;  // by PosType: 1 front, 2 middle, 3 back
    std::array<std::vector<Card*>, SIDES> skillCards;               // the first six heroes, whose stunts recharge
    std::array<std::vector<Card*>, SIDES> lastSkillcard;            // who started a stunt, the latest first
    std::array<Ensign, SIDES> ensigns;
    std::vector<Card*> deadCards;
    Card* selfbaseCamp = nullptr;
    Card* enmeybaseCamp = nullptr;
    Card* boss = nullptr;  // of a trial
    std::unique_ptr<InstanceScript> script;
    void touchWorld(Vec2 at);
    int GID = 1000;
    int round = 0;  // counts `setSides`

    // A round of any combat type: asks the player's records and `combatData` who fights, places both sides and lets
    // them enter. `first` on a battle screen; what carries over to later rounds stays then.
    void createCombatCards(bool first = false);
    void clearAllCards();  // with their skills
    // Takes the last round's figures away and creates these, by record id.
    void setSides(const SideEntries& friends, const SideEntries& enemies);
    // Gives everyone a place in the rows, from where both sides enter one after the other.
    void fixPosId();
    void fixPosId2();   // the same in the wider rows of `GetPosTemp`, in their order and more slowly
    void cwfixPosId();  // country war: blocks that run at each other at once (war_placement.cpp)
    // After `cwfixPosId`: the blocks first spread, form lines and advance together.
    void cwfixPosIdStep2();
    // Each figure's skill of slot 4, then the clock starts.
    void startRound();

    // ---- Ensigns (ensign.cpp)
    void createEnsign(const SideEntries& friends, const SideEntries& enemies);
    // Calls it; false where it can't come: none there, still busy or recharging, too little anger, between two rounds.
    bool startEnsignAnima(int group, int skill);
    // The tutorial's first fight keeps the gauge just below full, until it gives the rest with `keep`.
    void addEnsignAnger(double amount, const Card& card, bool keep = false);
    bool checkTouchMove() const { return !ensigns[CardGroupFriend].ensignSkillType; }  // the camera waits for his
    int releaseEnsignAtkCount = 0, releaseEnsignDefCount = 0;                          // the result names their sum

    // ---- Clock
    double time = 0, timeLimit = 120;
    double rate =
        1;  // of the world's time to the player's. Steps keep their length, so a fight ends the same at any rate
    // The fall of a guard boss is seen in slow motion, unless it ends the fight. `rate` counts again afterwards.
    void bossJiShaEffect(bool on) { bossJiShaIng = on, bossJiShaTime = 0; }
    bool bossJiShaIng = false;
    double pace() const { return bossJiShaIng && !isOver ? 0.25 : rate; }
    bool isPause = false, isTimeStop = false, isOver = false, isAutoCombat = true;
    int losingSide = 0;           // 0 until the fight is decided
    int64_t overDelayOsTime = 0;  // a host holds back the result until then, as long as drops fly
    bool rookiestep0001 = false;  // the tutorial's first fight: deaths don't end it

    // Makes as many steps as have come due, a few at most a frame.
    void worldUpdate(double seconds);
    void step(double seconds = MINFPSTIME);
    // For a host that wants its world boss without anger; after half a minute it sets `checkBoss`. No step calls it.
    void worldBossUpdate();
    bool checkBoss = false;
    void successAnimation(int losingSide);  // ends the fight: the winners celebrate
    double part() const {
        return due / MINFPSTIME;
    }  // of the next step that has come due, for whoever draws in between

    // ---- Chance. What decides draws from `random`, in the order of the steps.
    BattleRandom random;
    int GameRdm(int low, int high) { return random.RANDOM(low, high); }

    // ---- What figures ask of the world
    FightTables tables;
    std::vector<std::shared_ptr<Skill>> skills;
    std::shared_ptr<Skill> newSkill(const SkillKind& kind, Card* owner, Card* target);
    bool startCardStunt(Card& card);
    void checkGroupSub();  // closes a gap between the two fronts
    // Holds everyone while a story is told, once they stand, and lets them fight on.
    void setAllCardsStay();
    bool checkIsAllCardsStay() const;
    void setAllCardsAttack();
    // The same for a dialog of the tutorial, which players on its old track don't get. `done` or else
    // `setAllCardsAttack` follows it.
    void playRookieDialog(int dialog, std::function<void()> done = {});
    // Screens that open over the fight switch the hero bar's buttons off, and on again.
    void setAllMenuEnable(bool enabled) { enableTouch = enabled; }
    bool enableTouch = true;
    // The side that has lost, or 0.
    int checkGroupSuccess() const;

    // ---- Hosts fill these; they are empty in a fight of its own
    std::function<void(int losingSide)> checkNextRound;  // instead of ending the fight
    std::function<void(Card&)> mapPushKillBossDrop;      // an enemy of the stage run falls
    std::function<void(Card&)> cardDead;                 // an enemy falls
    std::function<const BasicRecord&()> player;          // without one, no feature is shut
    // A trial's boss has lost so much health that it throws items; a story told before the fight goes on.
    std::function<void(int count, int itemID, Card& boss)> createDropAm;
    std::function<void(int dialog, std::function<void()> done)> playDialog;
    std::function<bool()> rollCriticalTap;  // in a home dungeon: whether the next tap weighs double
    std::function<void()> afterCards;       // each step, until the fight is decided
    std::function<void()> roundUpdate;      // at the end of each step; it may begin a new round

    // ---- What is seen. A view sets `watched` and takes the cues after each step.
    bool watched = false;
    std::vector<Cue> cues;
    void tell(const Cue& cue) {
        if (watched) cues.push_back(cue);
    }

    std::vector<Card*> candidates;  // of the area that a skill searches, while it chooses

private:
    Card* addCard(const CardEntry& entry, int group);
    void addSide(const SideEntries& side, int group);
    void fillHeroSlots();
    void takeRows();
    void cwFixAllfriendcards();
    void rememberPlaces();
    void entranceUpdate();
    void marchUpdate();
    void skillUpdate();
    void cardUpdate();
    void leaveCampAlone();
    void chooseActions();
    void ensignUpdate();
    void effectUpdate();
    void doEnsignAction(Ensign& ensign);

    struct Entrance {
        Card* card;
        double at;
        bool seen = false;
    };
    std::vector<Entrance> entrances;
    // Country war: a side's columns of soldiers and its groups of heroes, each from the front backwards.
    struct Blocks {
        std::vector<std::vector<Card*>> soldiers, heroes;
    };
    std::array<Blocks, SIDES> rows;
    // Everyone walks to a place of his own and arrives with all the others.
    struct March {
        std::vector<std::pair<Card*, Vec2>> places;
        double seconds = 0;  // that are left
        std::function<void()> arrived;
    } march;
    std::function<void()> waitingDialog;  // until everyone stands
    double bossJiShaTime = 0;
    double campAlone = 0;  // seconds since the player's last hero fell
    std::array<double, SIDES> groupOffsetX{};
    std::vector<std::shared_ptr<Skill>> casts;  // all skills ever made, to be used again
    uint32_t castCount = 0;
    double delta = 0, due = 0;
};

// The fight that is under way or was the last; none before the first.
inline std::shared_ptr<GameScene> gWorldData;
