// How a combat card looks: its kind of figure, its skins, and the numbers that rise from it.
#include <gtest/gtest.h>

#include "battle/view/card_model.h"
#include "battle/view/card_numbers.h"
#include "engine/director.h"
#include "engine/label.h"

TEST(CardLooks, SoldiersOfEachSideHaveTheirOwnPictures) {
    EXPECT_EQ(soldierSheet("Soldier02", false), "Soldier002");
    auto soldier = make<ModelNode>(soldierSheet("Soldier02", true), "Card107");
    soldier->play("Walk", true);
    soldier->play("Celebrate", true);
    EXPECT_EQ(dynamic_cast<Sprite&>(*soldier->children().at(0)).picture, "Soldier014-Walk_01.png");
}

TEST(CardLooks, ALayoutPlaysItsTimelines) {
    auto model = make<ModelNode>("SMGui01.14.xml", "Card107");
    model->play("Timeline1", true);
    model->play("Walk", true);
    EXPECT_EQ(dynamic_cast<Layout&>(*model->children().at(0)).playing(), "Timeline1");
}

TEST(CardLooks, ASkinHangsOnItsSlotAndMovesWithIt) {
    auto hero = make<ModelNode>("Card001.json", "Card107");
    hero->play("Die", false);
    hero->dressUp("Skins1_R_leg1", "boy_R_leg1.png");
    auto slot = hero->skeleton->slotNode("Skins1_R_leg1");
    ASSERT_EQ(slot->children().size(), 1u);
    EXPECT_NEAR(slot->children()[0]->anchor.x, 22. / 36, 1e-9);
    EXPECT_NEAR(slot->children()[0]->anchor.y, 1 - 3. / 32, 1e-9);
    const double standing = slot->position.y;
    director().run(hero);
    for (int i = 0; i < 30; ++i) director().frame(0.05);
    EXPECT_LT(slot->position.y, standing - 30);

    hero->dressUp("Skins1_R_leg1", "unknown.png");
    EXPECT_TRUE(slot->children().empty());
    director().run(make<Node>());
}

TEST(CardLooks, ARisingNumberDoesNotRunIntoTheNext) {
    auto numbers = make<FloatingNumbers>();
    director().run(numbers);
    numbers->showTip({160, 300}, -1234, 0, {0, 270, 320, 217});
    for (int i = 0; i < 15; ++i) director().frame(0.02);
    numbers->showTip({150, 317}, -1234, 0, {0, 270, 320, 217});
    for (int i = 0; i < 10; ++i, director().frame(0.02)) {
        auto heightOf = [&](size_t number) {
            const NodePtr& shown = numbers->children().at(number);
            return shown->position.y + shown->child("body")->position.y;
        };
        EXPECT_GE(std::abs(heightOf(0) - heightOf(1)), 13);
    }
    director().run(make<Node>());
}

TEST(CardLooks, NumbersKeepApartInsideTheViewAndAreUsedAgain) {
    auto numbers = make<FloatingNumbers>();
    director().run(numbers);
    director().frame(0.01);
    const Rect seen{0, 270, 320, 217};
    numbers->showTip({160, 400}, 0.4, 0, seen);
    EXPECT_EQ(numbers->child<Label>("amount")->text, "+0");
    std::set<NodePtr> used;
    for (int i = 0; i < 7; ++i) {
        numbers->showTip({160, 400}, -1234, 1, seen);
        used.insert(numbers->children().back());
    }
    const auto first = numbers->children();
    ASSERT_EQ(first.size(), 3u);  // only the three latest damage numbers are still shown
    EXPECT_EQ(first[1]->child<Label>("amount")->text, "-1.2a");
    std::set<std::pair<double, double>> places;
    for (auto& number : first) places.insert({number->position.x, number->position.y});
    EXPECT_EQ(places.size(), first.size());
    for (auto [x, y] : places) EXPECT_LT(y + 21, seen.y + seen.h);

    for (int i = 0; i < 20; ++i) director().frame(0.05);
    EXPECT_TRUE(numbers->children().empty());
    numbers->showTip({160, 300}, -5, 1, seen);
    EXPECT_TRUE(used.contains(numbers->children().at(0)));
    director().run(make<Node>());
}
