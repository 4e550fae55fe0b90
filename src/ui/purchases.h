// Dialogs in which the player buys gold coins, stamina and skill points for diamonds, and the way to diamonds.
#pragma once

void ShowBuyMoneyTip();
void ShowBuyStaminaTip();
void ShowBuySkillPointTip();
void ShowBuyGoldTip();  // the VIP and recharge screen

void loadPurchases();
