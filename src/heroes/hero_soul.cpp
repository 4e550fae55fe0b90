#include "heroes/hero_soul.h"

#include "engine/effects.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/hero_strip.h"
#include "heroes/older_rules.h"
#include "heroes/soul_stats.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/get_way.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/top_bar.h"
#include "ui/window_stack.h"

namespace {

constexpr int STEPS = 9, GRADES = 5;

struct SoulScreen {
    Ref<Layout> layer;
    int64_t hero = 0;
    int64_t batches = 0;  // extra material for a better chance
} screen;

const CardRecord* hero() { return GetCardMgr().getUnit(screen.hero); }

// A full grade is shown as the next one with nothing lit, but for the last.
struct Shown {
    int64_t grade, lit;
};
Shown shownOf(int64_t soul) {
    const int64_t grade = std::min<int64_t>(soul / STEPS + 1, GRADES);
    return {grade, soul - (grade - 1) * STEPS};
}

struct Price {
    int64_t goods, needed, held, coins;
    double chance;
};
Price price() {
    auto row = soulRow(std::min(hero()->Soul + 1, TOP_SOUL));
    return {row->GoodsID, row->Number1 + screen.batches * row->Number2, heldGoods(row->GoodsID), row->GoldConsume,
            double(row->Odds1 + screen.batches * row->Odds2) / 10000};
}

void fillStats(Layout& layer, int64_t soul) {
    auto now = Repository.Stats[soul ? soulRow(soul)->StatsID : 0],
         next = soul < TOP_SOUL ? Repository.Stats[soulRow(soul + 1)->StatsID] : now;
    for (size_t i = 0; i < SOUL_STATS.size(); ++i) {
        const SoulStat& stat = SOUL_STATS[i];
        const std::string n = std::to_string(i + 1);
        layer.child<Label>("stat" + n)->set(stat.name);
        layer.child<Label>("now" + n)->set(stat.text(*now));
        layer.child<Label>("next" + n)->set(stat.rises(*now, *next) ? "→ " + stat.text(*next) : "");
    }
}

void choose(int64_t hero);

void refresh() {
    if (!screen.layer || !hero()) return;
    Layout& layer = *screen.layer;
    const int64_t soul = hero()->Soul;
    const Shown shown = shownOf(soul);
    layer.child<Label>("grade")->set(Repository.Card[hero()->DataID]->Name + " · " + std::to_string(shown.grade) +
                                     "阶");
    for (int lamp = 1; lamp <= STEPS; ++lamp)
        layer.child<Sprite>("lamp" + std::to_string(lamp))
            ->show("QVUI78_" + std::to_string((lamp <= shown.lit ? 11 : 12) + 3 * shown.grade) + ".png");
    fillStats(layer, soul);

    const Price cost = price();
    showMaterial(*layer.child<Button>("material"), cost.goods, cost.needed);
    layer.child<Label>("rate")->set("成功率:" + std::to_string(int64_t(cost.chance * 100 + 1e-9)) + "%");
    layer.child("raise")->child<Label>("price")->set("[pic:SMCommon03_03.png] " + std::to_string(cost.coins));
    layer.child<Button>("more")->enabled = cost.chance < 1;
    layer.child<Button>("less")->enabled = screen.batches > 0;

    auto figure = layer.child("figure");
    if (figure->tag != hero()->DataID) {
        figure->tag = int(hero()->DataID);
        figure->removeChildren();
        figure->add(GetCardSprite(hero()->DataID, 1.1));
    }
    fillHeroStrip(*layer.child<TableView>("heroes"), screen.hero, choose, OpenLv_Soul);
}

void choose(int64_t hero) {
    screen.hero = hero;
    screen.batches = 0;
    refresh();
}

void answered(const Value& extra) {
    constexpr double EFFECT_SECONDS = 2. / 3;
    if (!screen.layer) return;
    const bool risen = integer(field(extra, "succ")) == 1;
    screen.batches = 0;
    auto blocker = showModulLayer(screen.layer.lock());
    screen.layer->child("effect")->visible = risen;
    screen.layer->child<Label>("result")->set(risen ? "强化成功" : "强化失败");
    screen.layer->play("Timeline1");
    blocker->after(EFFECT_SECONDS, [blocker = blocker.get()] {
        blocker->remove();
        screen.layer->child("effect")->visible = false;
        refresh();
    });
}

void raise() {
    const Price cost = price();
    if (hero()->Soul >= TOP_SOUL) return showTip("武魂已满级");
    if (!checkMoney(cost.coins)) return;
    if (cost.held < cost.needed) return showTip("材料不足");
    GetCardMgr().StrenSoul(screen.hero, screen.batches);
}

void addBatches(int64_t more) {
    screen.batches = std::max<int64_t>(screen.batches + more, 0);
    refresh();
}

}  // namespace

void openHeroSoul(int64_t hero) {
    if (!GetCardMgr().getUnit(hero)) return;
    auto layer = openWindow("QVGui77", "QVGui77");
    screen = {layer, hero};
    HandleStrenSoulCallBack = answered;
    layer->onExit.push_back([] { HandleStrenSoulCallBack = nullptr; });
    auto refreshBar = [bar = layer->child("bar")] { showPVEBasicInfor(*bar, true); };
    refreshBar();
    layer->every(1, refreshBar);
    refresh();
}

void loadHeroSoul() {
    bindHandler("QVMenu770101", [](Node&) { addBatches(-1); });
    bindHandler("QVMenu770102", [](Node&) { addBatches(1); });
    bindHandler("QVMenu770105", [](Node&) { raise(); });
    bindOpener("openHeroSoul", [](const Words& values) { openHeroSoul(wordNumber(values, 1, 1001)); });
}
