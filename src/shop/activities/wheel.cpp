// The two wheels of fortune. The server decides the prize. A light runs around the wheel, slows down and stops at the
// prize.
#include "dialogs/purchases.h"
#include "dialogs/reward_cells.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/vip_tables.h"
#include "runtime/game_clock.h"
#include "shop/activities/activity_requests.h"
#include "shop/activities/activity_tabs.h"
#include "shop/activities/activity_view.h"
#include "ui/modal.h"
#include "ui/toast.h"

namespace {

class WheelPanel : public ActivityView {
public:
    WheelPanel() : ActivityView("QVGui71.wheel") {
        on("chooseWheel", [this](int chosen) { wheel = chosen, refresh(); });
        on("QVMenu71_03", &WheelPanel::spin);
        on("QVMenu71_04", &WheelPanel::spin);
        fill(WheelOfFortuneCallBack, &WheelPanel::startRun);
        repeatEvery(.25, &WheelPanel::showCountdown);
        for (int slot = 1; slot <= WHEEL_SLOTS; ++slot) cell(slot)->position = placeOf(slot);
    }

    // Does nothing while the light runs, because the prize has to stay in its slot.
    void refresh() override {
        if (blocker) return;
        selectTab("wheel", wheel);
        child<Sprite>("disc")->show(wheel == 1 ? "wheel.lucky" : "wheel.king");
        child("spin1")->visible = wheel == 1;
        child("spin2")->visible = wheel == 2;
        child("light")->visible = false;
        const CooldownRecord* drawn =
            GetCooldownMgr().GetCoolDownInfoByID(wheel == 1 ? COOL_WHEEL_NOMAL_GET : COOL_WHEEL_VIP_GET);
        for (int slot = 1; slot <= WHEEL_SLOTS; ++slot) {
            showRewardCell(cell(slot), wheelReward(wheel, slot, gameTime()));
            cell(slot)->visible = !drawn || std::ranges::count(drawn->Flag, slot) == 0;
        }
        showCountdown();
    }

private:
    struct Spins {
        int64_t left, wait;  // seconds until the next spin, which is allowed once they are below 0
    };

    Spins spins() const {
        const CooldownRecord* today =
            GetCooldownMgr().GetCoolDownInfoByID(wheel == 1 ? COOL_WHEELOFFORTUNE : COOL_WHEELOFFORTUNE_VIP);
        if (!today) return {WHEEL_SPINS, -1};
        return {today->Flag[SPINS_LEFT],
                (today->Flag[SPINS_LEFT] > 0 ? today->Flag[NEXT_SPIN] : today->EndTime) - gameTime()};
    }

    bool isLocked() const { return wheel == 2 && GetVipLevel(GetBasicInfo().unit) < WHEEL_VIP; }
    std::shared_ptr<Button> cell(int slot) const { return child<Button>("slot" + std::to_string(slot)); }

    // The position of a slot. Slots count clockwise from the top.
    Vec2 placeOf(int slot) const {
        constexpr double RADIUS = 108;
        const double angle = 2 * std::numbers::pi * (slot - 1) / WHEEL_SLOTS;
        return child("disc")->position + Vec2{RADIUS * std::sin(angle), RADIUS * std::cos(angle)};
    }

    void showCountdown() {
        const auto [left, wait] = spins();
        child<Label>("left")->set(isLocked() ? "VIP9开启" : std::to_string(left) + "/" + std::to_string(WHEEL_SPINS));
        child<Label>("wait")->set(wait > 0 && !isLocked() ? getTimeFromSeconed(wait).clock + "后可以转动"
                                                          : "每日免费转动三次，奖品不重复");
    }

    void spin() {
        constexpr int FAR_FROM_IT = 2;
        if (isLocked() && GetVipLevel(GetBasicInfo().unit) <= FAR_FROM_IT)
            return showTip("成为VIP9才能开启王者转盘哦！");
        if (isLocked()) return ShowVipTip(WHEEL_VIP, "VIP9开启王者转盘");
        if (spins().left <= 0) return showTip("今日免费次数已用完");
        if (spins().wait >= 0) return showTip("时间没到");
        refresh();  // two prizes change at midnight
        WheelOfFortune(wheel);
    }

    // ---- The running light

    void startRun(const Value& answer) {
        prize = answer;
        if (!blocker) blocker = showModulLayer(director().scene());
        step(1, 0, .01);
    }

    // Moves the light to the next slot. Each step takes a tenth longer. After two seconds the light moves slowly until
    // it reaches the prize.
    void step(int slot, double taken, double interval) {
        constexpr double BRAKING = 2, CRAWL = .3;
        child("light")->visible = true;
        child("light")->position = placeOf(slot);
        playEffect("click");
        after(interval, [=, this] {
            const int next = slot % WHEEL_SLOTS + 1;
            if (taken >= BRAKING && next == integer(field(prize, "rdm"))) return land(next);
            step(next, taken + interval, taken + interval >= BRAKING ? CRAWL : interval * 1.1);
        });
    }

    void land(int slot) {
        child("light")->position = placeOf(slot);
        play("landed");
        playEffect("coin");
        after(1, [this] {
            unblock();
            claimed(prize);
        });
    }

    void unblock() {
        if (blocker) std::exchange(blocker, {})->remove();
    }
    void closed() override { unblock(); }

    int wheel = 1;
    Value prize;
    NodePtr blocker;
};

}  // namespace

ActivityPanel wheelPanel() { return make<WheelPanel>(); }
