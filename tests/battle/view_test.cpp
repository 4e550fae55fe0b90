// How fights are shown. A fight must go the same way with and without a view, at any pace.
#include <gtest/gtest.h>

#include "battle/rules/animation_names.h"
#include "battle/sides.h"
#include "battle/view/battle_view.h"
#include "battle/view/card_node.h"
#include "battle/view/card_numbers.h"
#include "battle/view/staging.h"
#include "engine/director.h"
#include "engine/effects.h"
#include "engine/figure.h"
#include "runtime/repository.h"

namespace {

std::vector<int> allHeroes() {
    std::vector<int> ids;
    for (int number = 1; number < 100; ++number)
        if (int id = 50600000 + number; Repository.Card[id]) ids.push_back(id);
    return ids;
}

// A fight of up to six heroes on each side, whom the seed picks.
std::shared_ptr<GameScene> newFight(int seed, size_t aSide = 6) {
    static const std::vector<int> heroes = allHeroes();
    auto world = std::make_shared<GameScene>(CombatTypeInstance);
    std::array<SideEntries, 2> sides;
    for (size_t i = 0; i < 2 * aSide; ++i)
        sides[i % 2].cards.push_back(
            {.UUID = int64_t(1001 + i), .DataID = heroes[(size_t(seed) * 12 + i) % heroes.size()], .TempLevel = 100});
    world->random.SRANDOM(seed);
    world->setSides(sides[0], sides[1]);
    world->fixPosId();
    world->startRound();
    return world;
}

// Plays a fight, and records the place, health and animation of all figures after each step.
std::vector<double> record(GameScene& world, const std::function<void()>& play) {
    std::vector<double> course;
    world.afterCards = [&] {
        for (const Card* card : world.cards)
            for (double value :
                 {card->posX, card->posY, card->getHP(), double(card->playing.serial), double(card->state)})
                course.push_back(value);
    };
    while (!world.isOver && world.time < 200) play();
    course.push_back(world.random.state());
    return course;
}

// Returns all nodes of type T below a node.
template <class T>
std::vector<T*> below(const Node& node) {
    std::vector<T*> found;
    for (auto& child : node.children()) {
        if (auto one = dynamic_cast<T*>(child.get())) found.push_back(one);
        for (T* one : below<T>(*child)) found.push_back(one);
    }
    return found;
}

Figure* figureOf(const Node& scene, const Card& card) {
    for (Figure* figure : below<Figure>(scene))
        if (figure->data->name + ".json" == card.Model.text()) return figure;
    return nullptr;
}

}  // namespace

TEST(BattleView, SidesOfAnySizeStandOnTheGroundAndShowTheirHeads) {
    loadRepository();
    for (int seed = 1; seed <= 24; ++seed) {
        auto world = newFight(seed, size_t(seed % 6 + 1));
        Staging staging;
        while (world->time < 4) world->worldUpdate(.02), staging.update(*world, .02);
        for (int frame = 0; frame < 100; ++frame) staging.update(*world, .02);  // waits until all figures are in place
        auto seen = [&](const Card* card) { return Vec2{card->posX, card->groundY()} + staging.shift(*card); };
        for (const Card* one : world->cards) {
            if (!one->isStanding()) continue;
            EXPECT_LT(seen(one).y, 400) << seed;
            for (const Card* other : world->cards) {
                if (other == one || other->group != one->group || !other->isStanding()) continue;
                const Vec2 apart = seen(one) - seen(other);
                EXPECT_GE(std::abs(apart.x), std::abs(apart.y) > 45 ? 20 : 50)
                    << seed << ": " << one->ID << " " << other->ID;
            }
        }
    }
}

TEST(BattleView, SoldiersOfTheWarHideNeitherEachOtherNorTheirHeroes) {
    loadRepository();
    GameScene world(CombatTypeCountryWar);
    const Sides armies = resetCombatData(world);
    world.setSides(armies.friends, armies.enemies);
    world.cwfixPosId();
    Staging staging;
    for (int moment : {0, 4, 8, 12, 16}) {
        while (world.time < moment) world.step();
        for (int frame = 0; frame < 100; ++frame) staging.update(world, .02);
        auto seen = [&](const Card* card) { return Vec2{card->posX, card->groundY()} + staging.shift(*card); };
        for (const Card* soldier : world.cards) {
            if (!standsInRanks(*soldier) || !soldier->isStanding()) continue;
            for (const Card* other : world.cards) {
                if (other == soldier || other->group != soldier->group || !other->isStanding()) continue;
                const Vec2 behind = seen(other) - seen(soldier);
                if (std::abs(behind.x) < 19 && behind.y >= 0)
                    EXPECT_GT(behind.y, 20) << moment << " s: " << soldier->ID << " " << other->ID;
            }
        }
    }
}

TEST(BattleView, AFightWithAViewGoesLikeOneWithout) {
    loadRepository();
    for (int seed = 1; seed <= 5; ++seed) {
        auto unseen = newFight(seed), seen = newFight(seed);
        const auto course = record(*unseen, [&] { unseen->step(); });
        EXPECT_TRUE(unseen->isOver);

        auto scene = make<Node>();
        scene->add(make<BattleView>(seen));
        director().run(scene);
        seen->rate = 0.5 * seed;
        const double frame = seed % 2 ? 1 / 60. : 1 / 25.;
        EXPECT_TRUE(record(*seen, [&] { director().frame(frame); }) == course) << "seed " << seed;
        EXPECT_EQ(seen->losingSide, unseen->losingSide);
    }
    director().run(make<Node>());
}

// Figures that strike in the same step are shown striking one after another.
TEST(BattleView, ABlowLandsBeforeItsNumberAppearsAndItsVictimFalls) {
    loadRepository();
    std::set<int> moments;
    for (int place = 0; place < 6; ++place) {
        auto world = std::make_shared<GameScene>(CombatTypeInstance);
        world->GID += place;
        world->setSides({.cards = {{.UUID = 1, .DataID = 50600012}}}, {.cards = {{.UUID = 2, .DataID = 50600023}}});
        world->fixPosId();
        world->startRound();
        const Card &striker = *world->currentCards[CardGroupFriend][0],
                   &victim = *world->currentCards[CardGroupEnemy][0];
        world->currentCards[CardGroupEnemy][0]->isCanDoAction = false;
        world->currentCards[CardGroupEnemy][0]->setHP(1);
        auto scene = make<Node>();
        auto view = scene->add(make<BattleView>(world));
        director().run(scene);
        int frame = 0, decided = 0, landed = 0, counted = 0, fell = 0, told = 0;
        world->cardDead = [&](Card& card) { view->whenSeenToFall(card, [&] { told = frame; }); };
        auto note = [&frame](int& first, bool happens) {
            if (happens && first == 0) first = frame;
        };
        while (fell == 0 && ++frame < 1200) {
            director().frame(1 / 60.);
            note(decided, victim.getHP() <= 0);
            const Figure* swing = figureOf(*scene, striker);
            note(landed, swing && swing->playing() == "AttackThrust" && swing->elapsed() >= .19);
            note(counted, !below<FloatingNumbers>(*scene)[0]->children().empty());
            const Figure* fallen = figureOf(*scene, victim);
            note(fell, fallen && fallen->playing() == "Die");
        }
        EXPECT_GT(landed, 0);
        EXPECT_NEAR(counted, landed, 2);
        EXPECT_GE(fell, counted);
        EXPECT_EQ(told, fell);
        EXPECT_LE(fell, decided + 18);
        moments.insert(landed - decided);
    }
    EXPECT_GE(moments.size(), 4u);
    director().run(make<Node>());
}

TEST(BattleView, NumbersStayBelowTheBannerOverTheSky) {
    constexpr double BANNER = 150, NUMBER = 21;
    loadRepository();
    auto scene = make<Node>();
    auto view = scene->add(make<BattleView>(newFight(3)));
    view->stripDrop = BANNER;
    director().run(scene);
    size_t seen = 0;
    while (view->world->time < 8) {
        director().frame(1 / 25.);
        for (const NodePtr& number : below<FloatingNumbers>(*scene)[0]->children()) {
            ASSERT_LT(number->position.y + NUMBER, WORLD_HEIGHT - BANNER);
            ++seen;
        }
    }
    EXPECT_GT(seen, 0u);
    director().run(make<Node>());
}

TEST(BattleView, NobodyStandsStillBetweenTwoBlows) {
    loadRepository();
    auto world = newFight(3);
    auto scene = make<Node>();
    scene->add(make<BattleView>(world));
    director().run(scene);
    struct Hand {
        Vec2 place;
        double still = 0;
    };
    std::map<const Card*, Hand> hands;  // where each waiting figure has its hand, and for how long
    double waited = 0, longest = 0;
    while (world->time < 12) {
        director().frame(1 / 60.);
        for (const Card* card : world->cards) {
            Figure* figure = figureOf(*scene, *card);
            if (!figure || card->state != StateAction || card->playing.name != STANDBY) {
                hands.erase(card);
                continue;
            }
            Hand& hand = hands[card];
            const Vec2 place = figure->slotNode("Skins_R_arm2")->position;
            if ((place - hand.place).length() > 4) hand = {place};
            longest = std::max(longest, hand.still += 1 / 60.);
            waited += 1 / 60.;
        }
    }
    EXPECT_GT(waited, 10);
    EXPECT_LT(longest, .4);
    director().run(make<Node>());
}

TEST(BattleView, TheFirstPictureShowsTheFight) {
    loadRepository();
    auto scene = make<Node>();
    scene->add(make<BattleView>(newFight(1)));
    director().run(scene);
    std::string landscape;
    int fighters = 0;
    std::function<void(const Node&)> look = [&](const Node& node) {
        if (auto shown = dynamic_cast<const Landscape*>(&node); shown && landscape.empty())
            landscape = shown->landscape;
        fighters += dynamic_cast<const CardNode*>(&node) != nullptr;
        for (auto& child : node.children()) look(*child);
    };
    look(*scene);
    EXPECT_FALSE(landscape.empty());
    EXPECT_GT(fighters, 1);
    director().run(make<Node>());
}

TEST(BattleView, TheCampStandsInAFightThatIsPausedFromItsBeginning) {
    loadRepository();
    auto world = std::make_shared<GameScene>(CombatTypeMap);
    world->setSides({.cards = {{.UUID = 1001, .DataID = 50200024}}, .baseCamp = 56001001}, {});
    world->fixPosId();
    world->startRound();
    world->isPause = true;
    auto scene = make<Node>();
    scene->add(make<BattleView>(world));
    director().run(scene);
    director().frame(1 / 60.);
    const Figure* camp = figureOf(*scene, *world->selfbaseCamp);
    ASSERT_TRUE(camp);
    EXPECT_FALSE(camp->playing().empty());
    director().run(make<Node>());
}
