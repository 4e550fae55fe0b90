#include "home/town/dungeon_speed_up.h"

#include "dialogs/purchases.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "heroes/hero_looks.h"
#include "home/town/dungeon_looks.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

class DungeonSpeedView : public View {
public:
    explicit DungeonSpeedView(int64_t first) : View("QVGui29", "QVGui29"), index(first) {
        on("turn", [this](int way) { index += way == 1 ? -1 : 1, refresh(); });
        on("allot", &DungeonSpeedView::allot);
        on("vip", [] {
            const int next = vip() + 1;
            ShowVipTip(next, "vip" + std::to_string(next) + "有" + std::to_string(speedUpMinutes(next)) + "分钟加速");
        });
        fill(AllocSpeedTimeCallBack, &View::refresh);
        repeatEvery(.5, &View::refresh);
    }

    void refresh() override {
        const DungeonRecord& dungeon = GetDungeon()[index];
        const CooldownRecord* waiting = GetCooldownMgr().GetCoolDownInfoByID(COOL_DUNGEON_SPEED_TIME);
        // A speed-up stops when the enemy falls, even if the player collects the reward later.
        const int64_t now = std::min(gameTime(), GetDungeon().GetDungeonEnemyEndTime(index));
        const int64_t held = (waiting ? waiting->Flag[flagOf(dungeon)] : 0) + speedUpLeft(dungeon, now);
        const int64_t allowance = speedUpMinutes(vip()), left = secondsLeft() / 60;
        child<Sprite>("scenery")->show(dataOf(dungeon)->Model + ".png");
        child<Sprite>("element")->show(GetCardChartFlag(dataOf(dungeon)->Chart));
        child<Label>("name")->set(dungeonTitle(dungeon));
        child<Label>("held")->set("加速时间:" + (held ? countdownText(held) : "0"));
        child<Label>("minutes")->set("今日剩余 " + std::to_string(left) + "/" + std::to_string(allowance) + " 分钟");
        child<Progress>("allowance")->part = allowance ? double(left) / double(allowance) : 0;
        child<Button>("previous")->enabled = index > FIRST_DUNGEON;
        child<Button>("next")->enabled = index < LAST_DUNGEON;
        child<Button>("more")->enabled = speedUpMinutes(vip() + 1) > allowance;
    }

private:
    static int vip() { return GetVipLevel(GetBasicInfo().unit); }
    static int64_t secondsLeft() {
        const CooldownRecord* today = GetCooldownMgr().GetCoolDownInfoByID(COOL_DUNGEON_SPEED_ALL);
        return today ? today->value() : speedUpMinutes(vip()) * 60;
    }

    void allot(int option) {
        if (GetDungeon()[index].DungeonStatus == DUNGEON_LOCKED) return showTip("地城还未开启");
        if (secondsLeft() < SPEED_UP_SECONDS[size_t(option - 1)]) return showTip("剩余时间不足");
        GetDungeon().AllocSpeedTime(index, option);
    }

    int64_t index;
};

}  // namespace

void showSpeedLayer(int64_t dungeon) { openView<DungeonSpeedView>(dungeon); }
