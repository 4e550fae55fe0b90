// Tests which heroes and bonuses a player has in each kind of fight, and how the main screen's fight is loaded,
// interrupted and ended.
#include "battle/sides.h"

#include "battle/stage_run.h"
#include "battle/view/battle_loading.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/stat_sum.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/item_mgr.h"
#include "profile/basic_info.h"
#include "social/friend_record.h"
#include "tests/game_test.h"

namespace {

struct PlayersFights : GameTest {
    PlayersFights() { enterGame(); }
};

TEST_F(PlayersFights, AReplayRepeatsTheArenaFightEvenIfTheHeroesHaveChanged) {
    auto play = [](int type, const CombatData& data) {
        GameScene world(type);
        world.combatData = data;
        world.createCombatCards(true);
        while (!world.isOver) world.step();
        // The random state shows a single extra draw even if both fights end at the same time with
        // the same loser.
        return std::tuple(world.time, world.losingSide, world.random.state(), world.allCards.at(1)->getTotalDamaged());
    };
    const Value robot{{"UUID", 1}, {"DataID", 50200020}, {"TempLevel", 3}, {"isWork", 0}, {"robotFlag", true}};
    CombatData data{.rankInfo = {{"1", 20000002}, {"4", Value::array({robot})}}, .seqData = 1715745600};
    const auto fought = play(CombatTypeArena, data);
    // The heroes are recorded before their level is raised. CombatTypeView fights with this
    // record, so its result stays the same, while CombatTypeArena takes the player's present
    // heroes in spite of the record, so its result changes.
    data.groupFriend = challengersHeroes();
    give("mCardMgr", "Level", 200, 1001);
    EXPECT_EQ(play(CombatTypeView, data), fought);
    EXPECT_NE(play(CombatTypeArena, data), fought);

    // The server's reports of arena fights must name the winner whom the replay shows.
    for (const Value& challengers : {data.groupFriend, challengersHeroes()}) {
        // The record from before the raise is judged first, then one with the stronger heroes. The
        // challenger has won when the replay's losing side is the enemy's.
        data.groupFriend = challengers;
        const Value record{{"groupFriend", challengers}, {"groupEnemy", at(data.rankInfo, 4)}, {"data", data.seqData}};
        EXPECT_EQ(challengerWins(record), std::get<1>(play(CombatTypeView, data)) == CardGroupEnemy);
    }
}

TEST_F(PlayersFights, EnemiesOfTheExpeditionFightAtTheLevelThatItsScreenShows) {
    auto stats = [](int monster, int level) {
        GameScene march(CombatTypeMarch);
        return Card(march, {.DataID = monster, .Level = level}, CardGroupEnemy).MaxHP;
    };
    EXPECT_GT(stats(55200401, 40), stats(55200401, 15));
    // Two steps in the monster's number are worth 200 levels: 55200403 at level 15 equals 55200401
    // at level 200 + 15 = 215.
    EXPECT_EQ(stats(55200403, 15), stats(55200401, 215));
}

TEST_F(PlayersFights, ModesAddTheirBonusesAndTheAngerOfTheLastFight) {
    GameScene trial(CombatTypeInstance);
    trial.combatData.armyIndex = ArmyType_Normal;
    for (auto [instance, favours] : {std::pair(300001, true), {100011, true}, {100021, false}}) {
        trial.combatData.instanceID = instance;
        EXPECT_EQ(resetCombatData(trial).friends.cards.at(0).extStatsID.at(0) != InvalidStatsID, favours) << instance;
    }
    // The bonus belongs to the fight's own data. If it were written to the player's hero, it would
    // turn up here in the main screen's fight.
    EXPECT_TRUE(resetCombatData(*gWorldData).friends.cards.at(0).extStatsID.empty()) << "no bonus stays on the hero";

    // The anger is stored with the card that GetFlag returns, and it has to be there before the
    // new fight creates its cards.
    give("mCardMgr", "Anger", 2500, GetCardMgr().GetFlag()->UUID);
    GameScene march(CombatTypeMarch);
    march.createCombatCards(true);
    EXPECT_EQ(march.ensigns[CardGroupFriend].ensignAnger, 2500);
}

// Checks in which kinds of fights each improvement of a hero counts: the main screen's stages, guard bosses, trials,
// the tower, the arena.
TEST_F(PlayersFights, EachImprovementOfAHeroCountsInItsModes) {
    constexpr int64_t HERO = 1001, FORGED = 77, HELMET = 78, ARMOUR = 79;
    CardRecord& hero = *GetCardMgr().getUnit(HERO);
    GetItemMgr().units[FORGED] = {.UUID = FORGED, .DataID = 10010100, .Level = 50};
    GetItemMgr().units[HELMET] = {.UUID = HELMET, .DataID = 10024101};
    GetItemMgr().units[ARMOUR] = {.UUID = ARMOUR, .DataID = 10034101};
    ItemGroupRecord& column = GetItemGroupMgr().units[1001];
    column.CardID = HERO;
    // The hero starts with nothing worn and, through the Country of 0 below, without that bonus,
    // so that these gains are absent until their turn comes.
    column.ItemID = {};
    const int fate = Repository.Card[hero.DataID]->FateID[0];
    GetBasicInfo().unit.Country = 0;

    // Turns a hero's strength in one mode into a single number. The percentages are worked in,
    // because an improvement may raise only them. The world gets the data for all the modes at
    // once, so that one function serves them all.
    auto worthIn = [](int type) {
        GameScene world(type);
        world.MissionID = 100001;
        world.combatData = {.rankInfo = {{"4", Value::array()}}, .armyIndex = ArmyType_Normal, .instanceID = 300001};
        const Card figure(world, resetCombatData(world).friends.cards.at(0), CardGroupFriend);
        const StatValues& stat = figure.stat;
        return stat.MaxHP + withPct(stat.Attack, stat.AttackPct) + withPct(stat.Magic, stat.MagicPct) +
               withPct(stat.Defence, stat.DefencePct) + withPct(stat.MagicDefence, stat.MagicDefencePct);
    };
    constexpr std::array MODES{CombatTypeMap, CombatTypeDekaron, CombatTypeInstance, CombatTypeTower, CombatTypeArena};
    struct Gain {
        const char* what;
        std::function<void()> happens;
        std::array<bool, MODES.size()> counts;
    };
    // The gains pile up and are not taken back, so the worth is measured anew before each one. A
    // false demands that the mode shows no rise.
    for (const Gain& gain :
         std::vector<Gain>{{"quality", [&] { hero.Quality = 5; }, {true, true, true, true, true}},
                           {"soul", [&] { hero.Soul = 9; }, {true, true, true, true, true}},
                           {"forge", [&] { hero.ItemID[0] = FORGED; }, {false, false, true, false, true}},
                           {"fate",
                            [&] {
                                // The partners have to be among the player's cards for the fate to
                                // count. Places in CardID that hold 0 name nobody and are skipped.
                                for (int64_t partner : Repository.Fate[fate]->CardID)
                                    if (partner)
                                        GetCardMgr().units[partner] = {.UUID = partner, .DataID = partner, .isWork = 1};
                            },
                            {false, false, true, false, true}},
                           {"country",
                            [&] { GetBasicInfo().unit.Country = Repository.Card[hero.DataID]->Country; },
                            {false, true, false, false, false}}}) {
        std::array<double, MODES.size()> before{};
        std::ranges::transform(MODES, before.begin(), worthIn);
        gain.happens();
        for (size_t i = 0; i < MODES.size(); ++i)
            EXPECT_EQ(worthIn(MODES[i]) > before[i], gain.counts[i]) << gain.what << " in mode " << MODES[i];
    }

    // Two pieces of equipment from the same set give a bonus beyond their own stats.
    auto healthWith = [&](int64_t helmet, int64_t armour) {
        column.ItemID = {0, helmet, armour, 0};
        return GetCardMgr().GetEquipStats(HERO).MaxHP;
    };
    // The value of each piece alone also holds what the hero gets with nothing worn, so that part
    // is taken off once. What the pair has beyond this sum is the bonus of the set.
    const double apart = healthWith(HELMET, 0) + healthWith(0, ARMOUR) - healthWith(0, 0);
    EXPECT_EQ(healthWith(HELMET, ARMOUR) - apart, 36000);
}

// The attack that a piece of equipment gets from refining must raise magic too, because mages and tanks hit with their
// magic.
TEST(WornPieces, RolledAttackRaisesMagicToo) {
    const StatValues piece = CalItemStats(10014101, 0, {"11/500"}, 70), plain = CalItemStats(10014101, 0, {}, 0);
    EXPECT_GT(piece.Attack, plain.Attack + 70);
    EXPECT_EQ(piece.Magic, piece.Attack);
}

TEST_F(PlayersFights, AGuardBossOpensTheMaskAndIsFoughtToTheEnd) {
    auto run = gStageRun.lock();
    bool closed = false;
    run->mask = [&](bool closes) { closed = closes; };
    pass(5);
    // The fall of the enemy's camp leads to the closed mask. The boss fight then starts while the
    // mask is closed and must open it itself.
    gWorldData->enmeybaseCamp->die();
    pass(1.8);
    EXPECT_TRUE(closed);
    run->startDekaronCombat(1001);
    EXPECT_FALSE(closed);
    // The round is noted once the boss fight has begun, because a revive during that fight must
    // not move it on. Only reStartMapCombat leads back to the stage.
    const int round = gWorldData->round;
    GameScene_revive();
    pass(1);
    EXPECT_EQ(gWorldData->round, round);
    run->reStartMapCombat();
    pass(1);
    EXPECT_FALSE(closed);
    EXPECT_TRUE(sees("当前1关"));
}

TEST_F(PlayersFights, APlayerWhoReturnedToTheCityIsNoLongerStuck) {
    auto run = gStageRun.lock();
    for (int defeat = 0; defeat < 2; ++defeat) {
        run->world->checkNextRound(CardGroupFriend);
        // Each defeat is played out before the next one is reported, with a limit of 3 s so that a
        // stuck animation fails instead of hanging.
        EXPECT_TRUE(until([&] { return !run->isInRoundAnima; }, 3));
    }
    EXPECT_TRUE(run->isStuck());
    run->revive();
    EXPECT_FALSE(run->isStuck());
}

TEST_F(PlayersFights, AStagesLevelStrengthensItsCampLikeItsMonsters) {
    auto campAt = [](int stage) {
        GameScene run(CombatTypeMap);
        // The stage has to be set before the cards are created, since the camp gets its strength
        // then.
        run.currRound = stage;
        run.createCombatCards(true);
        return run.enmeybaseCamp->MaxHP;
    };
    EXPECT_GT(campAt(100), 5 * campAt(1));
}

TEST_F(PlayersFights, ACampWithoutHeroesFallsWithinTwoSeconds) {
    GameScene run(CombatTypeMap);
    run.createCombatCards(true);
    while (run.time < 1) run.step();
    EXPECT_FALSE(run.selfbaseCamp->isDead());
    // The heroes die at about 1 s, so the end at 2.6 s comes some 1.6 s later. The limit of 60 s
    // in the loop below ends the wait if the camp never falls.
    for (Card* hero : run.currentCards[CardGroupFriend]) hero->die();
    while (!run.isOver && run.time < 60) run.step();
    EXPECT_EQ(run.losingSide, CardGroupFriend);
    EXPECT_NEAR(run.time, 2.6, .1) << "its own fall takes some of the two seconds";
}

TEST_F(PlayersFights, LoadingTakesItsFramesAndAFightCanBeEndedTwice) {
    GameScene_end();
    auto load = GameScene_init([] { return std::make_shared<GameScene>(CombatTypeCountryWar); }, [] {});
    // Each call does one frame's part of the loading and returns the percentage for the bar. The
    // first call stands outside the loop because bar.back() needs an element.
    std::vector<double> bar{load()};
    while (bar.back() < 100) bar.push_back(load());
    // A wrong count stops the test here, since bar[202] below could then lie outside the vector.
    ASSERT_EQ(bar.size(), 204u);
    EXPECT_EQ(std::vector(bar.begin(), bar.begin() + 6), (std::vector<double>{5, 10, 10, 10, 10, 11}));
    EXPECT_EQ(bar[202], 99);
    EXPECT_EQ(gWorldData->cards.size(), 132u);
    GameScene_end(), GameScene_end();
    EXPECT_TRUE(gWorldData->allCards.empty());
}

}  // namespace
