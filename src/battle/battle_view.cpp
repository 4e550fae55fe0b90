/*
 * Shows a running fight and moves it on. Each tick lets the world compute first, then turns its
 * cues into effects, advances the field's animations, moves the camera and brings the nodes of
 * cards and skills in line with the world. State keeps these nodes in maps; they are made when a
 * card or skill is first seen and dropped when it is over or a new round begins. One offset,
 * worldPosX, is shared by dragging, the automatic camera, the landscape and the part of the field
 * that counts as on the screen.
 */
#include "battle/battle_view.h"

#include "battle/card_node.h"
#include "battle/card_numbers.h"
#include "battle/skill_node.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/effects.h"
#include "engine/sprite.h"
#include "engine/widgets.h"

namespace {

constexpr double MaxZorder = 568;
constexpr int BARS_Z = 60000, NUMBERS_Z = 60001;
constexpr double WorldMoveSpeed = 40;
constexpr double FIELD_WIDTH = 480, COUNTRY_WIDTH = 1504, COUNTRY_FRONT = 625;
constexpr double FRIEND_EDGE = 100, ENEMY_EDGE = 120;  // the camera keeps who it follows between them
constexpr double HORIZON = 405, COUNTRY_HORIZON = 235;
constexpr double LANDSCAPE_ZOOM = 1.08, COUNTRY_ZOOM = 1.6;  // it reaches a little beyond the view, for when that shakes
constexpr Size LANDSCAPE{WORLD_WIDTH, 250};
constexpr double GROUND = 155;  // height of a landscape's horizon
constexpr double SLOW = 0.25, SLOW_SECONDS = 4. / 3;  // when a challenge's boss falls

// The stage run alternates between two landscapes and moves on every twenty stages.
std::string landscapeOf(const GameScene& world) {
    static const char* const WAY[][2] = {{"river", "mountains"}, {"camp", "wall"}, {"canyon", "desert"}, {"snow", "bamboo"}};
    if (world.isPlayersFight()) return "arena";
    // Stage 21 gives 20 / 20 = 1 and is odd, hence "wall". Stage 81 gives 4, which wraps round to
    // the first pair, hence "mountains".
    return WAY[std::max(0, world.currRound - 1) / 20 % std::size(WAY)][world.currRound % 2];
}

}  // namespace

struct BattleView::State {
    State(BattleView& view, GameScene& world) : view(view), world(world) {}
    BattleView& view;
    GameScene& world;
    std::shared_ptr<Node> camera = make<Node>(), field = make<Node>();
    std::shared_ptr<Landscape> background = make<Landscape>();
    std::shared_ptr<Figure> quake = make<Figure>("Shake");
    // The keys are compared as addresses, but show also reads their state, so a card has to live
    // as long as its entry or until newRound clears the map.
    std::unordered_map<const Card*, std::shared_ptr<CardNode>> cards;
    std::map<uint32_t, std::shared_ptr<SkillNode>> skills;
    int round = -1;
    double worldPosX = 0, panFrom = 0;
    bool fingertouch = false;
    double slowLeft = 0;
    std::shared_ptr<FloatingNumbers> numbers = make<FloatingNumbers>();
    std::array<int, SIDES> called{};             // the skill for which each ensign was last seen on the field
    std::array<std::shared_ptr<Node>, SIDES> spell;  // what surrounds it meanwhile

    bool isCountryWar() const { return world.combatType == CombatTypeCountryWar; }
    double zoom() const { return isCountryWar() ? COUNTRY_ZOOM : LANDSCAPE_ZOOM; }
    // Limits an offset so that the view stays within the field: a view 400 wide may move from -80
    // to 0. If the view is wider than the field, both limits are 0 and nothing moves.
    double inField(double x) const {
        return std::clamp(x, std::min(view.size.w - (isCountryWar() ? COUNTRY_WIDTH : FIELD_WIDTH), 0.), 0.);
    }
    Rect screen() const { return {-worldPosX, -camera->position.y, view.size.w, view.size.h}; }  // in the field
    static void takeAway(CardNode& node);
    void newRound();
    void show();
    void showCard(const Card& card, double part);
    void play(const Cue& cue);
    void showBurst(const Cue& cue);
    void flash(const Card& caster);
    void bossFalls();
    void showEnsign(int side);
    void follow(double seconds);
    void shake(const FigureEvent& event);
};

// State refers to *world, so the pointer has to be initialised before it. The camera is shifted
// against the origin of the shown part, while the clip cuts off what reaches beyond its size.
BattleView::BattleView(std::shared_ptr<GameScene> shownWorld, Rect shown)
    : world(std::move(shownWorld)), state(std::make_shared<State>(*this, *world)) {
    size = {shown.w, shown.h};
    world->watched = true;
    auto clip = add(make<Clip>(size));
    clip->add(state->camera);
    state->camera->position = {-shown.x, -shown.y};
    state->camera->add(state->background);
    state->camera->add(state->field);
    state->field->add(state->quake);
    state->field->add(state->numbers, NUMBERS_Z);
    // tick advances the field by hand, so that its figures can slow down while the rest of the
    // view keeps its pace.
    state->field->ownClock = true;
    onTouch({.began =
                 [this](const Touch& touch) {
                     world->touchWorld(state->field->toLocal(touch.at));
                     // A drag is measured from where the finger went down, not from the last
                     // movement, so the limits of inField cause no drift. While fingertouch is
                     // set, follow leaves the offset alone.
                     state->panFrom = state->worldPosX;
                     return state->fingertouch = true;
                 },
             .moved =
                 [this](const Touch& touch) {
                     state->worldPosX = state->inField(state->panFrom + touch.at.x - touch.from.x);
                 },
             .ended = [this](const Touch&) { state->fingertouch = false; },
             .cancelled = [this](const Touch&) { state->fingertouch = false; },
             .swallow = false});
}

Vec2 BattleView::scenePlace(Vec2 inField) const { return state->field->toScene().apply(inField); }

// The order matters: the world moves first, so that cues and nodes show its newest state. A pause
// stops everything here, including the countdown of the slow motion.
void BattleView::tick(double seconds) {
    if (world->isPause) return;
    State& now = *state;
    const double pace = now.slowLeft > 0 ? SLOW : 1;
    // This counts unslowed seconds: 4/3 of them at a pace of 0.25 let the world move on by about a
    // third of a second.
    now.slowLeft -= seconds;
    world->worldUpdate(seconds * pace);
    // Before the cues, since newRound would remove the nodes that they have just made.
    if (now.round != world->round) now.newRound();
    // The list is emptied before it is played, so a cue added meanwhile waits for the next frame
    // and doesn't disturb this loop.
    for (auto& cue : std::exchange(world->cues, {})) now.play(cue);
    now.field->advance(seconds * pace * world->rate);
    now.follow(seconds * pace * world->rate);
    now.show();
}

// ---- Figures and skills

void BattleView::State::takeAway(CardNode& node) {
    if (node.health) node.health->remove();
    node.remove();
}

void BattleView::State::newRound() {
    round = world.round;
    // Only the nodes are touched, not the cards in the keys, which may have gone with their round.
    for (auto& [card, node] : cards) takeAway(*node);
    for (auto& [cast, node] : skills) node->remove();
    cards.clear(), skills.clear();
    background->landscape = landscapeOf(world);
    background->size = {std::max(LANDSCAPE.w, view.size.w), LANDSCAPE.h * zoom()};
    // A country war opens with its front in the middle: a view 480 wide starts at 240 - 625 =
    // -385. Other fights start at the left edge.
    worldPosX = isCountryWar() ? inField(view.size.w / 2 - COUNTRY_FRONT) : 0;
}

// Makes the node when a card is first seen, and so may be called at any time before the node is
// needed. The health bar becomes a child of the field, not of the node, so that no figure covers
// it; takeAway therefore has to remove both.
void BattleView::State::showCard(const Card& card, double part) {
    auto& node = cards[&card];
    if (!node) {
        node = field->add(make<CardNode>(card));
        if (node->health) field->add(node->health, BARS_Z);
        node->onEvent = [this](const FigureEvent& event) { shake(event); };
    }
    node->show(part);
}

void BattleView::State::show() {
    const double part = world.part();
    for (const Card* card : world.cards) showCard(*card, part);
    for (auto& ensign : world.ensigns)
        if (ensign.card) showCard(*ensign.card, part);
    for (int side : {CardGroupFriend, CardGroupEnemy}) showEnsign(side);
    // After the cards have been shown, since this drops those that are destroyed, together with
    // their bars.
    std::erase_if(cards, [](auto& entry) {
        const bool gone = entry.first->state == StateDestory;
        if (gone) takeAway(*entry.second);
        return gone;
    });

    for (auto& skill : world.skills) {
        auto& node = skills[skill->hit().cast];
        if (!node) node = field->add(make<SkillNode>(skill));
        node->show(part, screen());
    }
    // The map lets go of a finished skill at once, but its node is told to fade away rather than
    // removed.
    std::erase_if(skills, [](auto& entry) {
        const bool gone = entry.second->isOver();
        if (gone) entry.second->fadeAway();
        return gone;
    });
}

// ---- Cues

void BattleView::State::play(const Cue& cue) {
    // The first four kinds end here. A number is drawn above all figures by the view, yet also
    // goes on to the card's node, which shows the health bar for it.
    switch (cue.kind) {
        case Cue::Burst: return showBurst(cue);
        case Cue::Sound:
            if (cue.effect) playEffect(cue.effect.text(), false);
            return;
        case Cue::Flash: return flash(*cue.card);
        case Cue::BossFalls: return bossFalls();
        case Cue::Number:
            numbers->showTip(cue.card->position(), cue.amount, cue.style, screen());
            break;
        default: break;
    }
    if (!cue.card) return;
    // A cue can come before show has seen its card. This makes the node, without which the next
    // line would find a null pointer.
    showCard(*cue.card, 1);
    cards[cue.card]->play(cue);
}

void BattleView::State::showBurst(const Cue& cue) {
    if (!cue.model || !cue.effect) return;
    // Whoever stands lower is drawn in front. At a height of 300 a card has 268 and the burst 270,
    // just before it.
    auto burst = field->add(make<Figure>(cue.model.text(), "FxInk"), int(MaxZorder - cue.at.y + 2));
    burst->position = cue.at;
    burst->scale = {0.5 * world.WorldScale, 0.5 * world.WorldScale};
    burst->play(cue.effect.text());
    burst->onEnd = [burst = Ref<Figure>(burst)](const std::string&) { burst->remove(); };
}

// Above the enemy who started his stunt last.
void BattleView::State::flash(const Card& caster) {
    static const NameId FLASH("Flash"), SPARK("Jinengchufa");
    const Cue ends{.kind = Cue::LookEnds, .model = FLASH, .effect = SPARK, .key = -1};
    // All enemies lose the sign before one gets it, so no more than one wears it. A friend's stunt
    // only takes it away. The key -1 is what ties the ending to its beginning.
    for (auto& [card, node] : cards)
        if (card->group == CardGroupEnemy) node->play(ends);
    if (caster.group != CardGroupEnemy) return;
    showCard(caster, 1);
    cards[&caster]->play({.kind = Cue::Look, .model = FLASH, .effect = SPARK, .key = -1});
}

// It comes and goes in a cloud, and the field is dark while it is there.
void BattleView::State::showEnsign(int side) {
    const Ensign& ensign = world.ensigns[size_t(side)];
    int& was = called[size_t(side)];
    if (!ensign.card || ensign.skill == was) return;
    auto cloud = [&](const std::string& animation) {
        auto node = field->add(make<Figure>("LongChuXian"), int(MaxZorder - ensign.card->posY + 1));
        node->position = ensign.card->position();
        node->scale = {side == CardGroupFriend ? .5 : -.5, .5};
        node->play(animation);
        node->onEnd = [node = Ref<Figure>(node)](const std::string&) { node->remove(); };
    };
    // On leaving, the skill is already 0, so the one seen before decides which cloud fits.
    const bool attacks = (ensign.skill ? ensign.skill : was) == Ensign_Atk_Skill;
    auto& around = spell[size_t(side)];
    if (ensign.skill) {
        cloud((side == CardGroupFriend ? "ChuXian" : "difangChuXian") + std::string(attacks ? "2" : "1"));
        around = field->add(make<Node>(), -1);
        auto dark = around->add(make<Figure>("LongChuXian"));
        // The offset is taken away to put the dark in the middle of the view. It is not corrected
        // later; follow keeps the camera still while the player's ensign has a skill.
        dark->position = {WORLD_WIDTH / 2 - worldPosX, WORLD_HEIGHT / 2};
        dark->scale = {1.1, 1.1};
        dark->play("BG", true);
        if (attacks) {
            auto ground = around->add(make<Figure>("SkillLong"));
            ground->position = ensign.card->position();
            ground->scale = {.5, .5};
            ground->play("Attack2_03", true);
        }
    } else {
        cloud(attacks ? "XiaoShi2" : "XiaoShi1");
        if (around) around->remove();
        around = nullptr;
    }
    was = ensign.skill;
}

// The effect hangs on the view, not on the field, so the slow motion that it accompanies doesn't
// slow it. Both last equally long.
void BattleView::State::bossFalls() {
    slowLeft = SLOW_SECONDS;
    auto effect = view.add(make<Figure>("BOSSJISHA", "FxInk"));
    effect->position = {view.size.w / 2, view.size.h / 2};
    effect->play("baihuangdi", true);
    effect->run(sequence({delay(SLOW_SECONDS), removeSelf()}));
}

// ---- Camera

void BattleView::State::shake(const FigureEvent& event) {
    // Only starts the animation; follow reads its slot with each frame and moves the field and the
    // landscape by it.
    if (event.name == "Shake") quake->play(event.text.empty() ? "Shake1" : event.text);
}

void BattleView::State::follow(double seconds) {
    // The first living friend leads, or the first living enemy if no friend is left.
    const Card* leader = nullptr;
    for (int side : {CardGroupFriend, CardGroupEnemy})
        for (const Card* card : world.currentCards[size_t(side)])
            if (!leader && !card->isDead()) leader = card;
    if (leader && !fingertouch && !isCountryWar() && !world.ensigns[CardGroupFriend].skill) {
        const double x = worldPosX + leader->posX;
        // A friend at 150 with the offset at 0 is 50 beyond the edge, so the camera moves for 1.25
        // seconds if he stands still. Between the edges it rests.
        if (leader->group == CardGroupFriend && x > FRIEND_EDGE) worldPosX -= WorldMoveSpeed * seconds;
        if (leader->group == CardGroupEnemy && x < ENEMY_EDGE) worldPosX += WorldMoveSpeed * seconds;
        worldPosX = inField(worldPosX);
    }
    const Vec2 at{worldPosX, quake->playing().empty() ? 0 : quake->slot("Shake").y};
    field->position = at;
    // The landscape is drawn enlarged, so the way is divided by the zoom to keep it in step with
    // the field.
    background->distance = -at.x / zoom();
    // Lowers the picture until its horizon meets the field's: 405 - 155 * 1.08 = 237.6, or 235 -
    // 155 * 1.6 = -13 in a country war.
    background->position = {0, (isCountryWar() ? COUNTRY_HORIZON : HORIZON) - GROUND * zoom() + at.y};
}
