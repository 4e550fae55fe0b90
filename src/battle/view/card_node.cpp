#include "battle/view/card_node.h"

#include "battle/rules/animation_names.h"
#include "battle/view/staging.h"
#include "engine/action.h"
#include "engine/label.h"
#include "engine/painter.h"
#include "engine/silhouette.h"

namespace {

// A figure's size during a dragon soul's blessing, and how much it grows and shrinks per second.
constexpr double GROWN = 1.2, GROWTH = 0.4, SHRINKING = 1.2;
constexpr double APPEARANCE = 0.4;
constexpr double GLOW = 0.6;  // opacity of the effects behind a figure
constexpr double HEAD = 216, PANEL_Y = 70;
constexpr double WAIST = 90;        // height of the waist in the figure's own coordinates
constexpr double SHADOWED = 0.425;  // the size of figure for which the shadow's size was chosen
constexpr double FADING = 1.5;      // seconds in which the effects of a fallen fighter fade out
constexpr double TUMBLE = 55, RUSH_SPEED = 200;
constexpr double RIM = 3.4;  // width of the outline around an enemy, in the figure's own coordinates
// How a figure reacts to a hit: it turns white, moves back and leans.
constexpr double WHITE_SECONDS = 0.06, RECOIL = 6, LEAN = 10, RECOIL_SECONDS = 0.15;
constexpr double WAR_CALM = 0.7;  // shortest time in seconds between a figure's reactions to hits in the country war
constexpr double HEALTH_SECONDS = 2.1, HEALTH_FADE = 0.9;

const NameId DUNGEON_EFFECTS("DiXia");

// The bar with a fighter's hit points, green or red. After a hit, the lost part is shown in a lighter colour for a
// moment. The bar keeps the values of the last frame, because the fighter may be deleted with the round.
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

// The shadow below a figure, on a light plate in the colour of the side: round for the player's fighters, pointed for
// enemies.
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

// Corrects the position of three soldiers whose pictures are off-centre. The values are for the player's side.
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

// Creates the figure, and replaces it when the fighter turns into a sheep or back.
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

// Adds the white silhouette that is shown for a moment after a hit, which is weaker for giants. Enemies also get a red
// outline.
void CardNode::light(const std::shared_ptr<Figure>& skeleton) {
    whitened = body->add(at(make<Silhouette>(skeleton, WHITE), figure->position), 1);
    whitened->opacity = card.isWorldBoss() ? .5 : 1;
    if (card.group != CardGroupFriend)
        rim = body->add(at(make<Silhouette>(skeleton, colourOf("red"), RIM), figure->position), -1);
}

// Plays the fighter's animation, with three differences from the rules. A swing starts so late that it lands when its
// hit is shown, and isn't interrupted before. Nobody reacts or falls before the hit is seen. And each fighter has a
// rhythm of their own between attacks.
void CardNode::follow() {
    static const std::string WAITS = "Standby", SHOWN = "Guard", STRIKES = "Attack";
    auto strikes = [](const std::string& name) { return name.find(STRIKES) != name.npos; };
    const bool isDressed = next.serial != 0;  // a new figure has no animation yet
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
    // A new player's first fight is paused from its beginning. The camp already stands there.
    if (name.empty() && card.isbasecamp) name = WAITS;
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
    constexpr double FALL = 1.15;  // plays a fall faster, so that a late one ends in time
    if (next.name == DIE) return FALL;
    const bool own = figure->skeleton && figure->skeleton->elapsed() >= ownTime;
    return next.pace * (own ? RHYTHMS[size_t(card.GID) % std::size(RHYTHMS)] : 1);
}

bool CardNode::recoils() const { return sinceWound < RECOIL_SECONDS; }

void CardNode::show(double part, Vec2 shift) {
    // A fighter who revives is invisible for a moment, but the effect of it is shown.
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
    body->position = (Vec2{shaken.x * facing, shaken.y} + Vec2{0, WAIST}) * size;  // moves the figure away from the hit
    const bool isFixed = card.isbasecamp || card.isWorldBoss();
    const double struck = isFixed ? 0 : std::pow(std::max(1 - sinceWound / RECOIL_SECONDS, 0.), 2);
    body->position.x -= facing * RECOIL * struck;
    if (whitened) whitened->visible = sinceWound < WHITE_SECONDS;
    if (rim) rim->visible = card.isStanding();
    body->rotation = -(tumble + LEAN * struck) * facing;  // a hit makes the figure lean during a swing as well
    shadow->position = {0, card.groundY() < card.posY ? std::min(ground - position.y, 0.) : 0};
    shadow->scale = Vec2{1, 1} * (size / SHADOWED);
    showRush();
    showDungeonPanel();
}

// Shows dust and streaks behind a fighter who charges.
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

// ---- Effects that belong to the figure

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

// Shows the effect of a hit. An ordinary hit only shows a short spark at the waist, so that the fighters can still be
// seen.
void CardNode::showHit(Cue cue) {
    constexpr double LIGHT = .55, SHORTER = 2;
    const bool light = cue.style == 1;
    if (light) cue.at = {cue.at.x, WAIST * figureScale(card) * card.Scale};
    auto effect = showEffect(hits, cue);
    if (!light || !effect) return;
    effect->scale = effect->scale * LIGHT;
    effect->pace = SHORTER;
}

// Shows a lasting effect: first its opening animation, then the one that repeats. They may be on different sides of the
// figure.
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
    if (card.isSoldier() && cue.kind != Cue::Appear) return;  // armies have too many soldiers for effects on each
    switch (cue.kind) {
        case Cue::Number:
            healthShown = HEALTH_SECONDS;
            // In the country war hits follow each other so quickly that a hero would always be white. So only some of
            // them count.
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
