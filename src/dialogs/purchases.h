// Dialogs in which players buy gold coins, stamina and skill points for diamonds, and the ways to more diamonds.
#pragma once

void ShowBuyMoneyTip();
void ShowBuyStaminaTip();  // opens the dialog for buying stamina, which also offers the potions in the bag
void ShowBuySkillPointTip();
void ShowBuyGoldTip();  // opens the VIP and recharge screen

// Tells the player that the day's purchases are used up. The dialog offers the next VIP level, which allows more
// purchases. At the highest level it shows `atHighestLevel` instead.
void showSpentLimit(const std::string& atHighestLevel);

// Tells the player that they have too few gold coins (ShowNoMoneyTip) or diamonds (ShowNoGoldTip). The dialog shows how
// many are `missing`, if that is given, and leads to a way to get more.
void ShowNoMoneyTip(std::optional<int64_t> missing = {});
void ShowNoGoldTip(std::optional<int64_t> missing = {}, std::function<void()> ok = {});
// Returns true if the player has enough diamonds or gold coins. If not, opens the dialog that says how many are
// missing.
bool checkGold(int64_t price);
bool checkMoney(int64_t price);
// Calls `pay`, which takes this many diamonds, if the player has them. Asks first if the price is large.
void payGold(int64_t price, const std::string& question, std::function<void()> pay);
// Calls `pay`, which ends a sweep early for this many diamonds, under the same conditions. A sweep that ends at the
// time `end` isn't sold its last ten seconds.
void payToEndSweep(int64_t price, int64_t end, std::function<void()> pay);
// Offers to shorten the waiting time of one of the town's dungeons, which are numbered from 1001 to 1006.
void showCutTimeTip(int dungeon);
// Shows a feature that needs a VIP level. The button calls `go`, or opens the recharge screen.
void ShowVipTip(int level, const std::string& text = "", std::function<void()> go = {});
