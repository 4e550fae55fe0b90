// The screen of a match-3 level: touches, boosters, the clock, offers, and a board that agrees with the rules.
#include "puzzle/level/level_screen.h"
#include "server/server.h"

#include <regex>

#include "engine/director.h"
#include "host/clock.h"
#include "items/package_mgr.h"
#include "login/reconnect.h"
#include "profile/cooldown.h"
#include "puzzle/puzzle_player.h"
#include "puzzle/rules/bot.h"
#include "puzzle/rules/cells.h"
#include "puzzle/rules/obstacles/obstacles.h"
#include "puzzle/rules/pass.h"
#include "runtime/repository.h"
#include "runtime/user_default.h"
#include "tests/puzzle/board_test.h"
#include "tests/puzzle/puzzle_game_test.h"

namespace puzzle {

class PuzzleScreen : public PuzzleGameTest {
protected:
    static constexpr int64_t STEP_LEVEL = 1037, TIME_LEVEL = 1032;

    PuzzleScreen() {
        enterGame();
        give("mBasicInfo", "PlayerFlag", PF_Puzzle);
    }
    ~PuzzleScreen() override { director().speed = 1; }

    void rest() {
        ASSERT_TRUE(until([] { return !level().board->isPlaying(); }, 300));
    }
    void drag(Cell a, Cell b) { driver.drag(getPointByColRow(a), getPointByColRow(b)); }
    // Makes the weakest swaps until the level ends or asks the player something.
    void playBadly() {
        director().speed = 5;
        while (level().isAtRest()) {
            const Hint weakest = FindOne(level().combat).back();
            level().swapCells(weakest.a, weakest.b);
            rest();
        }
        director().speed = 1;
    }
    static uint64_t seedThatEndsIn(Outcome outcome, int64_t wayPoint) {
        for (uint64_t seed = 1; seed < 100; ++seed) {
            pCombat game(*MapCondition(wayPoint), seed);
            while (game.outcome == Outcome::Playing) {
                const Hint weakest = FindOne(game).back();
                game.swap(weakest.a, weakest.b);
            }
            if (game.outcome == outcome) return seed;
        }
        throw std::runtime_error("no seed ends so");
    }
};

TEST_F(PuzzleScreen, AHammerAndFiveMoreMovesWinWithTheScoreOfTheRules) {
    constexpr Cell HAMMERED{4, 4};
    std::optional<Bot> twin;
    std::vector<Lesson::Move> moves;
    auto playOn = [&] {
        while (twin->isPlaying()) {
            const Lesson::Move& next = moves.emplace_back(twin->choose());
            twin->game.swap(next.a, next.b);
        }
    };
    uint64_t seed = 0;
    for (bool wonLate = false; !wonLate;) {
        ASSERT_LT(++seed, 100u);
        twin.emplace(*MapCondition(STEP_LEVEL), seed);
        moves.clear();
        if (twin->game.use(pItemTypeHammer, HAMMERED) != Outcome::Playing) continue;
        playOn();
        if (twin->game.use(pItemTypeAddStep) != Outcome::Playing) continue;
        playOn();
        wonLate = twin->game.outcome == Outcome::Won && twin->game.step > int(moves.size());
    }

    give("mBasicInfo", "Gold", 43 + 66);
    begin(STEP_LEVEL, seed);
    tap("booster3");
    EXPECT_EQ(basic().Gold, 43 + 66) << "its window says what it does and costs";
    tap("XCmenuhomepageSelector17_12");
    EXPECT_TRUE(sees("购买飞碟道具成功"));
    tap("booster3");
    driver.touch(getPointByColRow(HAMMERED));
    rest();
    EXPECT_EQ(level().combat.step, 0);
    for (const Lesson::Move& next : moves) {
        if (level().combat.stepsLeft() == 0) {
            EXPECT_TRUE(sees("步数用完了"));
            tap("继续");
            rest();
            EXPECT_EQ(level().combat.stepsLeft(), 5);
        }
        drag(next.a, next.b);
        if (&next == &moves.back()) until("奖励时间");
        rest();
    }
    pass(2);
    EXPECT_EQ(level().topBar->child<Label>("score")->text, std::to_string(twin->game.PVEScore));
    EXPECT_EQ(level().board->mended, 0);
    EXPECT_TRUE(PGameData->gameEnd);
    EXPECT_EQ(PGameData->PVEScore, twin->game.PVEScore);
    EXPECT_EQ(PGameData->costStep, int(moves.size()));
    EXPECT_EQ(PGameData->itemCost, (std::map<int64_t, int>{{110000003, 1}, {110000007, 1}}));
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("continuityTen"), 1);
}

TEST_F(PuzzleScreen, TwoTapsSwapPiecesButNotDuringAMove) {
    begin(STEP_LEVEL);
    const BoardState before = level().combat;
    for (Cell cell : ALL_CELLS)
        if (const Cell right = shifted(cell, 0, 1); checkBound(right) && canSwapCells(before, cell, right) &&
                                                    pCombat(level().combat).swap(cell, right) == Outcome::Refused) {
            drag(cell, right);
            pass(.5);
            EXPECT_EQ(level().board->token(cell)->position, getPointByColRow(cell));
            break;
        }
    EXPECT_TRUE(before == level().combat);

    const Hint first = FindOne(level().combat).front();
    driver.touch(getPointByColRow(first.a));
    driver.touch(getPointByColRow(first.b));
    ASSERT_TRUE(level().board->isPlaying());
    const Hint second = FindOne(level().combat).front();
    driver.touch(getPointByColRow(second.a));
    driver.touch(getPointByColRow(second.b));
    driver.back();
    rest();
    EXPECT_EQ(level().combat.step, 1);
    EXPECT_FALSE(sees("继续游戏"));
}

TEST_F(PuzzleScreen, ABoosterCanBeDisarmedAndUsedThreeTimes) {
    begin(STEP_LEVEL);
    GetPackageMgr().addTempItem(110000103, 1);
    GetPackageMgr().addTempItem(110000102, 4);
    tap("booster3");
    EXPECT_EQ(level().boosters->useItemType, pItemTypeHammer);
    tap("booster3");
    EXPECT_FALSE(level().boosters->useItemType);
    tap("booster3");
    tap("取消");
    EXPECT_FALSE(level().boosters->useItemType);
    for (int use = 1; use <= 4; ++use) {
        tap("booster2");
        rest();
    }
    EXPECT_TRUE(sees("本局使用次数已用完"));
    EXPECT_EQ(GetPackageMgr().getItemCount(110000002), 1);
    begin(STEP_LEVEL);
    EXPECT_EQ(GetPackageMgr().getItemCount(110000002), 0) << "temporary boosters end with their level";
}

TEST_F(PuzzleScreen, EqualPiecesBounceBackAndTheBoosterStaysArmed) {
    begin(STEP_LEVEL);
    GetPackageMgr().addTempItem(110000106, 1);
    tap("booster6");
    const BoardState& game = level().combat;
    Cell left;
    for (Cell cell : ALL_CELLS)
        if (const Cell right = shifted(cell, 0, 1); canSwapCells(game, cell, right))
            if (game[cell].piece == game[right].piece) left = cell;
    drag(left, shifted(left, 0, 1));
    pass(.05);
    EXPECT_NE(level().board->token(left)->position, getPointByColRow(left));
    pass(.5);
    EXPECT_EQ(level().board->token(left)->position, getPointByColRow(left));
    EXPECT_EQ(level().boosters->useItemType, pItemTypeForeceChange);
}

TEST_F(PuzzleScreen, PropsTakeEffectBeforeTheFirstMove) {
    begin(STEP_LEVEL, 1, {110000107, 110000102, 110000105});
    EXPECT_EQ(level().combat.stepsLeft(), level().level.gateStep + 3);
    EXPECT_EQ(GetPackageMgr().getTempItemCount(110000002), 1);
    EXPECT_EQ(level().combat.where([](const Square& at) { return isSpecial(at.piece.iconIndex); }).count(), 2);
    begin(TIME_LEVEL, 1, {110000101});
    EXPECT_NEAR(level().secondsLeft, level().level.gateTime + 10, .3);
}

// Checks each number in the description of a booster or prop, by its unit.
TEST_F(PuzzleScreen, BoostersGiveWhatTheirDescriptionsPromise) {
    static const std::regex NUMBER("([0-9]+)(步|秒|点能量|×)");
    int held = 0;
    for (int booster = 1; booster < 200; ++booster) {
        const int64_t item = FIRST_BOOSTER_ITEM + booster;
        const std::string note = Repository.Item[item]->Note;
        for (std::sregex_iterator at(note.begin(), note.end(), NUMBER), end; at != end; ++at, ++held) {
            SCOPED_TRACE(note);
            const int promised = std::stoi((*at)[1]);
            const std::string unit = (*at)[2];
            const bool chosenBefore = booster >= pPropTime;
            if (unit == "点能量") {
                give("mBasicInfo", "StaminaUpTime", gameTime());
                give("mBasicInfo", "Stamina", 10);
                give("mPackageMgr", "Count", 1, item);
                EXPECT_TRUE(GetPackageMgr().UseItem(item, 1, 0));
                EXPECT_EQ(basic().Stamina, 10 + promised);
                continue;
            }
            if (unit == "×") {
                TestBoard board("");
                board.use(Booster(booster), 44);
                EXPECT_EQ(board.told<BoosterUsed>().at(0).cells.size(), size_t(promised * promised));
                continue;
            }
            const bool clock = unit == "秒";
            begin(clock ? TIME_LEVEL : STEP_LEVEL, 1, chosenBefore ? std::vector{item} : std::vector<int64_t>());
            if (!chosenBefore) {
                if (clock) level().secondsLeft = 5;
                GetPackageMgr().addTempItem(item, 1);
                EXPECT_TRUE(level().useBooster(Booster(booster)));
                rest();
            }
            if (!clock) EXPECT_EQ(level().combat.stepsLeft(), level().level.gateStep + promised);
            else EXPECT_NEAR(level().secondsLeft, promised + (chosenBefore ? level().level.gateTime : 0), .3);
        }
    }
    EXPECT_GE(held, 7);
}

TEST_F(PuzzleScreen, ThePauseStopsTheClockAndMoreTimeCanBeBought) {
    begin(TIME_LEVEL);
    pass(10.2);
    driver.back();
    pass(20);
    EXPECT_EQ(level().secondsLeft, level().level.gateTime - 11);
    tap("继续游戏");
    director().speed = 5;
    until("时间到了", 60);
    director().speed = 1;
    give("mBasicInfo", "Gold", 46);
    tap("继续");
    rest();
    EXPECT_NEAR(level().secondsLeft, 15, .2) << "the flight to the clock costs none of them";
    EXPECT_EQ(basic().Gold, 0);
    until("时间到了");
    tap("放弃");
    ASSERT_TRUE(until([] { return PGameData->gameEnd; }));
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("Fail1032"), 1);
}

TEST_F(PuzzleScreen, ALevelWaitsForAPlayerWhoMinimisesTheGame) {
    begin(TIME_LEVEL);
    pass(5);
    const double left = level().secondsLeft;
    OnEnterBackground();
    pass(60);
    EXPECT_EQ(level().secondsLeft, left);
    hostClock.advance(7200);
    OnEnterForeground();
    pass(1);
    EXPECT_FALSE(sees("您已离开游戏太久")) << screen();
    EXPECT_NEAR(level().secondsLeft, left - 1, .1);
}

TEST_F(PuzzleScreen, ALostLevelScoresNothingAndEndsTheStreak) {
    LuaUserDefault.setIntegerForKey("continuityTen", 4);
    begin(STEP_LEVEL, seedThatEndsIn(Outcome::OutOfMoves, STEP_LEVEL));
    playBadly();
    tap("放弃");
    ASSERT_TRUE(until([] { return PGameData->gameEnd; }));
    EXPECT_GT(level().combat.PVEScore, 0);
    EXPECT_EQ(PGameData->PVEScore, 0);
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("continuityTen"), 0);
}

TEST_F(PuzzleScreen, AReliveClearsHalfOfTheRoad) {
    begin(ROAD_LEVEL, seedThatEndsIn(Outcome::RoadFull, ROAD_LEVEL));
    playBadly();
    EXPECT_EQ(level().combat.roadLength, 10);
    give("mBasicInfo", "Gold", 39);
    ServerPlayer& player = *game.server->player(game.server->lastPlayer());
    EXPECT_NE(game.server->actFor(player, SYS_BASIC, "buyReliveTimes", Value::array()).code, 0);
    give("mBasicInfo", "Gold", 40);
    until([this] { return driver.reaches("XCmenu3201_02"); });
    EXPECT_FALSE(driver.reaches("close")) << "a cross reacts at once, so a touch meant for a piece would end the play";
    tap("XCmenu3201_02");
    EXPECT_TRUE(until([] { return level().board->shown.roadLength == 5; }));
    rest();
    EXPECT_TRUE(level().isAtRest());
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_EQ(level().board->mended, 0);
}

TEST_F(PuzzleScreen, ARunOfFourMakesAStripeThatSweepsItsLine) {
    begin(10001);
    pCombat& combat = level().combat;
    for (Cell cell : ALL_CELLS) combat[cell].piece = pieceOf(2 + (cell.row * 2 + cell.col) % 4);
    for (int key : {11, 12, 23, 14}) combat[getRowCol(key)].piece = pieceOf(1);
    level().board->match(combat);
    drag({2, 3}, {1, 3});
    ASSERT_TRUE(until([] { return isStripe(level().board->shown.valueAt({1, 3})); }));
    EXPECT_EQ(level().board->token({1, 3})->look.pictures.size(), 2u);
    rest();

    combat[{4, 4}].piece = pieceOf(TYPE_ELEMINATE_4_ROW + 1);
    level().board->match(combat);
    std::vector<Ref<Token>> line;
    for (int col = 1; col <= pMaxCol; ++col) line.push_back(level().board->token({4, col}));
    GetPackageMgr().addTempItem(110000103, 1);
    level().useBooster(pItemTypeHammer, {4, 4});
    rest();
    for (const Ref<Token>& piece : line) EXPECT_FALSE(piece);
}

TEST_F(PuzzleScreen, AnOverlappingWaveBeginsAsSoonAsItsCellsAreFree) {
    begin(10001);
    BoardView& board = *level().board;
    // Lets the piece at the foot of a column burst, so that all above it fall.
    auto burstAt = [&](int col, bool overlaps) {
        pCombat& combat = level().combat;
        Detection found;
        Subset hit{.eoeType = EOEliminatType_1, .anchor = {1, col}};
        found.InsertSubsetListInfo(hit, hit.anchor, PVEANIMATE_ELIMINATE, combat.valueAt(hit.anchor));
        found.add(hit);
        eliminateAllCryStalNodeInfos(combat, found, overlaps);
    };
    const Ref<Token> first = board.token({1, 1}), beside = board.token({1, 8}), fallen = board.token({2, 1}),
                     patient = board.token({1, 4});
    level().act([&] {
        burstAt(1, false);
        burstAt(8, true);
        burstAt(1, true);
        burstAt(4, false);
        return Outcome::Playing;
    });
    auto hasBurst = [&](const Ref<Token>& piece) {
        for (Cell cell : ALL_CELLS)
            if (piece && board.token(cell) == piece.lock()) return false;
        return true;
    };
    ASSERT_TRUE(until([&] { return hasBurst(first); }));
    EXPECT_TRUE(hasBurst(beside));
    ASSERT_TRUE(until([&] { return hasBurst(fallen); }));
    EXPECT_EQ(fallen->position, getPointByColRow({1, 1})) << "it has landed first";
    EXPECT_FALSE(hasBurst(patient));
    rest();
    EXPECT_EQ(board.mended, 0);
}

TEST_F(PuzzleScreen, WhatIsNewOnTheBoardSpringsUp) {
    const TokenPtr piece = make<Token>();
    piece->springUp();
    piece->advance(.02);
    EXPECT_LT(piece->scale.x, .9);
    piece->advance(1);
    EXPECT_EQ(piece->scale, Vec2(1, 1));
}

TEST_F(PuzzleScreen, AGroundhogEatsOnWhileTheColumnsBehindItFall) {
    begin(1006);
    pCombat& combat = level().combat;
    const std::vector<Cell>& path = level().level.paths.front();
    for (size_t i = 1; i <= 3; ++i) combat[path[i]].find(pTYPE_Element_Light)->state = 1;
    level().board->match(combat);
    level().act([&] { return processElementTurbo(combat), Outcome::Playing; });
    pass(.4);
    // A groundhog sets out after half a second, and needs 0.3 s for each cell of its path.
    for (size_t i = 1; i <= 3; ++i) {
        EXPECT_TRUE(level().board->token(path[i])) << i;
        pass(.3);
        EXPECT_FALSE(level().board->token(path[i])) << i;
    }
    rest();
    EXPECT_EQ(level().board->mended, 0);
}

TEST_F(PuzzleScreen, ATapInTheBonusTimeBringsTheResultWithItsFullScore) {
    begin(1005, 3);
    Bot bot(level().level, 3);
    bot.moves = 100;  // lessons dictate only the first moves of a level, so the bot now chooses freely
    director().speed = 5;
    while (level().isAtRest()) {
        bot.game = level().combat;
        const Lesson::Move next = bot.choose();
        level().swapCells(next.a, next.b);
        if (level().combat.outcome == Outcome::Playing) rest();
    }
    ASSERT_EQ(level().combat.outcome, Outcome::Won);
    until("奖励时间");
    director().speed = 1;
    EXPECT_FALSE(PGameData->gameEnd);
    driver.touch(BOARD_MIDDLE);
    EXPECT_TRUE(PGameData->gameEnd);
    EXPECT_EQ(PGameData->PVEScore, level().combat.PVEScore);
    until("继续", 5);
}

TEST_F(PuzzleScreen, AWarningWaitsForThePraiseAndNeitherBlocksThePlayer) {
    begin(STEP_LEVEL);
    level().act([] {
        level().combat.tell(Tip{PVE_TIP_SHOWNICE, 2});
        level().combat.tell(Tip{PVE_TIP_LAST5});
        return Outcome::Playing;
    });
    pass(.25);
    EXPECT_TRUE(level().isAtRest());
    EXPECT_TRUE(sees("漂亮"));
    until("还剩", 3);
}

// Plays one level for each kind of obstacle.
TEST_F(PuzzleScreen, AnimationsEndWithTheRulesBoardAndCanBeLeftAtAnyMoment) {
    director().speed = 6;
    for (int64_t wayPoint :
         {1006, 1012, 1022, 1025, 1033, 1050, 1057, 1058, 1064, 1067, 1076, 1081, 1084, 1088, 1098,
          1105, 1113, 1117, 1121, 1128, 1136, 1151, 1158, 1181, 1188, 1201, 1226, 1256, 1291, 10001}) {
        begin(wayPoint);
        Bot bot(level().level, 1);
        for (int moves = 1; moves <= 12 && level().isAtRest(); ++moves) {
            bot.game = level().combat;
            bot.moves = 100;  // lessons dictate only the first moves of a level, so the bot now chooses freely
            const Lesson::Move next = bot.choose();
            level().swapCells(next.a, next.b);
            if (moves < 12) rest();
        }
        pass(double(wayPoint % 7) / 50);
        EXPECT_EQ(level().board->mended, 0) << wayPoint;
    }
}

}  // namespace puzzle
