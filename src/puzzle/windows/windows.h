// Functions that open the windows over the match-3 map and its levels, sorted by file.
#pragma once

#include "engine/node.h"
#include "puzzle/puzzle_player.h"
#include "runtime/declared.h"
#include "shop/mall.h"

namespace puzzle {

// ---- Notices with a picture (notice.cpp)
struct Notice {
    std::string title, glyph, text;
    std::vector<Reward> rewards;  // the rewards, which fly to the bag when the notice closes
    std::string button = "确定";
};
// `closed` is called whenever the notice closes, `confirmed` only after a tap on its button.
void showNotice(const Notice& notice, std::function<void()> closed = {}, std::function<void()> confirmed = {});

// ---- The window of the player's energy (energy.cpp)
void win27_25_init(bool goingToStage = false);

// ---- diamond_store.cpp. The diamond page sells the smallest pack with at least `cost` diamonds, and calls `paid`
// after the purchase. If `paid` buys an item, `autoBuy` names it: the window then says what will be left.
enum StorePage { COIN_PAGE = 2, DIAMOND_PAGE };
struct AutoBuy {
    int64_t item = 0, price = 0;
};
void win07_1_init(StorePage page, int64_t cost = 0, std::function<void()> paid = {}, AutoBuy autoBuy = {});

// ---- The store, an item's window, and the bag (prop_store.cpp, item_confirm.cpp, bag.cpp)
enum StoreTab { PRIVILEGE_TAB = 1, STORE_TAB, LIMITED_TAB };
void win27_22_init(StoreTab tab = STORE_TAB);
std::vector<BillingData> storeRows();
std::vector<BillingData> limitedPacksOnSale();
std::string daysOnSale(int64_t pack);  // how long a pack is still on sale, such as "2天"
enum Win1711Type { kBuyItem, kExplainItem, kUseItem };
// Opens the window of an item. With `single` it sells one piece during a level, not the store's bundle.
void win17_11_init(int64_t item, Win1711Type mode = kBuyItem, bool single = false);
void win03_init();
void showBagStore();  // opens the bag's second tab, to which no button leads

// ---- Gifts and packs (gifts.cpp)
void openGift(Gift gift);
// Opens the offer of the first gift pack in the list that is still for sale, if any.
void openFirstGiftOf(std::initializer_list<Gift> gifts);
bool isShowBuyButton();            // true if one of the three big gifts is for sale
void gui04_6Init();                // opens the offer of Sunday's energy cube
void win08_init(int64_t window);   // opens a first gift: 1 the free welcome gift, 2 VIP pass 2, 3 the one-day offer
void win18_05_init(int64_t pack);  // opens the window of a limited pack; does nothing if the pack isn't on sale
void offerSuperPack(int64_t item);
bool isGiftOpen();
void XCMenu17_01();  // offers the next gift pack for sale; if there is none, shows when the weekly one returns

// ---- The passes (vip.cpp)
void joinVip2();  // opens the passes' window, also for members
void welcomeVip2();
void showSuccessBuyVip(int pass);

// ---- Friends, mails and rankings (friends.cpp, add_friends.cpp, mailbox.cpp, ranking.cpp)
enum FriendsMode { kFriend = 1, kDelete, kSelect };
void win05_init(FriendsMode mode = kFriend, std::function<void(const std::vector<int64_t>&)> selected = {});
void tellOfGift(int64_t error);  // tells the player whether a gift of energy was sent
void win0503_init();
void PuzzleWin06_init();
NodePtr win29_init(int64_t wayPoint);  // a level's ranking, which is a part of its entry popup

// ---- Last week's champion (champion.cpp)
void showLastWeekActResult();
void refreshLWAR();  // shows last week's result of the weekend activity once a day, from Monday to Friday

// ---- Activities that are open for a limited time (limited_activity.cpp)
void offerLimitActivity();  // the announcement and the ranking of a limited activity, each only in its time
void showLimitActivityReady();
void showLimitActivityRank(int64_t activity);

// ---- Sign-ins, rescue missions, settings and gift codes (sign_in.cpp, rescue.cpp, settings.cpp, redeem_code.cpp)
void win23_init(std::function<void()> onClosed = {}, bool offerFriends = false);
void bigrewardani();  // shows off the greatest reward in an open sign-in window, if nothing is signed yet
void PuzzleGui20Init(std::function<void()> onClosed = {});
void remindOfRescues();  // opens the rescue missions if one is running, at most every six hours
void win25_init();
void win22_init();
void showExchangeResult(int64_t diamonds, int64_t coins);

}  // namespace puzzle
