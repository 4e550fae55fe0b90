// The entries of the windows that open over the match-3 map and its levels, by the files that hold them.
#pragma once

#include "engine/node.h"
#include "puzzle/puzzle_player.h"
#include "runtime/declared.h"
#include "shop/mall.h"

namespace puzzle {

// ---- notice.cpp
struct Notice {
    std::string title, glyph, text;
    std::vector<Reward> rewards;  // they fly to the bag when it closes
    std::string button = "确定";
};
// `closed` follows every way out, `confirmed` only its button.
void showNotice(const Notice& notice, std::function<void()> closed = {}, std::function<void()> confirmed = {});

// ---- energy.cpp
void win27_25_init(bool goingToStage = false);

// ---- diamond_store.cpp. On the diamond page it sells the smallest pack that brings `cost`; `paid` follows the
// purchase. Where that buys an item at once, the window names it and says what will be left.
enum StorePage { COIN_PAGE = 2, DIAMOND_PAGE };
struct AutoBuy {
    int64_t item = 0, price = 0;
};
void win07_1_init(StorePage page, int64_t cost = 0, std::function<void()> paid = {}, AutoBuy autoBuy = {});

// ---- prop_store.cpp, item_confirm.cpp, bag.cpp
enum StoreTab { PRIVILEGE_TAB = 1, STORE_TAB, LIMITED_TAB };
void win27_22_init(StoreTab tab = STORE_TAB);
std::vector<BillingData> storeRows();
std::vector<BillingData> limitedPacksOnSale();
std::string daysOnSale(int64_t pack);  // "2天"
enum Win1711Type { kBuyItem, kExplainItem, kUseItem };
// `single` is a level's purchase of one piece, not of the store's bundle.
void win17_11_init(int64_t item, Win1711Type mode = kBuyItem, bool single = false);
void win03_init();
void showBagStore();  // the bag's other tab, to which no button leads

// ---- gifts.cpp
void openGift(Gift gift);
void openFirstGiftOf(std::initializer_list<Gift> gifts);  // that is still for sale, if any
bool isShowBuyButton();                                   // one of the three big gifts is for sale
void gui04_6Init();                                       // Sunday's energy cube
void win08_init(int64_t window);   // 1 the free welcome, 2 the second pass, 3 the welcome with a countdown
void win18_05_init(int64_t pack);  // a limited pack, while it is on sale
void offerSuperPack(int64_t item);
bool isGiftOpen();
void XCMenu17_01();  // the next gift for sale, or else the wait for the weekly one

// ---- vip.cpp
void joinVip2();  // the passes' window, for members too
void welcomeVip2();
void showSuccessBuyVip(int pass);

// ---- friends.cpp, add_friends.cpp, mailbox.cpp, ranking.cpp
enum FriendsMode { kFriend = 1, kDelete, kSelect };
void win05_init(FriendsMode mode = kFriend, std::function<void(const std::vector<int64_t>&)> selected = {});
void tellOfGift(int64_t error);  // what has become of a gift of energy
void win0503_init();
void PuzzleWin06_init();
NodePtr win29_init(int64_t wayPoint);  // for the entry popup to hold

// ---- champion.cpp
void showLastWeekActResult();
void refreshLWAR();  // shows it once a day, from Monday to Friday

// ---- limited_activity.cpp
void offerLimitActivity();  // the announcement and the ranking, each while its time lasts
void showLimitActivityReady();
void showLimitActivityRank(int64_t activity);

// ---- sign_in.cpp, rescue.cpp, settings.cpp, redeem_code.cpp
void win23_init(std::function<void()> onClosed = {}, bool offerFriends = false);
void bigrewardani();  // an open sign-in without any sign shows off its greatest reward
void PuzzleGui20Init(std::function<void()> onClosed = {});
void remindOfRescues();  // at most every six hours, while one is open
void win25_init();
void win22_init();
void showExchangeResult(int64_t diamonds, int64_t coins);

}  // namespace puzzle
