#include "quests/guide/guide_state.h"

#include "guild/union/my_union.h"
#include "guild/union/union_list.h"
#include "heroes/soul_layer.h"
#include "home/side_menu.h"
#include "items/bag_screen.h"
#include "quests/guide/guide_scripts.h"
#include "quests/guide/guide_tasks.h"
#include "quests/quest_screen.h"
#include "quests/sign_in_screen.h"
#include "shop/currency_shops.h"
#include "social/friends_screen.h"
#include "social/mail_screen.h"

namespace {
// What could cover a step.
void closeOtherLayers() {
    closeMailLayer();
    closeQuestLayer();
    closeBagLayer();
    closeFriendLayer();
    closeUnionLayer();
    closeMyUnionLayer();
    closeOtherShopLayer();
    closeDailyCheckLayer();
    const int64_t step = GetBasicInfo().unit.RookieStep;
    if (step < STEP_SOUL_LEVEL || step > STEP_SOUL_SKILL) closeSoulLayer();
    SMGui10_01();
}
}  // namespace

void startRookieStep(int64_t step) {
    if (NoRookie || guideTable->currStep == step || !guideScene()) return;
    const auto task = getCurrentGuideTaskTable();
    if (!task || !stageIsCleared(*task)) return;
    closeOtherLayers();
    guide::Script script = rookieScript(step);
    if (script.empty()) return;
    guideTable->currStep = step;
    guide::run(std::move(script));
}

// Whoever comes back to the main screen finds the step begun anew.
void stopGuide() {
    guide::stop();
    guideTable->currStep = 0;
}

bool guideIsLeading() { return guide::isRunning(); }

bool cityReturnIsDue() {
    constexpr int64_t RUN_HALTS = 100091;
    const BasicRecord& player = GetBasicInfo().unit;
    return player.RookieStep == STEP_CITY_RETURN && player.HistoryMaxMap >= RUN_HALTS && player.ReviveCount == 0;
}
