// The big monster above the board, the road on which its followers march, and the clouds in which it hides.
#include "engine/audio.h"
#include "engine/widgets.h"
#include "puzzle/view/animations.h"

namespace puzzle {

namespace {

constexpr Vec2 BOSS_HOME{160, 388};
constexpr double PATROL = 70, PATROL_SECONDS = 3.08, STRIDE = .2;
constexpr int FIRST_CLOUD_BOSS = 8;

Vec2 bossPlace(const BoardView& view) { return view.boss ? view.boss->position : BOSS_HOME; }

Cell placeOnRoad(const Level& level, int place) {
    return place < 1 ? level.roadInfo.startKey : level.roadInfo.roads[size_t(place - 1)];
}

// The way of a piece along the road, from one place to another. Before the entrance a piece is invisible, and one that
// ends there is removed.
ActionPtr walkOnRoad(const Level& level, Token& piece, int from, int to) {
    piece.position = getPointByColRow(placeOnRoad(level, from));
    piece.opacity = from >= 1 ? 1 : 0;
    std::vector<ActionPtr> steps;
    for (int place = from; place != to;) {
        place += to > from ? 1 : -1;
        steps.push_back(together(
            {moveTo(STRIDE, getPointByColRow(placeOnRoad(level, place))), fadeTo(STRIDE, place >= 1 ? 1 : 0)}));
    }
    if (to < 1) steps.push_back(removeSelf());
    return sequence(std::move(steps));
}

// Lets the boss's health bar slide to its new value.
void showBlood(Node& boss, const Boss& now) {
    Progress& bar = *boss.child<Progress>("blood");
    const double from = bar.part, to = double(now.blood) / std::max(1, now.originBlood);
    if (std::exchange(bar.tag, now.blood) == now.blood) return;
    bar.stopActions();
    bar.run(during(.5, [&bar, from, to](Node&, double part) { bar.part = from + (to - from) * part; }));
}

// Lets a boss go back to its post on the right, and then to and fro. A boss from the clouds taunts the player first.
void SWMonsterMove(Node& boss) {
    constexpr int PATROLLING = 1;
    constexpr double BACK_SPEED = 50;
    const Vec2 post = BOSS_HOME + Vec2{PATROL, 0};
    auto taunt = [&boss] {
        if (boss.tag >= FIRST_CLOUD_BOSS)
            boss.child("body")->run(repeat(sequence({rotateBy(.1, 12), rotateBy(.2, -24), rotateBy(.1, 12)}), 2));
    };
    const ActionPtr round = ease(
        Ease::SineInOut, sequence({moveTo(PATROL_SECONDS, BOSS_HOME - Vec2{PATROL, 0}), moveTo(PATROL_SECONDS, post)}));
    boss.stopActions(PATROLLING);
    boss.run(sequence({moveTo((post.x - boss.position.x) / BACK_SPEED, post), call(taunt), forever(round)}),
             PATROLLING);
}

}  // namespace

void BoardView::showBoss(const std::optional<Boss>& now) {
    if (boss && (!now || boss->tag != now->type)) std::exchange(boss, {})->remove();
    if (!now) return;
    if (!boss) {
        auto monster = add(at(make<Node>(), BOSS_HOME), 1);
        monster->tag = now->type;
        monster->add(at(make<Sprite>("Boss." + std::to_string(now->type)), {}))->name = "body";
        monster->add(at(make<Progress>("bar.red", Size{44, 6}), {0, -17}))->name = "blood";
        monster->scale = {0, 0};
        monster->run(ease(Ease::BackOut, scaleTo(.4, 1)));
        SWMonsterMove(*monster);
        boss = monster;
    }
    showBlood(*boss, *now);
}

void hurtBoss(BoardView& view, Cell from, const BoardState& after) {
    const auto clouds = std::ranges::find(after.pCRecords, pTYPE_Element_Clouds, &Target::type);
    if (clouds != after.pCRecords.end())
        elementCollectionS(view, {{targetIcon(clouds->type)}}, getPointByColRow(from),
                           int(clouds - after.pCRecords.begin()));
    if (view.boss) SWMonsterMove(*view.boss);
    hurl(view, "Effect.meteor", getPointByColRow(from), bossPlace(view), .3, [boss = view.boss, now = after.SWMonster] {
        if (!boss || !now) return;
        boss->child("body")->run(sequence({moveBy(.04, {3, 2}), moveBy(.08, {-6, -2}), moveBy(.04, {3, 0})}));
        showBlood(*boss, *now);
    });
}

void walkOntoRoad(BoardView& view) {
    const int count = view.level.roadInfo.initCount;
    for (int place = 1; place <= count; ++place)
        if (const TokenPtr piece = view.token(placeOnRoad(view.level, place)))
            piece->travel(walkOnRoad(view.level, *piece, place - count, place));
}

double animate(BoardView& view, const RoadMarched& march, const BoardState& after) {
    int farthest = 1;
    std::vector<TokenPtr> walkers;  // the marching pieces; all of them leave their cells before the first one arrives
    for (const auto& [from, to] : march.walks) {
        farthest = std::max(farthest, std::abs(to - from));
        walkers.push_back(from >= 1
                              ? view.take(placeOnRoad(view.level, from))
                              : view.create(pieceLook(after[placeOnRoad(view.level, to)]), placeOnRoad(view.level, 0)));
    }
    for (size_t i = 0; i < walkers.size(); ++i) {
        if (!walkers[i]) continue;
        const auto [from, to] = march.walks[i];
        if (to >= 1) view.put(placeOnRoad(view.level, to), walkers[i]);
        walkers[i]->travel(walkOnRoad(view.level, *walkers[i], from, to));
    }
    return STRIDE * farthest + .05;
}

double animate(BoardView& view, const BossAppeared& arrival, const BoardState& after) {
    playEffect("ZP_storm.mp3");
    if (arrival.cloud) hurl(view, "Board.cloud.5", getPointByColRow(*arrival.cloud), BOSS_HOME, FLIGHT_SECONDS);
    redrawAll(view, after);
    view.after(FLIGHT_SECONDS, [&view, &after] {
        shockRing(view, BOSS_HOME, BOX);
        view.showBoss(after.SWMonster);
    });
    return FLIGHT_SECONDS + .4;
}

double animate(BoardView& view, const BossAttacked& attack, const BoardState& after) {
    constexpr std::array MISSILES{"Board.cloud.2", "Board.rock",      "Board.sand",      "Board.poison",
                                  "Board.crystal", "Board.bigJumper", "Board.bambooDown"};
    constexpr double DRAWING_IN = .5;
    // In its last kind of attack the boss throws nothing, but sucks in pieces.
    const bool throws = size_t(attack.type) < MISSILES.size();
    constexpr double GAP = .5;
    double wait = -GAP;
    if (view.boss) SWMonsterMove(*view.boss);
    for (Cell cell : attack.cells)
        view.after(wait += GAP, [&view, &after, cell, throws, missile = throws ? MISSILES[size_t(attack.type)] : ""] {
            playEffect("ZP_aerolite.mp3");
            if (view.boss) view.boss->child("body")->run(sequence({scaleTo(.12, 1.3), scaleTo(.2, 1)}));
            if (throws)
                hurl(view, missile, bossPlace(view), getPointByColRow(cell), FLIGHT_SECONDS, [&view, &after, cell] {
                    burst(view, cell);
                    view.redraw(cell, after);
                });
            else if (const TokenPtr piece = view.take(cell))
                piece->travel(sequence({together({moveTo(DRAWING_IN, bossPlace(view)), rotateBy(DRAWING_IN, 720),
                                                  scaleTo(DRAWING_IN, .1)}),
                                        removeSelf()}));
        });
    return wait + FLIGHT_SECONDS + .25;
}

double animate(BoardView& view, const BossDied& death, const BoardState& after) {
    const Vec2 place = bossPlace(view);
    playEffect("ZP_yeah3.mp3");
    shockRing(view, place, 2 * BOX);
    pveElementScoreUpLoadAnimate(view, death.score, cellAt(place));
    if (death.target != NO_TARGET)
        for (int i = 0; i < std::min(death.collected, 10); ++i)
            elementCollectionS(view, {{targetIcon(after.pCRecords[size_t(death.target)].type)}},
                               place + Vec2{(i % 5 - 2) * 16., i / 5 * -16.}, death.target);
    if (const auto fallen = std::exchange(view.boss, {}).lock())
        fallen->run(sequence({together({rotateBy(.5, 360), scaleTo(.5, 0)}), removeSelf()}));
    if (death.ball)
        hurl(view, "Sign.ball", place, getPointByColRow(*death.ball), FLIGHT_SECONDS,
             [&view, &after, cell = *death.ball] { view.redraw(cell, after); });
    return .8;
}

double animate(BoardView& view, const ColorStoneBurst& stone, const BoardState& after) {
    playEffect("ZP_strengthen2.mp3");
    for (Cell cell : stone.bends) shockRing(view, getPointByColRow(cell), BOX * .8);
    return redrawAll(view, after) + .2;
}

// Scrolls a cloud board up. The new board is put below the rows that leave, and then everything rises.
double animate(BoardView& view, const CloudsScrolled& scroll, const BoardState& after) {
    const double seconds = CLOUD_ROW_SECONDS * scroll.rows;
    const Vec2 rise{0, BOX * scroll.rows};
    for (Cell cell : area({pMaxRow - scroll.rows + 1, 1}, {pMaxRow, pMaxCol}))
        for (Storey storey : STOREYS)
            if (const TokenPtr leaving = view.take(cell, storey)) {
                leaving->position += rise;
                leaving->travel(sequence({delay(seconds), removeSelf()}));
            }
    view.match(after);
    view.sheet()->stopActions();
    view.sheet()->position = rise * -1;
    view.sheet()->run(ease(Ease::SineInOut, moveTo(seconds, {})));
    playEffect("ZP_push.mp3");
    return seconds + .05;
}

}  // namespace puzzle
