// Skills in all their modes: whom they hit, how often, and that they end.
#include <gtest/gtest.h>

#include "fight.h"

namespace {

// A hero with one stunt (a hero's main skill) against three foes who only stand there.
class Range : public SmallFight {
public:
    explicit Range(const std::string& skill, double gap = 60) {
        const int damage = row(Repository.Buff, "Type=1 OnsetNumber=1 PlusPctPhy=10000");
        std::string cells = skill;
        auto standard = [&](const std::string& name, const std::string& value) {
            if ((" " + skill).find(" " + name + "=") == std::string::npos) cells += " " + name + "=" + value;
        };
        standard("Target", "26"), standard("SkillNumber", "3"), standard("SkillAction1", "SkillCast"),
            standard("CD", "100000");
        standard("BuffID1", std::to_string(damage)), standard("BuffID1Chance", "10000");
        stunt = row(Repository.Skill, cells);
        const int wall = fighter("Skill0=0", "MaxHP=1000000");
        line({fighter("Skill0=0 SkillID1=" + std::to_string(stunt), "MaxHP=1000 Attack=100")}, {wall, wall, wall}, gap);
    }
    bool cast() { return hero().searchMinTarget(), hero().targetRole = &foe(), hero().doAction(stunt); }
    // Returns how many hits of 100 HP a foe has taken. Critical hits can't happen here.
    int hits(size_t foeNumber) { return int(std::lround((1000000 - foe(foeNumber).getHP()) / 100)); }
    int stunt = 0;
};

struct ModeCase {
    const char* skill;
    std::array<int, 3> hits;  // the hits on each foe
    double seconds = 4;       // seconds after which the skill must have ended
};

}  // namespace

TEST(Skills, ASingleTargetIsChosenAtRandom) {
    Range range("SkillMode=0 SkillNumber=1 CD=0");
    range.foe(2).die();
    ASSERT_TRUE(range.cast());
    range.run(400);  // the hero casts again and again
    const int all = range.hits(0) + range.hits(1);
    ASSERT_GT(all, 100);
    EXPECT_NEAR(double(range.hits(0)) / all, .5, .1);
}

TEST(Skills, TheDyingTakeNoPlaceFromTheLiving) {
    Range range("SkillMode=0 SkillNumber=1");
    range.foe(0).die();
    range.foe(1).die();
    ASSERT_TRUE(range.cast());
    EXPECT_EQ(range.hero().preGenSkill->targets, std::vector{&range.foe(2)});
}

TEST(Skills, EachModeHitsAsItShould) {
    const ModeCase cases[] = {
        {"SkillMode=0 SpeedB=300", {1, 1, 1}},
        {"SkillMode=0 EffectTimeB=0.5", {1, 1, 1}},
        {"SkillMode=0", {1, 1, 1}},
        {"SkillMode=0 SpeedB=300 GravityB=500 DelayTimeB=0.3", {1, 1, 1}},
        {"SkillMode=0 Target=14 SkillNumber=1", {1, 0, 0}},
        {"SkillMode=0 SkillNumber=0", {1, 0, 0}},  // a skill that chooses no targets still hits the foe in front
        {"SkillMode=1 SpeedB=300", {1, 1, 1}},
        {"SkillMode=2 EffectStayTimeB=1 EffectRepeatTimeB=0.2", {1, 1, 1}},
        {"SkillMode=2 EffectStayTimeB=0.3 EffectRepeatTimeB=0.2 Target=27", {1, 1, 0}, 2},
        {"SkillMode=3 EffectStayTimeB=1 EffectRepeatTimeB=0.2 EffectTimeB=0.3", {1, 1, 1}},
        {"SkillMode=4 EffectTimeB=0.5", {1, 1, 1}},
        {"SkillMode=5 SpeedB=600 SpeedD=600 Continued=1 SkillAction2=Dash", {1, 1, 1}},
        {"SkillMode=5 Continued=1", {1, 1, 1}},  // without speeds in its data, the hero's charge arrives at once
        {"SkillMode=7 EffectStayTimeB=0.5 EffectRepeatTimeB=0.1", {5, 5, 5}},
        {"SkillMode=8 SkillAction1=SkillSweep", {1, 1, 1}},
        {"SkillMode=9 EffectStayTimeB=0.5 EffectRepeatTimeB=0.1", {5, 5, 5}},
        {"SkillMode=10 EffectStayTimeB=0.3 SpeedD=300", {1, 1, 1}},
        {"SkillMode=10 EffectStayTimeB=0.3", {0, 0, 0}},
        {"SkillMode=11 SpeedB=300 EffectStayTimeB=1 EffectRepeatTimeB=0.5", {3, 3, 3}},
        {"SkillMode=12", {1, 1, 1}},
        {"SkillMode=13 SpeedB=300", {1, 1, 1}},
        {"SkillMode=14 SpeedB=300 EffectStayTimeB=1 EffectRepeatTimeB=0.5 SkillRange=25", {2, 2, 0}},
        {"SkillMode=15 EffectStayTimeB=1 Target=14", {1, 0, 0}},
        {"SkillMode=16 SpeedB=300 SkillRange=85", {1, 1, 0}},
        {"SkillMode=17 EffectStayTimeB=0.5 Target=14", {1, 0, 0}},
    };
    for (auto& [skill, hits, seconds] : cases) {
        SCOPED_TRACE(skill);
        Range range(skill);
        ASSERT_TRUE(range.cast());
        range.run(seconds);
        if (std::string_view(skill).find("Target=27") != std::string_view::npos) {
            EXPECT_EQ(range.hits(0) + range.hits(1) + range.hits(2), 2);  // which two foes are hit is random
        } else {
            for (size_t i = 0; i < 3; ++i) EXPECT_EQ(range.hits(i), hits[i]) << "foe " << i;
        }
        EXPECT_TRUE(range.skills.empty());
        EXPECT_FALSE(range.hero().isInActionRelease);
        EXPECT_TRUE(range.hero().doAction(range.stunt)) << "must be free again";
        EXPECT_NEAR(range.hero().posX, 130, 1e-6) << "must be back";
    }
}
