// Skills that follow a script: the timing of the script's steps, flying effects, and buffs for the targets.
#include <gtest/gtest.h>

#include "battle/rules/skill_script.h"
#include "fight.h"

namespace {

class Stage : public SmallFight {
public:
    Stage() {
        line({fighter("Skill0=0", "MaxHP=1000 Attack=100")}, {fighter("Skill0=0", "MaxHP=1000")});
        hold();
        skill = newSkill(*tables.skill(row(Repository.Skill, "SkillAction1=SkillFlurry Target=14")), &hero(), &foe());
    }
    // Returns how many updates a step takes to end.
    int updates(const StepPtr& step, double seconds) {
        // The limit of 1000 turns a step that never ends into a wrong count instead of a hang.
        int count = 0;
        while (!step->isEnd && count < 1000) step->update(seconds), ++count;
        return count;
    }
    StepPtr gap(double seconds) { return std::make_shared<AGap>(*skill, seconds); }
    std::shared_ptr<Skill> skill;
};

}  // namespace

TEST(SkillScripts, StepsTakeTheirTime) {
    Stage stage;
    auto queue = [&] {
        return std::make_shared<AQueue>(*stage.skill, Steps{stage.gap(.1), stage.gap(.1), stage.gap(.1)});
    };
    EXPECT_EQ(stage.updates(queue(), .05), 6);
    // A gap does not hand its surplus time to the next one. With updates of 0.04 s, each gap of
    // 0.1 s takes three, which makes 9, whereas 0.3 s in one piece would take 8.
    EXPECT_EQ(stage.updates(queue(), .04), 9);
    EXPECT_EQ(stage.updates(std::make_shared<AQueue>(*stage.skill, Steps{}), .05), 1);
    EXPECT_EQ(stage.updates(std::make_shared<AGroup>(*stage.skill, Steps{stage.gap(.1), stage.gap(.2)}), .05), 4);
    EXPECT_EQ(stage.updates(std::make_shared<ACondition>(
                                *stage.skill, [] { return false; }, stage.gap(9)),
                            .05),
              1);
    // The skill's animation SkillFlurry strikes at 0.3 s, then every tenth of a second.
    auto trigger = std::make_shared<ATrigger>(*stage.skill, "Card001", "SkillFlurry",
                                              Steps{stage.gap(0), stage.gap(0), stage.gap(0)});
    // The strikes lie 0.1 s apart, so the last comes four updates after the first, five in all.
    // The 0.3 s before the first strike are not part of this count.
    EXPECT_EQ(stage.updates(trigger, .05), 5);
    // Standby has no strike to wait for, so the trigger ends at once and its gap of 9 s is never
    // waited out.
    auto unmarked = std::make_shared<ATrigger>(*stage.skill, "Card001", "Standby", Steps{stage.gap(9)});
    EXPECT_EQ(stage.updates(unmarked, .05), 1);
}

TEST(SkillScripts, AnEffectFliesAndTheTargetIsStruck) {
    Stage stage;
    Skill& skill = *stage.skill;
    const int burn = row(Repository.Buff, "Type=1 OnsetNumber=1 PlusPctPhy=10000");
    auto flight = std::make_shared<ATrackTo>(skill, "star", stage.hero().position() + Vec2{100, 0}, 50, 10);
    skill.objAction =
        std::make_shared<AQueue>(skill, Steps{std::make_shared<ACreateAnimation>(skill, "star", "FxGold", "Orb", true),
                                              flight, std::make_shared<ABuff>(skill, burn, 10000, 14)});
    // Being in this list gets the skill updated by the fight, which drops it when it is done. The
    // stage's own pointer keeps the skill alive, so the reference stays valid after that.
    stage.skills.push_back(stage.skill);
    skill.start();
    // The flight covers 100 at a speed of 50 and so takes 2 s. After 1 s it is halfway, and the
    // buff, which comes next in the queue, has not hit yet.
    stage.run(1);
    EXPECT_NEAR(flight->way.posY, stage.hero().posY + 5, 0.1);  // the effect is at the highest point of its flight
    EXPECT_EQ(stage.foe().getHP(), 1000);
    stage.run(1.2);
    EXPECT_EQ(stage.foe().getHP(), 900);
    EXPECT_TRUE(stage.skills.empty());
}
