#include "puzzle/tutorial/dispatcher.h"

#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "puzzle/progress.h"
#include "puzzle/tutorial/level_lesson.h"
#include "quests/guide/guide_switch.h"

namespace puzzle {

static constexpr int64_t FIRST_TIMED_LEVEL = 1021;

static const Lesson* lessonToTake(int64_t wayPoint) {
    const auto found = puzzleLessons().find(wayPoint);
    if (!ENABLE_ROOKIE2() || found == puzzleLessons().end()) return nullptr;
    return wayPoint == ROAD_LEVEL && runningEvent(COOL_ROOKIE_WEEKACT) ? nullptr : &found->second;
}

bool ENABLE_ROOKIE2() { return !newPlayersSkipGuide; }

const Script* checkRookieStage2(int64_t wayPoint) {
    const Lesson* lesson = lessonToTake(wayPoint);
    return lesson && !hasRookieFlag("rookie", wayPoint) ? &lesson->script : nullptr;
}

void attachLesson(LevelScreen& screen, const std::vector<int64_t>& tools) {
    const int64_t wayPoint = screen.level.wayPoint;
    const Lesson* lesson = lessonToTake(wayPoint);
    if (!lesson) return;
    if (lesson->prop) {
        const int64_t item = propsBefore(screen.level)[size_t(lesson->prop - 1)].itemID;
        if (!std::ranges::count(tools, item) || hasRookieFlag("isPropBuy", wayPoint)) return;
        setRookieFlag("isPropBuy", wayPoint);
    }
    screen.add(make<LevelLesson>(screen, *lesson), RookieLayer::Z);
}

bool IsTimerRookieStages(int64_t wayPoint) { return ENABLE_ROOKIE2() && wayPoint == FIRST_TIMED_LEVEL; }

void RookieGuider2(Moment moment) {
    if (const auto lesson = findView<LevelLesson>()) lesson->hear(moment);
}

void RookieGuider2(Hook hook) {
    if (const auto lesson = findView<LevelLesson>()) lesson->hear(hook);
}

bool checkIsRookieStep() {
    const auto layer = findView<RookieLayer>();
    return layer && layer->visible;
}

bool isCoveredByLesson(const Node& button) {
    const auto layer = findView<RookieLayer>();
    return layer && layer->covers(button);
}

// True if the player is still a beginner. Tutorial steps that have a name instead of a number count as early ones,
// because `atoi` returns 0 for them.
bool IsInRookie2() {
    constexpr int64_t NAMED = 1001, BY_STEP = 1100;
    const int64_t recorded = GetBasicInfo().unit.RookieStep;
    if (!ENABLE_ROOKIE2() || recorded == NAMED) return false;
    const auto lesson = findView<LevelLesson>();
    return recorded != BY_STEP || !lesson || std::atoi(lesson->currRookieStep2().c_str()) < BY_STEP;
}

int64_t getCurrStage2() {
    for (int64_t wayPoint = MIN_MAPID; wayPoint < MIN_MAPID + 50; ++wayPoint)
        if (levelRecord(wayPoint).honorPve <= 0) return wayPoint - 1;
    return MIN_MAPID;
}

std::optional<Gesture> awaitedGesture() {
    const auto layer = findView<RookieLayer>();
    return layer ? layer->awaited() : std::nullopt;
}

}  // namespace puzzle
