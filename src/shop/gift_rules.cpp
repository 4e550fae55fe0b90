#include "shop/gift_rules.h"

#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "shop/recharge.h"

FirstRechargeState isCanGetFirstRecharge() {
    const CooldownRecord* gift = GetCooldownMgr().GetCoolDownInfoByID(COOL_FIRST_RECHARGE);
    const bool untaken = gift && gift->value() == 0;
    return {untaken && GetIsHaveRecharge(GetBasicInfo().unit), untaken};
}

VipGiftState isCanBuyVipGift(int level) {
    const BasicRecord& player = GetBasicInfo().unit;
    if (level > GetVipLevel(player)) return VIP_GIFT_LEVEL_TOO_LOW;
    const CooldownRecord* gift = GetCooldownMgr().GetCoolDownInfoByID(COOL_VIP_GIFT + level);
    if (!gift) return VIP_GIFT_UNKNOWN;
    if (gift->value() != 0) return VIP_GIFT_BOUGHT;
    return VipGift[level].need.at(1) <= player.Gold ? VIP_GIFT_BUYABLE : VIP_GIFT_TOO_DEAR;
}

MonthCardState isCanGetMonthCardReward(int card) {
    const BasicRecord& player = GetBasicInfo().unit;
    if (gameDayOf(card == 1 ? player.Card1Time : player.Card2Time) >= gameDayOf(gameTime())) return MONTH_CARD_TAKEN;
    return GetMonthCardCount()[card == 1 ? 0 : 1] > 0 ? MONTH_CARD_CLAIMABLE : MONTH_CARD_OVER;
}
