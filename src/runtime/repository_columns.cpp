// The columns of each static table, with the key first, and the tables that their ids refer to.
#include "runtime/repository.h"

namespace {

// Picks the type of a column from the C++ type of the row's member. The match is exact: `int`,
// `int64_t` and `double` become numbers and every other type becomes Text. WholeReal and IdleGold
// can't be told from the member, so `hold` sets them after the column is added.
template <class T>
constexpr CellType cellType() {
    if constexpr (std::is_same_v<T, int>) return CellType::Int;
    else if constexpr (std::is_same_v<T, int64_t>) return CellType::Long;
    else if constexpr (std::is_same_v<T, double>) return CellType::Real;
    else return CellType::Text;
}

// Adds the columns of one table. A name with "#" stands for several columns, numbered from `from` on.
template <class R>
class Columns {
public:
    // Names the table and its file; the calls that follow add the columns. Without a `file`, the
    // name is derived: "Card" gives "CardRepository". A table whose file is called otherwise
    // passes the full name, as March does with "CampaignRepository".
    Columns(TableBase& table, const char* name, const char* file = "") : table(table) {
        table.name = name;
        table.file = *file ? file : name + std::string("Repository");
    }

    // Adds one column for a single member. `O` is deduced apart from `R` because `&R::member` has
    // the type of the struct that declares the member: if the row inherits it, `O` is the base and
    // the call still matches.
    template <class T, class O>
    Columns& operator()(const std::string& name, T O::*member, const char* refers = "") {
        return add(name, cellType<T>(), &(sample.*member), refers);
    }

    // Adds one column for each element of an array member; the compiler prefers this overload for
    // arrays because it is more specialised. Element i gets the number i + `from`, so
    // "BuffID#Chance" begins with "BuffID1Chance", while Instance passes 0 and its pictures begin
    // with "Picture0".
    template <class T, size_t N, class O>
    Columns& operator()(const std::string& name, std::array<T, N> O::*family, const char* refers = "", int from = 1) {
        for (size_t i = 0; i < N; ++i) {
            std::string one = name;
            // The name must contain "#". Without it `find` returns npos and `replace` throws
            // std::out_of_range while the tables are being set up.
            one.replace(one.find('#'), 1, std::to_string(int(i) + from));
            add(one, cellType<T>(), &(sample.*family)[i], refers);
        }
        return *this;
    }

    // Sets the type of the last `count` columns to amounts of idle gold, or to whole numbers that are stored as
    // `double`.
    Columns& hold(CellType type, size_t count = 1) {
        // Counts back from the newest column, so `hold` must directly follow the columns it is
        // meant for. In HangUp, a count of 4 after AutomaticConsume covers OpenConsume,
        // BasicsConsume, Reward and AutomaticConsume. `count` must not exceed the number of
        // columns, or the index wraps around below zero.
        for (size_t i = 0; i < count; ++i) table.columns[table.columns.size() - 1 - i].type = type;
        return *this;
    }

    // Gives access to a column that was already added, to change its name or type. Adding another
    // column can invalidate the reference, since the vector may move its elements.
    Column& find(std::string_view name) {
        // The result is dereferenced without a check for the end, so a column with exactly this
        // name must exist.
        return *std::find_if(table.columns.begin(), table.columns.end(),
                             [&](const Column& c) { return c.name == name; });
    }

private:
    // Columns are stored in the order of the calls, so the first call for a table must be the one
    // for its key.
    Columns& add(const std::string& name, CellType type, const void* member, const char* refers) {
        // The distance from the start of `sample` to a member is the same in all objects of type
        // R. This is how TableBase can store values in a row that it knows only as `void*`.
        // `member` must point into `sample`, or the distance means nothing.
        size_t offset = size_t(static_cast<const char*>(member) - reinterpret_cast<const char*>(&sample));
        table.columns.push_back({name, type, offset, refers});
        return *this;
    }

    TableBase& table;
    // Serves only to take addresses of members; their values are never read.
    R sample;
};

}  // namespace

// clang-format off
#define C(member, ...) (#member, &R::member __VA_OPT__(,) __VA_ARGS__)
// Both macros expand to an argument list in parentheses, so a row of them is a chain of calls,
// each on the object that the last one returned: `C(ID)` becomes `("ID", &R::ID)`. FAMILY takes
// the column name separately because it holds the "#" and may differ from the member: in Advanced,
// "CardID#" fills CopyID.
#define FAMILY(name, member, ...) (name, &R::member __VA_OPT__(,) __VA_ARGS__)
// The reward columns that Task, Achieve and Guidetask share. The row struct needs array members
// with these three names. All types come first, then all numbers, then all ids.
#define REWARDS FAMILY("RewardType#", RewardType) FAMILY("Number#", Number) FAMILY("GoodsID#", GoodsID, "Goods Item")

// Describes the tables without reading a file; the rows come later through `load`. Each block
// gives its row struct the alias `R`, which the macros rely on, and the braces end that alias
// before the next block defines its own. A new column needs a member in the struct first, because
// its type and offset are taken from there.
StaticTables::StaticTables() {
    // ---- Heroes and fights ----
    { using R = CardRow; Columns<R>(Card, "Card")
        C(ID) C(Name) C(Note) C(Color) C(Picture) C(Model)
        C(Star) C(Quality) C(Quality2) C(Country) C(CardType) C(PosType) C(Attribute)
        C(Scale) C(Speed) C(Distance) C(MoveRest) C(Aptitude) C(AttackType) C(Range)
        C(AttackID, "Stats") C(StarID, "Stats") C(StatsID, "Stats") C(StatsID2) C(QualityID) C(AngerID, "Anger")
        C(Skill0, "Skill") FAMILY("SkillID#", SkillID, "Skill") C(SkillID1Rdm) C(TransAttack, "Skill") C(TransSkill, "Skill")
        C(StuntWords) C(StuntWords1) C(StuntWords2)
        FAMILY("Level#", Level) FAMILY("SkillActivation#", SkillActivation, "Skill") FAMILY("MedalStatsID#", MedalStatsID, "Stats")
        FAMILY("FateID#", FateID, "Fate") FAMILY("ChartValue#", ChartValue)
        C(CardNote) C(Mark) C(AttackAttribute) C(SkillStatsID, "Stats") C(HPStatsID, "Stats")
        C(ActiveSkillId, "Skill") C(PassiveSkillId, "Skill") C(SellMoneyType) C(SellMoneyScale); }
    { using R = SkillRow; Columns<R>(Skill, "Skill")
        C(ID) C(Name) C(Note) C(Note1) C(Icon) C(SkillType) C(CD) C(StatsID, "Stats")
        C(Target) C(SkillNumber) C(Target2) C(SkillNumber2) C(PointTarget)
        C(TargetValue1) C(TargetValue2) C(TargetValue3) C(SkillRange)
        C(SkillAction1) C(SkillAction2) C(SkillAction3) C(ReadyAction1) C(ReadyAction2) C(ReleaseEffectA)
        C(Continued) C(ReadySpeed2) C(ReadyGravity2) C(EffectTimeA) C(SkillMode) C(PositionB)
        C(DelayTimeB) C(SpeedB) C(EffectTimeB) C(GravityB) C(EffectStayTimeB) C(EffectRepeatTimeB) C(SpeedD)
        C(Model) C(ReleaseEffectB) C(ReleaseEffectC) C(ReleaseEffectC1) C(ReleaseEffectD) C(InitDropPoint2) C(DropPointB)
        C(GethitModel) C(GethitEffect1) C(GethitEffect2)
        FAMILY("BuffID#", BuffID, "Buff") FAMILY("BuffID#Chance", BuffIDChance)
        C(OneselfBuffID, "Buff") C(FriendlyBuffID, "Buff") C(Plus); }
    { using R = StatsRow; Columns<R> columns(Stats, "Stats"); columns C(ID) C(Name) C(Note) C(Explain);
        // The stats come from STATS, so an entry added there gets its column here. `hold` runs
        // after each call and marks just the column that was added last.
        for (const StatName& stat : STATS) columns(stat.name, stat.value).hold(CellType::WholeReal);
        // AttackInterval may have a fraction, unlike the other stats. This must come after the
        // loop, which would otherwise set WholeReal again.
        columns.find("AttackInterval").type = CellType::Real; }
    { using R = BuffRow; Columns<R>(Buff, "Buff")
        C(ID) C(Name) C(Type) C(Duration) C(OnsetNumber) C(Trigger)
        C(PlusPctPhy) C(StatsID, "Stats") C(SIntValue1) C(SIntValue2) C(SuckMod) C(IntValue)
        C(StringValue1) C(StringValue2) C(CardAction) C(TriggerModel) C(TriggerAction)
        C(Model) C(Action1) C(Action2) C(Model2) C(Action3) C(Action4) C(Model3) C(Action5) C(Action6); }
    { using R = AngerRow; Columns<R>(Anger, "Anger")
        C(ID) C(CardLimit) C(CardInitial) C(EnsignAttack) C(EnsignCritical) C(EnsignGethit) C(GethitCritical2); }
    { using R = FateRow; Columns<R>(Fate, "Fate", "FataRepository")
        C(ID) C(Name) C(Note) FAMILY("CardID#", CardID, "Card") C(StatsID, "Stats"); }
    { using R = UnionRow; Columns<R>(Union, "Union") C(ID) FAMILY("Union#", Union); }
    { using R = SoulRow; Columns<R>(Soul, "Soul")
        C(ID) C(StatsID, "Stats") C(GoodsID, "Goods") C(Number1) C(Number2) C(Odds1) C(Odds2) C(GoldConsume); }
    { using R = AdvancedRow; Columns<R>(Advanced, "Advanced")
        C(ID) C(CardID, "Card") C(GoodsID, "Goods") C(Number6) C(Expend) C(StatsID, "Stats")
        FAMILY("CardID#", CopyID, "Card") FAMILY("Number#", CopyNumber); }
    { using R = StarRow; Columns<R>(Star, "Star")
        C(ID) C(Gold) C(Consumption) FAMILY("MaterialID#", MaterialID, "Goods") FAMILY("Number#", Number); }
    { using R = UpgradeRow; Columns<R>(Upgrade, "Upgrade")
        C(ID) C(Consumption) C(DemandLevel) FAMILY("MaterialID#", MaterialID, "Goods") FAMILY("Number#", Number); }

    // ---- Items, drops and shops ----
    { using R = GoodsRow; Columns<R>(Goods, "Goods")
        C(ID) C(Name) C(Note) C(Icon) C(Quality) C(ItemType) C(Subclass) C(Use) C(Value, "Card Drop number") C(SellPrice); }
    { using R = ItemRow; Columns<R>(Item, "Item")
        C(ID) C(Name) C(Note) C(Icon) C(Type) C(Subclass) C(Quality) C(Star) C(Qualifications) C(Level)
        C(StatsID, "Stats") C(MinStatsID, "Stats") C(MaxStatsID, "Stats") C(BaseStatsID, "Stats")
        C(ExclusiveStatsID, "Stats") C(ExclusiveCard, "Card") C(RefineID, "Refine") C(SuitID, "Suit")
        C(DecomposeGoodsID, "Goods") C(DecomposeNumber) C(UseNumber); }
    { using R = SuitRow; Columns<R>(Suit, "Suit")
        C(ID) FAMILY("ItemID#", ItemID, "Item") C(StatsID1, "Stats") C(StatsID2, "Stats"); }
    { using R = RefineRow; Columns<R>(Refine, "Refine")
        C(ID) C(StatsNumber) C(MaterialID, "Goods") C(Number) C(Consumption) FAMILY("RandomID#", RandomID, "Random"); }
    { using R = RandomRow; Columns<R>(Random, "Random") C(ID) C(MinStatsID, "Stats") C(MaxStatsID, "Stats"); }
    { using R = IntensifyRow; Columns<R>(Intensify, "Intensify")
        C(ID) FAMILY("GoodsID#", GoodsID, "Goods") FAMILY("Number#", Number) FAMILY("StatsID#", StatsID, "Stats"); }
    { using R = ExchangeRow; Columns<R>(Exchange, "Exchange")
        C(ID) C(Name) C(GoodsID, "Goods") C(ExchangeNumber) C(DemandNumber); }
    { using R = ProduceRow; Columns<R>(Produce, "Produce")
        C(ID) FAMILY("MissionID#", MissionID, "Mission") C(ShopID) C(ShopID2) C(InstanceID, "Instance") C(Card) C(Other); }
    { using R = MedalRow; Columns<R>(Medal, "Medal") C(ID) C(Number); }
    { using R = ExpendRow; Columns<R>(Expend, "Expend")
        C(Level) FAMILY("CardExpend#", CardExpend).hold(CellType::IdleGold, 2) FAMILY("MedalExpend#", MedalExpend)
        C(MedalGoodsID, "Goods") FAMILY("GoodsID#", GoodsID, "Goods") FAMILY("Number#", Number) FAMILY("Money#", Money)
        C(CardExperience) FAMILY("SkillExpend#", SkillExpend)
        FAMILY("CardKillExpend#", CardKillExpend) FAMILY("CardHpExpend#", CardHpExpend)
        FAMILY("ItemWeaponsExpend#", ItemWeaponsExpend) FAMILY("ItemArmorExpend#", ItemArmorExpend)
        FAMILY("ItemJewelryExpend#", ItemJewelryExpend); }
    { using R = FlagRow; Columns<R>(Flag, "Flag") C(Level) C(UpperLimit); }
    { using R = ExpRow; Columns<R>(Exp, "Exp") C(Level) C(LevelupExp) C(FightupExp); }
    { using R = DropRow; Columns<R>(Drop, "Drop") C(ID) C(ItemPkgID, "ItemPkg"); }
    { using R = ItemPkgRow; Columns<R>(ItemPkg, "ItemPkg", "ItemPackageRepository")
        C(ID) C(ItemType) C(ItemID, "Card Item Goods ItemPkg") C(MinCount) C(MaxCount) C(Sort) C(ItemRate); }
    { using R = ShopRow; Columns<R>(Shop, "Shop")
        C(ID) C(GoodsID, "Card Item Goods") C(GoodsNumber) C(CurrencyTybe) C(Value) C(Discount) C(Total) C(RefreshTime); }

    // ---- Stages, modes and tasks ----
    { using R = MissionRow; Columns<R>(Mission, "Mission")
        C(ID) FAMILY("Monster#", Monster, "Card") C(StatsLv) C(EliteMonster) C(BossStatsID, "Card") C(BossLv)
        FAMILY("StatsLv#", BandStatsLv) C(KillCoin).hold(CellType::IdleGold) C(KillRate)
        C(Reward, "Drop") C(SpecialID, "Drop") C(Reward1, "Drop") C(FirstKill, "Drop") C(Money) C(Exp) C(CardExp)
        C(MuName) C(MapExplain) C(ChapterOrder) C(MinLv) C(Consume) C(Frequency) C(Fighting); }
    { using R = DekaronRow; Columns<R> columns(Dekaron, "Dekaron"); columns
        C(ID) C(Name) C(Mission) C(StatsLv) C(DisplayID, "Drop")
        FAMILY("MonsterID#", MonsterID, "Card") FAMILY("SkillID#", SkillID, "Skill");
        // The family names its first column "MonsterID1", but this table's column is called
        // "MonsterID". Only the name changes: the offset still leads to the first element of the
        // array, and the later columns keep their numbers.
        columns.find("MonsterID1").name = "MonsterID"; }
    { using R = InstanceRow; Columns<R>(Instance, "Instance")
        C(ID) C(Name) C(Note) FAMILY("MonsterID#", MonsterID, "Card") C(BossID, "Card")
        C(Fighting) C(Frequency) C(UnlockLevel) C(UnlockNumber) C(Mask) C(StatsID, "Stats")
        FAMILY("DropID#", DropID, "Drop") FAMILY("GoodsID#", GoodsID, "Goods") FAMILY("Number#", GoodsNumber)
        FAMILY("CardID#", CardID, "Card") C(Other) C(Number) FAMILY("Picture#", Picture, "", 0); }
    { using R = TowerRow; Columns<R>(Tower, "Tower")
        C(ID) FAMILY("CardID#", CardID, "Card") C(Display, "Drop") C(Country) C(BossID, "Card") C(Condition) C(Consume)
        C(SweepDiamond) C(Inspire) C(GoldConsume) C(DiamondConsume) C(StatsID1, "Stats") C(StatsID2, "Stats")
        C(FirstDrop, "Drop") FAMILY("Drop#", Drop, "Drop"); }
    { using R = MarchRow; Columns<R>(March, "March", "CampaignRepository")
        C(ID) C(Consume) C(Drop1, "Drop") FAMILY("EnemyId#", EnemyId, "Card"); }
    { using R = DungeonRow; Columns<R>(Dungeon, "Dungeon")
        C(ID) C(Name) C(Model) C(Chart) C(Critical) C(MirrorID, "Mirror")
        FAMILY("EnemyID#", EnemyID, "Card") FAMILY("GoldReward#", GoldReward) FAMILY("Number#", Number)
        C(Gold2) C(Gold3) C(OpenGold) C(OpenTime) C(OpenDiamond) C(UpgradeGold) C(UpgradeTime) C(UpgradeDiamond); }
    { using R = MirrorRow; Columns<R>(Mirror, "Mirror")
        C(ID) C(GoodsID, "Goods") C(GoodsNumber) C(Fighting) C(Drop, "Drop") C(PlusStatsID, "Stats")
        FAMILY("CardID#", CardID, "Card"); }
    { using R = MineRow; Columns<R>(Mine, "Mine") C(ID) C(Level) C(Value) C(Gold) C(Diamonds); }
    { using R = TreasurehuntRow; Columns<R>(Treasurehunt, "Treasurehunt")
        C(ID) C(DropID, "Drop") C(DemandTime) C(AssistNumber) C(ShortenTime) C(RefreshRate); }
    { using R = HangUpRow; Columns<R>(HangUp, "HangUp")
        C(ID) C(Name) C(picture) C(Time) C(DiamondsConsume)
        C(OpenConsume) C(BasicsConsume) C(Reward) C(AutomaticConsume).hold(CellType::IdleGold, 4); }
    { using R = OfficeRow; Columns<R>(Office, "Office") C(ID) C(Name) C(Money) C(Currency) C(Record); }
    { using R = RobotnamesRow; Columns<R>(Robotnames, "Robotnames") C(ID) C(surname) C(MenName) C(WomenName); }
    { using R = TaskRow; Columns<R>(Task, "Task")
        C(ID) C(Name) C(Rule) C(picture) C(Level) C(Count) C(Point) REWARDS; }
    { using R = AchieveRow; Columns<R>(Achieve, "Achieve")
        C(ID) C(Name) C(Note) C(Icon) C(Condition) C(DisplayNumber) C(Interval) C(LastID, "Achieve") C(Type) REWARDS; }
    { using R = GuidetaskRow; Columns<R>(Guidetask, "Guidetask")
        C(ID) C(Name) C(Describe) C(Note) C(Icon) C(Condition, "Guidetask") C(LastID)
        REWARDS FAMILY("OpenIcon#", OpenIcon) FAMILY("OpenName#", OpenName); }

    // This order counts, not that of the blocks above, which are grouped by topic. A new table
    // with a file belongs before `Exp`, since the tables without files stand last. The pointers
    // lead to members of this object, so a copied StaticTables would still list the tables of the
    // original.
    tables = {&Dungeon,   &Skill,    &Stats,  &Buff,     &Card,   &Item,       &Mission,  &Expend, &Goods,  &Upgrade,
              &Star,      &Drop,     &ItemPkg, &Anger,   &Refine, &Produce,    &Shop,     &Instance, &Mirror, &Task,
              &Fate,      &Tower,    &March,  &Robotnames, &Flag, &Intensify,  &Exchange, &Achieve, &Soul,  &HangUp,
              &Dekaron,   &Advanced, &Office, &Medal,    &Mine,   &Treasurehunt, &Guidetask, &Random, &Suit, &Exp, &Union};
}
// clang-format on
