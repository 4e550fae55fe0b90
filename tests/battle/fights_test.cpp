// Whole small fights, from the entrance to the end.
#include <gtest/gtest.h>

#include "fight.h"

namespace {

SideEntries side(int64_t firstId, const std::vector<int>& cards) {
    SideEntries entries;
    for (int id : cards) entries.cards.push_back({.UUID = firstId++, .DataID = id});
    return entries;
}

// The exact course of a fight, for comparing two fights.
struct Course {
    int loser = 0;
    double seconds = 0, chance = 0;
    std::vector<double> places;
    bool operator==(const Course&) const = default;
};

Course fight(const std::vector<int>& friends, const std::vector<int>& enemies, double seed, bool watched = false) {
    GameScene world(CombatTypeInstance);
    world.watched = watched;
    world.random.SRANDOM(seed);
    world.setSides(side(1001, friends), side(101, enemies));
    world.fixPosId();
    world.startRound();
    Course course;
    while (!world.isOver && world.time < 200) {
        world.step();
        world.cues.clear();
        for (Card* card : world.cards) course.places.push_back(card->posX), course.places.push_back(card->getHP());
    }
    course.loser = world.losingSide, course.seconds = world.time, course.chance = world.random.state();
    return course;
}

}  // namespace

TEST(Fight, TheStrongerSideWinsAndTheSameSeedGivesTheSameFight) {
    const int weak = fighter("", "MaxHP=500 Attack=60 CriticalRdm=1000"),
              strong = fighter("", "MaxHP=2000 Attack=120 ResistRdm=1000");
    const Course won = fight({strong, strong, strong}, {weak, weak, weak}, 5);
    EXPECT_EQ(won.loser, CardGroupEnemy);
    EXPECT_GT(won.seconds, 4);
    EXPECT_LT(won.seconds, 60);
    EXPECT_EQ(fight({weak, weak, weak}, {strong, strong, strong}, 5).loser, CardGroupFriend);
    EXPECT_TRUE(won == fight({strong, strong, strong}, {weak, weak, weak}, 5));
    EXPECT_TRUE(won == fight({strong, strong, strong}, {weak, weak, weak}, 5, true));
    EXPECT_FALSE(won == fight({strong, strong, strong}, {weak, weak, weak}, 6));
}

TEST(Fight, ThePlayersSideLosesWhenTimeRunsOut) {
    const int wall = fighter("", "MaxHP=1000000000 Attack=1");
    const Course drawn = fight({wall}, {wall}, 1);
    EXPECT_EQ(drawn.loser, CardGroupFriend);
    EXPECT_NEAR(drawn.seconds, 120, 0.02);
}
