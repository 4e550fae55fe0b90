// Tests skills that move figures: those that push, grab or throw others, and those that move the hero who uses them.
#include <gtest/gtest.h>

#include "fight.h"

namespace {

std::string buff(const std::string& cells) {
    return " BuffID1=" + std::to_string(row(Repository.Buff, cells)) + " BuffID1Chance=10000";
}

std::string stunt(const std::string& cells) {
    return " SkillID1=" + std::to_string(row(Repository.Skill, cells + " CD=100000"));
}

const char* const TOUGH = "MaxHP=100000 Attack=1";

// A fight in which the hero casts the stunt once, while the foe only stands there.
struct Blow : SmallFight {
    Blow(const std::string& skill, const std::string& foeCells = STILL, double gap = 30) {
        line({fighter(STILL + stunt(skill), TOUGH)}, {fighter(foeCells, TOUGH)}, gap);
        hero().targetRole = &foe();
        EXPECT_TRUE(hero().doStunt());
    }
};

// Adds the skill that grabs a foe. The skill has a fixed id, by which the rules of fights know it.
void addGrab() {
    const std::string ticks = std::to_string(row(Repository.Buff, "Type=1 OnsetNumber=8 PlusPctPhy=8000"));
    Repository.Skill.read(
        "ID\tSkillAction1\tTarget\tSkillNumber\tBuffID1\tBuffID1Chance\n23003001\tSkillGrab\t14\t1\t" + ticks +
            "\t10000\n",
        "test");
}

}  // namespace

TEST(Moves, APushedFigureMovesASeventhAndWalksBack) {
    Blow blow("SkillAction1=SkillStrike Target=14 SkillNumber=1" +
              buff("Type=11 Duration=500 OnsetNumber=1 IntValue=210"));
    const double home = blow.foe().posX;
    blow.run(0.25);
    EXPECT_NEAR(blow.foe().posX, home + 30, 2);  // the pushed foe is already walking back
    EXPECT_TRUE(blow.foe().isInHitMove);
    blow.run(3);
    EXPECT_FALSE(blow.foe().isInHitMove);
    EXPECT_LE(std::abs(blow.foe().posX - blow.hero().posX), 40.5);
}

TEST(Moves, AfterARowOfPushesTheVictimWalksBack) {
    const std::string pushes = buff("Type=21 OnsetNumber=8 IntValue=140");
    Blow whole("SkillAction1=SkillFlurry Target=14 SkillNumber=1" + pushes);
    whole.run(0.75);
    EXPECT_NEAR(whole.foe().posX, 175 + 4 * 20, 1);  // the events "Point2" to "Point5" have pushed the foe four times
    whole.run(8);
    EXPECT_FALSE(whole.foe().isInHitMove);
    EXPECT_EQ(whole.foe().state, StateStay);

    Blow broken("SkillAction1=SkillFlurry Target=14 SkillNumber=1" + pushes);
    broken.run(0.75);
    broken.hero().changeHP(-1e9);  // the hero dies before the skill's last push
    broken.step();
    EXPECT_FALSE(broken.foe().isInHitMove && broken.foe().state != StateMove);
}

TEST(Moves, AGrabCarriesItsVictimAndThrowsIt) {
    addGrab();
    for (bool immune : {false, true}) {
        SmallFight fight;
        fight.line({fighter("Skill0=0 SkillID1=23003001", TOUGH)}, {fighter(STILL, TOUGH)});
        Card &hero = fight.hero(), &foe = fight.foe();
        const int row30 = row(Repository.Buff, "Type=30 Duration=60000 OnsetNumber=1");
        const Hit own{fight.tables.skill(23003001), &foe, &foe};
        if (immune) foe.handleBuff(fight.tables.buff(row30), own);
        hero.targetRole = &foe;
        ASSERT_TRUE(hero.doStunt());
        EXPECT_EQ(foe.bylongzhanhit, &hero);
        fight.run(1.2);
        EXPECT_EQ(hero.isLongzhanhit, !immune);
        EXPECT_EQ(foe.posY > 320, !immune);
        fight.run(3);
        EXPECT_EQ(foe.bylongzhanhit, nullptr);
        EXPECT_FALSE(hero.isLongzhanhit);
        EXPECT_NEAR(foe.posY, 300, 1e-6);
    }
}

TEST(Moves, AGrabberWhoFallsLetsGo) {
    addGrab();
    SmallFight fight;
    fight.line({fighter("Skill0=0 SkillID1=23003001", TOUGH), fighter(STILL, TOUGH)}, {fighter(STILL, TOUGH)});
    fight.hero().targetRole = &fight.foe();
    ASSERT_TRUE(fight.hero().doStunt());
    fight.run(1);
    Card& victim = *fight.hero().grabbed;
    fight.hero().changeHP(-1e9);
    fight.step();
    EXPECT_EQ(victim.bylongzhanhit, nullptr);
    EXPECT_TRUE(victim.isHitlfy());
}

TEST(Moves, AHookDragsItsTargetInFrontOfTheCaster) {
    const std::string hook = "SkillMode=15 SkillAction1=SkillThrow Target=14 SkillNumber=1 EffectStayTimeB=1";
    Blow blow(hook, STILL, 150);
    blow.run(0.6);
    EXPECT_NEAR(blow.foe().posX, 235, 1e-6);
    blow.run(1);
    EXPECT_NEAR(blow.foe().posX, blow.hero().posX + 20, 2);
}

TEST(Moves, ADashStrikesInReachAndComesBack) {
    const std::string dash =
        "ReadyAction1=Ready ReadyAction2=Dash ReadySpeed2=600 SkillAction1=SkillStrike Target=14 SkillNumber=1" +
        buff("Type=1 OnsetNumber=1 PlusPctPhy=10000");
    Blow blow(dash, STILL, 150);
    const double home = blow.hero().posX;
    blow.run(0.75);
    EXPECT_NEAR(blow.hero().posX, blow.foe().posX - 40, 15);
    EXPECT_EQ(blow.foe().getHP(), 100000);
    blow.run(0.3);
    EXPECT_EQ(blow.foe().getHP(), 99999);
    EXPECT_EQ(blow.hero().posX, home);

    // A hero who is disarmed or turned into a sheep during the dash is back at once, and fights on afterwards.
    for (const char* type : {"9", "25"}) {
        Blow stopped(dash, STILL, 150);
        stopped.run(0.45);
        EXPECT_GT(stopped.hero().posX, home);
        stopped.hero().handleBuff(
            stopped.tables.buff(row(Repository.Buff, "Duration=500 OnsetNumber=1 Type=" + std::string(type))),
            {stopped.tables.skill(stopped.hero().SkillID1), &stopped.foe(), &stopped.hero()});
        EXPECT_EQ(stopped.hero().posX, home);
        stopped.run(1);
        EXPECT_TRUE(stopped.hero().doStunt()) << "buff type " << type;
    }
}

TEST(Moves, ADashBackHitsWhomItPasses) {
    // The normal attack hits its target at the end of the dash, and everyone who stands on the way back.
    const std::string attack = std::to_string(
        row(Repository.Skill,
            "SkillMode=6 ReadyAction1=Ready ReadyAction2=Dash ReadySpeed2=600 SpeedD=600 SkillAction1=AttackStrike "
            "Target=26 SkillNumber=3 GravityB=0 SpeedB=600"));
    SmallFight fight;
    fight.line({fighter("Distance=5 Skill0=" + attack, TOUGH)}, {fighter(STILL, TOUGH), fighter(STILL, TOUGH)}, 100);
    fight.hero().targetRole = &fight.foe(1);
    ASSERT_TRUE(fight.hero().doAction());
    fight.hero().isCanDoAction = false;  // the hero attacks only once
    fight.run(1.5);
    EXPECT_LT(fight.foe(0).getHP(), 100000);
    EXPECT_NEAR(fight.hero().posX, 110, 1e-6);
}

TEST(Moves, AChargeThatIsBrokenBeforeItStartsFreesItsCaster) {
    Blow blow("SkillAction1=SkillCharge SkillAction2=Dash SkillMode=5 SpeedB=500 SpeedD=500 Continued=1 Target=26");
    blow.step();
    blow.hero().handleBuff(blow.tables.buff(row(Repository.Buff, "Type=9 Duration=500 OnsetNumber=1")),
                           {blow.tables.skill(blow.hero().SkillID1), &blow.foe(), &blow.hero()});
    blow.run(1);
    EXPECT_TRUE(blow.hero().doStunt());
}
