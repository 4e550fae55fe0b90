#include "battle/view/battle_view.h"

#include "battle/view/card_node.h"
#include "battle/view/card_numbers.h"
#include "battle/view/skill_node.h"
#include "battle/view/stunt_strip.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/effects.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "heroes/hero_constants.h"
#include "runtime/repository.h"
#include "ui/window_stack.h"

namespace {

constexpr int BARS_Z = 60000, NUMBERS_Z = 60001;
constexpr double WorldMoveSpeed = 40;
constexpr double FIELD_WIDTH = 480, COUNTRY_WIDTH = 1504, COUNTRY_FRONT = 625;
constexpr double CAMERA_SLACK = 12;  // how far the fighters can move away from the middle before the camera follows
constexpr double HORIZON = 425, COUNTRY_HORIZON = 265;
constexpr double LANDSCAPE_ZOOM = 1.45,
                 COUNTRY_ZOOM = 1.6;  // landscapes are a little larger than the view, because the view can shake
constexpr Size LANDSCAPE{WORLD_WIDTH, 250};
constexpr double BEYOND = 22;   // how much higher a landscape is than the view
constexpr double GROUND = 155;  // height of the horizon in a landscape
constexpr double FRONT = 66;    // height of the objects in front of the fighters
// How long the picture stands still after a critical hit, and the shortest time between two such moments.
constexpr double HALT_SECONDS = 0.06, HALTS_APART = 0.7;
// How dark the field becomes when a special skill begins, and for how long.
constexpr double DUSK = 0.4, DUSK_SECONDS = 0.3;
// The strip that shows a hero's eyes when a special skill begins: its distance from the top of the view, and its
// height.
constexpr double STRIP_Y = 66, STUNT_STRIP = 28;
constexpr double STRIP_SECONDS = 0.4, MOST_STRIPS = 4;
constexpr double BUBBLE_SECONDS = 3, BUBBLE_FALL = 100;

// Returns the landscape of a fight. The main screen alternates between two landscapes and takes the next pair every
// twenty stages; the campaign changes with each chapter. Every other mode has one landscape.
std::string landscapeOf(const GameScene& world) {
    static const char* const WAY[][2] = {
        {"river", "sunrise"}, {"camp", "wall"}, {"canyon", "desert"}, {"snow", "bamboo"}};
    static const std::map<int, const char*> PLACES{{CombatTypeTower, "wall"},      {CombatTypeCountryWar, "wall"},
                                                   {CombatTypeInstance, "canyon"}, {CombatTypeWorldBoss, "camp"},
                                                   {CombatTypeMarch, "desert"},    {CombatTypeMirror, "snow"}};
    if (world.isPlayersFight()) return "arena";
    if (PLACES.contains(world.combatType)) return PLACES.at(world.combatType);
    if (world.isCampaign()) return WAY[(world.missionID / 100 - 1) % std::size(WAY)][world.missionID % 2];
    return WAY[std::max(0, world.currRound - 1) / 20 % std::size(WAY)][world.currRound % 2];
}

}  // namespace

bool isBehindWindow() {
    return std::ranges::any_of(director().scene()->children(), [](const NodePtr& node) {
        return node->visible && node->z >= WINDOWS && node->z < Z_TOOLTIP;
    });
}

struct BattleView::State {
    State(BattleView& view, GameScene& world, Rect shown) : view(view), world(world), shown(shown) {}
    BattleView& view;
    GameScene& world;
    const Rect shown;  // the visible part of the field, before the camera moves
    std::shared_ptr<Node> camera = make<Node>(), field = make<Node>();
    std::shared_ptr<Landscape> worldBg = make<Landscape>(), worldFront = make<Landscape>();
    std::shared_ptr<Fill> dusk = make<Fill>(colourOf("ink"));
    std::shared_ptr<Figure> worldShakeNode = make<Figure>("Shake"), warsplashNode = make<Figure>("warsplash");
    std::shared_ptr<Figure> BossJiShaEffect;  // the animation of a fallen boss, while it is shown
    std::unordered_map<const Card*, std::shared_ptr<CardNode>> cards;
    std::map<uint32_t, std::shared_ptr<SkillNode>> skills;
    struct Blow {
        Cue cue;
        double left;  // seconds until the effect of the blow is shown
    };
    std::vector<Blow> blows;
    // Fighters whose fall hasn't been shown yet, each with the function to call when it is shown.
    std::vector<std::pair<const Card*, std::function<void()>>> falls;
    Staging staging;
    int round = -1;
    double worldPosX = 0, fingerX = 0;
    bool fingertouch = false;
    bool warsplashes = false;
    // Remaining seconds in which the picture stands still; if negative, the time since it went on.
    double halt = -HALTS_APART;
    std::array<Ref<Node>, SIDES> strips;     // the strip with the hero's eyes for each side's latest special skill
    std::array<double, SIDES> stripsWait{};  // seconds until a side's next strip can be shown
    std::shared_ptr<FloatingNumbers> numbers = make<FloatingNumbers>();
    std::array<int, SIDES> called{};                 // the skill of each side's dragon soul that is shown now
    std::array<std::shared_ptr<Node>, SIDES> spell;  // the effect around each dragon soul

    bool isCountryWar() const { return world.combatType == CombatTypeCountryWar; }
    double zoom() const {
        if (isCountryWar()) return COUNTRY_ZOOM;
        const double sky = shown.y + shown.h - HORIZON;
        return std::max(
            {LANDSCAPE_ZOOM, (shown.h + BEYOND) / LANDSCAPE.h, (sky + BEYOND / 2) / (LANDSCAPE.h - GROUND)});
    }
    double inField(double x) const {
        return std::clamp(x, std::min(isCountryWar() ? shown.w - COUNTRY_WIDTH : WORLD_WIDTH - FIELD_WIDTH, 0.), 0.);
    }
    // The visible part of the field, in the field's coordinates.
    Rect screen() const { return {shown.x - worldPosX, shown.y, shown.w, shown.h}; }
    // The visible part of the field below the tutorial's banner. The fighters' numbers must stay inside it.
    Rect open() const {
        const Rect all = screen();
        return {all.x, all.y, all.w, all.h - view.stripDrop * shown.w / view.size.w};
    }
    // Moves the position of a fighter's number or hit point bar down if something covers the sky there.
    Vec2 belowSky(Vec2 head) const {
        const double zoom = view.size.w / shown.w, sky = (STRIP_Y - STUNT_STRIP + view.stripDrop) / zoom;
        return isCountryWar() ? head : Vec2{head.x, std::min(head.y, shown.y + shown.h - sky)};
    }
    static void takeAway(CardNode& node);
    void newRound();
    void refreshBg();
    void show();
    void showCard(const Card& card, double part);
    void playCues(double seconds);
    void tellFalls();
    void play(const Cue& cue);
    void showNumber(const Cue& cue);
    void showSidesNumber(const Cue& cue);
    void showBurst(const Cue& cue);
    void flash(const Card& caster);
    void announceStunt(const Card& caster);
    void showBossFall();
    void showEnsign(int side);
    void ensignEffect(int side);
    void wordlayerUpdate(double seconds);
    void placeCamera();
    void SpineStateEvent(const FigureEvent& event);
};

BattleView::BattleView(std::shared_ptr<GameScene> shownWorld, Rect shown, double zoom)
    : world(std::move(shownWorld)), state(std::make_shared<State>(*this, *world, shown)) {
    size = {shown.w * zoom, shown.h * zoom};
    world->watched = true;
    auto clip = add(make<Clip>(size));
    clip->add(state->camera);
    state->camera->scale = {zoom, zoom};
    state->camera->position = Vec2{shown.x, shown.y} * -zoom;
    state->camera->add(state->worldBg);
    state->camera->add(at(state->dusk, {shown.x, shown.y}, {0, 0}))->size = {shown.w, shown.h};
    state->dusk->opacity = 0;
    state->camera->add(state->field);
    state->camera->add(state->worldFront);
    state->field->add(state->worldShakeNode);
    state->field->add(state->warsplashNode);
    state->field->add(state->numbers, NUMBERS_Z);
    state->field->ownClock = true;
    // Shows the first frame at once, so that no empty field appears after the loading screen.
    onEnter.push_back([&now = *state] {
        if (now.round == now.world.round) return;
        now.newRound();
        now.staging.update(now.world, 0);
        now.show();
    });
    onTouch({.began =
                 [this](const Touch& touch) {
                     const Vec2 shift = world->boss ? state->staging.shift(*world->boss) : Vec2{};
                     world->touchWorld(state->field->toLocal(touch.at) - shift);
                     state->fingerX = state->camera->toLocal(touch.at).x;
                     return state->fingertouch = world->checkTouchMove();
                 },
             .moved =
                 [this](const Touch& touch) {
                     const double before = std::exchange(state->fingerX, state->camera->toLocal(touch.at).x);
                     if (world->checkTouchMove())
                         state->worldPosX = state->inField(state->worldPosX + state->fingerX - before);
                 },
             .ended = [this](const Touch&) { state->fingertouch = false; },
             .cancelled = [this](const Touch&) { state->fingertouch = false; },
             .swallow = false});
}

Vec2 BattleView::scenePlace(const Card& card) const {
    return state->field->toScene().apply(card.position() + state->staging.shift(card));
}
double BattleView::worldPosX() const { return state->worldPosX; }

// A paused fight is still drawn, even if it hasn't begun.
void BattleView::tick(double seconds) {
    State& now = *state;
    const double passed = world->isPause ? 0 : seconds * world->pace();
    world->worldUpdate(seconds);
    const bool isNew = now.round != world->round;
    if (isNew) now.newRound();
    const bool stands = now.halt > 0 && !isNew;
    now.halt -= seconds;
    for (double& wait : now.stripsWait) wait = std::max(wait - seconds, 0.);
    if (stands) return;
    now.staging.update(*world, passed);
    now.playCues(passed);
    if (passed > 0) now.field->advance(passed);
    now.wordlayerUpdate(passed);
    now.show();
    now.tellFalls();
}

void BattleView::whenSeenToFall(const Card& card, std::function<void()> then) {
    state->falls.emplace_back(&card, std::move(then));
}

void BattleView::createBubble(const NodePtr& bubble, Vec2 from, Vec2 speed) {
    state->field->add(bubble, NUMBERS_Z)->position = from;
    bubble->onFrame = [=, node = bubble.get(), age = std::make_shared<double>()](double seconds) {
        if (*age > BUBBLE_SECONDS) return node->remove();
        const double t = *age += seconds;
        node->position = from + speed * t - Vec2{0, BUBBLE_FALL / 2 * t * t};
    };
}

// ---- Figures and skills

void BattleView::State::takeAway(CardNode& node) {
    if (node.health) node.health->remove();
    node.remove();
}

void BattleView::State::newRound() {
    round = world.round;
    for (auto& [card, node] : cards) takeAway(*node);
    for (auto& [cast, node] : skills) node->remove();
    cards.clear(), skills.clear(), blows.clear(), falls.clear(), staging.clear();
    numbers->clear();
    refreshBg();
}

void BattleView::State::refreshBg() {
    worldBg->landscape = landscapeOf(world);
    worldBg->size = {std::max(LANDSCAPE.w, shown.w), LANDSCAPE.h * zoom()};
    worldFront->landscape = worldBg->landscape + ".front";
    worldFront->size = {worldBg->size.w, FRONT};
    worldPosX = isCountryWar() ? inField(shown.w / 2 - COUNTRY_FRONT) : 0;
}

void BattleView::State::showCard(const Card& card, double part) {
    auto& node = cards[&card];
    if (!node) {
        node = field->add(make<CardNode>(card));
        if (node->health) field->add(node->health, BARS_Z);
        node->onEvent = [this](const FigureEvent& event) { SpineStateEvent(event); };
    }
    node->awaitsBlow = std::ranges::any_of(blows, [&](const Blow& blow) { return blow.cue.card == &card; });
    node->owesBlow = std::ranges::any_of(blows, [&](const Blow& blow) { return blow.cue.blow == &card; });
    node->show(part, staging.shift(card));
    if (node->health) node->health->position = belowSky(node->health->position);
}

void BattleView::State::show() {
    const double part = world.part();
    for (const Card* card : world.cards) showCard(*card, part);
    for (auto& ensign : world.ensigns)
        if (ensign.card) showCard(*ensign.card, part);
    for (int side : {CardGroupFriend, CardGroupEnemy}) showEnsign(side);
    showBossFall();
    placeCamera();
    std::erase_if(cards, [](auto& entry) {
        const bool gone = entry.first->state == StateDestory;
        if (gone) takeAway(*entry.second);
        return gone;
    });

    for (auto& skill : world.skills) {
        auto& node = skills[skill->hit().cast];
        if (!node) node = field->add(make<SkillNode>(skill));
        node->show(part, screen(), staging);
    }
    std::erase_if(skills, [](auto& entry) {
        const bool gone = entry.second->isOver();
        if (gone) entry.second->fadeAway();
        return gone;
    });
}

// ---- Cues: effects, numbers and sounds that the rules ask for

// Shows the effects of the rules' last step. The effects of a blow are delayed until its swing is seen to land.
void BattleView::State::playCues(double seconds) {
    for (Blow& blow : blows) blow.left -= seconds;
    for (const Cue& cue : std::exchange(world.cues, {})) {
        const double late = cue.blow ? lateness(*cue.blow) : 0;
        if (late > 0) blows.push_back({cue, late});
        else play(cue);
    }
    std::vector<Cue> due;
    std::erase_if(blows, [&](const Blow& blow) {
        if (blow.left <= 0) due.push_back(blow.cue);
        return blow.left <= 0;
    });
    for (const Cue& cue : due) play(cue);
}

void BattleView::State::tellFalls() {
    for (auto& [card, then] : std::exchange(falls, {}))
        if (cards.contains(card) && cards[card]->isInBlows()) falls.emplace_back(card, std::move(then));
        else then();
}

void BattleView::State::play(const Cue& cue) {
    switch (cue.kind) {
        case Cue::Burst:
            return showBurst(cue);
        case Cue::Sound:
            if (cue.effect && !isBehindWindow()) playEffect(cue.effect.text(), false);
            return;
        case Cue::Flash:
            return flash(*cue.card);
        case Cue::ClearHits:
            announceStunt(*cue.card);
            break;
        case Cue::Number:
            showNumber(cue);
            break;
        default:
            break;
    }
    if (!cue.card) return;
    showCard(*cue.card, 1);
    cards[cue.card]->play(cue);
}

// Shows a number over a fighter. Very large figures reach the top of the view, so their numbers are shown beside them.
void BattleView::State::showNumber(const Cue& cue) {
    if (isCountryWar()) return showSidesNumber(cue);
    // After a critical hit, only the picture stands still. The fight continues, so that its length doesn't change.
    if (cue.style == 1 && cue.amount < 0 && halt < -HALTS_APART) halt = HALT_SECONDS;
    constexpr double USUAL_SCALE = .85, WIDTH = 100;
    const double before = std::max(cue.card->Scale - USUAL_SCALE, 0.) * WIDTH;
    showCard(*cue.card, 1);
    numbers->showTip(belowSky(cards[cue.card]->head()) + Vec2{cue.card->group == CardGroupFriend ? before : -before, 0},
                     cue.amount, cue.style, open(), cue.card);
}

// Adds up the losses of a whole army in one number for each side.
void BattleView::State::showSidesNumber(const Cue& cue) {
    if (cue.amount > 0) return;
    const size_t side = size_t(cue.card->group);
    const Vec2 place{screen().x + shown.w * (side == CardGroupFriend ? .3 : .7), shown.y + shown.h * .745};
    numbers->showTip(place, cue.amount, 0, screen(), &world.currentCards[side]);
}

void BattleView::State::showBurst(const Cue& cue) {
    if (!cue.model || !cue.effect) return;
    const Vec2 place = cue.at + staging.shiftNear(cue.at);
    auto burst = field->add(make<Figure>(cue.model.text(), "FxInk"), int(MaxZorder - place.y + 2));
    burst->position = place;
    burst->scale = {0.5 * world.WorldScale, 0.5 * world.WorldScale};
    burst->play(cue.effect.text());
    burst->onEvent = [this](const FigureEvent& event) { SpineStateEvent(event); };
    burst->onEnd = [burst = Ref<Figure>(burst)](const std::string&) { burst->remove(); };
}

// Shows a flash over the enemy who started a special skill last.
void BattleView::State::flash(const Card& caster) {
    static const NameId FLASH("Flash"), SPARK("Jinengchufa");
    const Cue ends{.kind = Cue::LookEnds, .model = FLASH, .effect = SPARK, .key = -1};
    for (auto& [card, node] : cards)
        if (card->group == CardGroupEnemy) node->play(ends);
    if (caster.group != CardGroupEnemy) return;
    showCard(caster, 1);
    cards[&caster]->play({.kind = Cue::Look, .model = FLASH, .effect = SPARK, .key = -1});
}

// Darkens the field and shows the strip of a special skill. If several heroes of one side start their special skills
// together, their strips appear one after another.
void BattleView::State::announceStunt(const Card& caster) {
    if (isCountryWar()) return;
    dusk->stopActions();
    dusk->opacity = DUSK;
    dusk->run(sequence({delay(DUSK_SECONDS / 2), fadeTo(DUSK_SECONDS / 2, 0)}));
    const size_t side = size_t(caster.group);
    const bool hasName = CheckIsCard(caster.ID) || caster.DekaronBoss || caster.isWorldBoss() || &caster == world.boss;
    if (!hasName || stripsWait[side] > MOST_STRIPS * STRIP_SECONDS) return;
    auto next = make<StuntStrip>(caster.Model.text(), Repository.Skill[caster.SkillID1]->Name, side == CardGroupFriend,
                                 view.size.w);
    next->position.y = view.size.h - STRIP_Y - view.stripDrop;
    view.after(std::exchange(stripsWait[side], stripsWait[side] + STRIP_SECONDS), [this, side, next] {
        if (strips[side]) strips[side]->remove();
        strips[side] = camera->parent()->add(next, 1);
    });
}

// Shows or hides a side's dragon soul, with a cloud.
void BattleView::State::showEnsign(int side) {
    const Ensign& ensign = world.ensigns[size_t(side)];
    const int was = std::exchange(called[size_t(side)], ensign.ensignSkillType);
    if (ensign.ensignSkillType == was) return;
    ensignEffect(side);
    if (!ensign.card) return;
    const char* animation = was ? "XiaoShi" : side == CardGroupFriend ? "ChuXian" : "difangChuXian";
    auto cloud = field->add(make<Figure>("LongChuXian"), int(MaxZorder - ensign.card->posY + 1));
    cloud->position = ensign.card->position();
    cloud->scale = {side == CardGroupFriend ? .5 : -.5, .5};
    cloud->play(animation + std::string((was ? was : ensign.ensignSkillType) == Ensign_Atk_Skill ? "2" : "1"));
    cloud->onEnd = [cloud = Ref<Figure>(cloud)](const std::string&) { cloud->remove(); };
}

// Adds the effects around a dragon soul: a dark field, and burning ground during its attack.
void BattleView::State::ensignEffect(int side) {
    const Ensign& ensign = world.ensigns[size_t(side)];
    auto& around = spell[size_t(side)];
    if (around) std::exchange(around, nullptr)->remove();
    if (!ensign.ensignSkillType) return;
    around = field->add(make<Node>(), -1);
    auto animaEnsignBg = around->add(make<Figure>("LongChuXian"));
    animaEnsignBg->position = {FIELD_WIDTH / 2, shown.centre().y};
    // The darkness around a dragon soul covers the field for any position of the camera, even after a new stage has
    // begun.
    animaEnsignBg->scale = {2.2, 1.1};
    animaEnsignBg->play("BG", true);
    if (ensign.ensignSkillType != Ensign_Atk_Skill) return;
    auto animaEnsignGround = around->add(make<Figure>("SkillLong"));
    animaEnsignGround->position = ensign.card->position();
    animaEnsignGround->scale = {.5, .5};
    animaEnsignGround->play("Attack2_03", true);
}

// Shows the animation of a fallen boss above the field. It doesn't depend on the speed of the fight.
void BattleView::State::showBossFall() {
    if (world.bossJiShaIng == bool(BossJiShaEffect)) return;
    if (BossJiShaEffect) return std::exchange(BossJiShaEffect, nullptr)->run(sequence({fadeTo(.4, 0), removeSelf()}));
    BossJiShaEffect = view.add(make<Figure>("BOSSJISHA", "FxInk"));
    BossJiShaEffect->position = {view.size.w / 2, view.size.h / 2};
    BossJiShaEffect->scale = {.5, .5};
    BossJiShaEffect->play("baihuangdi", true);
    if (!isBehindWindow()) playEffect("boss_falls");
}

// ---- Camera

void BattleView::shake(const std::string& animation) { state->worldShakeNode->play(animation); }

void BattleView::warsplash(bool on) {
    state->warsplashes = on;
    if (on) state->warsplashNode->play("splash");
}

void BattleView::State::SpineStateEvent(const FigureEvent& event) {
    if (event.name == "Shake" && world.worldMode == CombatMode) view.shake(event.text.empty() ? "Shake1" : event.text);
}

// Moves the camera. It keeps all fighters in the middle of the view, clear of the buttons at its sides. If they don't
// all fit, the player's heroes come first.
void BattleView::State::wordlayerUpdate(double seconds) {
    double left = INFINITY, right = -INFINITY;
    for (auto& side : world.currentCards)
        for (const Card* card : side) {
            if (card->isDead()) continue;
            const double x = card->posX + staging.shift(*card).x;
            left = std::min(left, x), right = std::max(right, x);
        }
    if (left > right || fingertouch || isCountryWar() || !world.checkTouchMove()) return;
    const double stray = std::min((left + right) / 2, left + shown.w * .42) - screen().centre().x;
    if (std::abs(stray) > CAMERA_SLACK)
        worldPosX -= std::copysign(std::min(WorldMoveSpeed * seconds, std::abs(stray) - CAMERA_SLACK), stray);
    worldPosX = inField(worldPosX);
}

void BattleView::State::placeCamera() {
    auto offset = [](const Figure& node, const char* slot) {
        return node.playing().empty() ? Vec2{} : node.slot(slot);
    };
    const Vec2 at{worldPosX, offset(*worldShakeNode, "Shake").y};
    const Vec2 jolt = warsplashes ? offset(*warsplashNode, "splash") : Vec2{};
    field->position = at + Vec2{jolt.x / 2, jolt.y};
    worldBg->distance = -at.x / zoom();
    worldFront->distance = -at.x;
    worldFront->position = {shown.x, shown.y + at.y - 4};
    worldBg->position = {shown.x, (isCountryWar() ? COUNTRY_HORIZON : HORIZON) - GROUND * zoom() + at.y};
}
