/*
 * Lists the places where a hero, a piece of equipment or other goods can be got, and takes the
 * player there. ShowGetWay stores the request in getWayWish, opens the window and has
 * CreateTableViewGetWay fill the list with what sourcesOf reads from the Produce table. Each
 * source carries its own tap action, and one without an action gets no button. While the window
 * stands, GetWayTip_RefreshShow lets other code redraw it; the exit handler empties that slot
 * again.
 */
#include "ui/get_way.h"

#include "engine/director.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"
#include "home/buildings.h"
#include "items/item_mgr.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "shop/prices.h"
#include "ui/display.h"
#include "ui/features.h"
#include "ui/red_points.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {
struct Source {
    std::string name, icon;
    std::function<void()> go;  // none where there is nothing to go to
};

// ---- Ways

void goToStage(int64_t mission) {
    // The level is checked on the tap, not when the list is built, so a stage that is still too
    // high for the player is listed too.
    const int level = Repository.Mission[mission]->MinLv;
    if (GetBasicInfo().unit.RoleLV < level)
        return showTip("主公，需要达到" + std::to_string(level) + "级才能继续征战！");
    goTo("gui22Init", {std::to_string(mission), std::to_string(mission / 100000), "1"});
}

// The hero shop is reached through the window CardLayer, and without that window in the stack a
// tap does nothing. The other shops need the building to be open; if it is closed, its hint is
// shown unless that is empty.
void goToShop(int shop) {
    constexpr int HERO_SHOP = 1;
    if (shop == HERO_SHOP) {
        if (mGuiMgr.CheckGuiExist("CardLayer")) mGuiMgr.popToGui("CardLayer", [] { goTo("SMGui03_03"); });
        return;
    }
    if (isBuildingOpen(Building_SD, GetBasicInfo().unit)) return goTo("OtherShopLayer_init", {std::to_string(ShopIDMap(shop))});
    if (std::string why = BuildingData(Building_SD).openTips; !why.empty()) showTip(why);
}

// ---- What the produce table says

// Heroes stand there once, at their lowest star.
Row<ProduceRow> produceOf(int64_t id) {
    // A direct hit is enough, and for anything but a hero a miss is final. For a hero the digit of
    // the hundred thousands is replaced by 1 to 6 until a row turns up: 55302401 tries 55102401,
    // then 55202401 and so on.
    if (auto row = Repository.Produce[id]; row || !Repository.Card[id]) return row;
    for (int64_t star = 1; star <= 6; ++star)
        if (auto row = Repository.Produce[id / 1000000 * 1000000 + star * 100000 + id % 100000]) return row;
    return {};
}

// Takes the label from the digits of the id: 100203 gives "征战 2-3" and the name, because 100203 /
// 100 % 1000 is 2 and 100203 % 100 is 3. Only ids from 100000 to 199999 get the prefix.
Source stage(int64_t mission) {
    auto row = Repository.Mission[mission];
    return {(mission / 100000 == 1 ? "征战 " : "") + std::to_string(mission / 100 % 1000) + "-" + std::to_string(mission % 100) + " " + row->MuName, "glyph:treasure-map",
            [=] { goToStage(mission); }};
}
Source shop(int id) { return {ShopInfo(id), "glyph:shop", [=] { goToShop(id); }}; }

// The stage that the player has reached, of the campaign (1) or its elite stages (2). Keys count from 1001 and 2001.
int64_t currentStage(int mode) {
    const BasicRecord& player = GetBasicInfo().unit;
    // A key ending in 005 gives 4, and one ending in 001 gives 0, which is raised to 1. The result
    // is a position among the missions of this mode, not an id.
    const int64_t reached = std::max<int64_t>((mode == 1 ? player.MaxMap : player.MaxMap2) % (mode == 1 ? 100000 : 1000) % 1000 - 1, 1);
    int64_t n = 0, last = 0;
    for (int64_t id : Repository.Mission.ids())
        if (id / 100000 == mode && id < 300000) {
            // Remembered on each pass, so that a position beyond the end yields the last mission
            // of the mode.
            last = id;
            if (++n == reached) break;
        }
    return last;
}

// Cases 4 and 5 become modes 1 and 2 of currentStage and can be tapped like any stage. The others
// only name a place and have no action.
Source otherSource(int other) {
    switch (other) {
        case 1: return {"挑战塔", "glyph:tower-flag", {}};
        case 2:
        case 6: return {"远征", "glyph:horse-head", {}};
        case 4:
        case 5: return stage(currentStage(other - 3));
        case 7: return {"每日任务", "glyph:scroll-quill", {}};
        default: return {"其他途径", "glyph:perspective-dice-six-faces-random", {}};
    }
}

// Stages come first in the result, then shops and the rest, whatever the order of the columns.
// Zero or negative entries of the row mean that there is no such source.
std::vector<Source> sourcesOf(int64_t id) {
    std::vector<Source> stages, others;
    auto row = produceOf(id);
    for (int mission : row->MissionID)
        if (mission > 0) stages.push_back(stage(mission));
    if (row->ShopID > 0) others.push_back(shop(row->ShopID));
    if (row->ShopID2 > 0) others.push_back(shop(row->ShopID2));
    if (row->Card == 1) others.push_back({"武将宝箱", "glyph:open-treasure-chest", {}});
    // 4 and 5 yield a stage, so they join the stages, behind those from MissionID.
    if (row->Other > 0) (row->Other == 4 || row->Other == 5 ? stages : others).push_back(otherSource(row->Other));
    if (row->InstanceID > 0) others.push_back({"试炼台 (" + Repository.Instance[row->InstanceID]->Name + ")", "glyph:temple-gate", {}});
    stages.insert(stages.end(), others.begin(), others.end());
    return stages;
}

// ---- The window

int64_t heldCount(int64_t id) {
    // Heroes and equipment are counted one by one, since each piece is an entry of its own. Other
    // goods are stacked, and their single entry holds the count.
    if (Repository.Card[id]) return GetCardMgr().GetCardNumWithID(id);
    if (Repository.Item[id])
        return std::ranges::count_if(GetItemMgr().units, [=](auto& entry) { return entry.second.DataID == id; });
    auto* held = GetPackageMgr().getUnit(id);
    return held ? held->Count : 0;
}

void fillHeader(Layout& window) {
    auto [id, needed] = getWayWish;
    auto look = lookOf(id);
    window.child<Label>("name")->set(look ? look->name : "nil");
    auto icon = window.child<Plate>("icon");
    icon->visible = look.has_value();
    if (look) icon->show(GetSF(look->picture), look->quality);
    // With 3 held and 10 needed this reads "3/10"; without a needed number just "3".
    window.child<Label>("count")->set(std::to_string(heldCount(id)) + (needed ? "/" + std::to_string(*needed) : ""));
}
}  // namespace

bool CreateTableViewGetWay(int64_t id, const NodePtr& parent, Size size, Vec2 place) {
    // Shared by the handlers below, which outlive this call. The sources are worked out once, so a
    // reload draws the same list again.
    auto sources = std::make_shared<std::vector<Source>>(sourcesOf(id));
    auto list = parent->add(at(make<TableView>(size), place, {0, 0}));
    list->name = "ways";
    list->count = [=] { return int(sources->size()); };
    list->rowSize = [=](int) { return Size{size.w, 40}; };
    // Rows are used again for other sources, so `fill` has to set everything, including whether
    // the button is visible.
    list->row = [](int, NodePtr old) { return old ? old : loadLayout("SMGui01.27"); };
    list->fill = [=](Node& row, int number) {
        // Rows count from 1, the vector from 0.
        const Source& source = (*sources)[size_t(number - 1)];
        row.child<Sprite>("icon")->show(source.icon);
        row.child<Label>("name")->set(source.name);
        auto go = row.child<Button>("go");
        go->visible = bool(source.go);
        go->onTap = source.go;
    };
    list->reload();
    // True means that there is nothing to list; ShowGetWay then shows its "none" node.
    return sources->empty();
}

void ShowGetWay(int64_t id, std::optional<int64_t> needed) {
    static Ref<Layout> GetWayTip;
    // The former window has to go before the slot is filled below, because its exit handler
    // empties that same slot.
    GetWayTip->remove();
    // Must be set before fillHeader, which takes the id and the needed number from here.
    getWayWish = {id, needed};
    auto window = openWindow("SMGui01.26", "GetWayTip");
    GetWayTip = window;
    auto panel = window->child("list");
    window->child("none")->visible = CreateTableViewGetWay(id, panel, panel->size, {0, 0});
    fillHeader(*window);
    // The window is held as a plain pointer, which is valid only as long as the window stands.
    // That is why the exit handler has to clear the slot.
    GetWayTip_RefreshShow = [panel, window = window.get()] {
        fillHeader(*window);
        panel->child<TableView>("ways")->reload();
    };
    window->onExit.push_back([] { GetWayTip_RefreshShow = nullptr; });
}
