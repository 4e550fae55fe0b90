// Tests the data and animations of figures. Fights depend on these times and places even when no figure is drawn.
#include "engine/figure.h"

#include <gtest/gtest.h>

TEST(FigureData, HoldsTheTimesAndPlacesOfCasts) {
    const FigureData& diaochan = *figureData("Card020.json");
    EXPECT_EQ(diaochan.animation("AttackCast")->seconds, 0.6665999889373779);
    EXPECT_EQ(diaochan.event("AttackCast", "Point")->at, 0.23330000042915344);
    EXPECT_EQ(diaochan.slot("Point", "AttackCast", 1 / 30.).y, 349.989990234375);
    EXPECT_EQ(diaochan.event("AttackCast", "Point3"), nullptr);
    EXPECT_EQ(diaochan.animation("SkillRoar")->seconds, 2.8333001136779785);
    EXPECT_EQ(diaochan.event("SkillRoar", "Stop")->at, 0);
    EXPECT_EQ(diaochan.animation("Die")->seconds, 2);
    const FigureData& zhaoyun = *figureData("Card012");
    EXPECT_EQ(zhaoyun.animation("PassiveLeap")->seconds, 1.5333000421524048);
    EXPECT_EQ(zhaoyun.slot("Point", "TRANS_PassiveLeap", 0.5).x, 192.57611083984375);
    EXPECT_EQ(zhaoyun.event("SkillGrab", "Point8")->text, "longzhanhit");
    EXPECT_NEAR(zhaoyun.slot("Collision", "SkillSweep", 0.45).x, 240, 0.001);
    EXPECT_EQ(zhaoyun.slot("CenterPoint", "Standby", 0).y, 100);
    EXPECT_EQ(figureData("Card999"), nullptr);
    EXPECT_EQ(figureData("FxJade")->event("Beam", "GetHit")->at, 0.10000000149011612);
}

TEST(Figure, PlaysQueuedAnimationsAndReportsEvents) {
    auto figure = make<Figure>("Card012");
    figure->ownClock = true;
    std::string told;
    figure->onEvent = [&](const FigureEvent& event) { told += event.name + " "; };
    figure->onEnd = [&](const std::string& animation) { told += "end:" + animation + " "; };
    figure->play("SkillFlurry");
    figure->play("NoSuchAnimation");
    figure->queue("Standby", true);
    for (int step = 0; step < 35; ++step) figure->advance(0.018);
    EXPECT_EQ(told, "Point Point2 Point3 Point4 ");
    figure->advance(1);  // advances beyond the end, into the queued animation
    EXPECT_EQ(told, "Point Point2 Point3 Point4 Point5 Point6 Point7 Point8 end:SkillFlurry ");
    EXPECT_EQ(figure->playing(), "Standby");
    EXPECT_NEAR(figure->elapsed(), 0.23, 0.001);
    figure->advance(1.5);
    EXPECT_NEAR(figure->elapsed(), 0.23, 0.001);
}

TEST(Figure, AHandlerMayPlayAnotherAnimationOrDropTheFigure) {
    auto figure = make<Figure>("Card012");
    figure->onEvent = [&](const FigureEvent&) { figure->play("Gethit"); };
    figure->play("AttackStrike", true);
    figure->advance(10);
    EXPECT_EQ(figure->playing(), "Gethit");
    EXPECT_EQ(figure->elapsed(), 0);
    figure->onEnd = [&](const std::string&) { figure.reset(); };
    Node* node = figure.get();
    node->advance(1);
    EXPECT_EQ(figure, nullptr);
}

TEST(Figure, MovesNodesWithItsSlots) {
    auto figure = make<Figure>("Card012");
    auto carried = figure->slotNode("Point")->add(make<Node>());
    figure->play("SkillGrab");
    figure->advance(1.2);
    EXPECT_NEAR(carried->toScene().apply({}).x, 20, 0.01);
    EXPECT_NEAR(carried->toScene().apply({}).y, 210, 0.01);
}
