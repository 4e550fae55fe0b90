// Stamina and skill points grow by themselves: the record holds a value and the time from which growth counts.
#include "profile/basic_info.h"
#include "profile/vip_tables.h"
#include "runtime/game_clock.h"

namespace {
constexpr int64_t STAMINA_RECV_TIME = 300, DEFAULT_CAP = 30, Max_SkillExp = 20;

int64_t floorDivide(int64_t a, int64_t b) { return a / b - (a % b < 0); }
}  // namespace

int64_t basicInfo::getMaxStamina() {
    if (unit.MaxStamina == 0) unit.MaxStamina = DEFAULT_CAP;
    return unit.MaxStamina;
}

basicInfo::StaminaAt basicInfo::RefreshStamina(int64_t time) {
    const int64_t most = getMaxStamina(), since = unit.StaminaUpTime;
    if (time < since) {
        const int64_t points = (since - time) / STAMINA_RECV_TIME + 1, now = std::max<int64_t>(unit.Stamina - points, 0);
        return {now, now >= most ? time : since - points * STAMINA_RECV_TIME};
    }
    if (unit.Stamina >= most) {
        unit.StaminaUpTime = time;
        return {unit.Stamina, time};
    }
    const int64_t points = (time - since) / STAMINA_RECV_TIME;
    if (unit.Stamina + points < most) return {unit.Stamina + points, since + points * STAMINA_RECV_TIME};
    // Moved so that the stored pair again yields exactly the cap.
    unit.StaminaUpTime = time - (most - unit.Stamina) * STAMINA_RECV_TIME;
    return {most, time};
}

basicInfo::StaminaNow basicInfo::getStamina() {
    const int64_t most = getMaxStamina(), time = gameTime(), since = unit.StaminaUpTime;
    const int64_t points = floorDivide(time - since, STAMINA_RECV_TIME);
    const int64_t next = (points + 1) * STAMINA_RECV_TIME + since - time;
    const int64_t full = next + (most - (points + 1 + unit.Stamina)) * STAMINA_RECV_TIME;
    if (unit.Stamina + points >= most) return {most, 0, 0};
    return {unit.Stamina + points, full, next};
}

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
    const int64_t time = gameTime(), period = vipPrivilege(GetVipLevel(unit)).skillPointSeconds;
    const int64_t points = floorDivide(time - unit.SkillLastTime, period);
    return {std::min(unit.SkillPoint + points, Max_SkillExp), (points + 1) * period + unit.SkillLastTime - time};
}
