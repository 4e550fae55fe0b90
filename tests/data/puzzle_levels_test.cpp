// Checks the match-3 mode's levels and lessons: they fit each other, use every obstacle, and can be won.
#include <gtest/gtest.h>

#include "engine/fault.h"
#include "puzzle/map_constants.h"
#include "puzzle/rules/bot.h"
#include "puzzle/rules/level_text.h"
#include "runtime/repository.h"

namespace puzzle {

TEST(PuzzleLevels, AreWholeAndTheBotWinsEach) {
    loadRepository();
    for (int64_t level = MIN_MAPID; level <= MAX_MAPID; ++level) EXPECT_TRUE(MapCondition(level)) << level;
    EXPECT_FALSE(MapCondition(MAX_MAPID + 1));
    for (const auto& [number, level] : puzzleLevels()) {
        SCOPED_TRACE(number);
        const auto [one, two, three] = level.starCondition;
        EXPECT_TRUE(0 < one && one < two && two < three);
        EXPECT_LE(level.passCondition.size(), 4u);
        for (int item : level.items) EXPECT_TRUE(Repository.Item[item]) << item;
        EXPECT_TRUE(std::ranges::count(level.items, 110000002)) << "the reshuffle is sold before every level";
        if (level.passScore > 0)
            EXPECT_NE(level.gateDesc.find(std::to_string(level.passScore)), std::string::npos) << level.gateDesc;
        int stars = 0;
        for (uint64_t seed = 1; seed <= 20 && !stars; ++seed)
            if (Bot bot(level, seed); bot.playToTheEnd()) stars = level.honor(bot.game.PVEScore);
        EXPECT_GT(stars, 0);
    }
    EXPECT_EQ(faultsIn("puzzle/"), std::vector<std::string>{});
}

TEST(PuzzleLevels, TheFirstLevelHasItsTargetStepsAndRewards) {
    const Level& first = *MapCondition(1001);
    EXPECT_EQ(first.passCondition, (std::vector<Target>{{pTYPE_PhyAttack, 12}}));
    EXPECT_EQ(first.gateStep, 14);
    for (auto [score, stars] : {std::pair{199, 0}, {200, 1}, {499, 2}, {500, 3}}) EXPECT_EQ(first.honor(score), stars);
    EXPECT_EQ(first.awards(1).Power, 0);
    EXPECT_EQ(first.awards(3).Power, 3);
    EXPECT_EQ(first.awards(3).Money, 700);
    EXPECT_EQ(targetIcon(pTYPE_PhyAttack), "Piece.1");
}

TEST(PuzzleLevels, EveryObstacleAndTargetStandsOnTheMapSixTimes) {
    std::map<std::string, int> levelsWith;
    for (int64_t number = MIN_MAPID; number <= MAX_MAPID; ++number) {
        const Level& level = *MapCondition(number);
        std::set<std::string> things;
        for (const auto& row : level.rows)
            for (const Square& square : row) {
                for (const Overlay& overlay : square.overlays()) things.emplace(factsOf(overlay.value).name);
                things.insert("piece " + std::to_string(std::max(square.piece.iconIndex, square.piece.subType)));
                if (square.piece.tempItem) things.insert("box");
                if (square.piece.isDisguise) things.insert("disguise");
            }
        for (const Target& target : level.passCondition) things.insert("target " + std::to_string(target.type));
        if (!level.portals.empty()) things.insert("portal");
        if (level.randomStorm.step) things.insert("storm");
        if (level.blood) things.insert("cloud monster");
        if (std::ranges::max(level.VertexColMaxRow)) things.insert("generator");
        for (const std::string& thing : things) ++levelsWith[thing];
    }
    // At least six levels must have each obstacle. One level is enough for each kind of fence. The obstacle "road"
    // isn't needed, because it belongs to a limited-time activity.
    for (const KindFacts& facts : KIND_FACTS)
        if (!(bitOf(facts.kind) & kinds(pType_Barrier_CNFill, pTYPE_Mark)))
            EXPECT_GE(levelsWith[std::string(facts.name)],
                      bitOf(facts.kind) & (LEFT_FENCES | DOWN_FENCES | bitOf(pTYPE_NONE)) ? 1 : 6)
                << facts.name;
    for (const char* thing :
         {"piece 50", "piece 51", "piece 54", "piece 67", "box", "disguise", "portal", "storm", "cloud monster",
          "generator", "target 8", "target 31", "target 33", "target 35", "target 37", "target 69"})
        EXPECT_GE(levelsWith[thing], 6) << thing;
}

TEST(PuzzleLevels, EveryLessonCanBeFollowedBeforeTheGoalIsMet) {
    for (const auto& [number, lesson] : puzzleLessons()) {
        SCOPED_TRACE(number);
        const Level& level = *MapCondition(number);
        if (!lesson.script.board.empty()) {
            const pCombat drawn(level, 1);
            for (Cell cell : ALL_CELLS)
                EXPECT_EQ(bool(drawn[cell].piece), lesson.script.board.at(indexOf(cell)) != 0) << keyOf(cell);
        }
        for (uint64_t seed = 1; seed <= 200; ++seed) {
            pCombat game(level, seed, &lesson.script);
            for (const auto& [booster, a, b] : lesson.moves) {
                ASSERT_EQ(booster ? game.use(*booster, a, b) : game.swap(a, b), Outcome::Playing)
                    << "seed " << seed << ", at " << keyOf(a) << "\n"
                    << printArray(game);
                if (booster) EXPECT_EQ(level.items[0], FIRST_BOOSTER_ITEM + *booster);
            }
        }
    }
}

TEST(PuzzleLevels, TheLessonsMovesDoWhatTheyTeach) {
    for (auto [number, counted] :
         {std::pair{1006, 1}, {1012, 1}, {1019, 3}, {1023, 2}, {1039, 3}, {1047, 1}, {1057, 3}}) {
        Bot bot(*MapCondition(number), 1);
        for (const Lesson::Move& move : bot.lesson->moves) bot.play(move);
        EXPECT_GE(bot.game.pCRecords[0].Index, counted) << number;
    }
}

TEST(PuzzleLevels, LessonsPointOnlyAtWhatIsThere) {
    const std::vector<std::tuple<int, Kind, std::vector<int>>> places{{1014, pBuffer_TYPE_IceCube, {11}},
                                                                      {1016, pTYPE_Element_Barrier, {63}},
                                                                      {1019, pTYPE_Element_Reclaim, {63, 64, 65}},
                                                                      {1023, pBuffer_TYPE_Freeze, {63, 65}},
                                                                      {1025, pTYPE_Element_Rabbit, {15}},
                                                                      {1031, pTYPE_JUMP_MONSTER, {44}},
                                                                      {1039, pTYPE_Element_ColorDoor, {74}},
                                                                      {1064, pTYPE_Element_Ball_Step, {44, 45}},
                                                                      {1113, pTYPE_JUMP_MONSTER2, {53, 56}},
                                                                      {1121, pTYPE_Element_ReScure, {32, 52, 37, 57}},
                                                                      {1136, pTYPE_Element_PosionFrog, {11, 18}},
                                                                      {1151, pTYPE_Element_Shell2, {11, 18}},
                                                                      {1166, pTYPE_Element_Rabbit, {14, 15}},
                                                                      {1181, pTYPE_ClosedDoor, {34, 35}},
                                                                      {1181, pTYPE_Element_Reclaim, {64, 65}},
                                                                      {1201, pTYPE_Element_SnowMan, {44, 45, 54, 55}},
                                                                      {1226, pTYPE_JUMP_MONSTER3, {12, 14, 15, 17}},
                                                                      {1256, pTYPE_Locked_Door, {51}},
                                                                      {1291, pTYPE_WindBag, {42, 47}}};
    for (const auto& [number, kind, keys] : places)
        for (int key : keys) {
            const Square& square = MapCondition(number)->at(getRowCol(key));
            EXPECT_TRUE(square.has(kind) || square.piece.subType == kind) << number << " at " << key;
        }
}

TEST(PuzzleLevels, ALevelThatCannotBePlayedIsReportedAndLeftOut) {
    const std::string board = "board\n........\n........\n........\n........\n........\n........\n........\n........\n";
    for (std::string wrong :
         {"colours 6 never 1", "at 44 cage", "at 44 dragon", "at 49 rock", "storm 47 3 1", "steps", "jump 3"}) {
        takeFaults();
        const auto levels = readLevels(
            "1\tbad\nsteps 9\ngoal 1*9\n" + wrong + "\n" + board + "2\tgood\nsteps 9\ngoal 1*9\n" + board, wrong);
        EXPECT_EQ(takeFaults().size(), 1u) << wrong;
        EXPECT_TRUE(levels.size() == 1 && levels.contains(2)) << wrong;
    }
}

TEST(PuzzleLevels, GatesAndKeysAreKnown) {
    loadRepository();
    EXPECT_EQ(MapLockConf(1040)->star, 100);
    EXPECT_EQ(MapLockConf(1041), nullptr);
    EXPECT_EQ(planetKeyTitle(MapRewardWithKey[0]), "成功获得土星钥匙,奖励您8蓝钻");
    for (const RescueMission& mission : RESCUE_MISSIONS) EXPECT_TRUE(puzzleLevels().contains(mission.target));
    EXPECT_EQ(RescueRewards.size(), 7);
}

}  // namespace puzzle
