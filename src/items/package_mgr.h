// The goods in the bag: counting, using and buying them.
#pragma once

#include "items/goods_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

// The tabs of the town's bag, by the `ItemType` of goods.
enum GoodsKind { GOODS_ALL, GOODS_MATERIAL, GOODS_DEBRIS, GOODS_CONSUMABLES, GOODS_DRUG };

class packageMgr : public NetMultiUnit<packageMgr, GoodsRecord> {
public:
    void readWholeList(Packet& entry) override;

    // ---- Counts. These functions only change the client's records. Temporary pieces are props that the player found
    // in the running match-3 level
    int64_t getItemCount(int64_t goods) const;  // the number of these goods, temporary pieces included
    int64_t getTempItemCount(int64_t goods) const;
    void addItem(int64_t goods, int64_t count);
    void addTempItem(int64_t propPlus100, int64_t count);
    void clearTempItem();
    // Returns the goods of a kind, or one kind of goods only, sorted by id. Props and keys of the match-3 mode aren't
    // included.
    std::vector<GoodsRecord> getAllPackageData(GoodsKind kind = GOODS_ALL, int64_t only = 0) const;

    // ---- Requests to the server. The screen first sets the callback for the answer, which is declared below
    template <class... More>
    void BuyGoods(int64_t goodsOrMallRow, const More&... countSingleAndData) const {
        request("buy", goodsOrMallRow, countSingleAndData...);
    }
    void sendUse(int64_t goods, int64_t count, bool direct = false, int64_t row = 0) const;
    void HandleSynthesize(int64_t material) const;
    void ChangeCardChip(int64_t fragment, int64_t count) const;  // exchanges universal medals for a hero's fragments
    // Draws rewards from a chest. `chest` is 1 or 2, or the name of one of the town's chests.
    void sendLuckyDraw(const Value& chest, int64_t draws) const;
    void openLuckyMistery(const Value& value) const;

    // ---- Requests of the shops
    void autoRefreshShop() const;  // asks for new stock in all shops where it is due
    void refreshShopByShopType(int shop) const;
    void buyItemInShop(int64_t place) const;
    void saleItem(const std::vector<int64_t>& goods) const;
    void buyItemInSpecialShop(int64_t offer, int64_t count, int currency) const;
    void buyItemInDiscountShop(int64_t row) const;
    void buyItemInFestShop(int64_t row) const;

    // ---- Props in a match-3 level (props.cpp). A level can't wait for the server, so these functions change the
    // records at once and then tell the server. They return false and change nothing if the prop is missing or the
    // player has too few diamonds.
    bool UseItem(int64_t prop, int64_t count, int64_t wayPoint);
    bool buyItemInGame(int64_t prop, int64_t count, int64_t wayPoint);
    void useItemEnergy() const;  // uses the charge that props have built up in the activity level

private:
    template <class... Arguments>
    void request(const std::string& operation, const Arguments&... arguments) const {
        ShowNetWorking();
        sendServer(operation, arguments...);
    }
    GoodsRecord& recordOf(int64_t goods);  // creates the record of the goods if there is none
};

inline packageMgr& GetPackageMgr() { return packageMgr::current(); }

// How many of these goods the player has. Goods 540010 are medals, which the basic record counts.
int64_t heldGoods(int64_t dataId);
// True if the player meets the condition of the gift code in these goods.
bool meetsCodeCondition(int64_t goods);
int64_t heldCount(int64_t id);  // how many of these the player has; `id` may also name a hero or a piece of equipment

// ---- Callbacks for answers about goods that are only called on success
inline std::function<void(int64_t goods)> codeWordRead = [](int64_t) {};
inline Slot<Value> BuyItemCallBack, UseItemCallback, HandleSynthesizeCallBack, ChangeCardChipCallBack;
// Called with the answer to a draw from a chest, even if that is a refusal, which has no `rewardTab`.
inline Slot<Value> LuckyDrawCallback;

// Called with the answers to the shops' requests, for successes and refusals. The shops show the texts of refusals
// themselves.
inline Slot<int64_t, Value> autoRefreshShopCallback, refreshShopByShopTypeCallback, buyItemInShopCallback,
    saleItemCallback, buyItemInSpecialShopCallback, buyItemInSpecialShopCallback1, buyItemInDiscountShopCallback,
    buyItemInFestShopCallback, buyItemInFestShopRefreshGui7210;

extern const std::map<int64_t, const char*> SHOP_REFUSALS;  // the texts for refusals of the numbered shops

inline Slot<int64_t, int64_t> usePropCallback;  // called with the id and number of the props that were used
inline Slot<int64_t> buyItemInGameCallback, buyItemInGameWhenGameEndCallback;

void loadPackageMgr();
