// Tests the match-3 board: rows of equal pieces, special pieces, damage to obstacles, the refill, boosters, and how a
// level ends. Obstacles that act by themselves have their own tests.
#include "tests/puzzle/board_test.h"

#include "puzzle/rules/cells.h"
#include "puzzle/rules/hints.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

namespace {

CellKeys block(int lowerLeft, int upperRight) { return keysOf(area(getRowCol(lowerLeft), getRowCol(upperRight))); }
CellKeys operator+(CellKeys one, const CellKeys& other) {
    std::set<int> all(one.begin(), one.end());
    all.insert(other.begin(), other.end());
    return {all.begin(), all.end()};
}

struct FirstWave {
    CellKeys gone;
    std::map<int, int> made;
    int points;

    explicit FirstWave(const TestBoard& board) {
        const Wave wave = board.told<Wave>().at(0);
        points = pointsOf(wave);
        for (const SubsetAction& subset : wave.set)
            for (const CellAction& action : subset.list) {
                if (action.eliminateType == PVEANIMATE_ELIMINATE) gone = gone + CellKeys{keyOf(action.cell)};
                if (action.eliminateType > PVEANIMATE_ELIMINATE) made[keyOf(action.cell)] = action.value;
            }
    }
};

// A part of the board where moving the piece at 53 down makes a row of three equal pieces in the cells 42, 43 and 44.
const std::string A_RUN = "at 42 44 53 value=1;";

}  // namespace

TEST(PuzzleBoard, EachKindOfSwapClearsItsCellsAndScores) {
    struct Case {
        const char* name;
        std::string level;
        int from, to;
        CellKeys gone;
        std::map<int, int> made;
        int points;
    };
    // clang-format off
    const std::vector<Case> cases{
        {"three", A_RUN, 53, 43, {42, 43, 44}, {}, 30},
        {"two runs", A_RUN + "at 43 52 54 value=2", 53, 43, {42, 43, 44, 52, 53, 54}, {}, 30 + 60},
        {"four across", A_RUN + "at 45 value=1", 53, 43, {42, 44, 45}, {{43, 21}}, 50},
        {"four upright", "at 23 33 44 53 value=1", 44, 43, {23, 33, 53}, {{43, 11}}, 50},
        {"five", A_RUN + "at 41 45 value=1", 53, 43, {41, 42, 44, 45}, {{43, 40}}, 100},
        {"a T", A_RUN + "at 23 33 value=1", 53, 43, {23, 33, 42, 44}, {{43, 31}}, 150},
        {"five across three", A_RUN + "at 41 45 23 33 value=1", 53, 43, {23, 33, 41, 42, 44, 45}, {{43, 40}}, 100},
        {"small mushrooms", "at 42 44 53 value=7", 53, 43, {42, 44}, {{43, 8}}, 30},
        {"big mushrooms", "at 42 44 45 53 value=8", 53, 43, block(42, 45), {}, 30},
        {"a stripe in a run", A_RUN + "at 42 value=21", 53, 43, block(12, 82) + CellKeys{43, 44}, {}, 30 + 200 + 7 * 15},
        {"a stripe sets off another", A_RUN + "at 42 value=11;at 47 value=22", 53, 43, block(41, 48) + block(17, 87), {}, 30 + 400 + 12 * 15},
        {"a blast takes the new stripe", A_RUN + "at 45 value=11", 53, 43, block(41, 48) + block(13, 83), {}, 50 + 400 + 12 * 15},
        {"a crystal stops a line", A_RUN + "at 42 value=11;at 46 crystal", 53, 43, block(41, 46), {}, 30 + 200 + 2 * 15},
        {"a bend", A_RUN + "at 42 value=31", 53, 43, block(31, 53) + CellKeys{44}, {}, 30 + 250 + 7 * 15},
        {"sand saves a stripe", A_RUN + "at 42 sand value=11", 53, 43, {43, 44}, {}, 30 + 100},
        {"two stripes", "at 44 value=11;at 45 value=22", 44, 45, block(41, 48) + block(14, 84), {}, 500 + 14 * 15},
        {"bend and stripe", "at 41 value=31;at 51 value=22", 41, 51, block(11, 83), {}, 1000 + 23 * 15},
        {"two bends", "at 44 value=31;at 45 value=32", 44, 45, block(22, 67), {}, 1500 + 29 * 15},
        {"bomb and colour", "at 44 value=40;at 45 11 77 value=1;at 22 sand value=1", 44, 45, {11, 44, 45, 77}, {}, 300 + 3 * 15 + 100},
        {"bomb and bend", "at 44 value=40;at 45 value=31;at 11 value=1", 44, 45, {45}, {{11, 31}, {44, 31}}, 2500 + 2 * 15},
        {"bomb and bend, through sand", "at 44 value=40;at 45 value=31;at 11 sand value=1", 44, 45, {45}, {{11, 31}, {44, 31}}, 2500 + 2 * 15 + 100},
        {"two bombs", "at 44 45 value=40", 44, 45, {44, 45}, {}, 5000 + 15},
    };
    // clang-format on
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        TestBoard board(one.level);
        ASSERT_EQ(board.swap(one.from, one.to), Outcome::Playing);
        const FirstWave wave(board);
        EXPECT_EQ(wave.gone, one.gone);
        EXPECT_EQ(wave.made, one.made);
        EXPECT_EQ(wave.points, one.points);
    }
}

TEST(PuzzleBoard, BlockedAndUselessSwapsAreRefused) {
    for (std::string level : {A_RUN + "at 53 fenceDown", A_RUN + "at 53 bambooDown", A_RUN + "at 53 sand",
                              A_RUN + "at 43 jumper", A_RUN + "at 53 shell", A_RUN + "at 44 jumper",
                              std::string("at 53 value=11"), std::string("at 53 value=40;at 43 crystal")})
        EXPECT_EQ(TestBoard(level).swap(53, 43), Outcome::Refused) << level;
    EXPECT_EQ(TestBoard(A_RUN + "at 43 fenceDown fenceLeft").swap(53, 43), Outcome::Playing);
    EXPECT_EQ(TestBoard("at 42 44 54 value=1").swap(54, 43), Outcome::Refused);
}

TEST(PuzzleBoard, SpecialsMadeByAColourBombGoOffByThemselves) {
    for (auto [calculation, fired] : {std::pair{"calculation 0", 1u}, {"calculation 1", 3u}}) {
        TestBoard board(std::string("at 44 value=40;at 45 value=31;at 11 17 value=1;at 88 value=6;") + calculation);
        board.swap(44, 45);
        EXPECT_EQ(board.told<Wave>().at(1).set.size(), fired);
        EXPECT_EQ(board.told<Wave>().at(1).set[0].anchor, (Cell{4, 4})) << "the highest first";
        EXPECT_FALSE(board.game.where([](const Square& at) { return at.piece.iconIndex == 31; }));
    }
    TestBoard board("at 44 45 value=40;at 88 value=6;at 11 rock;goal 46*2");
    board.swap(44, 45);
    EXPECT_EQ(board.told<Wave>().at(1).set.at(0).list.size(), 64u);
    EXPECT_EQ(board.counted(), 1);
}

TEST(PuzzleBoard, ObstaclesTakeOneHitAPassAndCountByTheirKind) {
    struct Case {
        std::string level;
        int key, kind, layersLeft, counted, points;  // layersLeft is 0 if the hit has removed the obstacle
    };
    // clang-format off
    const std::vector<Case> cases{
        {"at 33 rock;goal 46*9",                   33, 46, 0, 1, 130},
        {"at 33 rock rock;goal 46*9",              33, 46, 1, 0, 130},
        {"at 23 rock;goal 46*9",                   23, 46, 1, 0, 30},
        {"at 33 wood;goal 41*9",                   33, 41, 2, 0, 130},
        {"at 42 desert desert;goal 42*9",          42, 42, 1, 1, 1030},
        {"at 33 desert;goal 42*9",                 33, 42, 1, 0, 30},
        {"at 42 frost;goal 44*9",                  42, 44, 0, 1, 1030},
        {"at 42 sand;at 32 rock;goal 46*9",        32, 46, 1, 0, 130},
        {"at 43 bambooLeft;goal 49*9",             43, 49, 0, 1, 130},
        {"at 42 bambooLeft;goal 49*9",             42, 49, 1, 0, 30},
        {"at 33 jumper;goal 47*9",                 33, 47, 0, 1, 130},
        {"at 33 poison;goal 52*9",                 33, 52, 0, 1, 130},
        {"at 33 crystal;goal 4*9",                 33, 54, 0, 0, 30},
        {"at 45 value=11;at 48 rock;goal 31*9",    48, 46, 0, 2, 50 + 400 + 11 * 15 + 100},
    };
    // clang-format on
    for (const Case& one : cases) {
        SCOPED_TRACE(one.level);
        TestBoard board(A_RUN + one.level);
        board.swap(53, 43);
        const BoardState& after = board.beats.at(1).after;
        const Overlay* overlay = after[getRowCol(one.key)].find(one.kind);
        EXPECT_EQ(bool(overlay), one.layersLeft > 0);
        if (overlay) EXPECT_EQ(overlay->layersLeft(), one.layersLeft);
        EXPECT_EQ(after.pCRecords[0].Index, one.counted);
        EXPECT_EQ(after.PVEScore, one.points);
    }
}

TEST(PuzzleBoard, APairOfSpecialsCountsOnceForItsTarget) {
    TestBoard band("at 44 value=31;at 45 value=12;goal 35*3"), bomb("at 44 value=40;at 45 value=13;goal 37*3");
    band.swap(44, 45);
    bomb.swap(44, 45);
    EXPECT_EQ(band.counted(), 1);
    EXPECT_EQ(bomb.counted(), 1);
}

TEST(PuzzleBoard, ASpecialIsNotMadeUnderSand) {
    TestBoard board("at 42 43 44 45 value=1;at 43 sand");
    board.passMoves();
    EXPECT_EQ(board.beats.at(0).after.valueAt({4, 3}), 1);
}

TEST(PuzzleRefill, PiecesFindTheirWayIntoEmptyCells) {
    struct Case {
        std::string level;
        // `path` holds the cells through which a piece falls into the first emptied cell; none if that cell stays
        // empty.
        CellKeys emptied, path;
    };
    const std::vector<Case> cases{
        {"", {13, 23}, {13, 33}},
        {"", {73, 83}, {73, 93}},
        {"at 23 33 gap", {13}, {13, 43}},
        {"at 83 73 gap", {63}, {63, 73}},
        {"at 33 wall", {13, 23}, {13, 34}},
        {"at 33 wall;leftFirst 3", {23}, {23, 32}},
        {"at 33 fenceDown;at 34 fenceDown", {23}, {23, 32}},
        {"at 33 wall;at 34 fenceLeft;at 24 fenceLeft;at 32 sand", {23}, {}},
        {"at 32 33 34 rock", {23}, {}},
        {"at 23 wall;generators 1 3", {13}, {13, 23}},
        {"portal 16 83", {83}, {83, 16}},
        {"portal 16 83", {73, 83}, {73, 83, 16}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.level);
        TestBoard board(one.level);
        for (int key : one.emptied) board[key].piece = {};
        std::vector<Drop> drops;
        FillElements(board.game, &drops);
        CellKeys path;
        for (const Drop& drop : drops)
            if (keyOf(drop.path.pointAt(1)) == one.emptied[0])
                for (Cell point : drop.path.points) path.push_back(keyOf(point));
        EXPECT_EQ(path, one.path);
    }
}

TEST(PuzzleRefill, EndsEvenWherePortalsLeadInACircle) {
    TestBoard board("portal 13 83");
    board[43].piece = {};
    EXPECT_TRUE(FillElements(board.game, nullptr));
}

TEST(PuzzleRefill, NoDropOvertakesAnEarlierOne) {
    TestBoard board("at 23 33 43 gap");
    board[13].piece = {};
    std::vector<Drop> drops;
    FillElements(board.game, &drops);
    EXPECT_DOUBLE_EQ(drops.at(0).speed, 265);  // the speed of a piece that falls over four cells
    EXPECT_DOUBLE_EQ(drops.at(1).speed, 265. / 4);
}

TEST(PuzzleRefill, CellsMarkedEmptyWaitForTheRockAboveThem) {
    TestBoard board("at 11 21 empty;at 31 rock");
    board.passMoves();
    EXPECT_EQ(board.value(11), 0);
    board.use(pItemTypeHammer, 31);
    EXPECT_TRUE(board.value(11) && board.value(21) && board.value(31));
}

TEST(PuzzleRefill, AToyLeavesAtItsExitAndTheNextOneComes) {
    TestBoard board("toys 2 columns 4;at 24 toy");
    board.game.dropScript();
    board.use(pItemTypeHammer, 14);
    EXPECT_EQ(board.counted(), 1);
    EXPECT_GE(board.game.PVEScore, 10030);
    EXPECT_EQ(board.game.toys().count(), 1);
    EXPECT_EQ(board.told<Hook>(), std::vector{TOY_COLLECTED});
}

TEST(PuzzleHints, ShowThePairFirstThenTheLongestRun) {
    const std::vector<Hint> hints = FindOne(TestBoard("at 31 32 34 35 23 value=2;at 61 62 64 value=1").game);
    ASSERT_GE(hints.size(), 3u);
    EXPECT_TRUE(hints[0].cells.has({8, 8}));
    EXPECT_EQ(keysOf(hints[1].cells), (CellKeys{23, 31, 32, 34, 35}));
    EXPECT_EQ(hints.back().kind, EOEliminatType_3);
    EXPECT_FALSE(hasMove(TestBoard("at 88 value=5;at 44 value=11;at 45 value=12 shell").game));
}

TEST(PuzzleHints, AmongEqualRunsTheOneThatHelpsTheGoalComesFirst) {
    TestBoard board("toys 1 columns 1;at 81 toy;at 25 26 28 value=1;at 61 62 64 value=2");
    EXPECT_EQ(keysOf(FindOne(board.game).at(1).cells), (CellKeys{61, 62, 64})) << "under the toy";
}

TEST(PuzzleHints, ABoardWithoutAMoveIsReshuffledOrLost) {
    TestBoard board("at 88 value=5;at 44 value=11;at 11 sand");
    board[44].piece.flower = 12;
    EXPECT_EQ(checkMatrixbeforeEnd(board.game), Outcome::Playing);
    const std::vector<Shift> shifts = board.told<Reshuffled>().at(0).shifts;
    EXPECT_EQ(shifts.size(), 63u);
    for (auto [from, to] : shifts) {
        EXPECT_NE(from, to);
        EXPECT_EQ(board.game[to].piece.flower, keyOf(from) == 44 ? 12 : 0);
    }
    EXPECT_TRUE(hasMove(board.game) && !cellsInRuns(board.game));

    TestBoard stuck("board;########;########;########;########;########;########;########;.#######");
    EXPECT_EQ(stuck.use(pItemTypeFresh), Outcome::Refused);
    EXPECT_EQ(checkMatrixbeforeEnd(stuck.game), Outcome::Lost);
    stuck.level.wayPoint = ROAD_LEVEL;
    EXPECT_EQ(checkMatrixbeforeEnd(stuck.game), Outcome::Won) << "an activity's score counts";
}

TEST(PuzzleBoosters, EachWorksOnlyOnCertainCells) {
    // For each kind of cell, which boosters work on it: h the hammer, w the wand, p the power magic.
    for (auto [things, takes] : std::vector<std::pair<std::string, std::string>>{{"value=1", "hwp"},
                                                                                 {"value=11", "h-p"},
                                                                                 {"value=40", "h--"},
                                                                                 {"rock", "h--"},
                                                                                 {"crystal", "h--"},
                                                                                 {"swallower", "h--"},
                                                                                 {"ball subStep=3", "h--"},
                                                                                 {"wall", "---"},
                                                                                 {"toy", "---"},
                                                                                 {"shell", "---"},
                                                                                 {"frog", "---"},
                                                                                 {"tempItem=3", "---"}}) {
        const TestBoard board("at 44 " + things);
        std::string taken = "hwp";
        for (size_t i = 0; Booster booster : {pItemTypeHammer, pItemTypeMagic, pItemTypePowerMagic})
            if (++i; !board.game.pveCheckItemCanUse({4, 4}, booster)) taken[i - 1] = '-';
        EXPECT_EQ(taken, takes) << things;
    }
}

TEST(PuzzleBoosters, PowerMagicClearsItsBlockAndCanBeUndone) {
    TestBoard board("at 22 sand;goal 45*2");
    const BoardState before = board.game;
    board.use(pItemTypePowerMagic, 11);
    EXPECT_EQ(FirstWave(board).gone, block(11, 28) + block(11, 82));
    EXPECT_EQ(board.counted(), 1);
    board.use(pItemTypeBack);
    EXPECT_TRUE(before == board.game);
    EXPECT_EQ(board.use(pItemTypeBack), Outcome::Refused);
}

TEST(PuzzleBoosters, AnUndoKeepsTheMoveSpentAndTheMovesBought) {
    TestBoard board(A_RUN + "at 42 ball subStep=3 award=4");
    EXPECT_EQ(board.use(pItemTypeBack), Outcome::Refused) << "there is nothing to take back yet";
    board.swap(53, 43);
    EXPECT_EQ(board.game.stepsLeft(), 33);
    board.use(pItemTypeAddStep);
    board.use(pItemTypeBack);
    EXPECT_EQ(board.game.stepsLeft(), 34);
    EXPECT_EQ(board.game.PVEScore, 0);
}

TEST(PuzzleBoosters, WandsAndPropsHaveTheirEffectOnTheBoard) {
    TestBoard board("at 11 disguise");
    board.use(pItemTypeMagic, 11);
    EXPECT_TRUE(board[11].piece == pieceOf(14) || board[11].piece == pieceOf(24));
    board.use(pItemTypeForeceChange, 11, 12);
    EXPECT_EQ(board.value(11), 6);
    board[44].piece = board[45].piece = pieceOf(1);
    EXPECT_EQ(board.use(pItemTypeForeceChange, 44, 45), Outcome::Refused) << "nothing would change";
    board.use(pPropMagic);
    EXPECT_EQ(board.game.where([](const Square& at) { return isSpecial(at.piece.iconIndex); }).count(), 4);
    board.use(pPropSteps);
    EXPECT_EQ(board.game.stepsLeft(), 33);
    board.use(pItemTypeEnergyBomb);
    EXPECT_EQ(FirstWave(board).gone.size(), 64u);
}

TEST(PuzzleEnd, MovesThatAreLeftBecomeStripes) {
    TestBoard board(A_RUN + "goal 1*3;steps 8");
    EXPECT_EQ(board.swap(53, 43), Outcome::Won);
    EXPECT_EQ(board.told<Passed>().size(), 1u);
    EXPECT_EQ(pointsOf(board.told<StepsAwarded>().at(0)), 7 * 2500);
    EXPECT_EQ(board.game.stepsLeft(), 0);
    EXPECT_FALSE(board.game.where([](const Square& at) { return isSpecial(at.piece.iconIndex); }));
    EXPECT_EQ(board.use(pItemTypeAddStep), Outcome::Refused);

    TestBoard nothingToAward("goal 46*1;board;########;########;########;########;########;########;########;r#######");
    nothingToAward[11].insert(pTYPE_NONE);
    EXPECT_EQ(nothingToAward.use(pItemTypeHammer, 11), Outcome::Won);
}

TEST(PuzzleEnd, ALevelOutOfMovesCanBeExtendedOrGivenUp) {
    TestBoard board(A_RUN + "steps 1");
    EXPECT_EQ(board.swap(53, 43), Outcome::OutOfMoves);
    EXPECT_EQ(board.told<Tip>().back().type, PVE_TIP_FAIL);
    EXPECT_EQ(board.use(pItemTypeHammer, 11), Outcome::Refused);
    EXPECT_EQ(board.use(pItemTypeAddStep), Outcome::Playing);
    EXPECT_EQ(board.game.stepsLeft(), 5);
    board.game.step += 4;
    EXPECT_EQ(board.swap(88, 87), Outcome::OutOfMoves);
    EXPECT_EQ(board.game.giveUp(), Outcome::Lost);
}

TEST(PuzzleEnd, AScoreLevelIsPlayedToItsEnd) {
    EXPECT_EQ(TestBoard(A_RUN + "score 30;steps 2").swap(53, 43), Outcome::Playing);
    EXPECT_EQ(TestBoard(A_RUN + "score 30;steps 1").swap(53, 43), Outcome::Won);
    EXPECT_EQ(TestBoard(A_RUN + "score 31;steps 1").swap(53, 43), Outcome::OutOfMoves);

    TestBoard timed(A_RUN + "score 30;time 60");
    EXPECT_EQ(timed.game.timeUp(), Outcome::OutOfMoves);
    EXPECT_EQ(timed.use(pItemTypeFunnel), Outcome::Playing);
    EXPECT_EQ(timed.swap(53, 43), Outcome::Playing);
    EXPECT_EQ(timed.game.timeUp(), Outcome::Won);
}

TEST(PuzzleEnd, ALongChainAndAGreatBlastArePraisedOnce) {
    const auto praise = [](TestBoard& board) {
        std::vector<int> degrees;
        for (const Tip& tip : board.told<Tip>())
            if (tip.type == PVE_TIP_SHOWNICE) degrees.push_back(tip.extype);
        return degrees;
    };
    TestBoard blast("at 44 value=11;at 45 value=21");  // two swapped striped pieces clear a row and a column
    blast.swap(44, 45);
    EXPECT_EQ(praise(blast), std::vector{2});

    for (auto [wavesBefore, degrees] : {std::pair{1, std::vector<int>{}}, {2, {2}}, {5, {1}}}) {
        TestBoard chain(A_RUN);
        chain.game.changeElement(getRowCol(53), getRowCol(43));
        chain.game.move.eliminateNormalSoundStep = wavesBefore;
        eliminateRuns(chain.game);
        EXPECT_EQ(praise(chain), degrees) << wavesBefore;
    }
}

TEST(PuzzleEnd, TipsComeInTheirOrder) {
    TestBoard board("steps 5");
    checkMatrixbeforeEnd(board.game);
    ++board.game.step;
    checkMatrixbeforeEnd(board.game);
    std::vector<TipKind> kinds;
    for (const Tip& tip : board.told<Tip>()) kinds.push_back(tip.type);
    EXPECT_EQ(kinds, (std::vector{PVE_TIP_LAST5, PVE_TIP_ADDSTEP, PVE_TIP_LAST4, PVE_TIP_WIN}));
}

TEST(PuzzleSetUp, DrawsFromTheLevelsColours) {
    Level level = *MapCondition(1001);
    level.eliminatElements = {.randomNum = 4, .Inevitable = {1, 2}, .NotInevitable = {5}, .InevitableRate = {{1, 3}}};
    for (uint64_t seed = 0; seed < 20; ++seed) {
        const pCombat game(level, seed);
        const std::set colours(game.normalElimimateSets.begin(), game.normalElimimateSets.end());
        EXPECT_TRUE(colours.size() == 4 && colours.contains(1) && colours.contains(2) && !colours.contains(5));
        EXPECT_EQ(game.randomElimimateSets.size(), 10u);
        EXPECT_GE(std::ranges::count(game.randomElimimateSets, 1), 3);
    }
    for (size_t col : {1, 2, 3}) level.rows[1][col].piece = pieceOf(1);
    EXPECT_EQ(pCombat(level, 1).outcome, Outcome::Lost) << "a fixed run can't be drawn away";
}

}  // namespace puzzle
