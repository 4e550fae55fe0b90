// The pause window: go on, play the level again, or quit to the map. Quitting counts no play. It only uploads the
// result of an activity that the player has paid to go on with.
#include "host/ads.h"
#include "host/analytics.h"
#include "host/device.h"
#include "puzzle/level/editor.h"
#include "puzzle/tutorial/dispatcher.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"

namespace puzzle {

namespace {

constexpr int64_t LAST_WITHOUT_QUIT_REPORT = 1020;

void reportQuit(const pCombat& combat) {
    const Level& level = *combat.level;
    const std::string wayPoint = std::to_string(level.wayPoint);
    analyticsMission(wayPoint, "quit");
    if (level.isActivity() || level.wayPoint <= LAST_WITHOUT_QUIT_REPORT) return;
    std::map<std::string, std::string> missing;
    if (level.mode == PVEPlayModelScore) missing["score"] = std::to_string(level.passScore - combat.PVEScore);
    for (int n = 1; const Target& target : combat.pCRecords)
        missing["target" + std::to_string(n++)] = std::to_string(target.missing());
    analyticsEvent("FailStage" + wayPoint, missing);
}

class LevelPause : public View {
public:
    explicit LevelPause(LevelScreen& screen) : View("Gui14.14", "gui17_Table.moduleLayer"), screen(screen) {
        child<Label>("title")->set(levelTitle(screen.level.wayPoint));
        child<Label>("gateDesc")
            ->set(screen.level.isActivity() && !screen.resultCounts ? "现在返回，本次成绩不计" : screen.level.gateDesc);
        child<Button>("replay")->enabled = !screen.level.isActivity();
        child("editor")->visible = DebugMode;
        on("XCmenuhomepageSelector17_02", &LevelPause::close);
        on("XCmenuhomepageSelector17_03", &LevelPause::close);
        on("XCmenuhomepageSelector17_04", &LevelPause::replay);
        on("XCmenuhomepageSelector17_05", &LevelPause::quit);
        on("XCmenuhomepageSelector17_300", &LevelPause::edit);
    }

    void close() override {
        screen.resumeClock();
        remove();
    }

private:
    // Opens the level's entry popup to play it again. The level's clock stands still until the popup closes.
    void replay() {
        remove();
        popUpGateWayView(screen.level.wayPoint);
    }

    void quit() {
        reportQuit(screen.combat);
        close();
        if (screen.resultCounts) uploadPuzzleLevel(returnToMap);
        else returnToMap();
    }

    void edit() {
        close();
        openBoardEditor(screen);
    }

    LevelScreen& screen;  // the pause window never outlives the level's screen
};

}  // namespace

void LevelScreen::pause() {
    if (checkIsRookieStep() || !PVECheckCanTouch()) return;
    pauseClock();
    openView<LevelPause>(*this);
    if (!device().ios && GetChannel() == Channel_Quessel) cShowAds();
}

void LevelScreen::close() { pause(); }

}  // namespace puzzle
