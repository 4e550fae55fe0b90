// Whether a paying player can claim the gifts: for the first recharge, for a VIP level, and of a month card.
#pragma once

struct FirstRechargeState {
    bool claimable, untaken;
};
FirstRechargeState isCanGetFirstRecharge();

enum VipGiftState {
    VIP_GIFT_UNKNOWN = -1,
    VIP_GIFT_BUYABLE,
    VIP_GIFT_LEVEL_TOO_LOW,
    VIP_GIFT_TOO_DEAR,
    VIP_GIFT_BOUGHT,
};
VipGiftState isCanBuyVipGift(int level);

enum MonthCardState { MONTH_CARD_CLAIMABLE, MONTH_CARD_TAKEN, MONTH_CARD_OVER };
MonthCardState isCanGetMonthCardReward(int card);  // the state of month card 1 or 2
