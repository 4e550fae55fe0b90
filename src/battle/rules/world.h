// The battle world: both sides of a fight, its clock and its random numbers. It runs with and without a window.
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

inline constexpr double MINFPSTIME = 0.018;  // the length of a fight's step in seconds
inline constexpr double WORLD_WIDTH = 320, WORLD_HEIGHT = 568;
inline constexpr double MaxZorder = 568;  // a figure at height y is drawn at this − y, so that lower ones are in front
// Whether a fighter flies or stands on land; with any other `PosType` it stands on land, too.
enum : int { PosTypeSky = 1, PosTypeLand = 2 };
inline constexpr size_t ArmyCardMaxNum = 6;  // the most heroes in a line-up
inline constexpr int SIDES = 3;              // size of lists with an entry for each side; entry 0 is unused

// The fighters of a side, its base camp and its dragon soul. A data id of 0 means that there is none.
struct SideEntries {
    std::vector<CardEntry> cards;
    int baseCamp = 0;
    CardEntry ensign;
};

enum : int { Ensign_Atk_Skill = 1, Ensign_Def_Skill = 2 };
inline constexpr double maxEnsignAnger = 10000;

// The dragon soul of a side. It is called to the field for a single skill, and then leaves again.
struct Ensign {
    std::unique_ptr<Card> card;  // the dragon soul as a fighter; its `CDTime` counts the seconds since the last call
    double ensignAnger = 0;
    int ensignSkillType = 0;     // the kind of skill for which the dragon soul was called; 0 while it is away
    bool isInLongAnima = false;  // true while the dragon soul's entrance is played, before it acts
    // Three times in seconds: since the dragon soul was called, from the call until it acts, and until it leaves.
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
    int currRound = 1;           // the stage of the main screen's endless fight, which sets the enemies' level
    int64_t missionID = 100001;  // the mission with which the fight's screen was opened
    int64_t MissionID = 0;       // 100000 + the number of the stage or guard boss that is fought
    double WorldScale;           // the scale of figures and effects
    // True for a stage of the chapter campaign, which is a single fight without camps. The main screen's endless fight
    // has the same combat type.
    bool isCampaign() const { return combatType == CombatTypeMap && combatData.MissionID != 0; }
    bool isStageRun() const { return combatType == CombatTypeMap && !isCampaign(); }
    bool isPlayersFight() const {
        return combatType == CombatTypeArena || combatType == CombatTypeView || combatType == CombatTypeFriend;
    }

    // ---- Sides. Fighters stay in memory until the next `setSides`, since buffs and skills refer to them.
    std::vector<std::unique_ptr<Card>> allCards;
    std::vector<Card*> cards;                            // all fighters on the field, including camps and dying figures
    std::array<std::vector<Card*>, SIDES> currentCards;  // each side's fighters without the camps
    // Each side's fighters by PosType: 1 front, 2 middle, 3 back.
    std::array<std::array<std::vector<Card*>, 4>, SIDES> rowCards;
    std::array<std::vector<Card*>, SIDES> skillCards;  // the first six heroes, whose special skills recharge
    // Fighters that have started a special skill, the latest first.
    std::array<std::vector<Card*>, SIDES> lastSkillcard;
    std::array<Ensign, SIDES> ensigns;
    std::vector<Card*> deadCards;
    Card* selfbaseCamp = nullptr;
    Card* enmeybaseCamp = nullptr;
    Card* boss = nullptr;  // the boss of a trial
    std::unique_ptr<InstanceScript> script;
    void touchWorld(Vec2 at);
    int GID = 1000;
    int round = 0;  // the number of the fight's round, which grows with each `setSides`

    // Begins a round of any combat type: takes both sides from the player's records and `combatData`, places them and
    // lets them enter. `first` is for the first round of a battle screen; later rounds keep what carries over.
    void createCombatCards(bool first = false);
    void clearAllCards();  // deletes all fighters and their skills
    // Replaces all figures of the fight by those of the two sides, in the order of their record ids.
    void setSides(const SideEntries& friends, const SideEntries& enemies);
    // Gives all figures places in their rows. The figures of each side then enter one after another.
    void fixPosId();
    void fixPosId2();  // like `fixPosId`, but the figures start in the wider rows of `GetPosTemp` and enter more slowly
    // Places both armies of a country war in blocks, which charge at once (war_placement.cpp).
    void cwfixPosId();
    // Called after `cwfixPosId` in the country war. The blocks of soldiers spread, form lines and advance together.
    void cwfixPosIdStep2();
    // Lets each fighter use its fourth skill, which takes effect when a round begins.
    void startRound();

    // ---- Dragon souls (ensign.cpp)
    void createEnsign(const SideEntries& friends, const SideEntries& enemies);
    // Calls a side's dragon soul. False if it can't come: there is none, it is busy or recharging, it has too little
    // anger, or a round is ending.
    bool startEnsignAnima(int group, int skill);
    // Adds anger to the dragon soul of the fighter's side. In the tutorial's first fight the gauge stays just below
    // full, until the tutorial adds the rest with `keep`.
    void addEnsignAnger(double amount, const Card& card, bool keep = false);
    // True if the camera can move. It stands still while the player's dragon soul is on the field.
    bool checkTouchMove() const { return !ensigns[CardGroupFriend].ensignSkillType; }
    // How often the dragon soul was called to attack and to defend; the result shows the sum.
    int releaseEnsignAtkCount = 0, releaseEnsignDefCount = 0;

    // ---- Clock
    double time = 0, timeLimit = 120;
    // How many seconds the player has fought at the chosen speed. Pauses don't count, and slow motion counts as if the
    // fight ran at normal speed.
    double secondsFought = 0;
    // How fast the world's time runs for the player. Steps keep their length, so a fight ends the same at any rate.
    double rate = 1;
    // Shows the fall of a guard boss in slow motion, unless it ends the fight. Afterwards `rate` counts again.
    void bossJiShaEffect(bool on) { bossJiShaIng = on, bossJiShaTime = 0; }
    bool bossJiShaIng = false;
    double pace() const { return bossJiShaIng && !isOver ? 0.25 : rate; }
    bool isPause = false, isTimeStop = false, isOver = false, isAutoCombat = true;
    int losingSide = 0;           // the side that has lost; 0 until the fight is decided
    int64_t overDelayOsTime = 0;  // the earliest time at which the result is shown, so that drops can finish flying
    // True in the tutorial's first fight, which doesn't end when all fighters of a side have fallen.
    bool rookiestep0001 = false;

    // Runs all steps of the fight that are due, but only a few for each frame.
    void worldUpdate(double seconds);
    void step(double seconds = MINFPSTIME);
    // Sets the world boss's anger to 0, and after half a minute sets `checkBoss`. Nothing calls this function, so the
    // world boss keeps its anger.
    void worldBossUpdate();
    bool checkBoss = false;
    void successAnimation(int losingSide);  // ends the fight: the winners celebrate
    // Returns the part of the fight's next step that is already due, from 0 to 1. A view that draws between two steps
    // needs this.
    double part() const { return due / MINFPSTIME; }

    // ---- Random numbers. Whatever decides the fight draws from `random`, in the order of the steps.
    BattleRandom random;
    int GameRdm(int low, int high) { return random.RANDOM(low, high); }

    // ---- Data and functions for the figures
    FightTables tables;
    std::vector<std::shared_ptr<Skill>> skills;
    std::shared_ptr<Skill> newSkill(const SkillKind& kind, Card* owner, Card* target);
    bool startCardStunt(Card& card);
    void checkGroupSub();  // closes a gap between the two sides
    // Three functions for dialogs: stop all figures, tell whether they stand still, and let them fight on.
    void setAllCardsStay();
    bool checkIsAllCardsStay() const;
    void setAllCardsAttack();
    // Stops the fight for a dialog of the town's tutorial, which only runs while the player's `RookieStep` is 0.
    // Afterwards calls `done`, or `setAllCardsAttack` without one.
    void playRookieDialog(int dialog, std::function<void()> done = {});
    // Switches the buttons of the hero bar on or off, for screens that open over the fight.
    void setAllMenuEnable(bool enabled) { enableTouch = enabled; }
    bool enableTouch = true;
    // Returns the side that has lost, or 0 while the fight is undecided.
    int checkGroupSuccess() const;

    // ---- Callbacks for the screen or program that runs the fight. All of them may be empty.
    std::function<void(int losingSide)> checkNextRound;  // decides what follows a round; without it, the fight ends
    // Called when an enemy falls in the main screen's endless fight.
    std::function<void(Card&)> mapPushKillBossDrop;
    std::function<void(Card&)> cardDead;  // called when an enemy falls
    // Returns the player's record; without this function, all features are open.
    std::function<const BasicRecord&()> player;
    // `createDropAm` shows that a trial's boss drops items. `playDialog` shows a dialog, after which the fight goes on.
    std::function<void(int count, int itemID, Card& boss)> createDropAm;
    std::function<void(int dialog, std::function<void()> done)> playDialog;
    std::function<bool()> rollCriticalTap;  // in the town's dungeons: whether the next tap counts double
    std::function<void()> afterCards;       // called in each step until the fight is decided
    std::function<void()> roundUpdate;      // called at the end of each step; may begin a new round

    // ---- For the view that draws the fight. It sets `watched`, and takes the cues after each step.
    bool watched = false;
    std::vector<Cue> cues;
    void tell(const Cue& cue) {
        if (watched) cues.push_back(cue);
    }

    std::vector<Card*> candidates;  // the figures in the area that a skill searches, while it chooses its targets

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
    // A march on which every figure walks to a place of its own, and all arrive together.
    struct March {
        std::vector<std::pair<Card*, Vec2>> places;
        double seconds = 0;  // the seconds until all figures have arrived
        std::function<void()> arrived;
    } march;
    std::function<void()> waitingDialog;  // shows a dialog once all figures stand still
    double bossJiShaTime = 0;
    double campAlone = 0;  // seconds since the player's last hero fell
    std::array<double, SIDES> groupOffsetX{};
    std::vector<std::shared_ptr<Skill>> casts;  // all skill objects of the fight; those of ended skills are used again
    uint32_t castCount = 0;
    double delta = 0, due = 0;
};

// The present or the latest fight; null before the first one.
inline std::shared_ptr<GameScene> gWorldData;
