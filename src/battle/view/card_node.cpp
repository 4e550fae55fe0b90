#include "battle/view/card_node.h"

#include "battle/rules/animation_names.h"
#include "battle/view/staging.h"
#include "engine/action.h"
#include "engine/label.h"
#include "engine/painter.h"
#include "engine/silhouette.h"

namespace {

constexpr double GROWN = 1.2, GROWTH = 0.4, SHRINKING = 1.2;  // an ensign's blessing, a second
constexpr double APPEARANCE = 0.4;
constexpr double GLOW = 0.6;  // of what surrounds a figure from behind
constexpr double HEAD = 216, PANEL_Y = 70;
constexpr double WAIST = 90;        // in the figure's own points
constexpr double SHADOWED = 0.425;  // the size of figure for which the shadow is drawn
constexpr double FADING = 1.5;      // seconds, of what a fallen one leaves on the ground
constexpr double TUMBLE = 55, RUSH_SPEED = 200;
constexpr double RIM = 3.4;  // around an enemy, in the figure's own points
constexpr double WHITE_SECONDS = 0.06, RECOIL = 6, LEAN = 10, RECOIL_SECONDS = 0.15;  // of who is hit
constexpr double WAR_CALM = 0.7;                                                      // from one such hit to the next
constexpr double HEALTH_SECONDS = 2.1, HEALTH_FADE = 0.9;

const NameId DUNGEON_EFFECTS("DiXia");

// Green or red, with a light rest that follows each blow. It is drawn from what the last frame showed: by then the card
// may have gone with its round.
class HealthBar : public Node {
public:
    explicit HealthBar(const Card& card)
        : card(card), colour(colourOf(card.group == CardGroupFriend ? "jade" : "red")) {
        size = {26, 3.4};
        anchor = {.5, 0};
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
        before = std::max(share, before - seconds * .8);
    }

private:
    const Card& card;
    Colour colour;
    double share = 1, before = 1;
};

// On a light plate in the colour of his side: round for the player's, pointed for the enemy's.
class Shadow : public Node {
public:
    Shadow(bool friendly, bool plain) : friendly(friendly), plain(plain) {}
    void draw(Painter& painter) override {
        auto plate = [&](double width, double height, int corners, Colour colour) {
            std::vector<Vec2> edge;
            for (int i = 0; i < corners; ++i)
                edge.push_back({width * std::cos(i * 2 * PI / corners), height * std::sin(i * 2 * PI / corners)});
            painter.fill(edge, colour);
        };
        if (!plain && friendly) plate(25, 7.4, 28, {92, 190, 236, 130});
        if (!plain && !friendly) plate(30, 9, 4, {226, 58, 40, 150});
        plate(19, 5, 20, {42, 35, 32, 90});
    }

private:
    bool friendly, plain;
};

// Three soldiers' frames stand beside their place; as seen from the player's side.
Vec2 offsetOf(const Card& card) {
    constexpr std::pair<int, Vec2> OFFSETS[] = {{51100001, {-2, -7}}, {51200003, {5, -4}}, {51100006, {13, -5}}};
    for (auto [id, offset] : OFFSETS)
        if (id == card.ID && card.isSoldier()) return {card.group == CardGroupFriend ? offset.x : -offset.x, offset.y};
    return {};
}

std::string modelOf(const Card& card) {
    const std::string& model = card.Model.text();
    if (model.find('.') == model.npos) return soldierSheet(model, card.group == CardGroupFriend);
    return card.isInSheep() && !card.isSoldier() ? "yang.json" : model;
}

}  // namespace

double lateness(const Card& card) {
    constexpr double LATE[] = {0, .16, .08, .24, .04, .2};
    if (card.world->worldMode != CombatMode || card.world->combatType == CombatTypeCountryWar || card.isInTrans())
        return 0;
    const SkillKind* blow = card.world->tables.skill(card.Skill0);
    return blow && blow->isByHand() ? LATE[size_t(card.GID) % std::size(LATE)] : 0;
}

CardNode::CardNode(const Card& card) : card(card) {
    shadow = add(make<Shadow>(card.group == CardGroupFriend, card.isSoldier() || card.isbasecamp));
    behind = add(make<Node>());
    body = add(make<Node>());
    front = add(make<Node>());
    hits = add(make<Node>());
    spCardEffect = add(make<Figure>("CardEffect"));
    if (!card.isSoldier() && !card.isUncontrollable) health = make<HealthBar>(card);
}

// A new figure when it has turned into something else.
void CardNode::dress() {
    if (figure && isSheep == card.isInSheep()) return;
    isSheep = card.isInSheep();
    body->removeChildren();
    whitened = rim = nullptr;
    figure = body->add(make<ModelNode>(modelOf(card), "Card107"));
    figure->position = {0, -WAIST};  // the body turns around its middle
    if (auto& skeleton = figure->skeleton) {
        skeleton->onEvent = [this](const FigureEvent& event) {
            if (onEvent) onEvent(event);
        };
        if (!card.isbasecamp) light(skeleton);
    }
    next = {};
}

// A blow makes it white for a moment, a giant less so. Enemies have a red outline.
void CardNode::light(const std::shared_ptr<Figure>& skeleton) {
    whitened = body->add(at(make<Silhouette>(skeleton, WHITE), figure->position), 1);
    whitened->opacity = card.isWorldBoss() ? .5 : 1;
    if (card.group != CardGroupFriend)
        rim = body->add(at(make<Silhouette>(skeleton, colourOf("red"), RIM), figure->position), -1);
}

// Shows what the card plays, with three liberties. A swing begins so late as its blow will be seen, and nothing cuts it
// off before. Nobody flinches or falls before he is seen to be struck. And from his blow on each has a rhythm of his
// own: he ends his swing sooner or later, and stays in motion until the next.
void CardNode::follow() {
    static const std::string WAITS = "Standby", SHOWN = "Guard", STRIKES = "Attack";
    auto strikes = [](const std::string& name) { return name.find(STRIKES) != name.npos; };
    const bool isDressed = next.serial != 0;  // a new figure has nothing to show meanwhile
    if (card.playing.serial != next.serial && !(owesBlow && isDressed)) {
        next = card.playing;
        isStarted = false;
        late = isDressed && strikes(next.name.text()) ? lateness(card) : 0;
    }
    const auto& skeleton = figure->skeleton;
    const bool swings = skeleton && strikes(skeleton->playing());
    if (isStarted || late > 0 || (awaitsBlow && (next.name == GETHIT || next.name == DIE)) ||
        (swings && next.name == CELEBRATE))
        return;
    isStarted = true;
    std::string name = next.name.text();
    if (!skeleton) return figure->play(name, next.loop);
    const bool waits = name.ends_with(WAITS);
    if (waits) name.replace(name.size() - WAITS.size(), WAITS.size(), SHOWN);
    if (waits && (swings || skeleton->playing() == name)) return;
    figure->play(name, next.loop);
    ownTime = waits ? 0 : InfiniteTime;
    if (!strikes(name)) return;
    ownTime = card.body->motion(next.name).point[1];
    skeleton->queue(card.isInTrans() ? "TRANS_" + SHOWN : SHOWN, true);
}

double CardNode::ownPace() const {
    constexpr double RHYTHMS[] = {1, .75, 1.2, .65, 1.1, .85};
    constexpr double FALL = 1.15;  // who began late has to be gone in time
    if (next.name == DIE) return FALL;
    const bool own = figure->skeleton && figure->skeleton->elapsed() >= ownTime;
    return next.pace * (own ? RHYTHMS[size_t(card.GID) % std::size(RHYTHMS)] : 1);
}

void CardNode::show(double part, Vec2 shift) {
    // Who revives is gone for a moment, but what brings him back is seen.
    visible = !card.hidden || card.isRelife();
    body->visible = shadow->visible = behind->visible = !card.hidden;
    position = placeBetween(card.before, card.position(), part) + Vec2{0, card.posZ} + offsetOf(card) + shift;
    const double ground = card.groundY() + shift.y;
    z = int(MaxZorder - ground);
    dress();
    follow();
    figure->pace = ownPace();

    const double own = figureScale(card) * card.Scale * sizeAt(card, ground);
    height = HEAD * own;
    if (health) health->position = head();
    const double size = own * scaleAnimaScale;
    const double facing = card.group == CardGroupFriend ? 1 : -1;
    const Vec2 shaken = spCardEffect->playing().empty() ? Vec2{} : spCardEffect->slot("Position");
    body->scale = {size * facing, size};
    body->position = (Vec2{shaken.x * facing, shaken.y} + Vec2{0, WAIST}) * size;  // away from the blow
    const bool isFixed = card.isbasecamp || card.isWorldBoss();
    const double struck = isFixed ? 0 : std::pow(std::max(1 - sinceWound / RECOIL_SECONDS, 0.), 2);
    body->position.x -= facing * RECOIL * struck;
    if (whitened) whitened->visible = sinceWound < WHITE_SECONDS;
    if (rim) rim->visible = card.isStanding();
    body->rotation = -(tumble + LEAN * struck) * facing;  // also in the midst of a swing
    shadow->position = {0, card.groundY() < card.posY ? std::min(ground - position.y, 0.) : 0};
    shadow->scale = Vec2{1, 1} * (size / SHADOWED);
    showRush();
    showDungeonPanel();
}

// Dust and streaks behind whoever dashes or charges.
void CardNode::showRush() {
    static const NameId MODEL("FxInk"), RUSH("Rush_BACK");
    const bool rushes = card.state == StateMove && std::abs(card.speedX) > RUSH_SPEED && card.moveTime < card.moveDura;
    if (rushes && !rush) {
        rush = attach(behind, MODEL, RUSH, {});
        rush->opacity = 1;
        rush->play(RUSH.text(), true);
    }
    if (!rush) return;
    rush->visible = rushes;
    rush->scale.x = std::copysign(rush->scale.x, card.speedX);
}

void CardNode::showDungeonPanel() {
    if (card.dungeonCellIndex == 0) return;
    if (!pnlDungeon) {
        pnlDungeon = add(at(loadLayout("QVGui04.02"), {0, PANEL_Y}));
        pnlDungeon->child("place")->visible = card.dungeonPosId != 0;
        pnlDungeon->child<Label>("posId")->set(card.dungeonPosId);
        pnlDungeon->play("Timeline1");
    }
    if (card.isDungeonTarget != isDungeonTarget) pnlDungeon->play(card.isDungeonTarget ? "Timeline2" : "Timeline1");
    isDungeonTarget = card.isDungeonTarget;
    pnlDungeon->visible = card.isDungeonPanelShown;
}

void CardNode::tick(double seconds) {
    auto approach = [seconds](double& value, double end, double up, double down) {
        value = end > value ? std::min(value + up * seconds, end) : std::max(value - down * seconds, end);
    };
    approach(scaleAnimaScale, scaleAnimaEndScale, GROWTH, SHRINKING);
    sinceWound += seconds;
    late = std::max(late - seconds, 0.);
    if (card.isDead()) shadow->opacity = std::max(shadow->opacity - seconds / FADING, 0.);
    approach(tumble, card.groundY() < card.posY ? TUMBLE : 0, TUMBLE / .2, TUMBLE / .12);
    if (!health) return;
    health->pace = awaitsBlow ? 0 : 1;
    healthShown = std::max(healthShown - seconds, 0.);
    const bool shown = card.isStanding() && card.world->worldMode != DungeonMode;
    health->opacity = shown ? std::min(healthShown / HEALTH_FADE, 1.) : 0;
}

// ---- What hangs on it

std::shared_ptr<Figure> CardNode::attach(const NodePtr& to, NameId model, NameId effect, Vec2 at) {
    auto node = make<Figure>(model.text(), "FxInk");
    const bool mirrored = card.group != CardGroupFriend && effect.text().find("_NONR") == std::string::npos;
    const double size = figureScale(card) * card.world->WorldScale;
    node->scale = {mirrored ? -size : size, size};
    node->position = at;
    const bool isBehind = effect.text().find("_BACK") != std::string::npos;
    if (isBehind) node->opacity = GLOW;
    (isBehind ? behind : to)->add(node);
    return node;
}

std::shared_ptr<Figure> CardNode::showEffect(const NodePtr& to, const Cue& cue) {
    if (!cue.model || !cue.effect) return nullptr;
    auto node = attach(to, cue.model, cue.effect, cue.at);
    node->play(cue.effect.text(), cue.seconds > 0);
    auto end = [node = Ref<Figure>(node)] { node->remove(); };
    if (cue.seconds > 0) node->after(cue.seconds, end);
    else node->onEnd = [end](const std::string&) { end(); };
    return node;
}

// An ordinary blow is a short spark at the waist, so that the fighters stay in sight.
void CardNode::showHit(Cue cue) {
    constexpr double LIGHT = .55, SHORTER = 2;
    const bool light = cue.style == 1;
    if (light) cue.at = {cue.at.x, WAIST * figureScale(card) * card.Scale};
    auto effect = showEffect(hits, cue);
    if (!light || !effect) return;
    effect->scale = effect->scale * LIGHT;
    effect->pace = SHORTER;
}

// First the animation that begins it, then the one that stays. They may stand on different sides of the figure.
void CardNode::startLook(const Cue& cue) {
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
    for (auto& place : {behind, front})
        while (auto node = place->childWithTag(cue.key)) node->remove();
}

void CardNode::throwCoin() {
    static const NameId COIN("JINBI");
    auto coin = attach(front, DUNGEON_EFFECTS, COIN, {0, 2 * SkillHitPosY});
    coin->play(COIN.text(), true);
    const double way = (100 + 10 * MathRandom(1, 5)) * figureScale(card) * card.Scale;
    const Vec2 end = Vec2{MathRandom(1, 3) > 2 ? 1.5 : -1.5, -1.5} * way;
    coin->run(sequence({jumpBy(1, end, 1.9 * way), fadeTo(.2, 0), removeSelf()}));
}

void CardNode::play(const Cue& cue) {
    if (card.isSoldier() && cue.kind != Cue::Appear) return;  // armies are too many for effects on each man
    switch (cue.kind) {
        case Cue::Number:
            healthShown = HEALTH_SECONDS;
            // Armies strike without a pause, and a hero who stayed white would be lost to sight.
            if (cue.amount < 0 && (card.world->combatType != CombatTypeCountryWar || sinceWound > WAR_CALM))
                sinceWound = 0;
            return;
        case Cue::Effect:
            showEffect(front, cue);
            return;
        case Cue::HitEffect:
            return showHit(cue);
        case Cue::ClearHits:
            return hits->removeChildren();
        case Cue::Look:
            return startLook(cue);
        case Cue::LookEnds:
            return endLook(cue);
        case Cue::Appear:
            opacity = 0;
            return run(fadeTo(APPEARANCE, 1));
        case Cue::Revived:
            healthShown = HEALTH_SECONDS;
            return;
        case Cue::TapHit:
            showEffect(front, {.model = DUNGEON_EFFECTS,
                               .effect = NameId("DX_SJ0" + std::to_string(cue.style)),
                               .at = {0, SkillHitPosY}});
            return;
        case Cue::TapCoin:
            return throwCoin();
        case Cue::HitMove:
            return spCardEffect->play("HitMove");
        case Cue::ScaleMax:
            scaleAnimaEndScale = GROWN;
            return;
        case Cue::ScaleMin:
            scaleAnimaEndScale = 1;
            return;
        default:
            return;
    }
}
