#include "items/older/older_bag.h"

#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/top_bar.h"
#include "heroes/hero_constants.h"
#include "heroes/hero_detail.h"
#include "heroes/older/development.h"
#include "heroes/older/hero_list.h"
#include "heroes/older/hero_soul.h"
#include "heroes/older/older_rules.h"
#include "heroes/raise_prices.h"
#include "heroes/soul_layer.h"
#include "home/town/buildings.h"
#include "items/item_looks.h"
#include "items/older/enhance_screen.h"
#include "items/older/forge.h"
#include "items/package_mgr.h"
#include "modes/campaign/map_mgr.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "profile/vip_privileges.h"
#include "quests/guide/gates.h"
#include "shop/older/town_shop.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

// ---- Where materials are used

Way toDevelopment(DevelopmentTab tab) {
    return {[tab] { openDevelopment(tab); }, whyDevelopmentIsShut(tab)};
}
Way toForge(std::function<void()> open) { return {std::move(open), whyBuildingIsShut(Building_ZBQG)}; }
Way toSoul(int tab) {
    return {[tab] { gui50Init(tab); }, whyBuildingIsShut(Building_LHQH)};
}

// Opens the forge's tab for naming with the first hero who can use it.
Way toNaming() {
    for (auto& hero : GetCardMgr().GetAllCardsInfo().owned)
        if (GetCardMgr().getUnit(hero.UUID)->Level >= Gui14_Open_Need)
            return toForge([id = hero.UUID] { gui14Init(1, id); });
    return {{}, "武将35级开放装备赐名功能"};
}

// Leads to the stars of the hero whose fragment this is. If the player doesn't have this hero, it leads to the list in
// which the town recruits heroes. Some heroes are recruited only on the march.
Way toHeroOf(int64_t fragment) {
    auto isHero = [hero = Repository.Goods[fragment]->Value](int64_t id) { return sameHero(id, hero); };
    for (auto& own : GetCardMgr().GetAllCardsInfo().owned)
        if (isHero(own.DataID))
            return {[id = own.UUID] { openDevelopment(DEVELOP_STARS, id); }, whyDevelopmentIsShut(DEVELOP_STARS)};
    return {[] { gui07Init(); }, std::ranges::any_of(NoGetCardData, isHero) ? "" : "行军中开启"};
}

// Opens the soul of the first hero who has one.
Way toHeroSoul() {
    const auto heroes = GetCardMgr().GetAllCardsInfo({.skipBelowSoulLevel = true}).owned;
    if (heroes.empty()) return {{}, "武将" + std::to_string(OpenLv_Soul) + "级开放武魂功能"};
    return {[id = heroes.front().UUID] { openHeroSoul(id); }};
}

Way toSkillBooks() {
    return {[] { CardInfomationLayer_init(heroesOf(HEROES_MARCHING).front(), HEROES_MARCHING, 0, true); },
            whySkillLevelsAreShut().empty() ? "" : "行军中开启"};
}

// Returns the way to the place where the town uses these goods, or buys them.
Way wayToSpend(int64_t goods) {
    const auto row = Repository.Goods[goods];
    if (goods == SKILL_BOOK) return toSkillBooks();
    if (goods == soulRow(1)->GoodsID) return toHeroSoul();
    switch (row->Subclass) {
        case FOR_HERO_QUALITY:
        case FOR_HIGH_QUALITY:
            return toDevelopment(DEVELOP_QUALITY);
        case FOR_HERO_LEVELS:
            return toDevelopment(DEVELOP_LEVELS);
        case HERO_FRAGMENT:
            return toHeroOf(goods);
        case FOR_HERO_STARS:
            return toDevelopment(DEVELOP_STARS);
        case FOR_PIECE_QUALITY:
            return toForge([] { gui09Init(1, gui30Data->cardUUID); });
        case FOR_PIECE_STARS:
            return toForge([] { gui10Init(1, gui30Data->cardUUID); });
        case FOR_WASHING:
            return wayToWashing();
        case FOR_NAMING:
            return toNaming();
        case FOR_SOUL_LEVELS:
            return toSoul(1);
        case FOR_SOUL_GRADES:
            return toSoul(2);
        default:
            if (row->SellPrice > 0) return {[] { gui43Init(); }, whyBuildingIsShut(Building_SD)};
            return {};
    }
}

// ---- The window that asks how many of the goods to use

class UseCountView : public View {
public:
    UseCountView(int64_t goods, std::function<void(int64_t count)> use)
        : View("QVGui20.02", "gui20Table.gamelayer2"), goods(goods) {
        on("QVMenu2002_02", &View::close);
        on("QVMenu2002_03", [this, use] { count > 0 ? use(count) : showTip("使用数量必须大于0"); });
        on("QVMenu2002_04", [this] { count < heldGoods(this->goods) ? step(1) : showTip("道具数量不足"); });
        on("QVMenu2002_05", [this] { step(-1); });
        on("QVMenu2002_06", [this] { step(heldGoods(this->goods)); });
        repeatWhileHeld("plus", 1);
        repeatWhileHeld("minus", -1);
    }

    void refresh() override {
        showGoods(*child<Plate>("icon"), goods);
        child<Label>("name")->set(Repository.Goods[goods]->Name);
        child<Label>("note")->set(Repository.Goods[goods]->Note);
        child<Label>("owned")->set("拥有 " + std::to_string(heldGoods(goods)));
        child<Label>("chosen")->set(count);
    }

private:
    void step(int64_t by) {
        count = std::clamp<int64_t>(count + by, 0, heldGoods(goods));
        refresh();
    }

    void repeatWhileHeld(const std::string& button, int by) {
        child<Button>(button)->onHold = [this, by] { holding = by; };
        repeatEvery(1. / 30, [this, button, by] {
            if (holding != by) return;
            if (child<Button>(button)->held()) step(by);
            else holding = 0;
        });
    }

    int64_t goods, count = 1;
    int holding = 0;  // the amount by which the held button changes the number; 0 if none is held
};

// ---- The screen of the town's bag

class OlderBagView : public View {
public:
    OlderBagView() : View("QVGui20", "gui20Table.gamelayer") {
        for (int n = 1; n <= int(KINDS.size()); ++n)
            on("QVMenu20_" + std::to_string(n), [this, n] { tab = n, selected = 0, clearRows("goods"), refresh(); });
        on("QVMenu20_6", &OlderBagView::useQuickly);
        on("QVMenu20_7", [this] { wayToSpend(selected).go(); });
        onRow("QVMenu2001_ClickGoods", [this](int place) { selected = held[size_t(place - 1)].DataId, refresh(); });
        watch(GetPackageMgr());
        runTopBar(*this);
    }

    void refresh() override {
        held = GetPackageMgr().getAllPackageData(KINDS[size_t(tab - 1)]);
        // The list is in the order of the ids. Once the selected goods are used up, the next ones in the list are
        // selected, or else the last ones.
        const auto next = std::ranges::lower_bound(held, selected, {}, &GoodsRecord::DataId);
        selected = held.empty() ? 0 : next == held.end() ? held.back().DataId : next->DataId;
        selectTab("tab", tab);
        showRows("goods", held.size(), &OlderBagView::fillCell);
        child("detail")->visible = selected != 0;
        child("empty")->visible = selected == 0;
        if (selected == 0) return;
        auto row = Repository.Goods[selected];
        showGoods(*child<Plate>("picture"), selected);
        writeInQuality(*child<Label>("name"), row->Name, row->Quality);
        child<Label>("note")->set(row->Note);
        child<Label>("owned")->set("拥有 " + std::to_string(heldGoods(selected)));
        const Way way = isConsumed() ? Way() : wayToSpend(selected);
        child("quick")->visible = isConsumed();
        child("use")->visible = way.go && way.whyShut.empty();
        child<Label>("shut")->set(way.whyShut);
    }

private:
    static constexpr std::array KINDS{GOODS_ALL, GOODS_MATERIAL, GOODS_DEBRIS, GOODS_DRUG, GOODS_CONSUMABLES};
    static constexpr int64_t COLUMNS = 4;
    static constexpr int UNUSABLE = 2;

    void closed() override { closeView<UseCountView>(); }

    bool isConsumed() const {
        auto row = Repository.Goods[selected];
        return row->Use != UNUSABLE && (row->Subclass == GIVES_STAMINA || row->Subclass == OPENS_AS_BOX);
    }

    void fillCell(Node& cell, size_t place) {
        cell.child("choose")->visible = place <= held.size();
        if (place > held.size()) return;
        showGoods(*cell.child<Plate>("icon"), held[place - 1].DataId, shortCount(held[place - 1].Count));
        cell.child<Label>("words")->set(Repository.Goods[held[place - 1].DataId]->Name);
        cell.child("chosen")->visible = held[place - 1].DataId == selected;
    }

    void useQuickly() {
        if (heldGoods(selected) == 1) use(selected, 1, true);
        else gui20_02Init();
    }

    void gui20_02Init() {
        openView<UseCountView>(selected, whileOpen([this, id = selected](int64_t count) { use(id, count, false); }));
    }

    void use(int64_t id, int64_t count, bool direct) {
        fill(UseItemCallback, [=](const Value& extra) {
            closeView<UseCountView>();
            if (flag(field(extra, "code"))) return;
            if (integer(field(extra, "type")) != GIVES_STAMINA) return ShowRewardTip(field(extra, "rewardTab"));
            showTip("获得体力" + std::to_string(Repository.Goods[id]->Value * count) + "点");
        });
        const int64_t place = std::ranges::find(held, id, &GoodsRecord::DataId) - held.begin();
        GetPackageMgr().sendUse(id, count, direct, place / COLUMNS);
    }

    int tab = 1;
    int64_t selected = 0;  // id of the selected goods, because their place changes; 0 while the list is empty
    std::vector<GoodsRecord> held;
};

}  // namespace

Way wayToWashing() {
    for (auto& hero : GetCardMgr().GetAllCardsInfo().owned)
        for (int slot = 1; slot <= OLDER_SLOTS; ++slot)
            if (getItemStar(GetCardMgr().getUnit(hero.UUID)->ItemID[size_t(slot - 1)]) >= Gui12_Open_Need)
                return toForge([slot, id = hero.UUID] { gui12Init(slot, id); });
    return {{}, "装备3星开放洗练功能"};
}

void gui20Init() {
    for (const char* other : {"gui07Table.gamelayer", "gui40Table.gamelayer"})
        if (mGuiMgr.CheckGuiExist(other)) mGuiMgr.popGuiByName(other);
    openView<OlderBagView>();
}
