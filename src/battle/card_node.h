// A combat card as it is seen: its figure with what hangs on it, and its health.
#pragma once

#include "battle/world.h"
#include "engine/figure.h"

class CardNode : public Node {
public:
    explicit CardNode(const Card& card);

    // Follows the card; `part` is how much of the last step has been shown.
    void show(double part);
    void play(const Cue& cue);  // those that concern this card alone
    std::function<void(const FigureEvent&)> onEvent;
    std::shared_ptr<Node> health;  // its bar, for a layer above all figures; soldiers have none

protected:
    void tick(double seconds) override;

private:
    void dress();
    std::shared_ptr<Figure> attach(const NodePtr& to, NameId model, NameId effect, Vec2 at);
    void showEffect(const NodePtr& to, const Cue& cue);
    void startLook(const Cue& cue);
    void endLook(const Cue& cue);
    void showTap(int count);

    const Card& card;
    std::shared_ptr<Node> behind, body, front, hits;
    std::shared_ptr<Figure> figure, shaking;
    bool isSheep = false;
    uint32_t serial = 0;
    double growth = 1, grownTo = 1;
    double healthShown = 0;  // seconds that the bar stays
};
