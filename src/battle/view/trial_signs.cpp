#include "battle/view/trial_signs.h"

#include "battle/rules/instance_script.h"
#include "engine/audio.h"
#include "engine/widgets.h"
#include "quests/older/story_bubble.h"

TrialSigns::TrialSigns(const std::shared_ptr<BattleView>& field, const std::shared_ptr<Layout>& ensignButton)
    : field(field),
      ensignButton(ensignButton),
      pnlInstance3(add(loadLayout("SMGui14.03"))),
      pnlFinger(add(loadLayout("SMGui14.04"))) {
    pnlInstance3->scale = {.9, .9};
    pnlFinger->visible = false;
    field->world->playDialog = [this](int dialog, std::function<void()> done) { speak(dialog, std::move(done)); };
}

void TrialSigns::tick(double) {
    const GameScene& world = *field->world;
    visible = world.script && !world.isOver;
    if (!visible) return;
    if (const TapShield* shield = world.script->shield()) showShield(*shield);
    showFinger(*world.script);
    showRunners(*world.script);
}

Vec2 TrialSigns::above(const Card& card, double height) const {
    return toLocal(field->scenePlace(card)) + Vec2{0, height};
}

void TrialSigns::showShield(const TapShield& shield) {
    constexpr Vec2 STRIP{139, -9};  // position of the boss's shield, below the field and between the texts there
    pnlInstance3->position = toLocal(field->toScene().apply(STRIP));
    const bool wasUp = std::exchange(shieldWasUp, shield.isInSheild);
    const int newTaps = shield.sheildBrokeNum - std::exchange(tapsShown, shield.sheildBrokeNum);
    pnlInstance3->child<Progress>("left")->part = shield.isInSheild ? shield.share() : 0;
    shieldWasTapped = shield.isInSheild && (shieldWasTapped || newTaps > 0);
    if (!shield.isInSheild) {
        if (wasUp) pnlInstance3->play("Timeline2"), playEffect("ZP_smash");
    } else if (!wasUp || newTaps != 0) {
        pnlInstance3->play(newTaps < 0 ? "Timeline3" : "Timeline1");
        if (newTaps > 0) playEffect("QV_Blade");
    }
}

// Shows the finger. It points at a shield until the first tap. In a player's first trial it also points at the dragon
// soul when that is ready.
void TrialSigns::showFinger(const InstanceScript& script) {
    constexpr double CHEST = 42;
    constexpr double RIGHTMOST = 280;  // the boss may stand at the edge of the screen; a tap this near counts as well
    const bool atBoss = shieldWasUp && !shieldWasTapped;
    const bool atEnsign = script.teachesEnsign() && ensignButton->visible && ensignButton->playing() == "Timeline32";
    pnlFinger->visible = atBoss || atEnsign;
    if (atBoss) {
        pnlFinger->position = above(*field->world->boss, CHEST);
        pnlFinger->position.x = std::min(pnlFinger->position.x, RIGHTMOST);
    }
    if (atEnsign) pnlFinger->position = toLocal(ensignButton->toScene().apply({}));
}

void TrialSigns::showRunners(const InstanceScript& script) {
    constexpr double HEAD = 68;
    const auto runners = script.runners();
    while (marks.size() < runners.size()) {
        auto mark = add(loadLayout("QVGui03.20"), -1);
        mark->child(marks.size() % 2 ? "mark1" : "mark2")->visible = false;
        marks.push_back(mark);
    }
    for (size_t i = 0; i < runners.size(); ++i) {
        marks[i]->visible = !runners[i]->isDead();
        marks[i]->position = above(*runners[i], HEAD);
    }
}

// Lets an enemy speak. The first line of the dialogue is for enemies who flee, the second for the others.
void TrialSigns::speak(int dialog, std::function<void()> done) {
    const int line = field->world->script->runners().empty() ? 2 : 1;
    auto goOn = [view = field, done] {
        if (view && view->world->script) done();
    };
    ShowDialogTips(dialog, goOn, {.firstLine = line, .lastLine = line, .seconds = 3, .force = true});
}
