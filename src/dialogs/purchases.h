// Dialogs in which the player buys gold coins, stamina and skill points for diamonds, and the way to diamonds.
#pragma once

void ShowBuyMoneyTip();
void ShowBuyStaminaTip();  // also drinks the potions of the bag
void ShowBuySkillPointTip();
void ShowBuyGoldTip();  // the VIP and recharge screen

// A day's purchases are used up: the next VIP level allows more, or the text says that it's over for today.
void showSpentLimit(const std::string& atHighestLevel);

// Too few gold coins or diamonds: how many are missing, if known, and a way to more.
void ShowNoMoneyTip(std::optional<int64_t> missing = {});
void ShowNoGoldTip(std::optional<int64_t> missing = {}, std::function<void()> ok = {});
// Whether the player has so many diamonds or gold coins; if not, the prompt above opens.
bool checkGold(int64_t price);
bool checkMoney(int64_t price);
// Shortens the wait of home dungeon 1001 to 1006.
void showCutTimeTip(int dungeon);
// A feature that a VIP level opens. Its button runs `go`, or leads to the recharge screen.
void ShowVipTip(int level, const std::string& text = "", std::function<void()> go = {});
