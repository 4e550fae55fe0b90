// The four scenes that a new player sees before the first level. The layouts CG01 to CG04 tell the story.
#include "engine/audio.h"
#include "net/network_wait.h"
#include "puzzle/level_requests.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/progress.h"
#include "puzzle/tutorial/story.h"
#include "runtime/chance.h"
#include "runtime/user_default.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace puzzle {

namespace {

constexpr int LAST_SCENE = 4;

struct CutScenes {
    int CGIndex = 1;  // the number of the next scene
    bool review = false;
    bool isSendBattle = false;  // the server was asked to begin the first level
};
Declared<CutScenes> cutScenes;

void advanceCutScenes();

class CutScene : public View {
public:
    explicit CutScene(int number) : View("CG0" + std::to_string(number)), number(number) {
        on("MenuCG23_01", [] {
            cutScenes->CGIndex = LAST_SCENE + 1;
            advanceCutScenes();
        });
        for (auto [name, sound] : {std::pair("slide", "ZP_exchange.mp3"),
                                   {"chime", "ZP_good.mp3"},
                                   {"storm", "ZP_tornado.mp3"},
                                   {"gong", "VRLN_Start04.mp3"}})
            on(name, [this, sound] {  // a picture comes
                pace = 1;
                playEffect(sound);
            });
    }

    // Asks the server to begin the first level. If that fails, the player can start the level from the map.
    void askForFirstLevel() {
        constexpr double PATIENCE = 10;
        fill(levelStartCallback, [](int64_t error) { error == 0 ? gui17_Init(MIN_MAPID) : giveUp(); });
        if (!startPuzzleLevel(MIN_MAPID)) return giveUp();
        after(PATIENCE, giveUp);
    }

private:
    static void giveUp() {
        cutScenes->isSendBattle = false;
        CloseNetWorking();
        gui27Init();
    }

    void opened() override {
        constexpr double FINALE = 14. / 3, HURRY = 20;
        pauseMusic();
        // A tap brings the next picture at once.
        onTouch({.began = [this](const Touch&) { return pace = HURRY, true; }, .everywhere = true});
        if (number < LAST_SCENE) return play("Timeline1", advanceCutScenes);
        after(FINALE, [this] {
            child("finale")->visible = true;
            child<Layout>("finale")->play("Timeline1");
        });
        play("Timeline1", [this] {
            pace = 1;
            child("caption")->visible = true;
            onTouch({.began = [](const Touch&) { return advanceCutScenes(), true; }, .everywhere = true});
        });
    }

    void closed() override {
        if (GetIsMusicOn()) resumeMusic();
    }

    const int number;
};

void advanceCutScenes() {
    if (cutScenes->isSendBattle) return;
    if (cutScenes->review) PGameData->honor = 0;  // so that the map doesn't celebrate a level
    if (cutScenes->CGIndex <= LAST_SCENE) return showScene("cutScene", make<CutScene>(cutScenes->CGIndex++));
    if (cutScenes->review) return gui27Init(false, GetMaxMap());
    const auto scene = findView<CutScene>();
    if (!scene || currentEnergy() < LEVEL_ENERGY) return gui27Init();
    cutScenes->isSendBattle = true;
    scene->askForFirstLevel();
}

}  // namespace

void CGAnimation() {
    cutScenes->review = false;
    advanceCutScenes();
}

void ReviewCGAnimation() {
    cutScenes->review = true;
    advanceCutScenes();
}

void ResetCGAnimation() { *cutScenes = {}; }

std::string GetNetTipWords() {
    static constexpr std::array LINES{"世界上最遥远的距离就是你没有网", "喜欢就要玩，爱就要联网",
                                      "没有不透风的墙，没有联不上的网", "世上本没有网，联的人多了，就有了网",
                                      "带你联网带你飞，带你快乐到天黑"};
    return LINES[size_t(anyOf(0, LINES.size() - 1))];
}

}  // namespace puzzle
