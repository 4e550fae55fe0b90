#include "dialogs/top_bar.h"

#include "dialogs/tooltip.h"
#include "engine/handlers.h"
#include "engine/widgets.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/town.h"
#include "home/town/town_screen.h"
#include "host/log.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/older/lessons.h"
#include "quests/older/older_tasks.h"
#include "runtime/game_clock.h"
#include "shop/older/chest_draw.h"
#include "ui/display.h"
#include "ui/scene.h"
#include "ui/view.h"
#include "ui/window_stack.h"

constexpr double SECOND_LINE = 17;  // height of the bar's second line

// Writes hours and minutes, or minutes and seconds if it is less than an hour.
static std::string shortClock(int64_t seconds) {
    seconds %= ONE_DAY_SEC;
    return minutesText(seconds < 3600 ? seconds : seconds / 60);
}

static bool chestsReady(const dungeonMgr::Rewards& rewards) {
    if (mGuiMgr.CheckGuiExist("gui21Table.gamelayer")) return rewards.allDone && normalFrontier() > 1003;
    return rewards.ready > 0;
}

std::string staminaText() {
    auto& player = GetBasicInfo();
    return std::to_string(player.getStaminaAndRemainFullTimeAndNextRemainTime().stamina) + "/" +
           std::to_string(player.getMaxStamina());
}

void showPVEBasicInfor(Node& bar, bool showChest) {
    const int64_t now = gameTime();
    auto& player = GetBasicInfo();
    bar.child<Button>("coins")->setText(currencyText(player.unit.Money));
    bar.child<Button>("gold")->setText(currencyText(player.unit.Gold));
    bar.child<Button>("stamina")->setText(staminaText());
    for (auto [purse, currency] : {std::pair{"coins", MONEY}, {"gold", GOLD}, {"stamina", STAMINA}})
        addTip(bar.child<Button>(purse), currency);

    // The points on the menu's button, and on 任务 in the menu.
    bar.child("menuPoint")->visible = bar.child("menuPoint3")->visible = isTownTaskDue();

    showChest = showChest || gui01_Table->chestFlag;
    const auto rewards = GetDungeon().GetNumOfDungeonRewardCanGet();
    const auto* buff = GetCooldownMgr().GetHistoryCoolDownInfoByID(COOL_DUNGEON_CUT_TIME_BUFF, now);
    const auto* draw = GetCooldownMgr().GetHistoryCoolDownInfoByID(COOL_LUCKY_MISTERY, now);
    const bool buffRuns = showChest && buff && now < buff->value();
    const bool drawWaits = showChest && !buffRuns && draw;
    bar.child("chest")->visible = (showChest && chestsReady(rewards)) || lessonIsAt(LESSON_TO_CHESTS);
    bar.child<Label>("chests")->set(rewards.ready);
    bar.child("buff")->visible = buffRuns;
    if (buffRuns) {
        bar.child<Label>("buffTime")->set(shortClock(buff->value() - now));
        checkMenuItemSelectedTableAddMenuItem(bar.child<Button>("buff"), {"Buff", 1});
    }
    bar.child("draw")->visible = drawWaits;
    if (drawWaits) bar.child<Label>("drawTime")->set(shortClock(draw->EndTime - now));
    // The currencies move up only while there is a second line.
    bar.child("purses")->position.y = bar.child("chest")->visible || buffRuns || drawWaits ? 0 : -SECOND_LINE / 2;
}

// Starts the bar of a screen. All screens share the handler of its button, which is registered globally.
void runTopBar(View& view, bool showChest) {
    auto show = [&view, showChest] { showPVEBasicInfor(*view.child("bar"), showChest); };
    view.repeatEvery(1, show);
    view.watch(GetBasicInfo(), show);
}

void loadTopBar() {
    bindHandler("QVMenu0101_04", [](Node&) {
        dlog("点击跳神秘抽奖按钮");
        if (!SceneTable["homeScene"]) gui01_init(gui34Init);
        else if (!mGuiMgr.CheckGuiExist("gui34Table.gamelayer")) gui34Init();
    });
}
