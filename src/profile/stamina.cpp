// Stamina and skill points regenerate over time. The record holds a value and the time from which regeneration counts.
#include "engine/director.h"
#include "engine/game_name.h"
#include "host/clock.h"
#include "host/device.h"
#include "host/log.h"
#include "host/notifications.h"
#include "net/connection.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/notification_ids.h"
#include "profile/stamina_rules.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"

namespace {
constexpr int64_t DEFAULT_CAP = 30;
TimerId withdrawal = 0;  // the timer that cancels the notification about full stamina

}  // namespace

int64_t basicInfo::getMaxStamina() {
    if (unit.MaxStamina == 0) unit.MaxStamina = DEFAULT_CAP;
    return unit.MaxStamina;
}

basicInfo::StaminaAt basicInfo::RefreshStamina(int64_t time) {
    const int64_t most = getMaxStamina(), since = unit.StaminaUpTime;
    if (time < since) {
        const int64_t points = (since - time) / STAMINA_RECV_TIME + 1,
                      now = std::max<int64_t>(unit.Stamina - points, 0);
        return {now, now >= most ? time : since - points * STAMINA_RECV_TIME};
    }
    if (unit.Stamina >= most) {
        unit.StaminaUpTime = time;
        return {unit.Stamina, time};
    }
    const int64_t points = (time - since) / STAMINA_RECV_TIME;
    if (unit.Stamina + points < most) return {unit.Stamina + points, since + points * STAMINA_RECV_TIME};
    // Stamina stops at its cap. So the start of the regeneration is moved to where it gives exactly the cap at `time`.
    unit.StaminaUpTime = time - (most - unit.Stamina) * STAMINA_RECV_TIME;
    return {most, time};
}

basicInfo::StaminaAt basicInfo::CheckTime() { return RefreshStamina(gameTime()); }

basicInfo::StaminaNow basicInfo::getStaminaAndRemainFullTimeAndNextRemainTime() {
    const int64_t time = gameTime(), most = getMaxStamina();
    const StaminaAt now = RefreshStamina(time);
    if (now.stamina >= most) return {now.stamina, 0, 0};
    const int64_t next = STAMINA_RECV_TIME - (time - now.lastPoint);
    return {now.stamina, next + (most - now.stamina - 1) * STAMINA_RECV_TIME, next};
}

bool basicInfo::hasStamina(int64_t cost, int64_t time) { return RefreshStamina(time).stamina >= cost; }

basicInfo::SkillPoints basicInfo::getSkillExp() const {
    if (unit.SkillPoint > Max_SkillExp) return {unit.SkillPoint, 0};
    const int64_t time = gameTime(), period = GetSkillPointRevertTime(unit);
    const int64_t points = floorDivide(time - unit.SkillLastTime, period);
    return {std::min(unit.SkillPoint + points, Max_SkillExp), (points + 1) * period + unit.SkillLastTime - time};
}

// ---- Gaining and spending stamina

std::optional<int64_t> basicInfo::IsInInfiniteStamina(int64_t time) const {
    for (int64_t window : {COOL_EVENT_INFINITE_STAMINA, COOL_EVENT_STAMINA_BUY_INFINITE})
        if (auto* open = GetCooldownMgr().GetHistoryCoolDownInfoByID(window, time)) return open->EndTime - time;
    return {};
}

bool basicInfo::addStamina(int64_t amount, int64_t time, bool aboveCap) {
    if (IsInInfiniteStamina(time)) return true;
    const int64_t now = RefreshStamina(time).stamina;
    if (now + amount < 0) {
        dlog("not enough stamina...");
        return false;
    }
    if (amount > 0 && !aboveCap) amount = std::clamp<int64_t>(getMaxStamina() - now, 0, amount);
    unit.Stamina += amount;  // regenerated stamina isn't added here, because it is computed from the time
    UpdateToFile();
    refreshStaminaAlarmNotify();
    return true;
}

void basicInfo::refreshStaminaAlarmNotify() {
    cancelNotification(LOCAL_NOTIFY_STAMINA);
    director().cancel(std::exchange(withdrawal, 0));
    if (!GetIsEnergyOn()) return;
    const int64_t full = getStamina().secondsToFull;
    if (full == 0) return dlog("stamina is full already");
    // Cancels the notification about full stamina shortly before it is due, if the player is still playing. Timers also
    // run while the game is in the background, so this checks where the game is.
    if (!IsInBackground)
        withdrawal = director().after(double(std::max<int64_t>(full - 5, 0)), [] {
            if (!IsInBackground) cancelNotification(LOCAL_NOTIFY_STAMINA);
        });
    scheduleNotification({.id = LOCAL_NOTIFY_STAMINA,
                          .title = gameName(),
                          .text = "亲，快回来吧，您的能量已满！萌宠们还在等着您来解救它们呢！",
                          .at = hostClock.now() + double(full)});
}

// ---- What the match-3 mode sells. The client changes its record first, and the server follows

void basicInfo::BuyStamina(int64_t time) {
    const int64_t price = staminaRefillPrice(device().ios), before = getStamina().stamina;
    // During a period of free stamina the purchase would have no effect.
    if (!hasGold(price) || IsInInfiniteStamina(time)) return;
    addGold(-price);
    addStamina(getMaxStamina(), time);
    dlog("BuyStamina: %lld -> %lld", (long long)before, (long long)getStamina().stamina);
    sendServer("BuyStamina", time, TARGET_PLATFORM());
    goldBuyStaminaCallback();
}

void basicInfo::BuyStaminaInfinite(int64_t time) {
    if (unit.StaminaBuy != 0) return;
    unit.StaminaBuy = 1;
    GetCooldownMgr().AddCoolDownInfo(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, STAMINA_BUY_INFINITE_TIME, time);
    UpdateToFile();
    GetCooldownMgr().UpdateToFile();
    sendServer("StaminaInfiniteBuy", time);
    staminaInfiniteBuyCallback();
}
