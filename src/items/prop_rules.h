// The effects of using and buying props in a match-3 level. The client applies them at once, and the server repeats
// them.
#pragma once

#include "profile/cooldown_record.h"
#include "profile/stamina_rules.h"
#include "runtime/game_clock.h"
#include "shop/mall.h"

constexpr int64_t ENERGY_CUBE = 110000011;
constexpr bool isProp(int64_t id) { return id / 100 == 1100000; }

// The stamina that a bottle gives; 0 for any other prop.
constexpr int64_t propStamina(int64_t prop) {
    return prop == 110000008 ? 1 : prop == 110000009 ? 5 : prop == 110000010 ? GAME_MAX_STAMINA : 0;
}

// The price of one prop in diamonds; nothing if levels don't sell it.
inline std::optional<int64_t> propPrice(int64_t prop) {
    auto found = std::ranges::find(InGameItemConfig, prop, &InGameItem::item);
    return found == InGameItemConfig.end() ? std::nullopt : std::optional<int64_t>(found->price);
}

// ---- Props that are used in the activity level charge its bomb

constexpr int64_t CHARGING_WAY_POINT = 10001, FULL_CHARGE = 4;
constexpr int64_t chargeOf(int64_t prop, int64_t count) { return prop == ENERGY_CUBE ? 2 * count : count; }

// Returns an empty charge for the bomb of the activity level. It lasts until half an hour after the next Monday has
// begun.
inline CooldownRecord emptyCharge(int64_t now) {
    const int weekday = weekdayOf(now);
    CooldownRecord charge = makeCooldown(COOL_ITEM_USE_NUM, COOLDOWN_DAY, weekday == 0 ? 1 : 8 - weekday, 0, now);
    charge.EndTime += 1800;
    return charge;
}

// ---- A cube that is bought on a Sunday gives one hour of unlimited stamina. Up to six hours can be added up

inline bool bringsEndlessStamina(int64_t prop, int64_t now) { return prop == ENERGY_CUBE && weekdayOf(now) == 0; }

inline CooldownRecord oneEndlessHourMore(const CooldownRecord* running, int64_t now) {
    if (!running) return makeCooldown(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, STAMINA_BUY_INFINITE_TIME, 0, now);
    CooldownRecord longer = *running;
    longer.EndTime = std::min(longer.EndTime + STAMINA_BUY_INFINITE_TIME, now + 6 * STAMINA_BUY_INFINITE_TIME);
    return longer;
}
