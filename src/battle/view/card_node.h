// A combat card as it is seen: its figure with what hangs on it, and its health.
#pragma once

#include "battle/rules/world.h"
#include "battle/view/card_model.h"

// So many seconds after the rules' moment his blows by hand are seen, since the rules often let a whole side strike at
// once.
double lateness(const Card& card);

class CardNode : public Node {
public:
    explicit CardNode(const Card& card);

    // Follows the card; `part` is how much of the last step has been shown, `shift` where the staging puts it.
    void show(double part, Vec2 shift);
    void play(const Cue& cue);  // those that concern this card alone
    Vec2 head() const { return position + Vec2{0, height}; }
    std::function<void(const FigureEvent&)> onEvent;
    std::shared_ptr<Node> health;               // its bar, for a layer above all figures; soldiers have none
    bool awaitsBlow = false, owesBlow = false;  // it has been struck or has struck, but that is still to be seen
    bool isInBlows() const { return awaitsBlow || owesBlow; }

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
    std::shared_ptr<Node> whitened, rim;  // the figure as a blow lights it up, and an enemy's outline
    std::shared_ptr<Figure> spCardEffect, rush;
    std::shared_ptr<Layout> pnlDungeon;
    bool isSheep = false, isDungeonTarget = false;
    Card::Playing next;  // what is shown, or will be after `late` seconds
    double late = 0;
    bool isStarted = false;
    double height = 0;
    double ownTime = 0;  // from this moment of an animation on it has its own rhythm
    double scaleAnimaScale = 1, scaleAnimaEndScale = 1;
    double tumble = 0;       // degrees by which it lies back in the air
    double sinceWound = 1;   // seconds
    double healthShown = 0;  // seconds that the bar stays
};
