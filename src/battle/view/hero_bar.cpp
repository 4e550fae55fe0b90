#include "battle/view/hero_bar.h"

#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/painter.h"
#include "engine/widgets.h"
#include "heroes/hero_looks.h"
#include "runtime/repository.h"

namespace {

constexpr double WAR_SCALE = 42. / 32;

// The dark cover of a portrait. It uncovers the portrait clockwise while the hero's special skill recharges.
class Cover : public Node {
public:
    explicit Cover(Size covered) { size = covered, anchor = {.5, .5}; }
    double part = 1;
    void draw(Painter& painter) override {
        const Vec2 middle{size.w / 2, size.h / 2};
        // Returns the point where a clock's hand meets the cover's edge. `turn` is 0 at the top and .25 at the right.
        auto edge = [&](double turn) {
            const double x = std::sin(turn * 2 * PI), y = std::cos(turn * 2 * PI);
            const double reach = std::max(std::abs(x), std::abs(y));
            return middle + Vec2{x * middle.x, y * middle.y} * (1 / reach);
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
    if (world->combatType == CombatTypeCountryWar) scale = Vec2{1, 1} * WAR_SCALE;
    createMyCardsBar();
}

void HeroBar::createMyCardsBar() {
    round = world->round;
    removeChildren();
    myCardsBar.clear();
    const bool asCards = world->combatData.isOlderMode;
    for (const Card* card : world->skillCards[CardGroupFriend]) {
        constexpr double RIM = 2.25;  // width of the portrait's edge, which isn't covered
        const auto row = Repository.Card[card->ID];
        auto node = loadLayout("SMGui100.01", asCards ? "card" : "");
        auto button = node->child<Button>("stunt");
        auto cover = make<Cover>(Size{button->size.w - 2 * RIM, button->size.h - 2 * RIM});
        if (asCards) showHeroCard(*node->child("card"), card->ID, row->Star, true);
        else node->child<Plate>("portrait")->show(row->Picture, row->Quality);
        button->tag = card->tag;
        button->add(at(cover, {button->size.w / 2, button->size.h / 2}));
        node->position.x = size.w * double(myCardsBar.size());
        size = node->size;
        add(node);
        myCardsBar.push_back(std::make_shared<Slot>(card, node, cover));
    }
    size.w *= double(myCardsBar.size());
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
        if (world->combatData.isOlderMode)
            slot->skillnode->child<Progress>("health")->part = std::clamp(card.getHP() / card.getMaxHP(), 0., 1.);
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
