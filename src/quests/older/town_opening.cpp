#include "quests/older/town_opening.h"

#include "engine/director.h"
#include "home/town/town_screen.h"
#include "modes/campaign/stage_detail.h"
#include "profile/name_dialogs.h"
#include "quests/older/lesson_scripts.h"
#include "quests/older/local_progress.h"
#include "quests/older/story_bubble.h"
#include "ui/modal.h"

namespace {

// Moves the view of the town. During that time nothing can be touched and no dialogue is shown.
void travel(TownDepth to, double seconds, std::function<void()> then) {
    glideThroughTown(to, seconds);
    const NodePtr cover = showModulLayer(director().scene());
    cover->after(seconds, [&node = *cover, then] { node.remove(), then(); });
}

void marchOut() {
    if (GetRookieLocal() == 0) CreatePlayerTip();
    ShowFingerTips({.control = campaignGate()}, [] {
        noteTownOpening();
        gotofirstfight();
    });
}

void tryTheDungeons() {
    ShowFingerTips({.control = dungeonGate()}, [] { ShowDialogTips(30004, marchOut); });
}

void hearTheEnemy() {
    ShowDialogTips(30002, [] { ShowDialogTips(30003, [] { travel(TownDepth::Street, 6, tryTheDungeons); }); });
}

}  // namespace

void playTownOpening() {
    ShowDialogTips(30001, [] { travel(TownDepth::LastCave, 4, hearTheEnemy); });
}
