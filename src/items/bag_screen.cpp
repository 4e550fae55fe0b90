#include "items/bag_screen.h"

#include "dialogs/reward.h"
#include "heroes/hero_layer.h"
#include "heroes/readiness.h"
#include "home/main_scene.h"
#include "items/code_tip.h"
#include "items/code_words.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/item_mgr.h"
#include "items/item_looks.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "quests/guide/gates.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

void describeGoods(Node& node, int64_t goods) {
    auto row = Repository.Goods[goods];
    showGoods(*node.child<Plate>("plate"), goods);
    writeInQuality(*node.child<Label>("name"), row->Name, row->Quality);
    // Fragments also show how many of them become a hero.
    const int64_t needed = row->Subclass == HERO_FRAGMENT ? UpStarSatisfied(row->Value).needed : 0;
    node.child<Label>("held")->set("拥有 " + std::to_string(heldGoods(goods)) +
                                   (needed ? "/" + std::to_string(needed) : ""));
    node.child<Label>("note")->set(row->Note);
}

class UseGoodsView : public View {
public:
    explicit UseGoodsView(int64_t goods) : View("SMGui13.02", "SMGui13.02"), goods(goods) {
        on("SMGui1302_01", &View::close);
        on("SMGui1302_02", &UseGoodsView::use);
        on("SMGui1302_03", [this] { choose(count - 1); });
        on("SMGui1302_04", [this] { choose(count + 1); });
        on("useAll", [this] { choose(heldGoods(this->goods)); });
        fill(UseItemCallback, &UseGoodsView::used);
        watch(GetPackageMgr());
    }

    void refresh() override {
        describeGoods(*child("goods"), goods);
        child<Label>("chosen")->set(count);
    }

private:
    void choose(int64_t wanted) {
        if (wanted < 0) showTip("使用数量不能小于0");
        if (wanted > heldGoods(goods)) showTip("使用数量不能超过最大值");
        count = std::clamp<int64_t>(wanted, 0, heldGoods(goods));
        refresh();
    }

    void use() {
        if (count <= 0) return showTip("使用数量必须大于0");
        GetPackageMgr().sendUse(goods, count);
    }

    void used(const Value& extra);

    const int64_t goods;
    int64_t count = 0;
};

class GoodsView : public View {
public:
    explicit GoodsView(int64_t goods) : View("SMGui13.01", "SMGui13.01"), goods(goods) {
        on("SMGui1301_01", &GoodsView::use);
        watch(GetPackageMgr());
        watch(GetBasicInfo());  // this record decides whether the places where goods are used are open
        if (Repository.Goods[goods]->Use != 1) stretchWindow(*child("body"), 40, -34);
    }

    void refresh() override {
        describeGoods(*child("goods"), goods);
        const bool usable = Repository.Goods[goods]->Use == 1;
        child("use")->visible = usable && whyShut().empty();
        child<Label>("shut")->set(usable ? whyShut() : "");
    }

private:
    void opened() override {
        touchModulLayer(shared_from_this(), whileOpen([this](const Touch& touch) {
                            if (!child("body")->boundsInScene().contains(touch.from)) close();
                        }));
    }

    std::string whyShut() const {
        const int subclass = Repository.Goods[goods]->Subclass;
        if (subclass == FOR_SOUL_LEVELS || subclass == FOR_SOUL_GRADES) return whyDragonSoulIsShut();
        return subclass == FOR_MINE ? whyMineIsShut() : "";
    }

    // Uses the selected goods. Materials open the screen where they are needed.
    void use() {
        const int subclass = Repository.Goods[goods]->Subclass;
        if (subclass == FOR_SOUL_LEVELS || subclass == FOR_SOUL_GRADES) {
            close();
            openDragonSoul();
        } else if (subclass == FOR_MINE) {
            close();
            if (openMainTab(TAB_MINE)) closeBagLayer();
        } else if (goods == STONE_SHARD) {
            showEnterTip("4个穿越石碎片可合成1个穿越石，您确定要合成吗？", {}, whileOpen(&GoodsView::synthesize));
        } else {
            openView<UseGoodsView>(goods);
        }
    }

    void synthesize() {
        if (heldGoods(STONE_SHARD) < SHARDS_OF_A_STONE) return showTip("穿越石碎片不足");
        GetPackageMgr().HandleSynthesize(STONE_SHARD);
        close();
    }

    const int64_t goods;
};

void UseGoodsView::used(const Value& extra) {
    closeView<GoodsView>();
    close();
    if (flag(field(extra, "code"))) return;
    showTip("使用成功");
    ShowRewardTip(field(extra, "rewardTab"));
}

class BagView : public View {
public:
    BagView() : View("SMGui13", "SMGui13") {
        on("SMGui13_01", [this] { showTab(GOODS); });
        on("SMGui13_02", [this] { showTab(EQUIPMENT); });
        on("SMGui13_03", &View::close);
        on("SMGui13_04", &BagView::buyPlaces);
        onRow("SMGui1303_01", [this](int cell) {
            if (tab == GOODS) openView<GoodsView>(things[size_t(cell - 1)]);
        });
        fill(HandleSynthesizeCallBack, [](const Value& extra) {
            if (!refusedInWords(0, extra)) showTip("合成成功，获得一个穿越石");
        });
        fill(AddMaxBagCountCallback, [this] {
            showTip("成功增加" + std::to_string(FEW_PLACES.places) + "个格子");
            refresh();
        });
        watch(GetPackageMgr());
        watch(GetItemMgr());
    }

    void refresh() override {
        things.clear();
        if (tab == EQUIPMENT) things = GetItemMgr().getCanEquipeItems();
        else
            for (const GoodsRecord& goods : GetPackageMgr().getAllPackageData()) things.push_back(goods.DataId);
        selectTab("tab", tab);
        child("capacity")->visible = tab == EQUIPMENT;
        child<Label>("places")->set(std::to_string(things.size()) + "/" + std::to_string(places()));
        for (Tab each : {GOODS, EQUIPMENT})
            child("none" + std::to_string(each))->visible = things.empty() && each == tab;
        auto cells = child<TableView>("cells");
        fitTable(*child("body"), *cells, std::clamp(std::ceil(double(things.size()) / cells->columns), 2., 4.6) * 54);
        showRows("cells", things.size(), &BagView::fillCell);
    }

    void showFirstPoint() {
        const auto marked = std::ranges::find_if(things, isWorthUsing);
        if (marked != things.end()) child<TableView>("cells")->scrollToRow(int(marked - things.begin()) + 1);
    }

private:
    enum Tab { GOODS = 1, EQUIPMENT };
    static int64_t places() { return GetBasicInfo().unit.ItemPackageNum; }

    void showTab(Tab chosen) {
        tab = chosen;
        child<TableView>("cells")->scrollTo({});
        refresh();
    }

    void fillCell(Node& cell, int number) {
        const int64_t thing = things[size_t(number - 1)];
        auto plate = cell.child<Plate>("plate");
        if (tab == GOODS) showGoods(*plate, thing, shortCount(heldGoods(thing)));
        else showPiece(*plate, thing);
        cell.child("point")->visible = tab == GOODS && isWorthUsing(thing);
        cell.child<Label>("name")->set(tab == GOODS ? Repository.Goods[thing]->Name
                                                    : GetItemMgr().getItemRow(thing)->Name);
    }

    void buyPlaces() {
        if (places() >= MOST_BAG_PLACES) return showTip("装备栏数量已经达到上限");
        if (!GetBasicInfo().hasGold(FEW_PLACES.price)) return showTip("钻石不足");
        showTip02("确定用100钻石增加6个背包位置吗？", [] { GetBasicInfo().AddMaxBagCount(); });
    }

    Tab tab = GOODS;
    std::vector<int64_t> things;  // ids of the goods or pieces in the order of the cells
};

}  // namespace

void BagLayer_init() { openView<BagView>()->showFirstPoint(); }

void closeBagLayer() {
    closeCodeTip();
    closeView<UseGoodsView>();
    closeView<GoodsView>();
    closeView<BagView>();
}

void loadBagLayer() {
    bindOpener("BagLayer_init", [](const Words&) { BagLayer_init(); });
    codeWordRead = ShowCodeTip;
    bindOpener("ShowCodeTip", [](const Words& values) { ShowCodeTip(wordNumber(values, 1, FIRST_CODE_GOODS)); });
}
