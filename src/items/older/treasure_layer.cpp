#include "items/older/treasure_layer.h"

#include "dialogs/tooltip.h"
#include "engine/audio.h"
#include "heroes/hero_layer.h"
#include "heroes/older/raise_looks.h"
#include "home/mine/mine_requests.h"
#include "items/equipment/item_mgr.h"
#include "items/older/treasure_rules.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "runtime/coin.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "shop/prices.h"
#include "shop/renewals.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

CooldownRecord eventOrEmpty(int64_t id) {
    const CooldownRecord* event = GetCooldownMgr().GetCoolDownInfoByID(id);
    return event ? *event : CooldownRecord();
}
CooldownRecord treasurePlace(int place) { return eventOrEmpty(COOL_TREASURE_WORKINDEX + place); }

void showTreasure(Node& node, int64_t treasure) {
    auto item = Repository.Item[treasure];
    node.child<Plate>("icon")->show(item ? item->Icon : "glyph:open-treasure-chest", item ? item->Star : 1);
    node.child<Plate>("icon")->setStars(item->Star);
    node.child<Label>("name")->set(item ? item->Name : "空位");
    node.child<Label>("note")->set(item ? item->Note : "从藏宝阁选一件宝物上阵");
}

// ---- The window of a treasure that is in use

class TreasureDetailView : public View {
public:
    explicit TreasureDetailView(int place) : View("SMGui04.02", "treasureDetail"), place(place) {
        on("SMGui0402_01", &View::close);
        on("SMGui0402_02", [] {});  // a tap on a material does nothing; holding it shows a tooltip
        on("SMGui0402_03", [this] { raiseLevel(AS_FAR_AS_PAID); });
        on("SMGui0402_04", [this] { raiseLevel(ONE_LEVEL); });
        on("SMGui0402_05", &TreasureDetailView::advance);
        on("SMGui0402_06", [this] {
            fill(setWorkTreasureCallback, &View::close);
            setWorkTreasure(this->place, 0);
        });
        fill(LevelupWorkTreasureCallback, [this] { raised("level_up", "Timeline1"); });
        fill(AdvanceWorkTreasureCallback, [this] { raised("star_up", "Timeline2"); });
    }

    void refresh() override {
        const CooldownRecord now = treasurePlace(place);
        showTreasure(*child("head"), now.Flag[TREASURE_ID]);
        child<Label>("level")->set("+" + std::to_string(now.Flag[TREASURE_LEVEL]));
        const bool advances = treasureNeedsGrade(now), top = treasureAtTop(now);
        child("advance")->visible = advances;
        child("levels")->visible = !advances && !top;
        child<Label>("money")->set(top ? "已达到最高级"
                                       : "[pic:SMCommon03_03.png]" + std::to_string(treasurePrice(now).money));
        const auto materials = treasurePrice(now).materials;
        for (size_t i = 0; i < 3; ++i) {
            auto cell = child<Button>("material" + std::to_string(i + 1));
            cell->visible = !top && (!advances || i == 1);
            if (!cell->visible) continue;
            const auto [goods, count] = materials[advances ? 0 : i];
            showMaterial(*cell, goods, count);
            addTip(cell, goods);
        }
    }

private:
    enum { AS_FAR_AS_PAID, ONE_LEVEL };

    bool lacksMoney() const { return GetBasicInfo().unit.Money < treasurePrice(treasurePlace(place)).money; }
    bool lacksGoods() const {
        return std::ranges::any_of(treasurePrice(treasurePlace(place)).materials,
                                   [](auto& one) { return heldGoods(one.goods) < one.count; });
    }

    void raiseLevel(int mode) {
        if (lacksMoney()) return showTip("金币不足");
        if (lacksGoods()) return showTip(mode == ONE_LEVEL ? "升级材料不足" : "材料不足");
        LevelupWorkTreasure(place, mode);
    }

    void advance() {
        if (lacksGoods()) return showTip("材料不足");
        if (lacksMoney()) return showTip("金币不足");
        AdvanceWorkTreasure(place);
    }

    void raised(const char* sound, const char* timeline) {
        playEffect(sound);
        play(timeline);
        refresh();
    }

    int place;
};

// ---- The lists of treasures in use, of all other treasures, and of the shop's offers

class TreasureLayer : public View {
public:
    TreasureLayer() : View("SMGui04") {
        on("SMGui04_01", [this] { show(kTreasureViewTypeWorking); });
        on("SMGui04_02", [this] { show(kTreasureViewTypePavilion); });
        on("SMGui04_03", [this] { show(kTreasureViewTypeShop), checkTreasureShop(); });
        on("SMGui04_04", &TreasureLayer::renewShop);
        onRow("SMGui0401_01", &TreasureLayer::pressPlace);
        onRow("SMGui0401_02", &TreasureLayer::putToWork);
        onRow("SMGui0401_03", &TreasureLayer::buy);
        on("SMGui0302_01", buyTreasurePlace);
        fill(TreasureLayerRefreshView, &View::refresh);
        watch(GetCooldownMgr());
        watch(GetItemMgr());
        repeatEvery(1, &TreasureLayer::checkTreasureShop);
    }

    void refresh() override {
        getAllTreasureInfo();
        const int64_t places = int64_t(working.size()), atWork = places - std::ranges::count(working, 0);
        child<Button>("tab1")->setText("上阵(" + std::to_string(atWork) + "/" + std::to_string(places) + ")");
        child<Button>("tab2")->setText("藏宝阁(" + std::to_string(pavilion.size()) + ")");
        selectTab("tab", tab);
        const size_t rows = tab == kTreasureViewTypeWorking    ? working.size() + (places < MOST_TREASURE_PLACES)
                            : tab == kTreasureViewTypePavilion ? pavilion.size()
                                                               : shopTreasureInfos.size();
        showRows("rows", rows, &TreasureLayer::freshCell);
        child("empty")->visible = rows == 0;
        child<Label>("emptyWords")
            ->set(tab == kTreasureViewTypeShop ? "宝物已售罄，请等待刷新" : "藏宝阁空空如也，去商店看看吧");
        child("renewal")->visible = tab == kTreasureViewTypeShop;
        child<Label>("next")->set("下次刷新" + clockText((nextRenewal(gameTime(), interval()) + UTC8) % 86400));
    }

private:
    enum Tab { kTreasureViewTypeWorking = 1, kTreasureViewTypePavilion, kTreasureViewTypeShop };
    static constexpr int SHOP_NUMBER = 2, SHOP_HEAD = 201001, RENEWAL_PRICE = 1;
    struct Offer {
        int64_t place;  // id of the timed event that stores the offer
        ShopRow row;
    };

    void opened() override { choosingFor = 0; }
    void closed() override { closeView<TreasureDetailView>(); }

    void show(Tab wanted, int place = 0) {
        tab = wanted, choosingFor = place;
        clearRows("rows");
        refresh();
    }

    void getAllTreasureInfo() {
        working.clear(), pavilion.clear(), shopTreasureInfos.clear();
        for (auto& [uuid, piece] : GetItemMgr().units)
            if (piece.DataID && !piece.isOlder()) pavilion.push_back(piece.DataID);
        for (int place = 1; place <= GetBasicInfo().unit.MaxWorkTreasure; ++place) {
            working.push_back(treasurePlace(place).Flag[TREASURE_ID]);
            if (auto one = std::ranges::find(pavilion, working.back()); one != pavilion.end()) pavilion.erase(one);
        }
        std::ranges::stable_sort(pavilion, std::greater(), [](int64_t id) { return Repository.Item[id]->Star; });
        for (int n = 1; n <= Repository.Shop[SHOP_HEAD]->Total; ++n) {
            const CooldownRecord stock = eventOrEmpty(COOL_EVENT_SHOP_2 + n);
            auto row = Repository.Shop[stock.Flag[OFFER_ROW]];
            if (row && stock.Flag[OFFER_SOLD] == 0 && Repository.Item[row->GoodsID])
                shopTreasureInfos.push_back({stock.ID, *row});
        }
    }

    void freshCell(Node& cell, size_t row) {
        const bool adds = tab == kTreasureViewTypeWorking && row > working.size();
        cell.child("treasure")->visible = !adds;
        cell.child("more")->visible = adds;
        if (adds)
            return cell.child("add")->child<Label>("price")->set(
                "[pic:SMCommon03_01.png]" + std::to_string(treasurePlacePrice(GetBasicInfo().unit)));
        const int64_t id = tab == kTreasureViewTypeWorking    ? working[row - 1]
                           : tab == kTreasureViewTypePavilion ? pavilion[row - 1]
                                                              : shopTreasureInfos[row - 1].row.GoodsID;
        showTreasure(*cell.child("treasure"), id);
        cell.child<Label>("level")->set(tab == kTreasureViewTypeWorking
                                            ? "Lv." + std::to_string(treasurePlace(int(row)).Flag[TREASURE_LEVEL])
                                            : "");
        cell.child("open")->visible = tab == kTreasureViewTypeWorking;
        cell.child<Button>("open")->setText(id ? "培养" : "选择");
        cell.child("work")->visible = tab == kTreasureViewTypePavilion && choosingFor;
        cell.child("buy")->visible = tab == kTreasureViewTypeShop;
        if (tab != kTreasureViewTypeShop) return;
        const ShopRow& offer = shopTreasureInfos[row - 1].row;
        cell.child("buy")->child<Label>("price")->set(
            (offer.CurrencyTybe == 1 ? "[pic:SMCommon03_01.png]" : "[pic:SMCommon03_03.png]") +
            coin::create(int64_t(offer.Value)).getcoinstring());
    }

    void pressPlace(int place) {
        if (working[size_t(place - 1)]) openView<TreasureDetailView>(place);
        else show(kTreasureViewTypePavilion, place);
    }

    void putToWork(int row) {
        fill(setWorkTreasureCallback, [this] { show(kTreasureViewTypeWorking); });
        setWorkTreasure(choosingFor, pavilion[size_t(row - 1)]);
    }

    // ---- The treasure shop. Other shops use the same callbacks, so they are set again for each request

    static int64_t interval() { return Repository.Shop[SHOP_HEAD]->RefreshTime; }

    // Asks the server for new offers of the treasure shop if they are due. If that fails, the old offers stay until the
    // next attempt.
    void checkTreasureShop() {
        constexpr int64_t RETRY_AFTER = 15;  // the seconds until a failed request for new offers is repeated
        if (tab != kTreasureViewTypeShop || StopShowCloseTip() || gameTime() < nextTry) return;
        if (eventOrEmpty(COOL_EVENT_SHOP_2).OccurTime >= lastRenewal(gameTime(), interval())) return;
        nextTry = gameTime() + RETRY_AFTER;
        fill(autoRefreshShopCallback, [](int64_t error) { refused(error, {}, "错误代码"); });
        GetPackageMgr().autoRefreshShop();
    }

    static void paid(int64_t error, const char* success) {
        if (refused(error, SHOP_REFUSALS, "错误代码")) return;
        showTip(success);
    }

    void renewShop() {
        if (GetBasicInfo().unit.Gold < RENEWAL_PRICE) return showTip("钻石不足");
        fill(refreshShopByShopTypeCallback, [](int64_t error) { paid(error, "刷新成功"); });
        GetPackageMgr().refreshShopByShopType(SHOP_NUMBER);
    }

    void buy(int row) {
        fill(buyItemInShopCallback, [](int64_t error) { paid(error, "购买成功"); });
        GetPackageMgr().buyItemInShop(shopTreasureInfos[size_t(row - 1)].place);
    }

    Tab tab = kTreasureViewTypeWorking;
    int choosingFor = 0;  // the empty place for which the player is choosing a treasure
    int64_t nextTry = 0;
    std::vector<int64_t> working, pavilion;  // treasures, as rows of the Item table; 0 for an empty place
    std::vector<Offer> shopTreasureInfos;
};

// A window that contains the treasures' layer. No button in the game leads to it; only tests and tours (scripted runs
// through the game) open it by its name.
struct TreasureWindow : View {
    TreasureWindow() : View("SMGui04.window", "treasureWindow") { TreasureLayer_init(*child("host")); }
};

}  // namespace

std::shared_ptr<View> TreasureLayer_init(Node& parent) { return parent.add(make<TreasureLayer>()); }

void loadTreasureLayer() {
    bindOpener("TreasureLayer_init", [](const Words&) { openView<TreasureWindow>(); });
}
