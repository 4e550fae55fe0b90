// Tests the prices, rewards and refusals of the server for the early screens of the match-3 mode.
#include "heroes/card_record.h"
#include "items/equipment/item_record.h"
#include "puzzle/early/early_rules.h"
#include "server/answers/friends.h"
#include "server/answers/puzzle.h"
#include "social/friend_limits.h"
#include "tests/server/server_test.h"

namespace puzzle {

// The tests send operations straight to the server and read the code of its answer, where 0 means
// done. The player starts in the match-3 mode with an empty purse.
class PuzzleEarlyServer : public ServerTest {
protected:
    PuzzleEarlyServer() {
        makePuzzlePlayer(*server, *player);
        holds(0, 0);
    }
    template <class... Arguments>
    int64_t ask(const std::string& operation, Arguments... arguments) {
        return ServerTest::ask(SYS_BASIC, operation, arguments...);
    }
    void holds(int64_t money, int64_t gold) { basic().Money = money, basic().Gold = gold; }
    std::pair<int64_t, int64_t> purse() { return {basic().Money, basic().Gold}; }
    // A reference into the event's flags, so tests can both read a counter and set it.
    int64_t& value(EarlyValue which) { return player->event(COOL_PUZZLE_BOXES, COOLDOWN_INFI).Flag[which]; }
    // The new piece takes the next number, so `ItemUUID` afterwards names the piece given last.
    int64_t givePiece(int64_t dataId) { return player->items.add({++basic().ItemUUID, dataId}).UUID; }
    // Plays level 1001 with just the score for the given stars: 3 reads `starCondition[2]`, while
    // 0 scores nothing and is no win. Energy is refilled first, so that a long series of calls
    // never runs out.
    void win(int stars) {
        basic().Stamina = 30;
        ServerTest::ask(SYS_MAP, "readyGo", true, 1001, 1, Value::array());
        const int score = stars ? MapCondition(1001)->starCondition[size_t(stars - 1)] : 0;
        ServerTest::ask(SYS_MAP, "upload", Value{{"wayPoint", 1001}, {"PVEScore", score}});
    }
    static constexpr std::pair<int64_t, int64_t> EMPTY{0, 0};
};

TEST_F(PuzzleEarlyServer, ATravellerIsSoldOnceAtHisPrice) {
    for (auto [slot, money, gold] : {std::tuple(2, 0, 388), {3, 28888, 0}, {7, 488888, 0}}) {
        // One coin or diamond short, such as 387 of 388, and never below zero for the currency
        // that isn't asked for.
        holds(std::max(money - 1, 0), std::max(gold - 1, 0));
        EXPECT_NE(ask("TravellerGet", slot), 0) << slot;
        holds(money, gold);
        EXPECT_EQ(ask("TravellerGet", slot), 0) << slot;
        EXPECT_EQ(purse(), EMPTY);
    }
    // He isn't owned yet, so he can't be chosen.
    EXPECT_EQ(ask("TravellerChoose", 4000001), ERROR_INDEX);
    EXPECT_EQ(ask("TravellerChoose", 1001), ERROR_INDEX) << "a hero of the card game";
    EXPECT_EQ(ask("TravellerGet", 1), 0);
    holds(0, 9999);
    // 1 and 2 are owned by now, and 0 and 8 lie outside the range of 1 to 7. The full purse rules
    // out the price as the reason.
    for (int slot : {0, 1, 2, 8}) EXPECT_NE(ask("TravellerGet", slot), 0) << slot;
}

TEST_F(PuzzleEarlyServer, EveryLevelOfEveryTravellerHasItsPrice) {
    holds(9999999, 9999);
    for (int slot = 1; slot <= 7; ++slot) ask("TravellerGet", slot);
    // The four steps below take 1600 coins and 11 diamonds in total. The last argument picks the
    // currency: 1 for coins, 2 for diamonds.
    holds(400 + 1200, 3 + 8);
    // A single `|` sends both requests even if the first fails, and the result is 0 only if both
    // succeed.
    EXPECT_EQ(ask("TravellerStunt", 4000001, 1) | ask("TravellerHPMax", 4000001, 2), 0);
    EXPECT_EQ(ask("TravellerStunt", 4000101, 2) | ask("TravellerHPMax", 4000101, 1), 0);
    EXPECT_EQ(purse(), EMPTY);
    EXPECT_EQ(ask("TravellerStunt", 4000001, 0), ERROR_INDEX);

    // With nothing in the purse, a level without a price would be raised instead of refused, so
    // this finds gaps in the price tables.
    for (int id : CardIDs)
        for (const char* operation : {"TravellerStunt", "TravellerHPMax"})
            for (int64_t level = 1; level < 15; ++level) {
                player->cards[id].SkillLv = {level, level};
                EXPECT_EQ(ask(operation, id, 1), ERROR_NOTENOUGH_MONEY) << id << " at " << level;
                EXPECT_EQ(ask(operation, id, 2), ERROR_NOTENOUGH_GOLD) << id << " at " << level;
            }
    // The loop left the skill at 14. Coins pay for the last step, and the diamonds must survive
    // the attempt to go beyond it.
    holds(4279, 999);
    EXPECT_EQ(ask("TravellerStunt", 4000001, 1), 0);
    EXPECT_EQ(ask("TravellerStunt", 4000001, 2), ERROR_KNOWN) << "level 15 is the last";
    EXPECT_EQ(purse(), std::pair(0L, 999L));
}

TEST_F(PuzzleEarlyServer, PiecesRiseForCoinsUpToQualityAAndForDiamondsAbove) {
    // The fourth digit of the id decides the currency: 1 and 3 here cost coins, 4 and 5 diamonds.
    // The last three digits are the level, so a raise adds one to the id: 11330129 becomes
    // 11330130.
    for (auto [id, money, gold] : {std::tuple(11210001, 200, 0),
                                   {11230001, 1000, 0},
                                   {11330129, 5508, 0},
                                   {11240001, 0, 2},
                                   {11450129, 0, 44}}) {
        const int64_t piece = givePiece(id);
        EXPECT_NE(ask("PieceLevelUp", piece), 0) << id;
        holds(money, gold);
        EXPECT_EQ(ask("PieceLevelUp", piece), 0) << id;
        EXPECT_EQ(std::pair(purse(), player->items[piece].DataID), std::pair(EMPTY, id + 1L));
    }
    holds(99999, 999);
    // 130 is the highest level of a piece.
    EXPECT_EQ(ask("PieceLevelUp", givePiece(11220130)), ERROR_KNOWN);
    EXPECT_EQ(ask("PieceLevelUp", givePiece(10010100)), ERROR_INDEX) << "a piece of the card game";
}

TEST_F(PuzzleEarlyServer, EachDrawTakesItsOwnPriceAndNoSeriesIsHeldTwice) {
    holds(28888, 128);
    EXPECT_EQ(ask("PieceDraw", DRAW_BOX), GOODS_NOT_EXIST) << "a free draw never takes coins";
    // One free draw. Each kind then succeeds once and fails the second time, since its own means
    // are used up.
    value(Box) = 1;
    for (DrawKind kind : {DRAW_MONEY, DRAW_GOLD, DRAW_BOX}) {
        EXPECT_EQ(ask("PieceDraw", kind), 0) << kind;
        EXPECT_NE(ask("PieceDraw", kind), 0) << kind;
    }
    EXPECT_EQ(std::pair(purse(), value(Box)), std::pair(EMPTY, 0L));

    std::set<int64_t> results;
    for (int draw = 0; draw < 400; ++draw) {
        // Refilled each round, so that refunds don't add up and the sums below concern one draw.
        holds(28888, 128);
        ASSERT_EQ(ask("PieceDraw", draw % 2 ? DRAW_GOLD : DRAW_MONEY), 0);
        results.insert(integer(field(extra, "result")));
        // What a draw paid back in coins. A draw for diamonds leaves the 28888 untouched, so they
        // are subtracted; a draw for coins has spent them, so whatever is there came back.
        const int64_t back = basic().Money - (draw % 2 ? 28888 : 0);
        ASSERT_EQ(back, integer(field(extra, "Money")));
        // A refund as high as the price would make draws for coins free.
        ASSERT_LT(back, 28888);
    }
    EXPECT_EQ(results.size(), 3u);
    // 400 draws leave 15 pieces, because a repeated series is paid out or raised instead of being
    // added.
    EXPECT_EQ(player->items.all().size(), 15u);
}

TEST_F(PuzzleEarlyServer, DailyMissionsCountWinsPayOnceAndComeAgain) {
    // Four wins, as the game without stars doesn't count. The next one is the fifth, which
    // completes mission 1.
    for (int stars : {3, 0, 1, 3, 2}) win(stars);
    EXPECT_EQ(ask("MissionClaim", 1), ERROR_KNOWN);
    win(1);
    holds(0, 15);
    EXPECT_EQ(ask("MissionBuy", 1), ERROR_KNOWN) << "it is done";
    EXPECT_EQ(ask("MissionClaim", 2), ERROR_KNOWN);
    EXPECT_EQ(ask("MissionClaim", 1) | ask("MissionBuy", 2), 0);
    EXPECT_EQ(std::pair(purse(), value(PetBox)), std::pair(std::pair(5000L, 0L), 50L));
    // Diamonds are at hand, so the refusals come from the missions being claimed already.
    holds(0, 99);
    for (int id : {1, 2}) EXPECT_TRUE(ask("MissionClaim", id) && ask("MissionBuy", id)) << id;
    EXPECT_EQ(ask("MissionBuy", 3), ERROR_KNOWN) << "only daily ones are sold";

    // Level 1010 is passed, which completes mission 3. Its reward is a free draw.
    basic().MaxMap = 1011;
    EXPECT_EQ(ask("MissionClaim", 3), 0);
    EXPECT_EQ(std::pair(value(Box), value(PetBox)), std::pair(1L, 50L));
    // A new day clears the daily wins and claims, so mission 1 is unfinished and can be bought
    // again, while mission 3 stays claimed.
    hostClock.advance(ONE_DAY_SEC);
    EXPECT_TRUE(ask("MissionClaim", 1) && ask("MissionClaim", 3));
    EXPECT_EQ(ask("MissionBuy", 1), 0);
}

TEST_F(PuzzleEarlyServer, EachGameRefusesTheOtherGamesOperations) {
    ask("TravellerGet", 1);
    EXPECT_EQ(ServerTest::ask(SYS_ITEM, "decompose", Value::array({givePiece(11210001)})), ERROR_KNOWN);
    EXPECT_EQ(ServerTest::ask(SYS_CARD, "setisWork", 4000001, 0), ERROR_KNOWN);
    // Enough for the operations below, so that a refusal can't be due to the price.
    holds(999999, 9999);
    for (const char* operation : {"Sign", "SevenSign", "GetShareReward", "wheelOfFortune", "joinCountryWar"})
        EXPECT_EQ(ask(operation, 1), ERROR_KNOWN) << operation;
    EXPECT_EQ(ServerTest::ask(SYS_PACKAGE, "lucky", "money", 1), ERROR_KNOWN);
    EXPECT_NE(ServerTest::ask(SYS_PACKAGE, "buy", 500001, 1), 0) << "a pill of experience";

    // From here on the player belongs to the card game, and the match-3 operations are the ones
    // refused.
    basic().PlayerFlag &= ~PF_Puzzle;
    EXPECT_EQ(ask("BuyStamina", 0, 0), ERROR_KNOWN) << "it has no limit a day";
    EXPECT_EQ(ServerTest::ask(SYS_PACKAGE, "buyItemInGame", 110000010, 1), ERROR_KNOWN);
    for (const char* operation : {"TravellerGet", "PieceDraw", "MissionBuy", "SetIsAcceptPower"})
        EXPECT_EQ(ask(operation, 2), ERROR_KNOWN) << operation;
    for (const char* operation : {"TravellerStunt", "TravellerHPMax", "TravellerChoose"})
        EXPECT_EQ(ask(operation, 4000001, 1), ERROR_KNOWN) << operation;
    // Far above the 1011 that completes mission 3 in the match-3 mode, yet it must not count here.
    basic().MaxMap = 100011;
    EXPECT_EQ(ask("MissionClaim", 3), ERROR_KNOWN);
    // The piece from the refused `decompose` is still there, so it isn't a missing piece that
    // causes the refusal.
    EXPECT_EQ(ask("PieceLevelUp", basic().ItemUUID), ERROR_KNOWN);
}

TEST_F(PuzzleEarlyServer, APlayerWhoRefusesEnergyGetsNone) {
    // Energy passes between friends, so without this the refusal below could have another cause.
    ASSERT_EQ(becomeFriends(*server, *player, server->standIn().id), 0);
    ask("SetIsAcceptPower", 0);
    EXPECT_EQ(askAs(server->standIn(), SYS_SOCIAL, "sendPower", player->id), GIFTS_UNWANTED);
    ask("SetIsAcceptPower", 1);
    // The same gift now arrives: the refused attempt doesn't block a later one.
    EXPECT_EQ(askAs(server->standIn(), SYS_SOCIAL, "sendPower", player->id), 0);
}

}  // namespace puzzle
