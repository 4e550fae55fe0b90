#include "dialogs/get_way.h"

#include "heroes/card_mgr.h"
#include "heroes/hero_shop.h"
#include "home/town/buildings.h"
#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/stage_detail.h"
#include "quests/guide/gates.h"
#include "runtime/repository.h"
#include "shop/currency_shops.h"
#include "shop/prices.h"
#include "ui/display.h"
#include "ui/view.h"
#include "ui/window_fit.h"
#include "ui/window_stack.h"

namespace {
struct Source {
    std::string name, icon;
    std::function<void()> go;  // opens the place where the player gets the item; empty if it can't be opened
};

// ---- Functions that open the places where players get items

std::function<void()> toStage(int64_t mission) {
    if (!whyStageIsShut(mission).empty()) return {};
    return [=] { gui22Init(mission, MissionType(mission / 100000), true); };
}

std::function<void()> toShop(int shop) {
    constexpr int HERO_SHOP = 1;
    if (shop != HERO_SHOP) {
        if (!whyBuildingIsShut(Building_SD).empty()) return {};
        return [=] { OtherShopLayer_init(ShopIDMap(shop)); };
    }
    // The hero shop is a tab of the heroes' layer, so that layer must be open.
    if (!mGuiMgr.CheckGuiExist("CardLayer") || !whyHeroShopIsShut().empty()) return {};
    return [] { mGuiMgr.popToGui("CardLayer", [] { openHeroShop(); }); };
}

// ---- Sources from the table Produce

// Returns the table's row that says where players get an item or a hero. The table has each hero only once, with the
// lowest number of stars.
Row<ProduceRow> produceOf(int64_t id) {
    if (auto row = Repository.Produce[id]; row || !Repository.Card[id]) return row;
    for (int64_t star = 1; star <= 6; ++star)
        if (auto row = Repository.Produce[id / 1000000 * 1000000 + star * 100000 + id % 100000]) return row;
    return {};
}

Source stage(int64_t mission) {
    const std::string number = std::to_string(mission / 100 % 1000) + "-" + std::to_string(mission % 100);
    return {"征战 " + number + " " + Repository.Mission[mission]->MuName, "way.stage", toStage(mission)};
}
Source shop(int id) { return {ShopInfo(id), SystemIcon("商店"), toShop(id)}; }
Source place(const char* name) { return {name, SystemIcon(name), {}}; }

// Returns the last stage that the player has won, or the first stage.
Source lastStageWon(int64_t frontier) { return stage(getDataIDWithKey(frontier - 1)); }

Source otherSource(int other) {
    switch (other) {
        case 1:
            return place("挑战塔");
        case 2:
        case 6:
            return place("远征");
        case 4:
            return lastStageWon(normalFrontier());
        case 5:
            return lastStageWon(eliteFrontier());
        case 7:
            return place("每日任务");
        case 8:
            return place("地城·曙光台的魔镜怪");
        default:
            return place("其他途径");
    }
}

std::vector<Source> sourcesOf(int64_t id) {
    std::vector<Source> stages, others;
    auto row = produceOf(id);
    for (int mission : row->MissionID)
        if (mission > 0) stages.push_back(stage(mission));
    if (row->ShopID > 0) others.push_back(shop(row->ShopID));
    if (row->ShopID2 > 0) others.push_back(shop(row->ShopID2));
    if (row->Card == 1) others.push_back(place("武将宝箱"));
    if (row->Other > 0) (row->Other == 4 || row->Other == 5 ? stages : others).push_back(otherSource(row->Other));
    if (row->InstanceID > 0)
        others.push_back({"试炼台 (" + Repository.Instance[row->InstanceID]->Name + ")", SystemIcon("试炼台"), {}});
    stages.insert(stages.end(), others.begin(), others.end());
    return stages;
}

// ---- The window that lists where players get an item

class GetWayView : public View {
public:
    GetWayView(int64_t id, std::optional<int64_t> needed) : View("SMGui01.26", "GetWayTip"), id(id), needed(needed) {
        watch(GetPackageMgr());
        watch(GetCardMgr());
        watch(GetItemMgr());
        const auto body = child("body"), room = child("list");
        child("none")->visible = CreateTableViewGetWay(id, body, room->size, room->position);
        constexpr double UNUSED = 70;  // unused height above the sentence that says that there is no source
        if (child("none")->visible) stretchWindow(*body, room->position.y + room->size.h, -UNUSED);
        else fitWindowToRows(*body, *child<TableView>("ways"));
    }

    void refresh() override {
        auto look = lookOf(id);
        child<Label>("name")->set(look ? look->name : "nil");
        auto icon = child<Plate>("icon");
        icon->visible = look.has_value();
        if (look) icon->show(GetSF(look->picture), look->quality);
        const int64_t held = heldCount(id);
        auto count = child<Label>("count");
        count->set(std::to_string(held) + (needed ? "/" + std::to_string(*needed) : ""));
        count->colour = colourOf(held < needed.value_or(0) ? "red" : "jade");
        child<TableView>("ways")->reload();
    }

private:
    int64_t id;
    std::optional<int64_t> needed;
};
}  // namespace

bool CreateTableViewGetWay(int64_t id, const NodePtr& parent, Size size, Vec2 place) {
    auto sources = std::make_shared<std::vector<Source>>(sourcesOf(id));
    auto list = parent->add(at(make<TableView>(size), place, {0, 0}));
    list->name = "ways";
    list->count = [=] { return int(sources->size()); };
    list->rowSize = [=](int) { return Size{size.w, 40}; };
    list->row = [](int, NodePtr old) { return old ? old : loadLayout("SMGui01.27"); };
    list->fill = [=](Node& row, int number) {
        const Source& source = (*sources)[size_t(number - 1)];
        row.child<Sprite>("icon")->show(source.icon);
        row.child<Label>("name")->set(source.name);
        auto go = row.child<Button>("go");
        go->visible = bool(source.go);
        go->onTap = source.go;
    };
    list->reload();
    return sources->empty();
}

void ShowGetWay(int64_t id, std::optional<int64_t> needed) {
    *getWayWish = {id, needed};
    GetWayTip = openView<GetWayView>(id, needed);
}
