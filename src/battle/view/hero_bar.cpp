#include "battle/view/hero_bar.h"

#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/painter.h"
#include "engine/widgets.h"
#include "runtime/repository.h"

namespace {

constexpr double SLOT_WIDTH = 32, SLOT_HEIGHT = 28, WAR_SLOT_WIDTH = 42;

// A dark veil that gives the portrait free clockwise as the stunt recharges.
class Cover : public Node {
public:
    Cover() { size = {21.5, 21.5}, anchor = {.5, .5}; }
    double part = 1;
    void draw(Painter& painter) override {
        const Vec2 middle{size.w / 2, size.h / 2};
        auto edge = [&](double turn) {  // the square's edge in that direction, from the top
            const double x = std::sin(turn * 2 * PI), y = std::cos(turn * 2 * PI);
            return middle + Vec2{x, y} * (size.w / 2 / std::max(std::abs(x), std::abs(y)));
        };
        for (double from = 1 - part; from < 1;) {
            const double corner = (std::floor((from + .125) * 4 + 1e-9) + .5) / 4, to = std::min(corner, 1.);
            painter.fill({middle, edge(from), edge(to)}, {42, 35, 32, 140});
            from = to;
        }
    }
};

}  // namespace

struct HeroBar::Slot {
    const Card* card;
    std::shared_ptr<Layout> skillnode;
    std::shared_ptr<Cover> CDpt;
    bool wasReady = false, wasDead = false;
};

HeroBar::HeroBar(std::shared_ptr<GameScene> shown) : world(std::move(shown)) {
    anchor = {.5, .5};
    if (world->combatType == CombatTypeCountryWar) scale = Vec2{1, 1} * (WAR_SLOT_WIDTH / SLOT_WIDTH);
    createMyCardsBar();
}

void HeroBar::createMyCardsBar() {
    round = world->round;
    removeChildren();
    myCardsBar.clear();
    for (const Card* card : world->skillCards[CardGroupFriend]) {
        auto slot = std::make_shared<Slot>(card, loadLayout("SMGui100.01"), make<Cover>());
        slot->skillnode->position.x = SLOT_WIDTH * double(myCardsBar.size());
        slot->skillnode->child<Plate>("portrait")
            ->show(Repository.Card[card->ID]->Picture, Repository.Card[card->ID]->Quality);
        auto button = slot->skillnode->child<Button>("stunt");
        button->tag = card->tag;
        button->add(at(slot->CDpt, {13, 13}));
        add(slot->skillnode);
        myCardsBar.push_back(slot);
    }
    size = {SLOT_WIDTH * double(myCardsBar.size()), SLOT_HEIGHT};
}

void HeroBar::tick(double) {
    if (round != world->round) createMyCardsBar();
    for (auto& slot : myCardsBar) {
        const Card& card = *slot->card;
        slot->skillnode->child<Button>("stunt")->enabled = world->enableTouch;
        const bool dead = card.isDead(), ready = !dead && card.isSkillCDTimeUp();
        slot->CDpt->part = dead                             ? 1
                           : ready || card.SkillID1_CD <= 0 ? 0
                                                            : std::clamp(1 - card.CDTime / card.SkillID1_CD, 0., 1.);
        slot->skillnode->grey = dead;
        if (ready && !slot->wasReady) slot->skillnode->play("Timeline2");
        if ((dead && !slot->wasDead) || (!ready && slot->wasReady)) slot->skillnode->play("Timeline1");
        slot->wasReady = ready, slot->wasDead = dead;
    }
}

void SMGui10001_01(int slot) {
    if (!gWorldData) return;
    for (Card* card : gWorldData->skillCards[CardGroupFriend])
        if (card->tag == slot && card->isSkillCDTimeUp()) gWorldData->startCardStunt(*card);
}

void loadHeroBar() {
    bindHandler("SMGui10001_01", [](Node& sender) { SMGui10001_01(sender.tag); });
}
