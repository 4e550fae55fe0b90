// Draws the signs of a trial, one of the challenges: the boss's shield, the finger that points to it, and the marks on
// enemies that will flee.
#pragma once

#include "battle/view/battle_view.h"
#include "engine/layout.h"

class InstanceScript;
struct TapShield;

class TrialSigns : public Node {
public:
    TrialSigns(const std::shared_ptr<BattleView>& field, const std::shared_ptr<Layout>& ensignButton);

protected:
    void tick(double seconds) override;

private:
    void showShield(const TapShield& shield);
    void showFinger(const InstanceScript& script);
    void showRunners(const InstanceScript& script);
    void speak(int dialog, std::function<void()> done);
    Vec2 above(const Card& card, double height) const;

    const Ref<BattleView> field;
    const Ref<Layout> ensignButton;
    const std::shared_ptr<Layout> pnlInstance3, pnlFinger;
    std::vector<NodePtr> marks;  // one mark for each enemy who will flee
    bool shieldWasUp = false, shieldWasTapped = false;
    int tapsShown = 0;
};
