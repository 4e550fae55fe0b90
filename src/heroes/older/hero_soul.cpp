#include "heroes/older/hero_soul.h"

#include "dialogs/get_way.h"
#include "dialogs/top_bar.h"
#include "engine/effects.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_strip.h"
#include "heroes/older/older_rules.h"
#include "heroes/soul_stats.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

constexpr int STEPS = 9, GRADES = 5;

struct SoulScreen {
    Ref<Layout> layer;
    int64_t hero = 0;
    int64_t batches = 0;  // extra material for a better chance
} soulScreen;

const CardRecord* soulHero() { return GetCardMgr().getUnit(soulScreen.hero); }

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
Price soulPrice() {
    auto row = soulRow(std::min(soulHero()->Soul + 1, TOP_SOUL));
    return {row->GoodsID, row->Number1 + soulScreen.batches * row->Number2, heldGoods(row->GoodsID), row->GoldConsume,
            double(row->Odds1 + soulScreen.batches * row->Odds2) / 10000};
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

void chooseSoulHero(int64_t hero);

void refreshSoul() {
    if (!soulScreen.layer || !soulHero()) return;
    Layout& layer = *soulScreen.layer;
    const int64_t soul = soulHero()->Soul;
    const Shown shown = shownOf(soul);
    layer.child<Label>("grade")->set(Repository.Card[soulHero()->DataID]->Name + " · " + std::to_string(shown.grade) +
                                     "阶");
    for (int lamp = 1; lamp <= STEPS; ++lamp)
        layer.child<Sprite>("lamp" + std::to_string(lamp))
            ->show("QVUI78_" + std::to_string((lamp <= shown.lit ? 11 : 12) + 3 * shown.grade) + ".png");
    fillStats(layer, soul);

    const Price cost = soulPrice();
    showMaterial(*layer.child<Button>("material"), cost.goods, cost.needed);
    layer.child<Label>("rate")->set("成功率:" + std::to_string(int64_t(cost.chance * 100 + 1e-9)) + "%");
    layer.child("raise")->child<Label>("price")->set("[pic:SMCommon03_03.png] " + std::to_string(cost.coins));
    layer.child<Button>("more")->enabled = cost.chance < 1;
    layer.child<Button>("less")->enabled = soulScreen.batches > 0;

    auto figure = layer.child("figure");
    if (figure->tag != soulHero()->DataID) {
        figure->tag = int(soulHero()->DataID);
        figure->removeChildren();
        figure->add(GetCardSprite(soulHero()->DataID, 1.1));
    }
    fillHeroStrip(*layer.child<TableView>("heroes"), soulScreen.hero, chooseSoulHero, OpenLv_Soul);
}

void chooseSoulHero(int64_t hero) {
    soulScreen.hero = hero;
    soulScreen.batches = 0;
    refreshSoul();
}

void answered(const Value& extra) {
    constexpr double EFFECT_SECONDS = 2. / 3;
    if (!soulScreen.layer) return;
    const bool risen = integer(field(extra, "succ")) == 1;
    soulScreen.batches = 0;
    auto blocker = showModulLayer(soulScreen.layer.lock());
    soulScreen.layer->child("effect")->visible = risen;
    soulScreen.layer->child<Label>("result")->set(risen ? "强化成功" : "强化失败");
    soulScreen.layer->play("Timeline1");
    blocker->after(EFFECT_SECONDS, [blocker = blocker.get()] {
        blocker->remove();
        soulScreen.layer->child("effect")->visible = false;
        refreshSoul();
    });
}

void raiseSoul() {
    const Price cost = soulPrice();
    if (soulHero()->Soul >= TOP_SOUL) return showTip("武魂已满级");
    if (!checkMoney(cost.coins)) return;
    if (cost.held < cost.needed) return showTip("材料不足");
    GetCardMgr().StrenSoul(soulScreen.hero, soulScreen.batches);
}

void addBatches(int64_t more) {
    soulScreen.batches = std::max<int64_t>(soulScreen.batches + more, 0);
    refreshSoul();
}

}  // namespace

void openHeroSoul(int64_t hero) {
    if (!GetCardMgr().getUnit(hero)) return;
    auto layer = openWindow("QVGui77", "QVGui77");
    soulScreen = {layer, hero};
    HandleStrenSoulCallBack.fill(*layer, answered);
    auto refreshBar = [bar = layer->child("bar")] { showPVEBasicInfor(*bar, true); };
    refreshBar();
    layer->every(1, refreshBar);
    refreshSoul();
}

void loadHeroSoul() {
    bindHandler("QVMenu770101", [](Node&) { addBatches(-1); });
    bindHandler("QVMenu770102", [](Node&) { addBatches(1); });
    bindHandler("QVMenu770105", [](Node&) { raiseSoul(); });
    bindOpener("openHeroSoul", [](const Words& values) { openHeroSoul(wordNumber(values, 1, 1001)); });
}
