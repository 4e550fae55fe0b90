// The goods in the bag: counting, using and buying them.
#pragma once

#include "items/goods_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

// The tabs of the older bag, by the `ItemType` of the goods.
enum GoodsKind { GOODS_ALL, GOODS_MATERIAL, GOODS_DEBRIS, GOODS_CONSUMABLES, GOODS_DRUG };

class packageMgr : public NetMultiUnit<packageMgr, GoodsRecord> {
public:
    void readWholeList(Packet& entry) override;

    // ---- Counts, on the client alone. Temporary pieces are props that were picked up in the running puzzle level.
    int64_t getItemCount(int64_t goods) const;  // owned and temporary ones
    int64_t getTempItemCount(int64_t goods) const;
    void addItem(int64_t goods, int64_t count);
    void addTempItem(int64_t propPlus100, int64_t count);
    void clearTempItem();
    // What is owned of a kind, or of one goods, by rising id. Props and keys of the puzzle are no goods.
    std::vector<GoodsRecord> getAllPackageData(GoodsKind kind = GOODS_ALL, int64_t only = 0) const;

    // ---- Requests. A screen fills the slot below and sends one.
    template <class... More>
    void BuyGoods(int64_t goodsOrMallRow, const More&... countSingleAndData) const {
        request("buy", goodsOrMallRow, countSingleAndData...);
    }
    void sendUse(int64_t goods, int64_t count, bool direct = false, int64_t row = 0) const;
    void HandleSynthesize(int64_t material) const;
    void ChangeCardChip(int64_t fragment, int64_t count) const;   // universal medals into a hero's fragments
    void sendLuckyDraw(const Value& chest, int64_t draws) const;  // 1 or 2; the older chests go by names
    void openLuckyMistery(const Value& value) const;

    // ---- Shops
    void autoRefreshShop() const;  // all numbered ones whose time has come
    void refreshShopByShopType(int shop) const;
    void buyItemInShop(int64_t place) const;
    void saleItem(const std::vector<int64_t>& goods) const;
    void buyItemInSpecialShop(int64_t offer, int64_t count, int currency) const;
    void buyItemInDiscountShop(int64_t row) const;
    void buyItemInFestShop(int64_t row) const;

    // ---- Inside a puzzle level (props.cpp). A level can't wait: these change the records at once, then tell the
    // server. False, with nothing changed, where there is no such prop or there are too few diamonds.
    bool UseItem(int64_t prop, int64_t count, int64_t wayPoint);
    bool buyItemInGame(int64_t prop, int64_t count, int64_t wayPoint);
    void useItemEnergy() const;  // spends what the props of the activity level have charged

private:
    template <class... Arguments>
    void request(const std::string& operation, const Arguments&... arguments) const {
        ShowNetWorking();
        sendServer(operation, arguments...);
    }
    GoodsRecord& recordOf(int64_t goods);  // a new one where there is none
};

inline packageMgr& GetPackageMgr() { return packageMgr::current(); }

// How many of a kind the player holds. Goods 540010 stand for medals, which his basic record counts.
int64_t heldGoods(int64_t dataId);
int64_t heldCount(int64_t id);  // of heroes and pieces of equipment too

// ---- Slots of successes
inline std::function<void(int64_t goods)> codeWordRead = [](int64_t) {};  // filled at the start by who shows it
inline Slot<Value> BuyItemCallBack, UseItemCallback, HandleSynthesizeCallBack, ChangeCardChipCallBack;
// Also of a refusal, which lacks `rewardTab`.
inline Slot<Value> LuckyDrawCallback;

// The shops word their refusals themselves.
inline Slot<int64_t, Value> autoRefreshShopCallback, refreshShopByShopTypeCallback, buyItemInShopCallback,
    saleItemCallback, buyItemInSpecialShopCallback, buyItemInSpecialShopCallback1, buyItemInDiscountShopCallback,
    buyItemInFestShopCallback, buyItemInFestShopRefreshGui7210;

inline Slot<int64_t, int64_t> usePropCallback;  // the prop, how many
inline Slot<int64_t> buyItemInGameCallback, buyItemInGameWhenGameEndCallback;

void loadPackageMgr();
