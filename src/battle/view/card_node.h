// Draws a fighter: the figure with its effects, and the bar with the hit points.
#pragma once

#include "battle/rules/world.h"
#include "battle/view/card_model.h"

// Returns by how many seconds a fighter's hits are shown late. In the rules a whole side often strikes at the same
// moment, so the hits are spread.
double lateness(const Card& card);

class CardNode : public Node {
public:
    explicit CardNode(const Card& card);

    // Updates the figure. `part` is how much of the rules' last step has been shown, `shift` the distance between the
    // positions in the rules and on the screen.
    void show(double part, Vec2 shift);
    void play(const Cue& cue);  // shows an effect or a number that belongs to this fighter
    Vec2 head() const { return position + Vec2{0, height}; }
    std::function<void(const FigureEvent&)> onEvent;
    std::shared_ptr<Node> health;  // the bar with the hit points, which is drawn above all figures; soldiers have none
    // True if the fighter was hit, or has hit somebody, and this hasn't been shown yet.
    bool awaitsBlow = false, owesBlow = false;
    bool isInBlows() const { return awaitsBlow || owesBlow; }
    bool recoils() const;  // true while the figure shows that it was hit

protected:
    void tick(double seconds) override;

private:
    void dress();
    void follow();
    double ownPace() const;
    void light(const std::shared_ptr<Figure>& skeleton);
    void showRush();
    void showDungeonPanel();
    std::shared_ptr<Figure> attach(const NodePtr& to, NameId model, NameId effect, Vec2 at);
    std::shared_ptr<Figure> showEffect(const NodePtr& to, const Cue& cue);
    void showHit(Cue cue);
    void startLook(const Cue& cue);
    void endLook(const Cue& cue);
    void throwCoin();

    const Card& card;
    std::shared_ptr<Node> shadow, behind, body, front, hits;
    std::shared_ptr<ModelNode> figure;
    std::shared_ptr<Node> whitened, rim;  // the white silhouette after a hit, and an enemy's outline
    std::shared_ptr<Figure> spCardEffect, rush;
    std::shared_ptr<Layout> pnlDungeon;
    bool isSheep = false, isDungeonTarget = false;
    Card::Playing next;  // the animation that is shown, or will be after `late` seconds
    double late = 0;
    bool isStarted = false;
    double height = 0;
    double ownTime = 0;  // seconds of the animation after which it plays at the fighter's own pace
    double scaleAnimaScale = 1, scaleAnimaEndScale = 1;
    double tumble = 0;       // angle of the figure while it is thrown through the air
    double sinceWound = 1;   // seconds since the last hit
    double healthShown = 0;  // seconds for which the bar with the hit points is still shown
};
