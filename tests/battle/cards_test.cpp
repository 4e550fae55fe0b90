// Tests a combat card, which is one fighter in a fight: how hits change it, how it chooses targets, and that nothing
// leaves it idle for good.
#include <gtest/gtest.h>

#include "fight.h"
#include "modes/challenges/world_boss.h"

namespace {

std::string id(TableBase& table, const std::string& cells) { return std::to_string(row(table, cells)); }

std::string offers(const std::string& buff) { return " BuffID1Chance=10000 BuffID1=" + id(Repository.Buff, buff); }

void give(Card& card, const std::string& cells) {
    FightTables& tables = card.world->tables;
    card.handleBuff(tables.buff(row(Repository.Buff, cells + " Duration=60000 OnsetNumber=1")),
                    {tables.skill(row(Repository.Skill, "Target=1")), &card, &card});
}

}  // namespace

TEST(Cards, AHitIsAdjustedBeforeItCounts) {
    struct Case {
        const char* what;
        std::string skill, buff;
        double health, lost, stolen = 0;
        bool counted = true;
    };
    const std::string tenth = " StatsID=" + id(Repository.Stats, "MaxHPPct=-1000");
    const Case cases[] = {
        {"above the threshold", "", "SIntValue1=8000 SIntValue2=5000", 900, 150},
        {"at the threshold", "", "SIntValue1=8000 SIntValue2=5000", 800, 100},
        {"at a threshold from below", "", "SIntValue1=-3000 SIntValue2=5000", 300, 150},
        {"beside a splash's main target", "Target=28 TargetValue3=0.5", "", 1000, 50},
        {"life steal", "", "SuckMod=2000", 1000, 100, 20},
        {"a share of all his health", "", tenth, 500, 100, 0, false},
    };
    for (auto& [what, skill, buff, health, lost, stolen, counted] : cases) {
        SCOPED_TRACE(what);
        SmallFight fight;
        fight.line({fighter(STILL)}, {fighter(STILL), fighter(STILL)});
        fight.hero().setHP(500), fight.foe().setHP(health);
        const int hits = row(Repository.Skill, skill + offers("Type=1 OnsetNumber=1 PlusPctPhy=10000 " + buff));
        fight.foe().handleAction({fight.tables.skill(hits), &fight.hero(), &fight.foe(1)});
        EXPECT_NEAR(health - fight.foe().getHP(), lost, 1e-9);
        EXPECT_NEAR(fight.hero().getHP(), 500 + stolen, 1e-9);
        EXPECT_NEAR(fight.hero().getTotalDamage(), counted ? lost : 0, 1e-9);
    }
}

TEST(Cards, LifeStealDoesNotHealAFallenHero) {
    SmallFight fight;
    fight.line({fighter(STILL), fighter(STILL)}, {fighter(STILL)});
    fight.hero().changeHP(-1000);
    fight.run(0.1);
    ASSERT_TRUE(fight.hero().isDead());
    const int hits = row(Repository.Skill, offers("Type=1 OnsetNumber=1 PlusPctPhy=10000 SuckMod=6000"));
    fight.watched = true, fight.cues.clear();
    fight.foe().handleAction({fight.tables.skill(hits), &fight.hero(), &fight.foe()});
    EXPECT_EQ(fight.foe().getHP(), 900);
    EXPECT_EQ(fight.hero().getHP(), 0);
    for (const Cue& cue : fight.cues) EXPECT_FALSE(cue.kind == Cue::Number && cue.card == &fight.hero());
}

TEST(Cards, StoredDamageComesBackWithTheNextSkill) {
    const std::string store = id(Repository.Buff, "Type=14 Duration=9000 OnsetNumber=1");
    const std::string stunt =
        id(Repository.Skill, "SkillAction1=SkillStrike Target=14 SkillNumber=1 CD=100000 OneselfBuffID=" + store);
    SmallFight fight;
    fight.line({fighter("Skill0=0 SkillID1=" + stunt)}, {fighter(STILL)});
    give(fight.hero(), "Type=14");
    fight.hero().changeHP(-300);
    ASSERT_TRUE(fight.hero().doStunt());
    fight.run(1);
    EXPECT_EQ(fight.foe().getHP(), 700);
    EXPECT_EQ(fight.hero().shiftDamage, 0);
}

TEST(Cards, AngerIsScaledAndLimitedInTheDirectionOfItsChange) {
    struct Case {
        double before, recovery, amount, after;
    };
    for (auto [before, recovery, amount, after] :
         {Case{30, 0, -999, 0}, {30, 0, 999, 100}, {30, 10000, 50, 30}, {150, 0, 10, 100}, {150, 0, -10, 140}}) {
        SmallFight fight;
        fight.line({fighter()}, {});
        Card& card = fight.hero();
        card.MaxAnger = 100, card.stat.AngerRecovery = recovery;
        card.setAnger(before);
        card.addAnger(amount);
        EXPECT_EQ(card.getAnger(), after) << before << " + " << amount;
    }
}

TEST(Cards, ATickCanStartThePassiveSkillWhichMayAddBuffs) {
    const std::string running = id(Repository.Buff, "Type=35 Duration=5000 OnsetNumber=1");
    const std::string passive =
        id(Repository.Skill, "SkillAction1=PassiveStrike Target=14 SkillNumber=1 OneselfBuffID=" + running +
                                 offers("Type=1 OnsetNumber=1 PlusPctPhy=10000"));
    SmallFight fight;
    fight.line({fighter("Skill0=0 SkillID2=" + passive)}, {fighter(STILL)});
    give(fight.hero(), "Type=34");
    const int burn = row(Repository.Skill, offers("Type=1 Duration=3000 OnsetNumber=3 PlusPctPhy=3000"));
    fight.hero().handleAction({fight.tables.skill(burn), &fight.foe(), &fight.hero()});
    fight.run(4);
    EXPECT_NEAR(fight.hero().getHP(), 970, 1e-9);
    EXPECT_EQ(fight.foe().getHP(), 900) << "once: while it runs, nothing sets it off again";
}

TEST(Cards, TheNearestEnemyInReachIsTheTarget) {
    SmallFight fight;
    fight.line({fighter("Range=1 Distance=60")}, {fighter("PosType=2"), fighter("PosType=1"), fighter("PosType=1")});
    fight.foe(2).setPos(fight.foe(1).posX, 900);
    EXPECT_EQ(fight.hero().seachNearestTargets(), &fight.foe(1)) << "of equals the first; heights don't count";
    fight.foe(1).posX += 11;
    EXPECT_EQ(fight.hero().seachNearestTargets(), &fight.foe(2));
    EXPECT_EQ(fight.hero().getMiniTargetRole(), &fight.foe(0));
    fight.foe(2).posX = 1000;
    EXPECT_EQ(fight.hero().searchMinTarget(), &fight.foe(2)) << "a living one is kept";
}

TEST(Cards, ACastWithNobodyInReachEndsInAWalk) {
    const std::string stunt = id(Repository.Skill, "SkillAction1=SkillCast Target=26 SkillNumber=1 CD=100000" +
                                                       offers("Type=1 OnsetNumber=1 PlusPctPhy=10000"));
    SmallFight fight;
    fight.line({fighter("SkillID1=" + stunt)}, {fighter(STILL)}, 200);
    fight.hero().doStunt();
    fight.run(1);
    EXPECT_EQ(fight.hero().state, StateMove);
    EXPECT_EQ(fight.foe().getHP(), 1000);
}

TEST(Cards, AFigureThatFallsDuringAMoveFallsOnce) {
    for (const char* skill : {"ReadyAction1=Ready ReadyAction2=Dash ReadySpeed2=300 ReadyGravity2=900 SpeedB=40",
                              "SkillMode=5 SkillAction2=Dash SpeedB=400 SpeedD=400 Continued=1",
                              "SkillMode=6 ReadyAction1=Ready ReadyAction2=Dash ReadySpeed2=300 SpeedB=40 SpeedD=100"})
        for (double moment : {0.2, 0.5, 0.9, 1.3}) {
            SCOPED_TRACE(std::string(skill) + " at " + std::to_string(moment));
            const std::string stunt = id(
                Repository.Skill, std::string(skill) + " SkillAction1=SkillCharge Target=14 SkillNumber=1 CD=100000");
            SmallFight fight(CombatTypeMap);
            int drops = 0;
            fight.mapPushKillBossDrop = [&](Card&) { ++drops; };
            fight.line({fighter(STILL)}, {fighter("Skill0=0 SkillID1=" + stunt)}, 100);
            fight.foe().targetRole = &fight.hero();
            ASSERT_TRUE(fight.foe().doStunt());
            fight.run(moment);
            fight.foe().setHP(0);
            fight.run(6);
            EXPECT_EQ(drops, 1);
            EXPECT_EQ(fight.foe().state, StateDestory);
            EXPECT_TRUE(fight.skills.empty());
        }
}

TEST(Cards, AHookDoesNotPullAFallenTarget) {
    const std::string hook = id(
        Repository.Skill, "SkillMode=15 SkillAction1=SkillThrow Target=14 SkillNumber=1 EffectStayTimeB=1 CD=100000");
    SmallFight fight;
    fight.line({fighter("Skill0=0 SkillID1=" + hook)}, {fighter(STILL), fighter(STILL)}, 150);
    fight.hero().targetRole = &fight.foe();
    ASSERT_TRUE(fight.hero().doStunt());
    fight.run(0.5);
    fight.foe().setHP(0);
    fight.run(0.1);
    EXPECT_TRUE(fight.skills.empty());
    EXPECT_EQ(fight.foe().posX, 235);
}

TEST(Cards, ACardWithoutAnAttackSpeedUsesTheNormalOne) {
    SmallFight fight;
    fight.line({fighter("", "MaxHP=1000 Attack=100 AttackIntervalPct=-10000")}, {fighter(STILL)});
    fight.run(3);
    EXPECT_EQ(fight.foe().getHP(), 700);
}

TEST(Cards, TheWorldBossKeepsHisLostHealthAndChangesHisStunt) {
    loadRepository();
    worldBossData->WorldBossHP = 123456;
    SmallFight fight(CombatTypeWorldBoss);
    fight.line({fighter(STILL, "MaxHP=1e12")}, {55600001});
    *worldBossData = {};
    Card& boss = fight.foe();
    EXPECT_EQ(boss.getHP(), 123456);
    EXPECT_EQ(boss.getMaxHP(), WorldBossHPTab);
    for (int stunt : {29013002, 29013003, 29013003}) {
        boss.resetState(), boss.stay();
        ASSERT_TRUE(boss.doStunt());
        EXPECT_EQ(boss.preGenSkill->ID, stunt);
    }
}

// Lets random teams of all real heroes and guard bosses fight, and checks that every figure goes on fighting.
TEST(Cards, NobodyIsLeftIdle) {
    constexpr double PATIENCE = 12;
    loadRepository();
    std::vector<int> figures;
    for (int number = 1; number < 100; ++number)
        for (int figure : {50600000 + number, 55300001 + 100 * number})
            if (Repository.Card[figure]) figures.push_back(figure);
    for (int seed = 1; seed <= 150; ++seed) {
        GameScene world(CombatTypeInstance);
        world.random.SRANDOM(seed);
        std::array<SideEntries, 2> sides;
        for (size_t i = 0; i < 10; ++i)
            sides[i % 2].cards.push_back(
                {.UUID = int64_t(1001 + i), .DataID = figures[size_t(world.GameRdm(0, int(figures.size()) - 1))]});
        world.setSides(sides[0], sides[1]);
        // Much health gives each figure time for many stunts.
        for (Card* card : world.cards) card->setHP(card->MaxHP = card->stat.MaxHP = 300000);
        world.fixPosId();
        world.startRound();
        std::map<const Card*, double> acted;
        while (!world.isOver) {
            world.step();
            for (const Card* card : world.cards) {
                const bool held =
                    card->isInStun() || card->isInSheep() || card->isInTypeMax() || card->has(BuffTypeDisarmy);
                const bool walks = card->state == StateMove && card->moveTime < card->moveDura;
                // A hero who is hit all the time may answer each hit with the passive skill, and never attack.
                const std::string& plays = card->playing.name.text();
                const bool strikes = card->state == StateAction &&
                                     (plays.find("Attack") != plays.npos || plays.find("Passive") != plays.npos);
                if (held || walks || strikes || !card->isStanding()) acted[card] = world.time;
                ASSERT_LT(world.time - acted[card], PATIENCE)
                    << "seed " << seed << ": " << card->Name << " in state " << card->state << " at " << card->posX;
            }
        }
    }
}
