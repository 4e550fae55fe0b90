// The entries of the windows that open over the match-3 map and its levels, by the files that hold them.
#pragma once

#include "engine/node.h"
#include "puzzle/puzzle_player.h"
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
// purchase.
enum StorePage { COIN_PAGE = 2, DIAMOND_PAGE };
void win07_1_init(StorePage page, int64_t cost = 0, std::function<void()> paid = {});

// ---- prop_store.cpp, item_confirm.cpp, bag.cpp
enum StoreTab { PRIVILEGE_TAB = 1, STORE_TAB, LIMITED_TAB };
void win27_22_init(StoreTab tab = STORE_TAB);
std::vector<BillingData> limitedPacksOnSale();
enum Win1711Type { kBuyItem, kExplainItem, kUseItem };
void win17_11_init(int64_t item, Win1711Type mode = kBuyItem);
void win03_init();

// ---- gifts.cpp
void openGift(Gift gift);
void openFirstGiftOf(std::initializer_list<Gift> gifts);  // that is still for sale, if any
bool isShowBuyButton();                                   // one of the three big gifts is
void gui04_6Init();                                       // Sunday's energy cube
void win08_init(int64_t row);                             // the first gift, which is free
void win18_05_init(int64_t pack);                         // a limited pack, while it is on sale
void offerSuperPack(int64_t item);

// ---- vip.cpp
void joinVip2();  // the passes' window, for members too
void welcomeVip2();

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

// ---- sign_in.cpp, rescue.cpp, settings.cpp
void win23_init(std::function<void()> onClosed = {}, bool offerFriends = false);
void PuzzleGui20Init(std::function<void()> onClosed = {});
void remindOfRescues();  // at most every six hours, while one is open
void win25_init();
void win22_init();

}  // namespace puzzle
