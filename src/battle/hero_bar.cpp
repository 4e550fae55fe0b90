/*
 * Builds one slot for each skill card of the player's side and reads its state from the fight in
 * every tick. A tap travels by the button's tag: the handler bound in loadHeroBar passes it to
 * SMGui10001_01, which finds the card with that tag in gWorldData and starts its stunt.
 */
#include "battle/hero_bar.h"

#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/painter.h"
#include "engine/widgets.h"
#include "runtime/repository.h"

namespace {

constexpr double SLOT_WIDTH = 32, SLOT_HEIGHT = 28;
bool enableTouch = true;

// A shade that gives the portrait free clockwise as the stunt recharges.
class Cover : public Node {
public:
    Cover() { size = {24, 24}, anchor = {.5, .5}; }
    double part = 1;
    void draw(Painter& painter) override {
        const Vec2 middle{size.w / 2, size.h / 2};
        auto edge = [&](double turn) {  // the square's edge in that direction, from the top
            const double x = std::sin(turn * 2 * PI), y = std::cos(turn * 2 * PI);
            // Dividing by the larger part puts the point on the square: an eighth of a turn gives
            // (12, 12) from the middle, a corner.
            return middle + Vec2{x, y} * (size.w / 2 / std::max(std::abs(x), std::abs(y)));
        };
        for (double from = 1 - part; from < 1;) {
            // Each triangle ends at the next corner, or the shade would cut it off. For part 0.5
            // they span 0.5 to 0.625, 0.625 to 0.875 and 0.875 to 1. The tiny addend moves a start
            // that lies on a corner on to the next one; without it the loop could stand still.
            const double corner = (std::floor((from + .125) * 4 + 1e-9) + .5) / 4, to = std::min(corner, 1.);
            painter.fill({middle, edge(from), edge(to)}, {20, 16, 14, 170});
            from = to;
        }
    }
};

}  // namespace

struct HeroBar::Slot {
    // Not owned; build fetches the cards anew when the round changes.
    const Card* card;
    std::shared_ptr<Layout> layout;
    std::shared_ptr<Cover> cover;
    bool wasReady = false, wasDead = false;
};

HeroBar::HeroBar(std::shared_ptr<GameScene> shown) : world(std::move(shown)) {
    anchor = {.5, .5};
    build();
}

void HeroBar::build() {
    round = world->round;
    removeChildren();
    slots.clear();
    for (const Card* card : world->skillCards[CardGroupFriend]) {
        auto slot = std::make_shared<Slot>(card, loadLayout("SMGui100.01"), make<Cover>());
        slot->layout->position.x = SLOT_WIDTH * double(slots.size());
        slot->layout->child<Plate>("portrait")->show(Repository.Card[card->ID]->Picture, Repository.Card[card->ID]->Quality);
        auto button = slot->layout->child<Button>("stunt");
        button->tag = card->tag;
        button->add(at(slot->cover, {13, 13}));
        add(slot->layout);
        slots.push_back(slot);
    }
    size = {SLOT_WIDTH * double(slots.size()), SLOT_HEIGHT};
}

void HeroBar::tick(double) {
    if (round != world->round) build();
    for (auto& slot : slots) {
        const Card& card = *slot->card;
        slot->layout->child<Button>("stunt")->enabled = enableTouch;
        const bool dead = card.isDead(), ready = !dead && card.isSkillCDTimeUp();
        // With 3 of 12 seconds recharged, 0.75 stays covered. The test for a cool-down of 0 also
        // prevents a division by zero.
        slot->cover->part = dead ? 1 : ready || card.SkillID1_CD <= 0 ? 0 : std::clamp(1 - card.CDTime / card.SkillID1_CD, 0., 1.);
        slot->layout->grey = dead;
        // The timelines start only on a change, since playing them in each tick would restart
        // them.
        if (ready && !slot->wasReady) slot->layout->play("Timeline2");
        if ((dead && !slot->wasDead) || (!ready && slot->wasReady)) slot->layout->play("Timeline1");
        slot->wasReady = ready, slot->wasDead = dead;
    }
}

void HeroBar::setAllMenuEnable(bool enabled) { enableTouch = enabled; }

void SMGui10001_01(int slot) {
    if (!gWorldData) return;
    // The button stays enabled while the stunt recharges, so readiness has to be tested here.
    for (Card* card : gWorldData->skillCards[CardGroupFriend])
        if (card->tag == slot && card->isSkillCDTimeUp()) gWorldData->startCardStunt(*card);
}

void loadHeroBar() {
    bindHandler("SMGui10001_01", [](Node& sender) { SMGui10001_01(sender.tag); });
}
