// Draws a fight: the field with its figures, the numbers and bars above them, and the camera.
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
    // Creates the view. `shown` is the visible part of the field in the field's coordinates: 320 × 568, where the
    // fighters stand at heights of 290 to 400. The node is `zoom` times as large. The fight runs while the node is part
    // of the running scene.
    explicit BattleView(std::shared_ptr<GameScene> world = gWorldData, Rect shown = {0, 0, WORLD_WIDTH, WORLD_HEIGHT},
                        double zoom = 1);

    const std::shared_ptr<GameScene> world;
    // How far the strips that announce special skills are moved down, if something covers the sky.
    double stripDrop = 0;
    Vec2 scenePlace(const Card& card) const;  // position of the fighter's feet on the screen
    double worldPosX() const;                 // how far the camera has moved the field, from 0 to -160

    // Calls `then` when the view shows the fall of a fighter who has just died in the rules. It isn't called if the
    // round ends before.
    void whenSeenToFall(const Card& card, std::function<void()> then);

    void shake(const std::string& animation);  // shakes the view up and down with an animation of the figure "Shake"
    void warsplash(bool on);                   // shakes only the figures
    // Throws a node from a point of the field with a speed in points per second. It falls slowly and disappears after 3
    // seconds.
    void createBubble(const NodePtr& bubble, Vec2 from, Vec2 speed);

protected:
    void tick(double seconds) override;

private:
    struct State;
    std::shared_ptr<State> state;
};
