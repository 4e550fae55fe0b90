/*
 * Turns the state of one card into a figure with effects, a shadow and a health bar. Two paths
 * lead in: show copies place, size and animation from the card with each frame, while play handles
 * single cues, which hang something on the figure or set a goal. tick then moves growth and the
 * bar's visibility towards these goals. Effects are spread over nodes behind and before the body,
 * so that each group can be found or cleared by itself.
 */
#include "battle/card_node.h"

#include "battle/animation_names.h"
#include "engine/action.h"
#include "engine/painter.h"

namespace {

constexpr double MaxZorder = 568;
constexpr double FIGURE_SCALE = 0.5;    // points of the field for one of a skeleton's, times the card's scale
constexpr double GROWN = 1.2, GROWTH = 0.4, SHRINKING = 1.2;  // an ensign's blessing, a second
constexpr double APPEARANCE = 0.4;
constexpr double GLOW = 0.6;  // of what surrounds a figure from behind
constexpr double HEAD = 108;
constexpr double NEAR_Y = 290, FAR_Y = 400, FAR_SIZE = 0.86;  // who stands further back is smaller
constexpr double HEALTH_SECONDS = 2.1, HEALTH_FADE = 0.9;

// Green or red, with a light rest that follows each blow. It is drawn from what the last frame showed: by then the card
// may have gone with its round.
class HealthBar : public Node {
public:
    explicit HealthBar(const Card& card) : card(card), colour(colourOf(card.group == CardGroupFriend ? "jade" : "red")) {
        size = {26, 3.4};
        anchor = {.5, 0};
        // Hidden until a cue sets healthShown in the card's node.
        opacity = 0;
    }
    void draw(Painter& painter) override {
        painter.fill({0, 0, size.w, size.h}, colourOf("ink"));
        auto part = [&](double from, double to, Colour with) {
            painter.fill({.7 + from * (size.w - 1.4), .7, (to - from) * (size.w - 1.4), size.h - 1.4}, with);
        };
        if (before > share) part(share, before, colourOf("cream"));
        part(0, share, colour);
    }

protected:
    void tick(double seconds) override {
        share = std::clamp(card.getHP() / card.getMaxHP(), 0., 1.);
        // The light rest shrinks by 0.8 of the bar a second: after a blow from full to half it is
        // gone in 0.625 seconds. The maximum lifts it along when health rises.
        before = std::max(share, before - seconds * .8);
    }

private:
    const Card& card;
    Colour colour;
    double share = 1, before = 1;
};

class Shadow : public Node {
public:
    void draw(Painter& painter) override {
        std::vector<Vec2> round;
        for (int i = 0; i < 20; ++i) round.push_back({19 * std::cos(i * PI / 10), 5 * std::sin(i * PI / 10)});
        painter.fill(round, {42, 35, 32, 70});
    }
};

// Soldiers of the two sides differ in colour alone: "Soldier02" is 014 for the player, 002 for the enemy.
std::string skeletonOf(const Card& card) {
    if (card.isInSheep() && !card.isSoldier()) return "yang";
    const std::string& model = card.Model.text();
    if (!card.isSoldier() || model.empty()) return model;
    // Only the last digit counts. The name is cut at its first 0 and gets a number of three
    // digits; a name without a 0 is kept whole before it.
    const int kind = model.back() - '0' + (card.group == CardGroupFriend ? 12 : 0);
    return model.substr(0, model.find('0')) + (kind < 10 ? "00" : "0") + std::to_string(kind);
}

}  // namespace

CardNode::CardNode(const Card& card) : card(card) {
    add(make<Shadow>());
    behind = add(make<Node>());
    body = add(make<Node>());
    front = add(make<Node>());
    hits = add(make<Node>());
    shaking = add(make<Figure>("CardEffect"));
    // The bar is only made here. Whoever shows the node adds it to a layer of its own.
    if (!card.isSoldier()) health = make<HealthBar>(card);
}

// A new figure when it has turned into something else.
void CardNode::dress() {
    if (figure && isSheep == card.isInSheep()) return;
    isSheep = card.isInSheep();
    body->removeChildren();
    figure = body->add(make<Figure>(skeletonOf(card), "Card107"));
    figure->onEvent = [this](const FigureEvent& event) {
        if (onEvent) onEvent(event);
    };
    serial = 0;
}

void CardNode::show(double part) {
    visible = !card.hidden;
    // Between the places of the last two steps, so that movement is smooth even if frames and
    // steps don't coincide.
    position = placeBetween(card.before, card.position(), part) + Vec2{0, card.posZ};
    z = int(MaxZorder - card.posY);
    dress();
    if (serial != card.playing.serial) figure->play(card.playing.name.text(), card.playing.loop);
    figure->pace = card.playing.pace;
    serial = card.playing.serial;

    // Full size up to a height of 290, 0.93 at 345, and 0.86 from 400 on.
    const double depth = 1 - (1 - FAR_SIZE) * std::clamp((card.posY - NEAR_Y) / (FAR_Y - NEAR_Y), 0., 1.);
    // In the field's coordinates, as the bar is no child of this node. Growth is left out, so a
    // blessing doesn't lift it.
    if (health) health->position = position + Vec2{0, HEAD * card.Scale * depth};
    const double size = FIGURE_SCALE * card.Scale * growth * depth, facing = card.group == CardGroupFriend ? 1 : -1;
    body->scale = {size * facing, size};
    // Multiplied by the size without its sign: a push goes the same way for both sides, although
    // the enemy's body is mirrored.
    body->position = shaking->playing().empty() ? Vec2{} : shaking->slot("Position") * size;
}

void CardNode::tick(double seconds) {
    // Growing from 1 to 1.2 takes half a second, shrinking back a sixth. The limits keep it from
    // passing its goal.
    growth = grownTo > growth ? std::min(growth + GROWTH * seconds, grownTo) : std::max(growth - SHRINKING * seconds, grownTo);
    if (!health) return;
    healthShown = std::max(healthShown - seconds, 0.);
    // With 2.1 seconds to go the bar is fully visible for 1.2 and fades during the last 0.9. A
    // card that isn't standing shows none.
    health->opacity = card.isStanding() ? std::min(healthShown / HEALTH_FADE, 1.) : 0;
}

// ---- What hangs on it

std::shared_ptr<Figure> CardNode::attach(const NodePtr& to, NameId model, NameId effect, Vec2 at) {
    auto node = make<Figure>(model.text(), "FxInk");
    const bool mirrored = card.group != CardGroupFriend && effect.text().find("_NONR") == std::string::npos;
    const double size = FIGURE_SCALE * card.world->WorldScale;
    node->scale = {mirrored ? -size : size, size};
    node->position = at;
    const bool isBehind = effect.text().find("_BACK") != std::string::npos;
    if (isBehind) node->opacity = GLOW;
    (isBehind ? behind : to)->add(node);
    return node;
}

void CardNode::showEffect(const NodePtr& to, const Cue& cue) {
    if (!cue.model || !cue.effect) return;
    auto node = attach(to, cue.model, cue.effect, cue.at);
    // With a duration it repeats until the time is up; without one it plays once and goes at its
    // end.
    node->play(cue.effect.text(), cue.seconds > 0);
    auto end = [node = Ref<Figure>(node)] { node->remove(); };
    if (cue.seconds > 0) node->after(cue.seconds, end);
    else node->onEnd = [end](const std::string&) { end(); };
}

// First the animation that begins it, then the one that stays. They may stand on different sides of the figure.
void CardNode::startLook(const Cue& cue) {
    // The cue is copied, because the second animation starts long after the caller's cue has gone.
    // Both get the key as their tag, so endLook finds whichever is there.
    auto play = [this, cue](NameId effect, bool loop) {
        auto node = attach(front, cue.model, effect, {});
        node->tag = cue.key;
        node->play(effect.text(), loop);
        return node;
    };
    if (!cue.effect) {
        play(cue.loop, true);
        return;
    }
    auto first = play(cue.effect, false);
    first->onEnd = [=, loop = cue.loop, first = Ref<Figure>(first)](const std::string&) {
        first->remove();
        if (loop) play(loop, true);
    };
}

void CardNode::endLook(const Cue& cue) {
    // attach may have put it on either side, and the same key may hang there more than once.
    for (auto& place : {behind, front})
        while (auto node = place->childWithTag(cue.key)) node->remove();
}

// A blow, and a coin that jumps out.
void CardNode::showTap(int count) {
    static const NameId MODEL("DiXia"), COIN("JINBI");
    showEffect(front, {.model = MODEL, .effect = NameId("DX_SJ0" + std::to_string(count)), .at = {0, SkillHitPosY}});
    auto coin = attach(front, MODEL, COIN, {0, 2 * SkillHitPosY});
    coin->play(COIN.text(), true);
    // From 55 to 75 points. The coin goes right in one case of three, otherwise left, and lands as
    // far below its start. MathRandom leaves the fight's own sequence untouched.
    const double way = 10 * (10 + MathRandom(1, 5)) * FIGURE_SCALE;
    coin->run(sequence({jumpBy(1, {MathRandom(1, 3) > 2 ? way : -way, -way}, 1.3 * way), fadeTo(.2, 0), removeSelf()}));
}

void CardNode::play(const Cue& cue) {
    switch (cue.kind) {
        case Cue::Number: healthShown = HEALTH_SECONDS; return;
        case Cue::Effect: return showEffect(front, cue);
        case Cue::HitEffect: return showEffect(hits, cue);
        case Cue::ClearHits: return hits->removeChildren();
        case Cue::Look: return startLook(cue);
        case Cue::LookEnds: return endLook(cue);
        case Cue::Appear:
            opacity = 0;
            return run(fadeTo(APPEARANCE, 1));
        case Cue::Revived: healthShown = HEALTH_SECONDS; return;
        case Cue::TapHit: return showTap(cue.style);
        case Cue::HitMove:
            return shaking->play("HitMove");
        case Cue::ScaleMax:
            // Only the goal is set; tick approaches it.
            grownTo = GROWN;
            return;
        case Cue::ScaleMin:
            grownTo = 1;
            return;
        default: return;
    }
}
