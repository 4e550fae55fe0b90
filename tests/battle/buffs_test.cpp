// Buffs of all types on a fighter, their timing, and how they end.
#include <gtest/gtest.h>

#include "battle/rules/damage.h"
#include "fight.h"

namespace {

// A hero and a foe who keep still; the foe puts buffs on the hero.
class Bench : public SmallFight {
public:
    explicit Bench(const std::string& hero = "", const std::string& stats = "MaxHP=1000 Attack=400 Magic=400") {
        line({fighter("Skill0=0 " + hero, stats)}, {fighter("Skill0=0", "MaxHP=1000 Attack=100")});
        skill = tables.skill(row(Repository.Skill, "SkillAction1=SkillFlurry Target=14"));
    }
    int give(const std::string& cells, int chance = 10000) {
        const int id = row(Repository.Buff, cells);
        giveRow(id, chance);
        return id;
    }
    void giveRow(int id, int chance = 10000) { hero().handleBuff(tables.buff(id), hit(), chance); }
    Hit hit() { return {skill, &foe(), &hero()}; }
    double lost() { return 1000 - hero().getHP(); }
    const SkillKind* skill;
};

std::string stats(const std::string& cells) { return " StatsID=" + std::to_string(row(Repository.Stats, cells)); }

}  // namespace

TEST(Buffs, TickInEqualParts) {
    struct Case {
        const char* cells;
        // Pairs of a time in seconds and the HP that the hero has lost by then.
        std::vector<std::pair<double, double>> lost;
    };
    const Case cases[] = {
        {"Type=1 Duration=3000 OnsetNumber=3 PlusPctPhy=9000", {{0.9, 0}, {1.1, 30}, {2.1, 60}, {3.1, 90}, {5, 90}}},
        {"Type=1 Duration=3000 OnsetNumber=3 PlusPctPhy=9000 Trigger=1", {{0.05, 30}, {1.1, 60}, {2.1, 90}, {5, 90}}},
        {"Type=1 OnsetNumber=1 PlusPctPhy=9000", {{0, 90}, {1, 90}}},
        // The animation SkillFlurry sends its events at 0.3 s, and then every 0.1 s. The buff takes HP at each event.
        {"Type=1 OnsetNumber=4 PlusPctPhy=8000", {{0.05, 20}, {0.15, 40}, {0.25, 60}, {0.35, 80}, {5, 80}}},
        // The buff should take HP 20 times, but it can do so only at the animation's events, of which there are eight.
        {"Type=1 OnsetNumber=20 PlusPctPhy=8000", {{0.05, 10}, {0.75, 80}, {5, 80}}},
    };
    for (auto& [cells, lost] : cases) {
        SCOPED_TRACE(cells);
        Bench bench;
        bench.give(cells);
        for (auto [at, amount] : lost) {
            bench.run(at - bench.time);
            EXPECT_NEAR(bench.lost(), amount, 1e-6) << "at " << at;
        }
        EXPECT_TRUE(bench.hero().tbBuff.empty());
    }
}

TEST(Buffs, HigherLevelsReplaceLowerOnes) {
    Bench bench;
    const int one = row(Repository.Buff, "Type=3 Duration=5000 OnsetNumber=1" + stats("Attack=10"));
    Repository.Buff.read("ID\tType\tDuration\tOnsetNumber\tStatsID\n" + std::to_string(one + 1) + "\t3\t5000\t1\t" +
                             std::to_string(row(Repository.Stats, "Attack=20")) + "\n",
                         "test");
    auto gain = [&] { return bench.run(0.1), bench.hero().statActive.Attack; };
    bench.giveRow(one);
    EXPECT_EQ(gain(), 10);
    bench.giveRow(one + 1);
    EXPECT_EQ(gain(), 20);
    bench.giveRow(one);
    EXPECT_EQ(gain(), 20);
    bench.run(5.2);
    EXPECT_EQ(gain(), 0);
}

TEST(Buffs, StatsActOnThePresentValueAndNeverCompound) {
    Bench bench("", "MaxHP=1000 Attack=2000");
    const int id = bench.give("Type=3 Duration=5000 OnsetNumber=5" + stats("Attack=100 AttackPct=1000"));
    bench.run(2);
    EXPECT_NEAR(bench.hero().statActive.Attack, 310, 1e-9);
    bench.giveRow(id);  // a buff that is given again lasts its full time and one interval more
    bench.run(5.9);
    EXPECT_NEAR(bench.hero().statActive.Attack, 310, 1e-9);
    bench.run(0.2);
    EXPECT_EQ(bench.hero().statActive.Attack, 0);
}

TEST(Buffs, ARefusedBuffStillDrawsARandomNumber) {
    Bench bench;
    const double before = bench.random.state();
    bench.give("Type=4 Duration=1000 OnsetNumber=1", 10000);
    EXPECT_EQ(bench.random.state(), before);
    bench.give("Type=5 Duration=1000 OnsetNumber=1", 0);
    EXPECT_NE(bench.random.state(), before);
    EXPECT_FALSE(bench.hero().has(BuffTypeSlience));
}

TEST(Buffs, ShieldsAndLimitsActInTheirOrder) {
    struct Case {
        const char* buffs;
        std::vector<double> hits;
        double lost;
    };
    const std::string flat = stats("HP=100");
    // clang-format off
    const Case cases[] = {
        {"Type=19 PlusPctPhy=5000 FLAT", {-30}, 0},           // the shield takes up to 400 × 50 % + 100 = 300 HP
        {"Type=19 PlusPctPhy=5000 FLAT", {-290, -90}, 80},
        {"Type=22 StringValue1=2", {-30, 50, -70, -90}, 90},  // healing isn't one of the 2 blocked hits
        {"Type=22 StringValue1=x", {-30}, 30},
        {"Type=13", {-500}, 1},
        {"Type=13;Type=19 PlusPctPhy=1", {-500}, 0.96},       // the shield takes 0.04 of the 1 HP that can be lost
        {"Type=14", {-800, -800}, 999},
        {"Type=32", {-5000}, 999},
    };
    // clang-format on
    for (auto& [buffs, hits, lost] : cases) {
        SCOPED_TRACE(buffs);
        Bench bench;
        std::istringstream list(buffs);
        for (std::string cells; std::getline(list, cells, ';');) {
            if (size_t at = cells.find(" FLAT"); at != cells.npos) cells.replace(at, 5, flat);
            bench.give(cells + " Duration=9000 OnsetNumber=1");
        }
        for (double hit : hits) bench.hero().changeHP(hit);
        EXPECT_NEAR(bench.lost(), lost, 1e-9);
    }
}

TEST(Buffs, ControlBuffsHoldAFighterAndThenRelease) {
    struct Case {
        const char* cells;
        int state;  // the fighter's state 0.3 s after the buff began
        bool mayAttack, mayCast;
    };
    // clang-format off
    const Case cases[] = {
        {"Type=4", StateStun, false, false},     {"Type=5", StateAction, true, false},
        {"Type=9", StateDisarmy, false, false},  {"Type=12", StateHitfly, false, false},
        {"Type=25", StateStay, false, false},    {"Type=8", StateAction, true, true},
    };
    // clang-format on
    for (auto& [cells, state, mayAttack, mayCast] : cases) {
        SCOPED_TRACE(cells);
        const std::string stunt =
            std::to_string(row(Repository.Skill, "SkillAction1=SkillCast Target=14 SkillNumber=1 CD=100000"));
        SmallFight fight;
        fight.line({fighter("SkillID1=" + stunt, "MaxHP=10000 Attack=1")},
                   {fighter("Skill0=0", "MaxHP=10000 Attack=1")});
        Card& hero = fight.hero();
        const int skill = row(Repository.Skill, "SkillAction1=SkillCast");
        auto buff = fight.tables.buff(row(Repository.Buff, std::string(cells) + " Duration=1000 OnsetNumber=1"));
        hero.handleBuff(buff, {fight.tables.skill(skill), &fight.foe(), &hero});
        hero.targetRole = &fight.foe();
        EXPECT_EQ(hero.doStunt(), mayCast);
        EXPECT_EQ(mayCast || hero.doAction(), mayCast || mayAttack);
        fight.run(0.3);
        EXPECT_EQ(hero.state, state);
        fight.run(3);
        EXPECT_FALSE(hero.has(buff->type));
        EXPECT_EQ(hero.state, StateAction);
        EXPECT_NEAR(hero.posY, 300, 1e-6);
    }
}

TEST(Buffs, ImmunityRefusesControlOnly) {
    Bench bench;
    bench.give("Type=18 Duration=9000 OnsetNumber=1");
    for (int type : {4, 5, 8, 9, 11, 12, 16}) {
        bench.give("Type=" + std::to_string(type) + " Duration=1000 OnsetNumber=1");
        EXPECT_FALSE(bench.hero().has(BuffType(type))) << type;
    }
    bench.give("Type=2 Duration=1000 OnsetNumber=1");
    EXPECT_TRUE(bench.hero().has(BuffTypeHeal));
}

TEST(Buffs, ImmunitiesAndBrokenDefenceChangeAHit) {
    struct Case {
        std::vector<int> types;
        double physical, magic;  // expected damage; an immune fighter still takes 5 % of the attacker's Attack + Magic
    };
    const Case cases[] = {{{}, 70, 60}, {{23}, 10, 60}, {{36}, 70, 10}, {{27}, 100, 100}, {{28, 27}, 70, 60}};
    for (auto& [types, physical, magic] : cases) {
        SCOPED_TRACE(testing::PrintToString(types));
        Bench bench("", "MaxHP=1000 Defence=30 MagicDefence=40");
        for (int type : types) bench.give("Type=" + std::to_string(type) + " Duration=9000 OnsetNumber=1");
        EXPECT_EQ(DamageFormula({bench.foe(), bench.hero()}, bench.random).HP, -physical);
        bench.foe().CardType = CardTypeMage;
        EXPECT_EQ(DamageFormula({bench.foe(), bench.hero()}, bench.random).HP, -magic);
    }
}

TEST(Buffs, AFallenFighterRevivesOnce) {
    Bench bench;
    bench.give("Type=17 Duration=60000 OnsetNumber=1 PlusPctPhy=10000");
    bench.hero().changeHP(-2000);
    bench.run(1);
    EXPECT_TRUE(bench.hero().isRelife());
    bench.run(3);
    EXPECT_FALSE(bench.hero().isRelife());
    EXPECT_EQ(bench.hero().getHP(), 1000);
    bench.give("Type=17 Duration=60000 OnsetNumber=1 PlusPctPhy=10000");
    bench.hero().changeHP(-2000);
    bench.run(0.1);
    EXPECT_TRUE(bench.hero().isDead());
    EXPECT_EQ(bench.losingSide, CardGroupFriend);
}
