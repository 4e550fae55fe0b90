// Tests the match-3 obstacles that act by themselves between the player's moves, one by one.
#include "puzzle/rules/obstacles/obstacles.h"

#include "puzzle/rules/hints.h"

#include "tests/puzzle/board_test.h"

namespace puzzle {

TEST(PuzzleObstacles, JumpersMoveToFreeNeighboursAndABigOneSplits) {
    TestBoard board("at 11 13 jumper;at 21 23 14 sand;at 18 jumper fenceLeft;at 28 shell");
    board.passMoves();
    EXPECT_EQ(board.with(pTYPE_JUMP_MONSTER), (CellKeys{12, 13, 18})) << "only one takes the free cell";

    TestBoard big("at 11 bigJumper;at 21 sand;goal 56*2");
    big.use(pItemTypeHammer, 11);
    EXPECT_EQ(big.with(pTYPE_JUMP_MONSTER), (CellKeys{11, 12}));
    EXPECT_EQ(big.counted(), 1);
}

TEST(PuzzleObstacles, ASwallowMonsterRestsAfterAHitAndDiesOfTheSecond) {
    TestBoard board("at 11 swallower;goal 64*2;swallowers 1 0");
    board.use(pItemTypeHammer, 11);
    board.passMoves(2);
    EXPECT_TRUE(board.told<Swallowed>().empty());
    board.passMoves();
    EXPECT_EQ(board.told<Swallowed>().size(), 1u);

    board.game.dropScript();
    const int key = board.with(pTYPE_JUMP_MONSTER3).at(0);
    board[key].find(pTYPE_JUMP_MONSTER3)->state = 2;
    board.use(pItemTypeHammer, key);
    EXPECT_EQ(board.counted(), 1);
    EXPECT_EQ(board.with(pTYPE_JUMP_MONSTER3).size(), 1u) << "the next one has come with the refill";
}

TEST(PuzzleObstacles, AFlowerEatsTheBestSpecialAfterItsCount) {
    TestBoard board("at 11 18 flower cd=2;at 44 value=11;at 46 value=31;at 55 sand value=32");
    board.passMoves();
    EXPECT_EQ(board[88].piece.flower, 11);
    EXPECT_EQ(board[46].piece.flower, 18);
    board.use(pItemTypeHammer, 26);
    EXPECT_EQ(board[36].piece.flowerSteps, 2) << "the mark falls along, and a booster doesn't count";
    board.passMoves();
    EXPECT_TRUE(board.told<FlowersAte>().empty());
    board.passMoves();
    EXPECT_EQ(board.told<FlowersAte>().at(0).shifts.size(), 2u);
    EXPECT_TRUE(isColour(board.value(36)) && isColour(board.value(88)));
}

TEST(PuzzleObstacles, AClosedShellKeepsItsPieceOutOfRuns) {
    TestBoard board("at 11 shell value=1;at 12 value=1");
    board.passMoves();
    board[13].piece = pieceOf(1);
    EXPECT_FALSE(cellsInRuns(board.game));
    board.passMoves();
    EXPECT_EQ(board.counted(), 3);
    EXPECT_EQ(board.with(pTYPE_Element_Shell), CellKeys{});
}

TEST(PuzzleObstacles, AStormComesEveryFewMovesAndEndsWhenNothingIsLeft) {
    TestBoard board("storm 45 3 40");
    board.passMoves(2);
    EXPECT_EQ(board.with(pBuffer_TYPE_Freeze).size(), 0u);
    board.passMoves();
    EXPECT_EQ(board.with(pBuffer_TYPE_Freeze).size(), 40u);
    board.passMoves(3);
    EXPECT_EQ(board.with(pBuffer_TYPE_Freeze).size(), 63u);
}

TEST(PuzzleObstacles, DisguisedPiecesComeWithTheRefillAndChange) {
    TestBoard board("disguises 100 1");
    board.passMoves();
    board.use(pItemTypeHammer, 81);
    std::set<int> colours;
    for (int move = 0; move < 10; ++move) board.passMoves(), colours.insert(board.value(81));
    EXPECT_GT(colours.size(), 1u);
}

TEST(PuzzleObstacles, BallsAndBombsCountDown) {
    TestBoard board("at 88 value=5;at 18 ball subStep=3 award=5;at 44 bomb subStep=2 barrierType=41 subTypeCount=2");
    board.passMoves();
    EXPECT_EQ(board[44].piece.subStep, 1);
    board.passMoves();
    EXPECT_EQ(board.with(pTYPE_Element_Barrier), (CellKeys{33, 34, 35}));
    EXPECT_TRUE(board.value(33) == 0 && board[44].piece.subType == 0 && board[18].piece.subStep == 1);
    board.passMoves();
    EXPECT_FALSE(board.game.piecesOf(pTYPE_Element_Ball_Step));
    EXPECT_EQ(board.game.gateStep, 30);
}

TEST(PuzzleObstacles, PoisonTakesPlainPiecesFirstUnlessOneWasDestroyed) {
    TestBoard board("at 11 poison;at 21 value=11");
    board.passMoves();
    EXPECT_EQ(board.with(pTYPE_Element_Poison), (CellKeys{11, 12}));

    TestBoard hit("at 18 33 poison;at 42 44 53 value=1");
    hit.swap(53, 43);
    EXPECT_EQ(hit.with(pTYPE_Element_Poison), CellKeys{18});

    for (auto [beside, byFrog] : {std::pair{"value=1", true}, {"value=11", false}}) {
        TestBoard both(std::string("at 18 poison;at 11 frog;at 21 wall;at 12 ") + beside);
        both.passMoves();
        EXPECT_EQ(both.told<PoisonSpread>().at(0).byFrog, byFrog);
    }
}

TEST(PuzzleObstacles, ClimbersRiseAndEscapeOneMoveAfterReachingTheTop) {
    for (auto [level, after] :
         std::vector<std::pair<std::string, CellKeys>>{{"at 31 rabbit value=1", {41}},
                                                       {"at 31 rabbit value=1;at 41 rock", {51}},
                                                       {"at 31 rabbit value=1;at 41 51 rock", {31}},
                                                       {"at 31 41 rabbit value=1", {41, 51}},
                                                       {"at 31 41 ufo", {41, 51}},
                                                       {"at 31 ufo;at 41 51 wall;at 61 rock", {71}},
                                                       {"at 31 ufo;at 41 rock;at 51 sand", {31}}}) {
        TestBoard board(level);
        board.passMoves();
        EXPECT_EQ(keysOf(board.game.piecesOf(pTYPE_Element_Rabbit) | board.game.toys()), after) << level;
    }
    // A rabbit and a ufo climb up the board. Here they jump over the row from which they would leave it.
    for (const char* level :
         {"at 31 rabbit value=1;at 41 rock;rabbits 0 0 4", "cargos 1 landing 4;at 31 ufo;at 41 rock"}) {
        TestBoard board(level);
        board.passMoves();
        EXPECT_EQ(board.game.outcome, Outcome::Playing);
        board.passMoves();
        EXPECT_EQ(board.game.outcome, Outcome::Lost);
    }
}

TEST(PuzzleObstacles, RabbitsComeOutOfHolesThatHoldAPiece) {
    TestBoard board("rabbits 2 3 8 11 13 15;at 13 rock;at 15 value=12");
    board.passMoves();
    EXPECT_FALSE(board.game.piecesOf(pTYPE_Element_Rabbit));
    board.passMoves();
    EXPECT_EQ(keysOf(board.game.piecesOf(pTYPE_Element_Rabbit)), (CellKeys{11, 15}));
    EXPECT_EQ(board.value(15), 2);

    TestBoard caught("rabbits 9 1 8 18;at 42 44 53 value=1;at 42 rabbit isMust=1;goal 67*5");
    caught.swap(53, 43);
    EXPECT_EQ(caught.counted(), 1);
    EXPECT_TRUE(caught[18].piece.isMust);
}

TEST(PuzzleObstacles, AColourDoorTakesItsColourAndThenShowsAnother) {
    TestBoard board("at 42 44 53 value=1;at 11 colourDoor subType=1;at 12 13 14 15 16 colourDoor;goal 68*9");
    const int other = board[12].find(pTYPE_Element_ColorDoor)->subType;
    board.swap(53, 43);
    EXPECT_EQ(board.counted(), 3);
    EXPECT_NE(board[11].find(pTYPE_Element_ColorDoor)->subType, 1);
    EXPECT_EQ(board[12].find(pTYPE_Element_ColorDoor)->subType, other);
}

TEST(PuzzleObstacles, AFlipDoorGivesBackWhatItHid) {
    TestBoard board("at 11 flipDoor desert desert value=11;at 13 flipDoor closed");
    board.passMoves(2);
    EXPECT_TRUE(board.value(11) == 11 && board.value(13) == 0);
    board.passMoves();
    EXPECT_TRUE(board.value(11) == 0 && board.value(13) != 0 && !board[11].has(pTYPE_Element_Reclaim));
    board.passMoves(3);
    EXPECT_EQ(board.value(11), 11);
    EXPECT_EQ(board[11].find(pTYPE_Element_Reclaim)->layersLeft(), 2);
}

TEST(PuzzleObstacles, ALockedDoorBarsItsLineUntilItEndsOrALockIsHit) {
    TestBoard board("at 42 lockedDoor subType=1 direction=2 cd=3 count=2");
    for (int locks : {0, 0, 2, 4, 6, 0, 0, 0, 2}) {
        board.passMoves();
        EXPECT_EQ(locksOf(board.game, {4, 2}).count(), locks) << "after move " << board.game.step;
    }
    const int locked = board.value(44);
    board.use(pItemTypeHammer, 44);
    EXPECT_EQ(board.with(pTYPE_Locked_Door), CellKeys{42});
    EXPECT_EQ(board.value(44), locked);
    EXPECT_EQ(board[42].find(pTYPE_Locked_Door)->currCD, 0);
}

TEST(PuzzleObstacles, ACageReleasesAtEveryThirdHit) {
    TestBoard board("at 11 cage subType=1 count=2");
    for (size_t releases : {0, 0, 1, 1, 1, 2}) {
        board.use(pItemTypeHammer, 11);
        ASSERT_EQ(board.told<CageReleased>().size(), releases);
    }
    const Beat& first = *std::ranges::find_if(
        board.beats, [](const Beat& beat) { return std::holds_alternative<CageReleased>(beat.event); });
    EXPECT_EQ(first.after.where([](const Square& at) { return at.piece.iconIndex == 1; }).count(), 2);
}

TEST(PuzzleObstacles, AnIceStormBlowsThreeTimes) {
    TestBoard board("at 11 iceStorm subType=46 eliminateNum=3;goal 60*2");
    for (int layers : {0, 2, 3, 3}) {
        EXPECT_EQ(board.counted(), 0);
        board.use(pItemTypeHammer, 11);
        const Overlay* rock = board[22].find(pBuffer_TYPE_IceCube);
        EXPECT_EQ(rock ? rock->layersLeft() : 0, layers);
    }
    EXPECT_EQ(board.counted(), 1);
}

TEST(PuzzleObstacles, AWindBagAimsAtSpecialsThenAtTheThickestRock) {
    TestBoard board("at 11 windBag count=2;at 15 rock;at 17 rock rock");
    for (int hit = 0; hit < 3; ++hit) {
        EXPECT_TRUE(board.told<WindBlew>().empty());
        board.use(pItemTypeHammer, 11);
    }
    EXPECT_EQ(keysOf(board.told<WindBlew>().at(0).targets), (CellKeys{17, 88}));
    EXPECT_EQ(board[11].find(pTYPE_WindBag)->eliminateIndex, 0);
}

TEST(PuzzleObstacles, ASnowmanCrashesOnDesertThenRocksThenPieces) {
    TestBoard board("snowman 11 6 17;at 17 desert desert;at 66 desert;at 18 rock;goal 42*9");
    for (int quarter : {11, 12, 21}) board.use(pItemTypeHammer, quarter);
    EXPECT_EQ(board.with(pTYPE_Element_SnowMan).size(), 4u);
    board.use(pItemTypeHammer, 22);
    const SnowmanCrashed crash = board.told<SnowmanCrashed>().at(0);
    EXPECT_EQ(pointsOf(crash), 2100);
    EXPECT_EQ(crash.taken.count(), 2);
    EXPECT_EQ(board.counted(), 3);
    EXPECT_TRUE(board.value(11) && board.value(18));
}

TEST(PuzzleObstacles, AGroundhogWalksAsFarAsItsPathIsLit) {
    TestBoard board("lights 2;groundhog 11 12 13 14");
    board.use(pItemTypeHammer, 13);
    EXPECT_EQ(board[13].find(pTYPE_Element_Light)->state, 0) << "a light beyond a dark one goes out";
    board.use(pItemTypeHammer, 12);
    EXPECT_EQ(board.with(pTYPE_Element_Turbo), CellKeys{12});
    board[14].find(pTYPE_Element_Light)->state = 1;
    board.use(pItemTypeHammer, 13);
    EXPECT_EQ(board.counted(), 1);
    EXPECT_EQ(board.with(pTYPE_Element_Turbo), CellKeys{11}) << "the next one has entered";
    EXPECT_EQ(board.told<Hook>(), std::vector{GROUNDHOG_ENTERED});
}

TEST(PuzzleObstacles, CloudsScrollAndTheirMonsterThrowsUntilItDies) {
    TestBoard board(
        "goal 58*99;blood 2;rect 1 11 1 1;board "
        "11;........;........;........;........;........;.......$;........;........;"
        ".......@;........;cccccccc");
    board.passMoves();
    EXPECT_EQ(board.game.currentIndex, 8) << "a cloud stands in row 3";
    board[38].erase(pTYPE_Element_Clouds);
    board.passMoves();
    EXPECT_EQ(board.told<CloudsScrolled>().at(0).rows, 3);
    ASSERT_TRUE(board.game.SWMonster);
    board.passMoves(3);
    EXPECT_TRUE(board.told<BossAttacked>().empty());
    board.passMoves();
    const std::vector<Cell> thrown = board.told<BossAttacked>().at(0).cells;
    EXPECT_TRUE(thrown.size() == 2 && thrown[0] != thrown[1]);

    EXPECT_FALSE(decreaseSWMBlood(board.game, {8, 2}, EOEliminatType_3));
    const int before = board.counted(), blood = board.game.SWMonster->blood;
    for (int hit = 0; hit < blood; ++hit) decreaseSWMBlood(board.game, {8, 1}, EOEliminatType_3);
    board.passMoves();
    EXPECT_EQ(board.counted(), before + blood + 5);
    EXPECT_EQ(board.game.piecesOf(pTYPE_Element_Ball_Step).count(), 1);
}

namespace {
const std::string ROAD = "goal 108*0;road 6 21 11 12 13 14 15 16 17 18 28 38;boss 2 3 3 2 5 9;boss 1 1 9 50 10 9;";

// Lets the player make a move far from the road.
Outcome swapAboveTheRoad(TestBoard& board) {
    for (int key : {71, 72, 83}) {
        board[key] = {};
        board[key].piece = pieceOf(1);
    }
    return board.swap(83, 73);
}
}  // namespace

TEST(PuzzleRoad, GrowsWithEveryMoveUntilItIsFull) {
    TestBoard board(ROAD);
    board.use(pItemTypeHammer, 77);
    EXPECT_EQ(board.game.roadLength, 6);
    for (int place = 11; place <= 16; ++place) board[place].piece.RMCount = 9;
    board.passMoves(3);
    EXPECT_EQ(board.game.roadLength, 9);
    EXPECT_EQ(board.told<BossAttacked>().at(0).cells.size(), 3u);
    board.passMoves();
    EXPECT_EQ(board.game.outcome, Outcome::RoadFull);
}

TEST(PuzzleRoad, ARelivedLineRestsUntilTheNextMove) {
    TestBoard board(ROAD);
    for (int place = 11; place <= 16; ++place) board[place].piece.RMCount = 9;
    board.passMoves(3);
    ASSERT_EQ(swapAboveTheRoad(board), Outcome::RoadFull);
    EXPECT_EQ(board.game.relive(), Outcome::Playing);
    EXPECT_EQ(board.game.roadLength, 5) << "half has gone";
    EXPECT_EQ(board.use(pItemTypeBack), Outcome::Refused) << "an undo would bring the monsters back";
    EXPECT_EQ(board.use(pItemTypeHammer, 77), Outcome::Playing);
    EXPECT_EQ(board.game.roadLength, 5);
    EXPECT_EQ(swapAboveTheRoad(board), Outcome::Playing);
    EXPECT_EQ(board.game.roadLength, 6) << "the shortest line is restored";
    EXPECT_EQ(board.use(pItemTypeBack), Outcome::Playing);
    EXPECT_EQ(board.use(pItemTypeHammer, 77), Outcome::Playing);
    EXPECT_EQ(board.game.roadLength, 5) << "the move was taken back";
}

TEST(PuzzleRoad, TheLastMoveEndsTheLevelAlsoIfItFillsTheRoad) {
    TestBoard board(ROAD);
    for (int place = 11; place <= 16; ++place) board[place].piece.RMCount = 9;
    board.passMoves(3);
    board.game.step = board.game.gateStep - 1;
    EXPECT_EQ(swapAboveTheRoad(board), Outcome::Won);
    EXPECT_EQ(board.told<Passed>().size(), 1u) << "the bonus time comes";
}

TEST(PuzzleRoad, ItsPiecesLoseOneHitAPassAndHurtTheBoss) {
    TestBoard board(ROAD);
    board[13].piece.RMCount = 1;
    board.use(pItemTypeHammer, 13);
    EXPECT_TRUE(board[13].piece.RMCount == 0 && board.game.SWMonster->blood == 2);
    board.use(pItemTypeHammer, 13);
    EXPECT_EQ(board.game.SWMonster->blood, 1);
    board.use(pItemTypeHammer, 16);
    EXPECT_EQ(board.counted(), 5);
    EXPECT_EQ(board.told<BossDied>().at(0).score, 10000);
    EXPECT_EQ(board.game.SWMonster->level, 2);
    EXPECT_EQ(board.game.roadLength, 7);
}

TEST(PuzzleRoad, TheLessonBeatsTheBossAndEarnsTheCoins) {
    const Lesson& lesson = puzzleLessons().at(ROAD_LEVEL);
    pCombat game(*MapCondition(ROAD_LEVEL), 1, &lesson.script);
    game.swap(lesson.moves[0].a, lesson.moves[0].b);
    EXPECT_EQ(game.pCRecords[0].Index, 5);
    game.step = 3;
    game.SWMonster->currSWMstep = 3;
    const Hint next = FindOne(game).at(0);
    EXPECT_EQ(game.swap(next.a, next.b), Outcome::Playing) << "the coins don't fill the road by themselves";
    EXPECT_GE(game.PVEScore, 40000);
    EXPECT_TRUE(game.piecesOf(pType_Barrier_RewardCoin) && !game.piecesOf(pType_Barrier_CNFill));
}

}  // namespace puzzle
