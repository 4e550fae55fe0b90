// Registers the screens of trials, towers, the world boss and the expedition at startup, and handlers for the server's
// answers about them.
#include "home/main_scene.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/march_mgr.h"
#include "modes/challenges/older/activity_trials.h"
#include "modes/challenges/older/endless_tower.h"
#include "modes/challenges/older/expedition.h"
#include "modes/challenges/tower_requests.h"
#include "modes/challenges/tower_screen.h"
#include "modes/challenges/trial_screen.h"
#include "modes/challenges/world_boss_screen.h"
#include "profile/cooldown.h"
#include "profile/cooldown_record.h"
#include "profile/event_flags.h"
#include "runtime/openers.h"

static void openNextFloor(bool withEditor) {
    const int floor = int(flagOfEvent(COOL_ENDLESSTOWER_FLOOR, TOWER_CLEARED)) + 1;
    GetTowerDataCallBack.fillOnce([=](const Value& answer) {
        showTowerView(floor, field(answer, "data"));
        if (withEditor) SMGui0509_01();
    });
    GetTowerData(floor);
}

static void bindBossOpener(const std::string& name, void (*above)()) {
    bindOpener(name, [above](const Words&) {
        GetWorldBossInfoCallback.fillOnce([above](const Value& news) {
            SMGui0515Init(news);
            if (above) above();
        });
        GetInstanceMgr().GetWorldBossInfo();
    });
}

void loadChallenges() {
    loadMarchMgr();
    loadInstanceMgr();
    bindOpener("gui45Init", [](const Words&) { gui45Init(); });
    bindOpener("gui46Init", [](const Words&) { gui46Init(); });
    bindOpener("gui4104Init", [](const Words&) { gui4104Init(); });
    bindOpener("gui4106Init", [](const Words& values) { gui4106Init(wordNumber(values, 1, 10001)); });
    bindOpener("gui41Init", [](const Words& values) { gui41Init(wordNumber(values, 1, 100011)); });
    bindOpener("InstanceLayer_init", [](const Words& values) {
        openChallenges(HubTab(std::clamp<int64_t>(wordNumber(values, 1), HUB_ARENA, HUB_TOWER)));
    });
    bindOpener("showSLView", [](const Words& values) { showSLView(int(wordNumber(values, 1, 1))); });
    bindOpener("showTowerView", [](const Words&) { openNextFloor(false); });
    bindOpener("SMGui0509_01", [](const Words&) { openNextFloor(true); });
    bindBossOpener("SMGui0515Init", nullptr);
    bindBossOpener("SMGui0515_02", SMGui0515_02);
    bindBossOpener("SMGui0515_05", SMGui0515_05);
    bindBossOpener("SMGui0515_08", SMGui0515_08);
    bindBossOpener("showBossSignDay", [] {
        SMGui0515_08();
        showBossSignDay(1);
    });
}
