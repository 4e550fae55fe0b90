// Dialogs in which the player buys gold coins, stamina and skill points for diamonds, and the way to diamonds.
#pragma once

void ShowBuyMoneyTip();
void ShowBuyStaminaTip();  // also drinks the potions of the bag
void ShowBuySkillPointTip();
void ShowBuyGoldTip();  // the VIP and recharge screen

// A day's purchases are used up: the next VIP level allows more, or the text says that it's over for today.
void showSpentLimit(const std::string& atHighestLevel);
