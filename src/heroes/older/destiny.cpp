#include "heroes/older/destiny.h"

#include "dialogs/top_bar.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_strip.h"
#include "heroes/older/older_rules.h"
#include "profile/basic_info.h"
#include "profile/special_data.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

using Values = std::array<int64_t, 6>;

struct DestinyScreen {
    Ref<Layout> layer;
    int64_t hero = 0;
} screen;

const CardRecord* hero() { return GetCardMgr().getUnit(screen.hero); }
int64_t price() { return refinePrice(hero()->DataID, GetBasicInfo().unit.RoleLV); }

// What was drawn last and not taken yet. The server keeps it.
std::optional<Values> drawn() {
    const SpecialDataRecord* record = GetSpecialDataMgr().getUnit(refineRecord(screen.hero));
    if (!record) return {};
    Values values;
    std::copy_n(record->Data.begin(), values.size(), values.begin());
    return values;
}

void fillColumn(Node& column, const Values& values, const Values& before) {
    const int kind = std::max(getCardChartByTab(values), 1);
    column.child<Sprite>("chart")->show(GetCardChartFlag(kind));
    column.child<Sprite>("chartName")->show(GetCardChartNameFlag(kind));
    for (size_t i = 0; i < values.size(); ++i) {
        const std::string n = std::to_string(i + 1);
        column.child<Progress>("value" + n)->part = std::clamp(double(values[i]) / 100, 0., 1.);
        column.child("value" + n)->child<Label>("text")->set(std::to_string(values[i]));
        auto arrow = column.child<Sprite>("arrow" + n);
        arrow->visible = values[i] != before[i];
        if (arrow->visible) arrow->show(getCardRefineArrowSpriteFrame(values[i] > before[i] ? 2 : 1));
    }
}

void choose(int64_t hero);

void refresh() {
    if (!screen.layer || !hero()) return;
    Layout& layer = *screen.layer;
    const Values now = hero()->ChartValue;
    const auto next = drawn();
    layer.child<Label>("name")->set(Repository.Card[hero()->DataID]->Name);
    fillColumn(*layer.child("now"), now, now);
    layer.child("next")->visible = next.has_value();
    layer.child("none")->visible = !next;
    if (next) fillColumn(*layer.child("next"), *next, now);
    layer.child<Button>("take")->enabled = next.has_value();
    layer.child("draw")->child<Label>("price")->set("[pic:SMCommon03_03.png] " + std::to_string(price()));
    fillHeroStrip(*layer.child<TableView>("heroes"), screen.hero, choose);
}

void choose(int64_t hero) {
    screen.hero = hero;
    refresh();
}

void draw() {
    if (!checkMoney(price())) return;
    GetCardMgr().Refine(screen.hero);
}

void take() {
    if (!drawn()) return showTip("请先点击洗练");
    GetCardMgr().SaveRefineResult(screen.hero);
}

void onExit() {
    screen.layer = {};
    handleRefine = handleSaveRefineResult = nullptr;
}

}  // namespace

void gui0603Init(int64_t hero) {
    const auto heroes = olderHeroOrder();
    if (!GetCardMgr().getUnit(hero)) hero = heroes.empty() ? 0 : heroes.front();
    if (hero == 0) return;
    mGuiMgr.popGuiByName("gui0603Table.gamelayer");
    auto layer = openWindow("QVGui06.03", "gui0603Table.gamelayer");
    screen = {layer, hero};
    layer->onExit.push_back(onExit);
    auto refreshBar = [bar = layer->child("bar")] { showPVEBasicInfor(*bar); };
    refreshBar();
    layer->every(1, refreshBar);
    handleRefine = [](int64_t error, const Value&, const CardRecord&) {
        if (!refused(error)) refresh();
    };
    handleSaveRefineResult = [](int64_t error, const Value&, const CardRecord&) {
        if (refused(error)) return;
        screen.layer->play("Timeline2", [] {
            refresh();
            callSlot(StrengthenRefreshCallback, false);
        });
    };
    refresh();
}

void loadDestiny() {
    bindHandler("QVMenu06_31", [](Node&) { draw(); });
    bindHandler("QVMenu06_32", [](Node&) { take(); });
    bindOpener("gui0603Init", [](const Words& values) { gui0603Init(wordNumber(values, 1)); });
}
