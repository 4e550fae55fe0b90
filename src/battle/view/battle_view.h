// A fight as it is seen: the field with its figures, what floats above them, and the camera.
//
//   gWorldData = std::make_shared<GameScene>(CombatTypeMap);
//   gWorldData->combatData = {…};                        // what this kind of fight needs, if anything
//   gWorldData->checkNextRound = [](int losingSide) {…};  // a side has lost; unset, the fight ends by itself
//   gWorldData->createCombatCards(true);                 // both sides; again without `true` for each further round
//   auto view = scene->add(make<BattleView>(gWorldData, Rect{0, 270, 320, 217}));
#pragma once

#include "battle/rules/world.h"
#include "engine/node.h"

// True while a window covers the fight. The fight's sounds are muted then.
bool isBehindWindow();

class BattleView : public Node {
public:
    // `shown` is the part of the field that the node covers, in the field's points: 320 × 568, where the sides stand at
    // heights of 290 to 400; the node is `zoom` times as large. The fight goes on while the node is part of the running
    // scene, frame by frame.
    explicit BattleView(std::shared_ptr<GameScene> world = gWorldData, Rect shown = {0, 0, WORLD_WIDTH, WORLD_HEIGHT},
                        double zoom = 1);

    const std::shared_ptr<GameScene> world;
    double stripDrop = 0;                     // so much lower come the names of stunts, below what lies over the sky
    Vec2 scenePlace(const Card& card) const;  // where its feet are on the screen now
    double worldPosX() const;                 // how far the camera has moved the field: 0 to -160

    // Calls once `card`, whom the rules let die just now, is seen to fall; not if the round ends before.
    void whenSeenToFall(const Card& card, std::function<void()> then);

    void shake(const std::string& animation);  // up and down, as that animation of "Shake" says
    void warsplash(bool on);                   // a jolt of the figures alone
    // Throws a node from a point of the field, at so many points a second. It falls slowly and is gone after 3 s.
    void createBubble(const NodePtr& bubble, Vec2 from, Vec2 speed);

protected:
    void tick(double seconds) override;

private:
    struct State;
    std::shared_ptr<State> state;
};
