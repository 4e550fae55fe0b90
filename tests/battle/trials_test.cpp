// Trials: shields that break when the player taps, rewards for the boss's lost health, and enemies who flee.
#include <gtest/gtest.h>

#include "battle/rules/instance_script.h"
#include "fight.h"

namespace {

class Trial : public SmallFight {
public:
    explicit Trial(int instance) {
        loadRepository();
        const std::string stunt =
            std::to_string(row(Repository.Skill, "SkillAction1=SkillCast Target=1 SkillNumber=1"));
        line({fighter("Skill0=0", "MaxHP=1000000")},
             {fighter("Skill0=0 SkillID1=" + stunt, "MaxHP=1000"), fighter("Skill0=0 Distance=90")});
        boss = &foe();
        script = instanceScript(*this, instance);
    }
    void tap(int times, double pause) {
        for (int i = 0; i < times; ++i) touchWorld(foe().position() + Vec2{5, 5}), run(pause);
    }
};

}  // namespace

TEST(Trials, TapsBreakTheShieldUnlessTheyPause) {
    Trial trial(100021);
    trial.run(19.5);
    EXPECT_FALSE(trial.script->shield()->isInSheild);
    trial.run(1);
    ASSERT_TRUE(trial.script->shield()->isInSheild);
    trial.foe().changeHP(-100);
    EXPECT_EQ(trial.foe().getHP(), 1000);
    trial.tap(10, 0.6);
    EXPECT_LE(trial.script->shield()->sheildBrokeNum, 1);
    trial.touchWorld({0, 0});  // this tap misses the boss
    trial.tap(20, 0.1);
    EXPECT_FALSE(trial.script->shield()->isInSheild);
    trial.foe().changeHP(-100);
    EXPECT_EQ(trial.foe().getHP(), 900);
}

TEST(Trials, LostHealthPaysItems) {
    Trial trial(100021);
    const int most =
        Repository.ItemPkg[Repository.Drop[Repository.Instance[100021]->DropID[0]]->ItemPkgID]->rows.at(0).MaxCount;
    int won = 0;
    trial.createDropAm = [&](int count, int, Card&) { won += count; };
    for (int i = 0; i < 48; ++i) trial.foe().changeHP(-10);
    // Each hit pays the reward for the health that the boss had lost before it. So the last hit isn't paid yet.
    EXPECT_EQ(won, int(most * 0.45));
}

TEST(Trials, SomeEnemiesFleeAfterTheDialog) {
    Trial trial(100031);
    trial.combatData.runCardDataIDs = {trial.foe(1).ID};
    std::function<void()> done;
    trial.playDialog = [&](int, std::function<void()> end) { done = end; };
    auto steps = [&](int count) {
        while (count--) trial.step();
    };
    steps(5);
    ASSERT_TRUE(done);
    const double stopped = trial.time;
    steps(100);
    EXPECT_EQ(trial.time, stopped);
    EXPECT_FALSE(trial.hero().doAction());
    done();
    steps(600);
    EXPECT_TRUE(trial.foe(1).isDead());
    EXPECT_FALSE(trial.foe(0).isDead());
    EXPECT_GT(trial.time, stopped);
}
