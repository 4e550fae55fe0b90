// Tests a fight as a whole: where the figures stand, which side loses, the clock, the camera, and the dragon soul that
// a player can call for help.
#include <gtest/gtest.h>

#include <set>

#include "battle/rules/targets.h"
#include "battle/rules/timing_table.h"
#include "battle/sides.h"
#include "battle/view/battle_view.h"
#include "engine/director.h"
#include "fight.h"
#include "profile/basic_record.h"

namespace {

SideEntries sideOf(const std::vector<int>& cards, int camp = 0) {
    SideEntries side{.baseCamp = camp};
    for (int id : cards) side.cards.push_back({.UUID = int64_t(101 + side.cards.size()), .DataID = id});
    return side;
}

void steps(GameScene& world, double seconds) {
    for (double passed = 0; passed < seconds; passed += MINFPSTIME) world.step();
}

struct World : testing::Test {
    World() { loadRepository(); }
    ~World() override { director().run(make<Node>()); }
};

}  // namespace

TEST_F(World, SidesTakeTheirRowsAndEnterMeleeFirst) {
    const int archer = fighter("AttackType=2"), flier = fighter("PosType=1"), idler = fighter("AttackType=0");
    GameScene world(CombatTypeInstance);
    world.setSides(sideOf({archer, flier, archer, idler}), sideOf({flier}));
    world.fixPosId();
    auto& mine = world.currentCards[CardGroupFriend];
    std::vector<Vec2> places;
    for (Card* card : mine) places.push_back(card->position());
    EXPECT_EQ(places, (std::vector<Vec2>{{70, 300}, {70, 377.5}, {70, 315}, {70, 325}}));
    steps(world, 0.6);
    EXPECT_TRUE(mine[1]->isOn && world.currentCards[CardGroupEnemy][0]->isOn) << "both sides at once";
    EXPECT_FALSE(mine[0]->isOn || mine[2]->isOn);
    steps(world, 0.5);
    EXPECT_TRUE(mine[0]->isOn && mine[2]->isOn);
    EXPECT_TRUE(mine[3]->hidden) << "neither melee nor ranged";

    world.setSides(sideOf({archer, flier}), sideOf({flier}));
    world.fixPosId2();
    EXPECT_EQ(mine[1]->position(), (Vec2{70, 426}));
    steps(world, 0.9);
    EXPECT_TRUE(mine[0]->isOn && !mine[1]->isOn);
}

TEST_F(World, RegroupingLeavesTheCampsWhereTheyStand) {
    GameScene world(CombatTypeMap);
    world.setSides(sideOf({fighter()}, 56001001), sideOf({fighter()}, 56002001));
    world.fixPosId();
    steps(world, 0.6);
    Card &hero = *world.currentCards[CardGroupFriend][0], &foe = *world.currentCards[CardGroupEnemy][0];
    hero.posX = 100, foe.posX = 300;
    world.checkGroupSub();
    EXPECT_EQ(hero.groupMoveX, 70 + 480 + 46);
    EXPECT_EQ(foe.groupMoveX, 402 - 480 - 46);
    steps(world, 1);
    EXPECT_EQ(world.selfbaseCamp->posX, 50);
    EXPECT_EQ(world.enmeybaseCamp->posX, 422);
}

TEST_F(World, TheCountryWarsArmiesHaveAPlaceEachAndFightToTheEnd) {
    for (bool staged : {false, true}) {
        GameScene world(CombatTypeCountryWar);
        const Sides armies = resetCombatData(world);
        world.setSides(armies.friends, armies.enemies);
        world.cwfixPosId();
        Card& first = *std::ranges::max(world.currentCards[CardGroupFriend], {}, &Card::posX);
        EXPECT_EQ(first.position(), (Vec2{550, 65}));
        if (staged) {
            world.cwfixPosIdStep2();
            steps(world, 3.5);
            EXPECT_EQ(first.posY, 28);
            EXPECT_FALSE(first.isOn);
        }
        std::set<std::pair<double, double>> places;
        for (Card* card : world.cards) places.emplace(card->posX, card->posY);
        EXPECT_EQ(places.size(), 2 * 66u);
        while (!world.isOver) world.step();
        EXPECT_LT(world.time, world.timeLimit);
    }
}

TEST_F(World, TheRulesKnowWhichSideHasLost) {
    struct Case {
        int type;
        std::vector<size_t> dead;  // who dies: 0 the hero, 1 the hero's base camp, 2 the enemy, 3 the enemy's base camp
        int loser;
    };
    const Case cases[] = {
        {CombatTypeMap, {2}, 0},
        {CombatTypeMap, {0, 3}, CardGroupEnemy},
        {CombatTypeMap, {1, 3}, CardGroupFriend},
        {CombatTypeMap, {0, 2}, CardGroupFriend},
        {CombatTypeTower, {2, 3}, CardGroupEnemy},
        {CombatTypeTower, {0, 1, 2, 3}, CardGroupFriend},
    };
    for (auto& [type, dead, loser] : cases) {
        GameScene world(type);
        world.setSides(sideOf({fighter()}, 56001001), sideOf({fighter()}, 56002001));
        for (size_t place : dead) world.cards[place]->die();
        EXPECT_EQ(world.checkGroupSuccess(), loser) << type << " " << testing::PrintToString(dead);
    }
}

TEST_F(World, AStuntThatCannotStartDoesNotHoldUpTheFight) {
    const std::string stunt = "SkillID1=" + std::to_string(row(Repository.Skill, "SkillAction1=SkillCast Target=1"));
    SmallFight fight;
    fight.line({fighter(stunt)}, {fighter(stunt)});
    for (Card* card : fight.cards) card->tbBuffType[BuffTypeSlience] = 1;
    fight.run(1);
    EXPECT_LT(fight.hero().getHP(), 1000);
    EXPECT_LT(fight.foe().getHP(), 1000);
}

TEST_F(World, StuntsKeepRechargingBetweenStagesOnly) {
    const int hero = fighter("SkillID1=" + std::to_string(row(Repository.Skill, "CD=9000")));
    for (auto [type, kept] : {std::pair(CombatTypeMap, 3.), {CombatTypeDekaron, 0.}}) {
        SmallFight fight(type);
        fight.line({hero}, {hero});
        fight.run(3);
        fight.line({hero}, {hero});
        EXPECT_NEAR(fight.hero().CDTime, kept, 0.02);
        EXPECT_EQ(fight.foe().CDTime, 0);
    }
}

TEST_F(World, AFallenRowGivesWayAndEqualTargetsAreEquallyLikely) {
    SmallFight fight;
    fight.line({fighter()}, {fighter("PosType=1"), fighter(), fighter()});
    fight.hold();
    fight.foe().die();
    fight.run(3);
    std::vector<Card*> found;
    GetTargetFunc(SkillTargetEF)({fight, &fight.hero(), nullptr}, found);
    EXPECT_EQ(found, (std::vector{&fight.foe(1), &fight.foe(2)}));
    int first = 0;
    for (int i = 0; i < 200; ++i) {
        GetTargetFunc(SkillTargetAnger)({fight, &fight.hero(), nullptr}, found);
        first += found.at(0) == &fight.foe(1);
    }
    EXPECT_NEAR(first, 100, 30);
}

TEST_F(World, TheCampTakesNoHerosPlaceWhenASkillHelpsTheWholeArmy) {
    constexpr int CHEERING = 29126001;  // raises the attack of the whole army when a fight begins
    GameScene world(CombatTypeMap);
    for (int seed = 0; seed < 20; ++seed) {
        world.random.SRANDOM(seed);
        world.setSides(sideOf(std::vector(ArmyCardMaxNum, fighter()), 56001001), sideOf({fighter()}));
        auto& heroes = world.currentCards[CardGroupFriend];
        heroes[0]->castAtOnce(CHEERING);
        EXPECT_TRUE(std::ranges::none_of(heroes, [](Card* hero) { return hero->tbBuff.empty(); }));
    }
}

TEST_F(World, TheClockMakesUpForShortAndLongFramesAndSlowsWhenABossFalls) {
    SmallFight fight(CombatTypeDekaron);
    fight.line({fighter()}, {fighter(), fighter()});
    fight.hold();
    auto passes = [&](int frames, double frame) {
        const double before = fight.time;
        while (frames--) fight.worldUpdate(frame);
        return fight.time - before;
    };
    EXPECT_NEAR(passes(240, 1 / 240.), 1, MINFPSTIME);
    EXPECT_NEAR(passes(20, 1 / 20.), 1, MINFPSTIME);
    EXPECT_LT(passes(1, 10), 0.1) << "a frame's work is bounded";
    fight.rate = 1.5;
    fight.foe().DekaronBoss = true;
    fight.foe().die();
    EXPECT_NEAR(passes(60, 1 / 60.), 0.25, MINFPSTIME);
    passes(30, 1 / 60.);
    EXPECT_NEAR(passes(60, 1 / 60.), 1.5, MINFPSTIME) << "the speed-up goes on";
}

TEST_F(World, SlowMotionDoesNotLengthenTheTimeFought) {
    SmallFight fight;
    fight.line({fighter()}, {fighter()});
    fight.hold();
    for (auto [rate, seconds] : {std::pair(1., 2), {2., 2}, {0.1, 20}}) {
        fight.rate = rate;
        const double before = fight.secondsFought;
        for (int frame = 0; frame < 60 * seconds; ++frame) fight.worldUpdate(1 / 60.);
        EXPECT_NEAR(fight.secondsFought - before, 2, MINFPSTIME) << "at speed " << rate;
    }
}

TEST_F(World, ADialogWaitsUntilEveryoneStandsAndStopsTheClock) {
    SmallFight fight;
    fight.line({fighter()}, {fighter()});
    std::function<void()> close;
    fight.playDialog = [&](int, std::function<void()> done) { close = done; };
    fight.run(0.1);
    fight.playRookieDialog(1);
    EXPECT_FALSE(close);
    steps(fight, 2);
    ASSERT_TRUE(close && fight.isTimeStop);
    const double health = fight.foe().getHP();
    close();
    fight.run(2);
    EXPECT_LT(fight.foe().getHP(), health);
}

TEST_F(World, TheEnsignComesWhenItMayAndItsAngerGrowsAgain) {
    SmallFight fight;
    const int wall = fighter("", "MaxHP=1000000000 Attack=1");
    fight.line({wall}, {wall});
    fight.createEnsign({.ensign = {.DataID = 55000001}}, {});
    BasicRecord record;
    record.RoleLV = 1, record.RookieStep = 1028;
    fight.player = [&]() -> const BasicRecord& { return record; };
    Ensign& ensign = fight.ensigns[CardGroupFriend];
    auto call = [&](int skill) { return fight.startEnsignAnima(CardGroupFriend, skill); };
    auto recharge = [&] { ensign.card->CDTime = ensign.card->SkillID1_CD; };

    recharge();
    EXPECT_FALSE(call(Ensign_Atk_Skill)) << "the guide hasn't brought it yet";
    record.RookieStep = 1029;
    const int defence = std::exchange(ensign.card->SkillID2, 1);
    EXPECT_FALSE(call(Ensign_Def_Skill));
    EXPECT_EQ(ensign.ensignAnger, maxEnsignAnger) << "a skill without a row costs nothing";
    ensign.card->SkillID2 = defence;

    ASSERT_TRUE(call(Ensign_Atk_Skill));
    EXPECT_FALSE(call(Ensign_Atk_Skill));
    EXPECT_FALSE(fight.checkTouchMove());
    fight.run(6);
    EXPECT_TRUE(fight.checkTouchMove());
    EXPECT_EQ(fight.releaseEnsignAtkCount, 1);
    EXPECT_GT(fight.foe().getTotalDamaged(), 10 * fight.hero().getTotalDamaged());
    EXPECT_FALSE(call(Ensign_Atk_Skill)) << "it recharges";
    recharge();
    EXPECT_FALSE(call(Ensign_Def_Skill)) << "too little anger";
    fight.run(35);
    EXPECT_TRUE(call(Ensign_Def_Skill));

    fight.combatType = CombatTypeMap;
    for (auto [mission, gain] : {std::pair(100209, 150), {100210, 100}}) {
        fight.missionID = mission, ensign.ensignAnger = 0;
        fight.addEnsignAnger(100, fight.hero());
        EXPECT_EQ(ensign.ensignAnger, gain);
    }
}

TEST_F(World, TheCameraFollowsShakesAndStandsStillWithAPausedFight) {
    auto fight = std::make_shared<SmallFight>();
    fight->line({fighter()}, {fighter()});
    fight->hold();
    fight->hero().posX = 400, fight->foe().posX = 430;
    auto scene = make<Node>(), bubble = make<Node>();
    auto view = scene->add(make<BattleView>(fight));
    director().run(scene);
    auto pass = [](double seconds) {
        for (int frames = int(seconds * 60); frames > 0; --frames) director().frame(1. / 60);
    };
    view->createBubble(bubble, {0, 300}, {10, 50});
    pass(1);
    EXPECT_NEAR(view->worldPosX(), -40, 1.5);
    EXPECT_NEAR((bubble->position - Vec2{10, 300}).length(), 0, 2);
    fight->isPause = true;
    pass(1);
    EXPECT_NEAR(view->worldPosX(), -40, 1.5);
    fight->isPause = false;
    pass(5);
    EXPECT_EQ(view->worldPosX(), -160);
    EXPECT_FALSE(bubble->parent());

    const Vec2 rest = view->scenePlace(fight->hero());
    for (bool splash : {false, true}) {
        splash ? view->warsplash(true) : view->shake("Shake2");
        pass(0.07);
        EXPECT_NE(view->scenePlace(fight->hero()), rest);
        pass(1);
        EXPECT_EQ(view->scenePlace(fight->hero()), rest);
    }
}

TEST_F(World, TheTimingTableMatchesTheSkeletons) {
    std::ostringstream statements, notes, records;
    const Value table = CreateConfigData(statements, notes);
    const Value& attack = table.at("Card020").at("Skill0");
    EXPECT_EQ(attack.at("Point").at("eventTime"), 0.23330000042915344);
    EXPECT_EQ(attack.at("Point3").at("eventTime"), -1);
    EXPECT_EQ(table.at("Card012").at("SkillID2").at("Point").at("x"), 192.57611083984375);
    const std::string text = statements.str(),
                      line = "\nConfigData.Card020.Die.durationtTime = 2.00000000000000000000\n";
    EXPECT_NE(text.find(line), text.npos);
    EXPECT_EQ(text.find(line), text.rfind(line)) << "six stars share the model";

    EXPECT_FALSE(writeTable(records, 5, "none"));
    EXPECT_TRUE(writeTable(records, {{"7", "a"}, {"list", Value::array({true})}}, "t"));
    EXPECT_EQ(records.str(), "\nt = {\n\t[\"7\"] = \"a\";\n\tlist = {\n\t\t[1] = true;\n\t};\n};");
}
