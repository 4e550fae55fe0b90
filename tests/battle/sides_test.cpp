// Who fights for a player in each kind of fight, and how the stage run is loaded, interrupted and ended.
#include "battle/sides.h"

#include "battle/stage_run.h"
#include "battle/view/battle_loading.h"
#include "heroes/card_mgr.h"
#include "tests/game_test.h"

namespace {

struct PlayersFights : GameTest {
    PlayersFights() { enterGame(); }
};

TEST_F(PlayersFights, AReplayGoesLikeTheArenaFightWhateverTheHeroesHaveBecome) {
    auto play = [](int type, const CombatData& data) {
        GameScene world(type);
        world.combatData = data;
        world.createCombatCards(true);
        while (!world.isOver) world.step();
        return std::tuple(world.time, world.losingSide, world.random.state(), world.allCards.at(1)->getTotalDamaged());
    };
    const Value robot{{"UUID", 1}, {"DataID", 50200020}, {"TempLevel", 3}, {"isWork", 0}, {"robotFlag", true}};
    CombatData data{.rankInfo = {{"1", 20000002}, {"4", Value::array({robot})}}, .seqData = 1715745600};
    const auto fought = play(CombatTypeArena, data);
    data.groupFriend = challengersHeroes();
    give("mCardMgr", "Level", 200, 1001);
    EXPECT_EQ(play(CombatTypeView, data), fought);
    EXPECT_NE(play(CombatTypeArena, data), fought);
}

TEST_F(PlayersFights, ModesBringTheirBonusesAndWhatTheLastFightLeft) {
    GameScene trial(CombatTypeInstance);
    trial.combatData.armyIndex = ArmyType_Normal;
    for (auto [instance, favours] : {std::pair(300001, true), {100011, true}, {100021, false}}) {
        trial.combatData.instanceID = instance;
        EXPECT_EQ(resetCombatData(trial).friends.cards.at(0).extStatsID.at(0) != InvalidStatsID, favours) << instance;
    }
    EXPECT_TRUE(resetCombatData(*gWorldData).friends.cards.at(0).extStatsID.empty()) << "no bonus stays on the hero";

    give("mCardMgr", "Anger", 2500, GetCardMgr().GetFlag()->UUID);
    GameScene march(CombatTypeMarch);
    march.createCombatCards(true);
    EXPECT_EQ(march.ensigns[CardGroupFriend].ensignAnger, 2500);
}

TEST_F(PlayersFights, AGuardBossOpensTheMaskAndIsFoughtToTheEnd) {
    auto run = gStageRun.lock();
    bool closed = false;
    run->mask = [&](bool closes) { closed = closes; };
    pass(5);
    gWorldData->enmeybaseCamp->die();
    pass(1.8);
    EXPECT_TRUE(closed);
    run->startDekaronCombat(1001);
    EXPECT_FALSE(closed);
    const int round = gWorldData->round;
    GameScene_revive();
    pass(1);
    EXPECT_EQ(gWorldData->round, round);
    run->reStartMapCombat();
    pass(1);
    EXPECT_FALSE(closed);
    EXPECT_TRUE(sees("当前1关"));
}

TEST_F(PlayersFights, LoadingTakesItsFramesAndTheEndMayComeTwice) {
    GameScene_end();
    auto load = GameScene_init([] { return std::make_shared<GameScene>(CombatTypeCountryWar); }, [] {});
    std::vector<double> bar{load()};
    while (bar.back() < 100) bar.push_back(load());
    ASSERT_EQ(bar.size(), 204u);
    EXPECT_EQ(std::vector(bar.begin(), bar.begin() + 6), (std::vector<double>{5, 10, 10, 10, 10, 11}));
    EXPECT_EQ(bar[202], 99);
    EXPECT_EQ(gWorldData->cards.size(), 132u);
    GameScene_end(), GameScene_end();
    EXPECT_TRUE(gWorldData->allCards.empty());
}

}  // namespace
