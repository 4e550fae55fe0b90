// How a level is entered, starts, keeps its time and ends.
#include "engine/audio.h"
#include "host/log.h"
#include "items/package_mgr.h"
#include "modes/campaign/map_mgr.h"
#include "net/connection.h"
#include "puzzle/level/level_screen.h"
#include "puzzle/level_record.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/tutorial/dispatcher.h"
#include "puzzle/view/effects.h"
#include "runtime/chance.h"
#include "runtime/user_default.h"
#include "ui/scene.h"

namespace puzzle {

namespace {

constexpr int64_t LAST_WITHOUT_STREAK = 1010;
constexpr int WARNING_SECONDS = 15;
constexpr double FIRST_HINT_DELAY = 3;

// The sky behind a level: one for each page of the map. The energy level has two others, which take turns.
std::string skyOf(int64_t wayPoint) {
    constexpr int64_t LEVELS_A_PAGE = 20, SKIES = 15;
    if (wayPoint != ENERGY_LEVEL)
        return "Sky." + std::to_string(std::clamp((wayPoint % 1000 - 1) / LEVELS_A_PAGE + 1, int64_t(1), SKIES));
    const int variant = LuaUserDefault.getIntegerForKey("BGINDEX", 1) == 2 ? 2 : 1;
    LuaUserDefault.setIntegerForKey("BGINDEX", 3 - variant);
    LuaUserDefault.flush();
    return "B" + std::to_string(19 + variant) + ".jpg";
}

void countStreakAndFailure(int64_t wayPoint, bool won) {
    auto raised = [](const std::string& key) { return LuaUserDefault.getIntegerForKey(key) + 1; };
    if (wayPoint > LAST_WITHOUT_STREAK)
        for (const char* streak : {"continuityTen", "continuityTwenty"})
            LuaUserDefault.setIntegerForKey(streak, won ? raised(streak) : 0);
    if (const std::string failures = "Fail" + std::to_string(wayPoint); !won)
        LuaUserDefault.setIntegerForKey(failures, raised(failures));
    LuaUserDefault.flush();
}

void fillIntro(Node& intro, const Level& level) {
    constexpr double GOAL_GAP = 52;
    const std::vector<Target>& goals = level.passCondition;
    intro.child<Label>("gateDesc")->set(level.gateDesc);
    intro.child<Label>("goalScore")->set(goals.empty() ? std::to_string(level.passScore) + "分" : "");
    for (size_t i = 0; const NodePtr slot = intro.find("goal" + std::to_string(i + 1)); ++i) {
        if (!(slot->visible = i < goals.size())) continue;
        slot->position.x = slot->parent()->size.w / 2 + (double(i) - double(goals.size() - 1) / 2) * GOAL_GAP;
        slot->child<Sprite>("picture")->show(targetIcon(goals[i].type));
        slot->child<Label>("number")->set(goals[i].num ? std::to_string(goals[i].num) : "越多越好");
    }
}

}  // namespace

Value LevelRun::record() const {
    Value uses = Value::object();
    for (auto [item, count] : itemCost) uses[std::to_string(item)] = count;
    const int collected = pCRecords.empty() ? 0 : pCRecords.front().Index;  // only counts in an activity
    return {{"wayPoint", wayPoint}, {"PVEScore", PVEScore}, {"collected", collected}, {"itemCost", uses},
            {"costStep", costStep}, {"lastStep", lastStep}, {"costTime", costTime}};
}

void openLevel(int64_t wayPoint, const std::vector<int64_t>& tools, uint64_t seed) {
    const Level* level = MapCondition(wayPoint);
    if (!level) return dlog("there is no level %lld", (long long)wayPoint);
    const MapRecord* record = GetMapMgr().getUnit(wayPoint);
    *PGameData = {.wayPoint = wayPoint, .preHonor = record ? int(record->honorPve) : -1};
    showScene("fightScene", make<LevelScreen>(*level, tools, seed));
}

void gui17_Init(int64_t wayPoint, const std::vector<int64_t>& tools) {
    openLevel(wayPoint, tools, uint64_t(anyOf(0, INT64_MAX)));
}

void pveReOpenTimeType() {
    if (auto screen = findView<LevelScreen>()) screen->resumeClock();
}

void PgameEnd(bool won) {
    if (auto screen = findView<LevelScreen>()) screen->end(won);
}

LevelScreen::LevelScreen(const Level& level, std::vector<int64_t> tools, uint64_t seed)
    : View("Gui17"),
      level(level),
      combat(level, seed, checkRookieStage2(level.wayPoint)),
      secondsLeft(level.gateTime),
      tools(std::move(tools)) {
    stackAs("gui17_Table.gameLayer");
    child<Sprite>("bgPicture")->show(skyOf(level.wayPoint));
    topBar = child("UpLayer")->add(make<TopBar>(level, combat));
    boosters = child("DownLayer")->add(make<BoosterBar>(level, child("prompt")));
    fillIntro(*child("intro"), level);

    on("menuhomepageSelectorGUI17_01", &LevelScreen::pause);
    on("menuhomepageSelectorGUI17_02", [this](int booster) { pressBooster(Booster(booster)); });
    on("menuhomepageSelectorGUI17_03", [this] { boosters->arm({}); });
    on("XCMemuDczd01_1", &LevelScreen::fireEnergyBomb);
    attachLesson(*this, this->tools);
}

// Creates the board. This can't happen earlier: the board needs the places of the bars above and below it, and a tall
// screen moves them to its edges first.
void LevelScreen::opened() {
    board = child("MidLayer")
                ->add(make<BoardView>(
                    level, combat,
                    Surroundings{.stepCounter = toLocal(middleOf("left")),
                                 .scoreBar = [this] { return toLocal(topBar->scorePlace()); },
                                 .counterOf = [this](int target) { return toLocal(topBar->counterOf(target)); },
                                 .cellOf = [this](Booster booster) { return toLocal(boosters->placeOf(booster)); },
                                 .collected = [this](int target) { topBar->refreshPVERecorElementZ(target); },
                                 .landed = [this](int points) { topBar->landed(points); },
                                 .found = [this](Booster booster) { boosters->giveTemporary(booster); },
                                 .begins = [this](const Beat& beat) { return showAround(beat); }}));
    board->onTouch({.began = [this](const Touch& touch) { return touchBegan(toLocal(touch.at)); },
                    .moved = [this](const Touch& touch) { touchMoved(toLocal(touch.at), toLocal(touch.from)); },
                    .ended = [this](const Touch&) { touchEnded(); },
                    .cancelled = [this](const Touch&) { touchEnded(); }});
    topBar->goalReached = [this] {
        playEffect("ZP_yeah3.mp3");
        board->cheer();
    };
    board->open(combat.cloundsData.get());
    playPlayerActionType(TypePlayerActionStandBy);
    play("open", [this] { elemetFly(); });
}

void LevelScreen::closed() { GetPackageMgr().clearTempItem(); }

// Lets the level's goals fly from the intro to their counters.
void LevelScreen::elemetFly() {
    if (gameState != Intro) return;
    gameState = Busy;
    constexpr double GAP = .3, FLIGHT = .6;
    const int goals = int(level.passCondition.size());
    for (int i = 0; i < goals; ++i)
        after(GAP * i, [this, i] {
            const std::string slot = "goal" + std::to_string(i + 1);
            hurl(*board, child(slot)->child<Sprite>("picture")->picture, toLocal(middleOf(slot)),
                 board->surroundings.counterOf(i), FLIGHT, [this, i] { topBar->refreshPVERecorElementZ(i); });
            child(slot)->visible = false;
        });
    after(GAP * std::max(goals - 1, 0), [this] {
        playPlayerActionType(TypePlayerStartAction);
        play("begin", [this] { showTools(); });
    });
}

// Shows the items that the player has chosen for this level side by side, before they take effect.
void LevelScreen::showTools() {
    constexpr double STAY = 1.2, GAP = 40;
    if (tools.empty()) return applyTools();
    toolSeconds = tools.back() % 100 == pItemTypeMagic ? 3.6 : 2.6;
    for (double x = -GAP * double(tools.size() - 1) / 2; int64_t tool : tools) {
        const NodePtr icon =
            addPicture(*board, std::to_string(itemOf(Booster(tool % 100))) + ".png", BOARD_MIDDLE + Vec2{x, 0});
        icon->scale = {0, 0};
        icon->run(sequence({ease(Ease::BackOut, scaleTo(.3, GAP / icon->size.w)), delay(STAY - .3), removeSelf()}));
        x += GAP;
    }
    after(STAY, [this] { applyTools(); });
}

// Applies the items that the player has chosen for this level, one after another. Then the ships, clouds or
// flowers of the board play their opening animation, and the level starts.
void LevelScreen::applyTools() {
    if (tools.empty()) {
        after(std::max(toolSeconds, 0.), [this] {
            after(board->playElementUFOShowAnimate(),
                  [this] { after(board->cloundsElementMoveUp() + board->openFlowers(), [this] { PgameStart(); }); });
        });
        return;
    }
    const int prop = int(tools.front() % 100);
    tools.erase(tools.begin());
    if (prop == pItemTypeFresh) {
        hurl(*board, "110000002.png", BOARD_MIDDLE, board->surroundings.cellOf(pItemTypeFresh), FLIGHT_SECONDS, [this] {
            boosters->giveTemporary(pItemTypeFresh);
            applyTools();
        });
        return;
    }
    if (!act([&] { return combat.use(Booster(100 + prop)); })) applyTools();
}

void LevelScreen::PgameStart() {
    after(level.gateStep || IsTimerRookieStages(level.wayPoint) ? 0 : showBanner("开始!", "ZP_Go.mp3"), [this] {
        started = true;
        cameToRest();
        if (level.gateStep) idleSeconds = -FIRST_HINT_DELAY;
        RookieGuider2(Moment::Started);
    });
}

void LevelScreen::pGameStarTimeByRooke2() {
    gameState = Busy;
    paused = true;
    after(showBanner("开始!", "ZP_Go.mp3"), [this] {
        resumeClock();
        cameToRest();
    });
}

bool LevelScreen::PVECheckCanTouch() {
    elemetFly();
    return isAtRest();
}

bool LevelScreen::act(const std::function<Outcome()>& action) {
    std::vector<Beat> beats;
    combat.beats = &beats;
    const Outcome outcome = action();
    combat.beats = nullptr;
    if (outcome == Outcome::Refused) return false;
    gameState = Busy;
    select({});
    resultCounts |= outcome == Outcome::Won || (level.isActivity() && outcome != Outcome::Playing);
    if (resultCounts) {  // the result is stored now, in case the game is closed before it is shown
        noteResult();
        for (const Beat& beat : beats)  // the bonus time uses up the moves that were left
            if (std::holds_alternative<Passed>(beat.event)) {
                PGameData->costStep = beat.after.step;
                PGameData->lastStep = std::max(0, beat.after.stepsLeft());
            }
        if (PGameData->honor || level.isActivity()) levelInfoWriteIntoFile(PGameData->record());
    }
    board->play(std::move(beats), [this] { started ? cameToRest() : applyTools(); });
    return true;
}

void LevelScreen::cameToRest() {
    if (gameState == Ended) return;
    idleSeconds = 0;
    hintsShown = 0;
    after(COLLECTION_SECONDS, [this] {
        if (!board->isPlaying()) topBar->settle();
    });
    gameState = combat.outcome == Outcome::Playing ? Playing : Asking;
    switch (combat.outcome) {
        case Outcome::OutOfMoves:
            return showPVEGameEndViewUsedOut();
        case Outcome::RoadFull:
            after(board->playRoadHeart(), [this] { showReliveTip(); });
            return;
        case Outcome::Won:
        case Outcome::Lost:
            return PgameEnd(combat.outcome == Outcome::Won);
        default:
            RookieGuider2(Moment::AtRest);
    }
}

void LevelScreen::pauseClock() {
    paused = true;
    secondsLeft = std::floor(secondsLeft);
}

void LevelScreen::tick(double seconds) {
    View::tick(seconds);
    toolSeconds -= seconds;
    // True if a window such as the store covers the level.
    const bool covered = mGuiMgr.size() && mGuiMgr.windows.back().node.lock().get() != this;
    if (!started || paused || covered || IsInBackground || gameState > Playing) return;
    playedSeconds += seconds;
    if (checkIsRookieStep()) return;
    if (isAtRest()) waitForPlayer(seconds);
    if (!level.gateStep) runClock(seconds);
}

// Counts the level's time down. A move that was begun in time counts in full.
void LevelScreen::runClock(double seconds) {
    if (combat.outcome != Outcome::Playing) return;
    setClock(std::max(0., secondsLeft - seconds));
    const int shown = int(secondsLeft);
    if (shown <= WARNING_SECONDS && !std::exchange(lastTimeTips, true)) showTipOf({PVE_TIP_LAST5});
    if (shown == 0 && isAtRest()) act([this] { return combat.timeUp(); });
}

void LevelScreen::setClock(double seconds) {
    secondsLeft = seconds;
    topBar->setPVElastGameTime(int(secondsLeft));
}

void LevelScreen::noteResult() {
    LevelRun& run = *PGameData;
    run.PVEScore = combat.PVEScore;
    run.honor = level.honor(combat.PVEScore);
    run.pCRecords = combat.pCRecords;
    run.costTime = int64_t(std::ceil(playedSeconds));
    run.itemCost = boosters->uses;
    if (board->shown.PassCondition) return;  // the moves made and left were stored before the bonus time
    run.costStep = combat.step;
    run.lastStep = std::max(0, combat.stepsLeft());
}

void LevelScreen::end(bool won) {
    if (std::exchange(gameState, Ended) == Ended) return;
    noteResult();
    PGameData->gameEnd = true;
    if (!won) PGameData->PVEScore = PGameData->honor = 0;
    playPlayerActionType(won ? TypePlayerActionActive : TypePlayerActionFail);
    addTodayPlayTimes();
    countStreakAndFailure(level.wayPoint, won);
    uploadPuzzleLevel(
        whileOpen([this] { play("over", [this] { showLevelResult(level.isActivity() || PGameData->honor > 0); }); }));
}

void LevelScreen::leaveBonusTime() {
    if (gameState == Ended) return;
    board->pace = 0;
    topBar->expect(combat);
    topBar->settle();
    end(true);
}

}  // namespace puzzle
