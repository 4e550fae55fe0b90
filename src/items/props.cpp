// Using and buying props in a match-3 level.
#include "host/analytics.h"
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"

static void chargeBomb(int64_t amount) {
    CooldownRecord* charge = GetCooldownMgr().GetCoolDownInfoByID(COOL_ITEM_USE_NUM);
    if (!charge) charge = &GetCooldownMgr().addUnit(emptyCharge(gameTime()));
    charge->value() += amount;
    GetCooldownMgr().UpdateToFile();
}

// Uses a prop. Temporary pieces are used first, and the server isn't told about them.
bool packageMgr::UseItem(int64_t prop, int64_t count, int64_t wayPoint) {
    GoodsRecord* held = getUnit(prop);
    if (!held || count < 1 || (held->TempCount <= 0 && held->Count < count)) return false;
    if (held->TempCount > 0) {
        --held->TempCount;
    } else {
        held->Count -= count;
        if (wayPoint == CHARGING_WAY_POINT) chargeBomb(chargeOf(prop, count));
        if (propStamina(prop)) GetBasicInfo().addStamina(propStamina(prop) * count, gameTime());
        UpdateToFile();
        sendServer("use", prop, count, gameTime(), wayPoint);
    }
    if (!propStamina(prop)) {
        const std::string stage = std::to_string(wayPoint), id = std::to_string(prop);
        analyticsEvent("UseItem", {{"stage", stage}, {"itemID", id}});
        analyticsEvent("UseItemID" + id, {{"stage", stage}});
    }
    usePropCallback(prop, count);
    return true;
}

void packageMgr::useItemEnergy() const {
    CooldownRecord* charge = GetCooldownMgr().GetCoolDownInfoByID(COOL_ITEM_USE_NUM);
    if (!charge || charge->value() < FULL_CHARGE) return;
    charge->value() = 0;
    GetCooldownMgr().UpdateToFile();
    sendServer("useItemEnergy");
}

bool packageMgr::buyItemInGame(int64_t prop, int64_t count, int64_t wayPoint) {
    const auto price = propPrice(prop);
    if (!price || count < 1 || !GetBasicInfo().addGold(-*price * count)) return false;
    addItem(prop, count);
    UpdateToFile();
    if (const int64_t now = gameTime(); bringsEndlessStamina(prop, now)) {
        coolDownMgr& events = GetCooldownMgr();
        events.addUnit(oneEndlessHourMore(events.GetCoolDownInfoByID(COOL_EVENT_STAMINA_BUY_INFINITE), now));
        events.UpdateToFile();
    }
    sendServer("buyItemInGame", prop, count, gameTime());
    buyItemInGameCallback(prop);
    buyItemInGameWhenGameEndCallback(prop);
    analyticsEvent("InGameBuyItemID" + std::to_string(prop), {{"stage", std::to_string(wayPoint)}});
    return true;
}
