// Rules that need no whole fight: random numbers, damage, a skill's targets, a card's stats and places.
#include <gtest/gtest.h>

#include "battle/rules/combinations.h"
#include "battle/rules/damage.h"
#include "battle/rules/formation.h"
#include "battle/rules/targets.h"
#include "fight.h"

TEST(BattleRules, RandomNumbersKeepTheirRounding) {
    BattleRandom random;
    // The comma operator draws first and then hands back the state, so each call returns the state
    // after one draw. The range from 0 to 0 is enough, because a range of one value still moves
    // the generator.
    auto next = [&] { return random.RANDOM(0, 0), random.state(); };
    EXPECT_EQ(next(), 12345);
    EXPECT_EQ(next(), 3554416254);
    EXPECT_NE(next(), 2802067423);  // the number that would follow if the generator computed with exact integers
    random.SRANDOM(3);
    const double before = random.state();
    // An empty range gives 0 and uses up no number, while the range from 7 to 7 has only one
    // possible result and still uses one up. A shortcut for equal bounds would shift every later
    // number of a fight.
    EXPECT_EQ(random.RANDOM(5, 4), 0);
    EXPECT_EQ(random.state(), before);
    EXPECT_EQ(random.RANDOM(7, 7), 7);
    EXPECT_NE(random.state(), before);
    EXPECT_EQ(MathRandom(3, 2), 0);
}

TEST(BattleRules, Damage) {
    struct Case {
        const char* attacker;  // cells of the attacker's stats
        const char* defender;
        int cardType;
        DamageInput hit;
        double HP;
        // How many random numbers the formula must take. A wrong count can leave this hit's damage
        // right and still change what follows in the fight.
        int draws;
    };
    SmallFight fight;
    const int some = fighter("Skill0=0");
    fight.line({some}, {some});
    Card &a = fight.hero(), &d = fight.foe();
    // The inputs are built before any case sets its stats, so they must refer to the two cards and
    // not hold copies. After the buff type come a share in ten thousandths, a flat amount, a
    // factor and the switch for forced damage. For tick that gives (300 - 100 + 100) * 0.5 = 150,
    // and for heal, which ignores the defence, (300 * 0.5 + 10) * 0.5 = 80.
    const DamageInput plain{a, d}, half{a, d, BuffTypeNone, 5000}, tick{a, d, BuffTypeDamage, 10000, 100, 0.5},
        forced{a, d, BuffTypeDamage, 10000, 0, 1, true}, heal{a, d, BuffTypeHeal, 5000, 10, 0.5};
    // With the percentages, Attack 300 becomes 330 and Defence 100 becomes 150, which leaves 180.
    // Damage 2000 less DeDamage 1000 adds a tenth to 200. A critical hit multiplies 200 by 1.5, or
    // by 2 with Critical=5000, and needs only one draw. A resisted hit keeps 0.7 of 200. If the
    // defence swallows a tick, its flat 100 still counts for the least damage: 100 / 20 * 0.5 =
    // 2.5.
    const Case cases[] = {
        {"Attack=300", "Defence=100", 1, plain, -200, 2},
        {"Attack=300 AttackPct=1000", "Defence=100 DefencePct=5000", 4, plain, -180, 2},
        {"Magic=300 Attack=9000", "Defence=100", 2, plain, -300, 2},
        {"Attack=300", "Defence=100", 1, half, -100, 2},
        {"Attack=300 Damage=2000", "Defence=100 DeDamage=1000", 1, plain, -220, 2},
        // A hit takes at least a twentieth of Attack + Magic.
        {"Attack=300 Magic=100", "Defence=900", 1, plain, -20, 2},
        {"Attack=300 CriticalRdm=10000", "Defence=100", 1, plain, -300, 1},
        {"Attack=300 CriticalRdm=10000 Critical=5000", "Defence=100", 1, plain, -400, 1},
        {"Attack=300 CriticalRdm=10000", "Defence=100 DeCriticalRdm=10000 ResistRdm=10000", 1, plain, -140, 2},
        {"Attack=300 DeResistRdm=10000", "Defence=100 ResistRdm=10000", 1, plain, -200, 2},
        {"Attack=300", "Defence=100", 1, tick, -150, 2},
        {"", "Defence=900", 1, tick, -2.5, 2},
        {"Attack=300", "Defence=100", 1, forced, -300, 0},
        {"Attack=300", "Defence=900", 1, heal, 80, 0},
    };
    for (auto& test : cases) {
        SCOPED_TRACE(std::string(test.attacker) + " against " + test.defender);
        auto read = [](Card& card, const std::string& cells) {
            card.stat = *Repository.Stats[row(Repository.Stats, cells)];
        };
        read(a, test.attacker), read(d, test.defender);
        a.CardType = test.cardType;
        fight.random.SRANDOM(1);
        EXPECT_NEAR(DamageFormula(test.hit, fight.random).HP, test.HP, 1e-9);
        // A second generator with the same seed is moved on by the expected number of draws, so
        // equal states mean that the formula drew just as often.
        BattleRandom same;
        same.SRANDOM(1);
        for (int i = 0; i < test.draws; ++i) same.RANDOM(1, 10000);
        EXPECT_EQ(fight.random.state(), same.state()) << "draws";
    }
}

TEST(BattleRules, AMagicShieldWearsOff) {
    SmallFight fight;
    fight.line({fighter("Skill0=0 CardType=3", "MaxHP=1 Magic=300")}, {fighter("Skill0=0")});
    // Each row holds the shield before the hit, the damage that gets through and the shield that
    // is left. The hit is worth 300: a shield of 500 keeps 200, one of 300 is used up exactly, and
    // one of 100 lets 200 through and stops at 0 instead of going negative.
    for (auto [shield, damage, rest] : {std::tuple(500, 0, 200), {300, 0, 0}, {100, 200, 0}}) {
        fight.foe().magicBuffshield = shield;
        EXPECT_EQ(DamageFormula({fight.hero(), fight.foe()}, fight.random).HP, -damage);
        EXPECT_EQ(fight.foe().magicBuffshield, rest);
    }
}

TEST(BattleRules, Targets) {
    // Four friends a to d and four enemies e to h. On each side, the fighters have the jobs 1 to 4, and each has less
    // HP than the one before. The first two have the PosType 2, the others 3. Only the second fights from afar.
    SmallFight fight(CombatTypeArena);
    std::vector<int> kinds;
    for (int i = 0; i < 4; ++i)
        kinds.push_back(fighter("Skill0=0 CardType=" + std::to_string(i + 1) + " PosType=" +
                                    std::to_string(i < 2 ? 2 : 3) + " AttackType=" + std::to_string(i == 1 ? 2 : 1),
                                "MaxHP=" + std::to_string(900 - 100 * i) + " Attack=" + std::to_string(10 + i)));
    fight.line(kinds, kinds);
    auto letter = [&](Card* card) { return char('a' + std::ranges::find(fight.cards, card) - fight.cards.begin()); };
    auto letters = [&](auto& found) {
        std::string text;
        for (Card* card : found) text += letter(card);
        return text;
    };
    Card &a = fight.hero(0), &e = fight.foe(0);
    fight.lastSkillcard[1] = {&a, &fight.hero(2)};
    // clang-format off
    const std::pair<int, const char*> rules[] = {
        {0, ""},     {1, "a"},    {2, "ab"},   {3, "cd"},   {4, "cd"},  {5, "abcd"}, {6, ""},      {7, "a"},   {8, "d"},
        {9, "b"},    {10, "a"},   {11, "c"},   {12, "d"},   {13, "abcd"}, {14, "e"}, {15, "ef"},   {16, "gh"}, {17, "gh"},
        {18, "efgh"}, {19, ""},   {20, "e"},   {21, "h"},   {22, "f"},  {23, "e"},   {24, "g"},    {25, "h"},  {26, "efgh"},
        {27, "efgh"}, {28, "ef"}, {29, "bcd"}, {30, "h"},   {32, "f"},  {33, "c"},   {34, ""},
    };
    // clang-format on
    std::vector<Card*> found, area;
    // The list found is used again for each kind, so a rule must empty it before adding its own
    // targets. The letters are compared in order, so the order of the targets counts too.
    for (auto [kind, expected] : rules) {
        GetTargetFunc(kind)({fight, &a, &e, 90, 25}, found);
        EXPECT_EQ(letters(found), expected) << "kind " << kind;
    }
    GetTargetFunc(SkillTargetAnger)({fight, &a, &e}, found);
    EXPECT_EQ(found.size(), 1u);

    // The rows of fighters on a side stand 20 apart. The front rows of the two sides stand 30 apart.
    const std::tuple<int, double, const char*> areas[] = {
        {1, 0, "a"},    {1, 30, "abe"},  {2, 20, "ef"}, {4, 0, "f"},     {6, 0, "b"},    {7, 50, ""},
        {12, 50, "ef"}, {12, 0, "efgh"}, {13, 30, "e"}, {13, 0, "efgh"}, {14, 20, "ab"},
    };
    // A range of 0 differs between kinds: kind 1 then finds only a, while kinds 12 and 13 find all
    // four enemies. The return value does not tell whether anyone was found: kind 7 gives true
    // with an empty list.
    for (auto [kind, range, expected] : areas) {
        EXPECT_TRUE(GetPointTargets(kind)({fight, &a, &e}, range, area));
        EXPECT_EQ(letters(area), expected) << "area " << kind << " within " << range;
    }
    EXPECT_FALSE(GetPointTargets(BuffTyPointTargetNone)({fight, &a, &e}, 10, area));
    // An area that is passed along narrows the rule to the figures in it. Here it holds only the
    // caster, who is no enemy, so nobody is left.
    area = {&a};
    GetTargetFunc(SkillTargetEAll)({fight, &a, &e, 0, 0, &area}, found);
    EXPECT_TRUE(found.empty());
}

TEST(BattleRules, ADyingRowGivesWayToTheNext) {
    SmallFight fight;
    fight.line({fighter(STILL)}, {fighter("Skill0=0 PosType=1"), fighter("Skill0=0 PosType=3")});
    fight.foe(0).die();
    fight.step();
    // The first foe must still be in its dying state here, because the row behind has to count as
    // the front row from that moment on, not only once the fallen foe is gone.
    ASSERT_EQ(fight.foe(0).state, StateDie);
    std::vector<Card*> found;
    GetTargetFunc(SkillTargetEF)({fight, &fight.hero(), &fight.foe(1)}, found);
    EXPECT_EQ(found, std::vector{&fight.foe(1)});
}

TEST(BattleRules, EachModeCountsItsOwnStats) {
    auto stats = [](const char* cells) { return std::to_string(row(Repository.Stats, cells)); };
    // In the table Stats, the rows for higher levels follow the row for the first level.
    const int base = row(Repository.Stats, "MaxHP=1000"), medal = row(Repository.Stats, "MaxHP=100");
    for (int first : {base, medal})
        Repository.Stats.read("ID\tMaxHP\n" + std::to_string(first + 1) + ".." + std::to_string(first + 20) + "\t" +
                                  (first == base ? "2000 +1000" : "200 +100") + "\n",
                              "test");
    const int id =
        row(Repository.Card, "Attribute=1 StatsID=" + std::to_string(base) + " StatsID2=" + std::to_string(medal) +
                                 " StarID=" + stats("MaxHP=10000") + " AttackID=" + stats("AttackIntervalPct=0"));
    struct Case {
        int type, group;
        bool robot;
        double MaxHP;
    };
    // The 10000 come from StarID. Level 3 reaches the row medal + 2 with 300, whereas TempLevel 5
    // reaches base + 5 with 6000, so a hero on the map gets 10000 + 300 + 6000 = 16300. The tower
    // leaves out the 300, a robot in the arena has only the 6000, and a monster of an instance
    // stays at the 1000 of the first row despite its Level.
    const Case cases[] = {
        {CombatTypeInstance, CardGroupFriend, false, 10300}, {CombatTypeTower, CardGroupFriend, false, 10000},
        {CombatTypeMap, CardGroupFriend, false, 16300},      {CombatTypeArena, CardGroupEnemy, false, 10300},
        {CombatTypeArena, CardGroupEnemy, true, 6000},       {CombatTypeInstance, CardGroupEnemy, false, 1000},
        {CombatTypeView, CardGroupEnemy, false, 10300},
    };
    for (auto [type, group, robot, MaxHP] : cases) {
        GameScene world(type);
        const Card card(world, {.UUID = 5, .DataID = id, .Level = 3, .TempLevel = 5, .robotFlag = robot}, group);
        EXPECT_EQ(card.getMaxHP(), MaxHP) << type << " " << group << " " << robot;
        EXPECT_EQ(card.getHP(), MaxHP);
        // The row for AttackID holds 0 here, and the card must still come out with the full 10000.
        EXPECT_EQ(card.AttackIntervalPct, 10000);
    }
}

TEST(BattleRules, PlacesInTheLineUp) {
    EXPECT_EQ(GetCardInitPos(false, 2, CardGroupFriend, 1), (Vec2{70, 290}));
    EXPECT_EQ(GetCardInitPos(false, 1, CardGroupEnemy, 6), (Vec2{402, 400}));
    EXPECT_EQ(GetCardInitPos(true, 2, CardGroupEnemy, 1), (Vec2{402, 315}));
    EXPECT_EQ(GetPosTemp(2, CardGroupFriend, 12), (Vec2{70, 435}));
    EXPECT_EQ(GetPosTemp2("231", 1, 1, CardGroupFriend), (Vec2{130.5, 159}));
    EXPECT_EQ(GetPosTemp2("231", 3, 1, CardGroupEnemy), (Vec2{379.5, 137.5}));
    EXPECT_EQ(GetPosTemp2("014", 3, 2, CardGroupFriend), (Vec2{-44.5, 94.5}));
    EXPECT_EQ(GetPosTemp2("100100", 1, 1, CardGroupFriend), (Vec2{71, 200}));
}

TEST(BattleRules, CombinationsNeedAllTheirMembers) {
    EXPECT_TRUE(combatUnion_getStatId({}).empty());
    const int pair = row(Repository.Union, "Union1=511000 Union2=512000"),
              alone = row(Repository.Union, "Union1=512000");
    using Found = std::map<int, std::vector<int>>;
    // The last two digits of a hero's number do not matter: 51100001 / 100 gives 511000, a member
    // of the pair. The result maps each combination to its members' places, counted from 1. The 0
    // is an empty place that still counts, so the second hero has place 3.
    EXPECT_EQ(combatUnion_getStatId({51100001, 0, 51200003}), (Found{{pair, {1, 3}}, {alone, {3}}}));
    EXPECT_EQ(combatUnion_getStatId({51100001}), Found{});
}
