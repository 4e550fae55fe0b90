#include "dialogs/offline_reward.h"

#include "battle/sides.h"
#include "battle/view/round_label.h"
#include "dialogs/reward_cells.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "home/main_scene.h"
#include "host/log.h"
#include "items/equipment/equipment_screen.h"
#include "items/equipment/item_mgr.h"
#include "modes/campaign/conquest_rules.h"
#include "modes/campaign/guard_boss_dialog.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/guide/gates.h"
#include "runtime/coin.h"
#include "runtime/game_clock.h"
#include "runtime/reward_table.h"
#include "ui/view.h"

namespace {
constexpr double WARNING_HEIGHT = 14, GOODS_HEIGHT = 40;
constexpr int FREE_STAGES = 100;  // up to this stage, no boss blocks the army's way

std::string timeAway(int64_t seconds) {
    const Duration away = getTimeFromSeconed(std::max<int64_t>(seconds, 0));
    char text[64];
    int length = 0;
    if (away.days > 0) length = std::snprintf(text, sizeof text, "%02d天", int(away.days));
    if (away.days > 0 || away.hours > 0)
        length += std::snprintf(text + length, sizeof text - size_t(length), "%02d小时", int(away.hours));
    std::snprintf(text + length, sizeof text - size_t(length), "%02d分%02d秒", int(away.min), int(away.sec));
    return text;
}

bool bagIsFull() { return int64_t(GetItemMgr().getAllItemsWithType().size()) >= GetItemMgr().GetMaxPackageNum(); }

class WhereCoinComesFrom : public View {
public:
    WhereCoinComesFrom() : View("SMGui01.gains", "SMGui01.gains") { on("understood", &View::close); }
};

class OfflineRewardView : public View {
public:
    OfflineRewardView(const Value& record, std::function<void()> done) : View("SMGui01.08"), done(std::move(done)) {
        blockTouches();
        on("SMGui0108_01", &View::close);
        on("SMGui0108_02", &OfflineRewardView::goOn);
        on("SMGui0108_03", [] {
            dlog("铜钱获得途径");
            openView<WhereCoinComesFrom>();
        });
        on("SMGui0108_04", &OfflineRewardView::makeRoom);
        show(record);
        play("Timeline1");
    }

    void close() override {
        View::close();
        if (auto call = std::exchange(done, nullptr)) call();
    }

private:
    void opened() override { playEffect("homecoming"); }

    void show(const Value& record) {
        const BasicRecord& player = GetBasicInfo().unit;
        const int64_t stage = player.MaxMap % 100000, won = integer(field(record, "addedMap"));
        const int64_t back = integer(field(record, "returnTime"), gameTime());
        child<Label>("away")->set(timeAway(back - integer(field(record, "lastLogoutTime"))));
        child<Label>("stages")->set(std::to_string(won) + "关(" + std::to_string(stage) + "关)");
        child<Label>("coin")->set(coin::create(text(field(record, "rewardCoin"))).getcoinstring());
        child<Label>("money")->set(integer(field(record, "addedMoney")));

        // While the player is away, the march stops at the next guard boss, whom the player has to defeat first. It
        // also stops at a stage that is too hard, and after six hours.
        const int64_t guard =
            stageOfGuardAhead(player, GetCooldownMgr().GetCoolDownInfoByID(COOL_DEKARON_CLEAN), gameTime());
        const bool atGuard = guard < LAST_STAGE && std::max<int64_t>(guard, FREE_STAGES) <= stage;
        int64_t tooHard = integer(field(record, "tooHard"));
        // If the army has stood before a boss all the time and can't defeat him, its heroes must become stronger.
        if (atGuard && guard == stage && won == 0 && !wouldBeatGuardBoss(GetCurrMaxDekaronID(player) + 1))
            tooHard = guard;
        if (!whyHeroesAreShut().empty()) tooHard = 0;  // new players can't follow any advice yet
        const bool outOfTime = flag(field(record, "outOfTime")) && !atGuard && !tooHard;
        child("fight")->visible = atGuard || tooHard;
        child("guard")->visible = atGuard || tooHard || outOfTime;
        if (outOfTime) child<Label>("guard")->set("离线行军最多6小时，中途回来一次能走得更远");
        if (tooHard) {
            const Advice advice = adviceForStage();
            child<Label>("guard")->set("第" + std::to_string(tooHard) + "关守军太强，" + advice.words + "能走得更远");
            child<Button>("fight")->setText("前往");
            wayOn = advice.follow;
        }

        const Value& equipment = given(record, EQUIP);
        const bool full = bagIsFull();
        child<Label>("equipment")->set(int64_t(equipment.size()));
        child("full")->visible = child("breakUp")->visible = full;
        std::map<int64_t, int64_t> counts;
        for (const Value& found : given(record, GOODS)) counts[integer(at(found, 1))] += integer(at(found, 2));
        std::vector<Reward> goods;
        for (auto [id, count] : counts) goods.emplace_back(id, count);
        showRows("goods", goods.size(), [goods](Node& cell, int place) {
            showRewardCell(cell.child<Button>("thing"), goods[size_t(place - 1)]);
        });
        // The window is lower without the goods and the warnings.
        if (goods.empty()) stretchWindow(*child("body"), child("goods")->position.y, -GOODS_HEIGHT);
        if (!child("guard")->visible) stretchWindow(*child("body"), child("guard")->position.y, -WARNING_HEIGHT);
        if (!full) stretchWindow(*child("body"), child("full")->position.y, -WARNING_HEIGHT);
    }

    static void goToGuardBoss() {
        dlog("突破关卡");
        if (openMainTab(TAB_MARCH)) showGoFightLayer();
    }

    void goOn() {
        const auto follow = wayOn;
        close();
        follow();
    }

    void makeRoom() {
        dlog("跳转装备分解");
        close();
        goToDecompose();
    }

    void (*wayOn)() = goToGuardBoss;  // opens the screen where the player can continue the stopped march
    std::function<void()> done;
};
}  // namespace

void showOfflineRewardTip(const NodePtr& parent, const Value& record, std::function<void()> done) {
    if (auto old = findView<OfflineRewardView>()) old->remove();
    (parent ? parent : director().scene())->add(make<OfflineRewardView>(record, std::move(done)), WINDOWS);
}

bool offlineRewardIsOpen() { return bool(findView<OfflineRewardView>()); }
