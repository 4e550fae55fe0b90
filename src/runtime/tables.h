// The rows of the static tables. A column without a value is 0 or "". Numbered columns such as `GoodsID1` to `GoodsID7`
// are one array, whose element 0 is column 1.
#pragma once

#include "runtime/stat_values.h"

// ---- Heroes and fights ----

// A figure in a fight: a hero with a certain number of stars, a monster of a certain strength, a soldier or a base
// camp.
struct CardRow {
    int ID = 0;
    std::string Name, Note, Color, Picture, Model;
    int Star = 0, Quality = 0, Quality2 = 0, Country = 0, CardType = 0, PosType = 0, Attribute = 0;
    double Scale = 0, Speed = 0, Distance = 0, MoveRest = 0, Aptitude = 0;
    int AttackType = 0, Range = 0;
    int AttackID = 0, StarID = 0, StatsID = 0, StatsID2 = 0, QualityID = 0, AngerID = 0;
    int Skill0 = 0, SkillID1Rdm = 0, TransAttack = 0, TransSkill = 0;
    std::array<int, 6> SkillID{};
    std::string StuntWords, StuntWords1, StuntWords2;
    std::array<int, 25> Level{}, SkillActivation{}, MedalStatsID{};
    std::array<int, 6> FateID{}, ChartValue{};
    // These columns are only used by cards of the match-3 mode.
    std::string CardNote;
    int Mark = 0, AttackAttribute = 0, SkillStatsID = 0, HPStatsID = 0, ActiveSkillId = 0, PassiveSkillId = 0;
    int SellMoneyType = 0, SellMoneyScale = 0;
};

struct StatsRow : StatValues {
    int ID = 0;
    std::string Name, Note, Explain;
};

struct SkillRow {
    int ID = 0;
    std::string Name, Note, Note1, Icon;
    int SkillType = 0, CD = 0, StatsID = 0;
    int Target = 0, SkillNumber = 0, Target2 = 0, SkillNumber2 = 0, PointTarget = 0;
    double TargetValue1 = 0, TargetValue2 = 0, TargetValue3 = 0, SkillRange = 0;
    std::string SkillAction1, SkillAction2, SkillAction3, ReadyAction1, ReadyAction2, ReleaseEffectA;
    int Continued = 0;
    double ReadySpeed2 = 0, ReadyGravity2 = 0, EffectTimeA = 0;
    int SkillMode = 0, PositionB = 0;
    double DelayTimeB = 0, SpeedB = 0, EffectTimeB = 0, GravityB = 0, EffectStayTimeB = 0, EffectRepeatTimeB = 0,
           SpeedD = 0;
    std::string Model, ReleaseEffectB, ReleaseEffectC, ReleaseEffectC1, ReleaseEffectD, InitDropPoint2, DropPointB;
    std::string GethitModel, GethitEffect1, GethitEffect2;
    std::array<int, 3> BuffID{}, BuffIDChance{};  // columns BuffID1, BuffID1Chance …
    int OneselfBuffID = 0, FriendlyBuffID = 0, Plus = 0;
};

struct BuffRow {
    int ID = 0;
    std::string Name;
    int Type = 0, Duration = 0, OnsetNumber = 0, Trigger = 0;
    int PlusPctPhy = 0, StatsID = 0, SIntValue1 = 0, SIntValue2 = 0, SuckMod = 0, IntValue = 0;
    std::string StringValue1, StringValue2, CardAction, TriggerModel, TriggerAction;
    std::string Model, Action1, Action2, Model2, Action3, Action4, Model3, Action5, Action6;
};

struct AngerRow {
    int ID = 0, CardLimit = 0, CardInitial = 0;
    int EnsignAttack = 0, EnsignCritical = 0, EnsignGethit = 0, GethitCritical2 = 0;
};

struct FateRow {
    int ID = 0;
    std::string Name, Note;
    std::array<int, 5> CardID{};
    int StatsID = 0;
};

struct UnionRow {
    int ID = 0;
    std::array<int, 5> Union{};
};

struct SoulRow {
    int ID = 0, StatsID = 0, GoodsID = 0, Number1 = 0, Number2 = 0, Odds1 = 0, Odds2 = 0, GoldConsume = 0;
};

struct AdvancedRow {
    int ID = 0, CardID = 0, GoodsID = 0, Number6 = 0, Expend = 0, StatsID = 0;
    std::array<int, 5> CopyID{}, CopyNumber{};  // the columns CardID1 to 5 and Number1 to 5
};

struct StarRow {
    int ID = 0, Gold = 0, Consumption = 0;
    std::array<int, 2> MaterialID{}, Number{};
};

struct UpgradeRow {
    int ID = 0, Consumption = 0, DemandLevel = 0;
    std::array<int, 4> MaterialID{}, Number{};
};

// ---- Items, drops and shops ----

struct GoodsRow {
    int ID = 0;
    std::string Name, Note, Icon;
    int Quality = 0, ItemType = 0, Subclass = 0, Use = 0, Value = 0, SellPrice = 0;
};

struct ItemRow {
    int ID = 0;
    std::string Name, Note, Icon;
    int Type = 0, Subclass = 0, Quality = 0, Star = 0, Qualifications = 0, Level = 0;
    int StatsID = 0, MinStatsID = 0, MaxStatsID = 0, BaseStatsID = 0, ExclusiveStatsID = 0, ExclusiveCard = 0;
    int RefineID = 0, SuitID = 0, DecomposeGoodsID = 0, DecomposeNumber = 0, UseNumber = 0;
};

struct SuitRow {
    int ID = 0;
    std::array<int, 4> ItemID{};
    int StatsID1 = 0, StatsID2 = 0;
};

struct RefineRow {
    int ID = 0, StatsNumber = 0, MaterialID = 0, Number = 0, Consumption = 0;
    std::array<int, 9> RandomID{};
};

struct RandomRow {
    int ID = 0, MinStatsID = 0, MaxStatsID = 0;
};

struct IntensifyRow {
    int ID = 0;
    std::array<int, 6> GoodsID{}, Number{};
    std::array<int, 8> StatsID{};
};

struct ExchangeRow {
    int ID = 0;
    std::string Name;
    int GoodsID = 0, ExchangeNumber = 0, DemandNumber = 0;
};

struct ProduceRow {
    int ID = 0;
    std::array<int, 3> MissionID{};
    int ShopID = 0, ShopID2 = 0, InstanceID = 0, Card = 0, Other = 0;
};

struct MedalRow {
    int ID = 0;
    int64_t Number = 0;
};

// Costs by level. Each row holds those for heroes, the dragon soul, skills, treasures and the match-3 mode.
struct ExpendRow {
    int Level = 0;
    std::array<std::string, 2> CardExpend;  // the costs in idle gold
    std::array<int64_t, 2> MedalExpend{};
    int MedalGoodsID = 0;
    std::array<int, 7> GoodsID{}, Number{};
    std::array<int64_t, 4> Money{};
    int64_t CardExperience = 0;
    std::array<int, 6> SkillExpend{};
    std::array<int, 2> CardKillExpend{}, CardHpExpend{}, ItemWeaponsExpend{}, ItemArmorExpend{}, ItemJewelryExpend{};
};

struct FlagRow {
    int Level = 0, UpperLimit = 0;
};

struct ExpRow {
    int Level = 0;
    int64_t LevelupExp = 0, FightupExp = 0;
};

struct DropRow {
    int ID = 0, ItemPkgID = 0;
};

// One line of a package, which is a list of rewards from which drops and chests are drawn. `Repository.ItemPkg` returns
// the whole package.
struct ItemPkgRow {
    int ID = 0, ItemType = 0, ItemID = 0, MinCount = 0, MaxCount = 0, Sort = 0;
    double ItemRate = 0;
};

struct ShopRow {
    int ID = 0, GoodsID = 0, GoodsNumber = 0, CurrencyTybe = 0, Value = 0, Discount = 0, Total = 0, RefreshTime = 0;
};

// ---- Stages, modes and tasks ----

struct MissionRow {
    int ID = 0;
    std::array<int, 30> Monster{};
    int StatsLv = 0, EliteMonster = 0, BossStatsID = 0, BossLv = 0;
    std::array<int, 3> BandStatsLv{};  // StatsLv1 to 3: levels of the monsters 1 to 10, 11 to 20, 21 to 30
    std::string KillCoin;              // the idle gold for a kill
    int KillRate = 0, Reward = 0, SpecialID = 0, Reward1 = 0, FirstKill = 0;
    int64_t Money = 0;
    int Exp = 0, CardExp = 0;
    std::string MuName, MapExplain, ChapterOrder;
    int MinLv = 0, Consume = 0, Frequency = 0, Fighting = 0;
};

struct DekaronRow {
    int ID = 0;
    std::string Name;
    int Mission = 0, StatsLv = 0, DisplayID = 0;
    std::array<int, 6> MonsterID{};  // the columns MonsterID and MonsterID2 to 6
    std::array<int, 3> SkillID{};
};

struct InstanceRow {
    int ID = 0;
    std::string Name, Note;
    std::array<int, 20> MonsterID{};
    int BossID = 0, Fighting = 0, Frequency = 0, UnlockLevel = 0, UnlockNumber = 0, Mask = 0, StatsID = 0;
    std::array<int, 6> DropID{}, GoodsID{}, GoodsNumber{}, CardID{};  // GoodsNumber: columns Number1 to 6
    int Other = 0, Number = 0;
    std::array<std::string, 6> Picture;  // the columns Picture0 to 5
};

struct TowerRow {
    int ID = 0;
    std::array<int, 6> CardID{};
    int Display = 0, Country = 0, BossID = 0, Condition = 0, Consume = 0, SweepDiamond = 0;
    int Inspire = 0, GoldConsume = 0, DiamondConsume = 0, StatsID1 = 0, StatsID2 = 0, FirstDrop = 0;
    std::array<int, 3> Drop{};
};

struct MarchRow {
    int ID = 0, Consume = 0, Drop1 = 0;
    std::array<int, 6> EnemyId{};
};

struct DungeonRow {
    int ID = 0;
    std::string Name, Model;
    int Chart = 0, Critical = 0, MirrorID = 0;
    std::array<int, 3> EnemyID{}, GoldReward{}, Number{};
    int Gold2 = 0, Gold3 = 0, OpenGold = 0, OpenTime = 0, OpenDiamond = 0, UpgradeGold = 0, UpgradeTime = 0,
        UpgradeDiamond = 0;
};

struct MirrorRow {
    int ID = 0, GoodsID = 0, GoodsNumber = 0, Fighting = 0, Drop = 0, PlusStatsID = 0;
    std::array<int, 6> CardID{};
};

struct MineRow {
    int ID = 0, Level = 0, Value = 0, Gold = 0, Diamonds = 0;
};

struct TreasurehuntRow {
    int ID = 0, DropID = 0, DemandTime = 0, AssistNumber = 0, ShortenTime = 0, RefreshRate = 0;
};

struct HangUpRow {
    int ID = 0;
    std::string Name, picture;
    int Time = 0, DiamondsConsume = 0;
    std::string OpenConsume, BasicsConsume, Reward, AutomaticConsume;  // amounts of idle gold
};

struct OfficeRow {
    int ID = 0;
    std::string Name;
    int Money = 0, Currency = 0, Record = 0;
};

struct RobotnamesRow {
    int ID = 0;
    std::string surname, MenName, WomenName;
};

struct TaskRow {
    int ID = 0;
    std::string Name, Rule, picture;
    int Level = 0, Count = 0, Point = 0;
    std::array<int, 4> RewardType{}, Number{}, GoodsID{};
};

struct AchieveRow {
    int ID = 0;
    std::string Name, Note, Icon;
    int Condition = 0, DisplayNumber = 0, Interval = 0, LastID = 0, Type = 0;
    std::array<int, 4> RewardType{}, Number{}, GoodsID{};
};

struct GuidetaskRow {
    int ID = 0;
    std::string Name, Describe, Note, Icon;
    int Condition = 0, LastID = 0;
    std::array<int, 3> RewardType{}, Number{}, GoodsID{};
    std::array<std::string, 3> OpenIcon, OpenName;
};
