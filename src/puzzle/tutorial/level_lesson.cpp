#include "puzzle/tutorial/level_lesson.h"

#include "items/package_mgr.h"
#include "puzzle/rules/cells.h"
#include "runtime/repository.h"

namespace puzzle {

// The rectangle of two neighbouring cells, a little smaller so that no drag inside it reaches a third cell.
static Rect boxOfCells(Cell a, Cell b) {
    constexpr double REACH = BOX / 2 - 1;
    const Vec2 one = getPointByColRow(a), other = getPointByColRow(b);
    return {std::min(one.x, other.x) - REACH, std::min(one.y, other.y) - REACH, std::abs(one.x - other.x) + 2 * REACH,
            std::abs(one.y - other.y) + 2 * REACH};
}

LevelLesson::LevelLesson(LevelScreen& screen, const Lesson& lesson) : screen(screen), lesson(lesson) {
    const auto visit = hasRookieFlag("rookie", screen.level.wayPoint) ? LessonStep::Again : LessonStep::First;
    for (const LessonStep& step : lesson.steps)
        if (step.visit == LessonStep::Every || step.visit == visit) steps.push_back(&step);
    visible = false;
    on("XCMenuHelp0201", &LevelLesson::skip);
    on("XCMenuHelp0401", &LevelLesson::stepDone);
    on("XCmenuhomepageSelector99_02", &LevelLesson::stepDone);
}

// ---- Moving from one step of a lesson to the next

void LevelLesson::hear(Moment moment) {
    if (moment == Moment::Passed) return finish();
    if (moment == Moment::Started) state = Waiting;
    if (state == Waiting && (moment == Moment::Started || moment == Moment::AtRest)) return goOn();
    if (state != Showing) return;

    const LessonStep& step = *steps.front();
    const bool firstOfPair = step.asks == LessonStep::Aim && steps.size() > 1 && steps[1]->asks == LessonStep::Aim;
    if ((moment == Moment::Swapped && step.asks == LessonStep::Swipe) ||
        (moment == Moment::BoosterPressed && (step.asks == LessonStep::Press || step.liftsBooster)) ||
        (moment == (firstOfPair ? Moment::PieceChosen : Moment::BoosterUsed) && step.asks == LessonStep::Aim) ||
        (moment == Moment::AtRest && step.asks == LessonStep::Nothing))
        stepDone();
}

// Handles an event for which a step may wait. An event that comes before its step has no effect.
void LevelLesson::hear(Hook hook) {
    if (state != Waiting || currRookieStep2() != std::to_string(hook)) return;
    eventCame = true;
    if (steps.front()->asks == LessonStep::Nothing) goOn();
}

void LevelLesson::stepDone() {
    steps.pop_front();
    state = Waiting;
    eventCame = false;
    clearRookieView();
    screen.child("player")->visible = true;
    if (screen.isAtRest()) goOn();
}

void LevelLesson::goOn() {
    while (!steps.empty() && !canBeDone(*steps.front())) steps.pop_front();
    if (steps.empty()) {
        if (lesson.once) setRookieFlag("rookie", screen.level.wayPoint);
        finish();
        if (IsTimerRookieStages(screen.level.wayPoint)) screen.pGameStarTimeByRooke2();
        return;
    }
    const LessonStep& step = *steps.front();
    const bool wasVisible = std::exchange(visible, !step.event || eventCame);
    if (!visible) return;                       // the level goes on until the step's event has come
    if (!wasVisible) screen.boosters->arm({});  // a booster chosen before would take the lesson's pieces away
    state = Showing;
    if (step.delay > 0) later(step.delay, [this, &step] { show(step); });
    else show(step);
}

// Whether the move that a step asks for is still possible. Items chosen before the level, and random pieces, may have
// changed the board. The player couldn't make any other move.
bool LevelLesson::canBeDone(const LessonStep& step) const {
    if (step.asks == LessonStep::Swipe) return pCombat(screen.combat).swap(step.a, step.b) != Outcome::Refused;
    if (step.asks != LessonStep::Aim) return true;
    return booster() == pItemTypeForeceChange ? isMovable(screen.combat[step.a])
                                              : screen.combat.pveCheckItemCanUse(step.a, booster());
}

void LevelLesson::finish() {
    screen.child("player")->visible = true;
    remove();
}

void LevelLesson::skip() {
    screen.combat.dropScript();
    finish();
}

// ---- What a step of a lesson shows

void LevelLesson::show(const LessonStep& step) {
    const NodePtr boosterButton = screen.boosters->find("booster" + std::to_string(booster()));
    if (!step.bright) dim();
    for (int lent = 0; lent < step.lent; ++lent) screen.boosters->giveTemporary(booster());
    liftCells(step);
    if (step.liftsTopBar) liftTopBar();
    if (step.liftsRoad && screen.board->boss) moveOutNode(screen.board->boss.lock());
    if (step.liftsBooster) {
        // A tap on a booster that the player doesn't have would buy one.
        const bool usable = step.asks == LessonStep::Tap && GetPackageMgr().getTempItemCount(itemOf(booster()));
        usable ? moveOutMenuItem(boosterButton) : moveOutNode(boosterButton);
    }
    for (const auto& [cell, mark] : step.marks) {
        const Vec2 place = getPointByColRow(cell);
        put("Help10", place, "Timeline" + std::to_string(mark));
        keepClear({place.x - BOX / 2, place.y, BOX, BOX + 12});
    }

    switch (step.asks) {
        case LessonStep::Swipe:
            showRookieFinger(getPointByColRow(step.a), getPointByColRow(step.b));
            setTouchRect(boxOfCells(step.a, step.b), screen.board.lock());
            break;
        case LessonStep::Aim:
            showClickFinger(getPointByColRow(step.a));
            setTouchRect(boxOfCells(step.a, step.a), screen.board.lock());
            break;
        case LessonStep::Press:
            moveOutMenuItem(boosterButton);
            showClickFinger(boxOf(*boosterButton->child("icon")).centre());
            break;
        case LessonStep::Picture:
            expectTap(*put("PuzzleHelp04", {160, 190}, "Timeline" + std::to_string(step.picture))->child("goOn"));
            break;
        case LessonStep::Gift:
            showPropGift();
            break;
        case LessonStep::Goal:
            return showGoalTip(step.text);
        case LessonStep::Tap:
        case LessonStep::Nothing:
            break;
    }
    if (step.text.empty()) return;
    // The figure beside the board explains the tip. So it is hidden beside the board while it stands at the tip.
    screen.child("player")->visible = step.alone;
    if (lesson.skippable) showSkipButton();
    showTextTip({step.text, step.caption, step.place, step.alone, step.mirrored || lesson.mirrored});
    if (step.asks == LessonStep::Tap) enableTouchNext([this] { stepDone(); }, step.hasty ? 0 : 1);
}

// Draws the cells that a tip is about above the dim sheet. If the tip asks for no move, their pieces wiggle, so that
// the player notices them.
void LevelLesson::liftCells(const LessonStep& step) {
    Cells cells = step.framed | step.lifted;
    for (Cell cell : {step.a, step.b})
        if (checkBound(cell)) cells.add(cell);
    if (step.liftsRoad)
        for (Cell cell : screen.level.roadInfo.roads | std::views::take(screen.combat.roadLength)) cells.add(cell);
    for (Cell cell : cells) {
        keepClear(boxOfCells(cell, cell));
        for (Storey storey : {FLOOR, PIECE, COVER}) {
            const TokenPtr token = screen.board->token(cell, storey);
            if (!token) continue;
            if (!step.bright) moveOutNode(token, storey);
            if (storey != FLOOR && step.asks == LessonStep::Tap)
                for (double moment : {.3, 1.3}) later(moment, [token] { token->wiggle(); });
        }
        if (step.framed.has(cell)) put("Help08", getPointByColRow(cell), "Timeline1", FLOOR);
    }
}

void LevelLesson::liftTopBar() {
    moveOutNode(screen.topBar.lock());
    keepClear(boxOf(*screen.topBar->children().front()));
}

void LevelLesson::showGoalTip(const std::string& text) {
    screen.child("player")->visible = false;
    liftTopBar();
    const auto tip = put("PuzzleHelp09", {160, boxOf(*screen.topBar->children().front()).y}, "open");
    if (!text.empty()) tip->child<Label>("text")->set(text);
    enableTouchNext([this] { stepDone(); });
}

void LevelLesson::showPropGift() {
    const auto gift = put("EffectB_10.10", {160, 190}, "Timeline2");
    gift->child<Sprite>("icon")->show(std::to_string(itemOf(booster())) + ".png");
    gift->child<Label>("name")->set(Repository.Item[itemOf(booster())]->Name);
    expectTap(*gift->child("goOn"));
}

// Shows the button that skips the lesson. It covers no booster, because a second tap would buy the booster.
void LevelLesson::showSkipButton() {
    const auto button = put("Help12", {66, screen.child("DownLayer")->position.y + 31}, "");
    keepClear(boxOf(*button->child("skip")));
}

}  // namespace puzzle
