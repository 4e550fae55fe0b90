#include "heroes/soul_layer.h"

#include "dialogs/get_way.h"
#include "dialogs/top_bar.h"
#include "engine/director.h"
#include "engine/effects.h"
#include "engine/handlers.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_layer.h"
#include "heroes/hero_looks.h"
#include "heroes/soul_stats.h"
#include "home/main_scene.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/red_points.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "ui/confirm.h"
#include "ui/modal.h"
#include "ui/red_points.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

constexpr int64_t TOP_GRADE = 20, STATS_OF_LEVEL = 408000000;

struct Soul {
    Ref<Layout> layer;
    bool advancing = false;  // the second tab is open
    bool older = false;      // the full screen of the town, where his level follows the player's
} soul;

const CardRecord& ensign() {
    static const CardRecord NONE;
    const CardRecord* record = GetCardMgr().GetFlag();
    return record ? *record : NONE;
}
int64_t grade() { return ensign().DataID % 100; }

// ---- Prices: of the next level and of the next grade

struct Cost {
    int64_t goods, count, money;
    bool hasGoods() const { return heldGoods(goods) >= count; }
};
Cost costAt(int64_t step, size_t column) {
    auto row = Repository.Expend[step];
    return {row->GoodsID[column], row->Number[column], row->Money[column]};
}
Cost levelCost() { return costAt(ensign().Level, 0); }
Cost gradeCost() { return costAt(grade(), 1); }

void fillCost(Node& node, const Cost& cost) {
    const Colour RED = colourOf("rose"), PAPER = colourOf("paper");
    node.child<Plate>("icon")->show(Repository.Goods[cost.goods]->Icon);
    auto count = node.child<Label>("count");
    count->set(std::to_string(heldGoods(cost.goods)) + "/" + std::to_string(cost.count));
    count->colour = cost.hasGoods() ? PAPER : RED;
    node.child("short")->visible = !cost.hasGoods();
    node.child<Label>("money")->set(cost.money ? std::to_string(cost.money) : "免费");
    node.child<Button>("more")->onTap = [=] { ShowGetWay(cost.goods, cost.count); };
}

// False, with the reason as a toast, where something is missing.
bool affords(const Cost& cost) {
    if (const int64_t missing = cost.money - GetBasicInfo().unit.Money; missing > 0)
        return soul.older ? ShowNoMoneyTip(missing) : showTip("金币不足"), false;
    if (!cost.hasGoods()) return showTip("材料不够"), false;
    return true;
}

// ---- Levels

void fillLevels(Layout& layer) {
    const int64_t level = ensign().Level;
    const bool top = level >= EnsignMaxLevel;
    auto now = Repository.Stats[STATS_OF_LEVEL + level], next = Repository.Stats[STATS_OF_LEVEL + level + 1];
    if (!next) next = now;
    for (size_t i = 0; i < SOUL_STATS.size(); ++i) {
        const SoulStat& stat = SOUL_STATS[i];
        const std::string n = std::to_string(i + 1);
        const bool rises = !top && stat.rises(*now, *next);
        layer.child<Label>("stat" + n)->set(stat.name + std::string("："));
        layer.child<Label>("now" + n)->set(stat.text(*now));
        layer.child<Label>("next" + n)->set(rises ? stat.text(*next) : "");
        layer.child("arrow" + n)->visible = rises;
    }
    layer.child<Label>("level")->set("Lv." + std::to_string(level));
    layer.child("rise")->visible = !top;
    if (top) return;
    layer.child<Label>("nextLevel")->set("Lv." + std::to_string(level + 1));
    fillCost(*layer.child("levelCost"), levelCost());
}

// ---- Skills and grades

void fillSkill(Node& row, int slot) {
    auto card = Repository.Card[ensign().DataID], better = Repository.Card[ensign().DataID + 1];
    auto skill = Repository.Skill[card->SkillID[size_t(slot - 1)]];
    auto next = Repository.Skill[(better ? better : card)->SkillID[size_t(slot - 1)]];
    const bool chosen = ensign().Exp == slot;
    row.child<Plate>("icon")->show(skill->Icon);
    row.child<Label>("name")->set(skill->Name);
    row.child<Label>("level")->set("Lv." + std::to_string(grade()));
    row.child<Label>("note")->set(skill->Note);
    row.child<Label>("next")->set(grade() < TOP_GRADE ? "下阶：" + next->Note : "");
    row.child("choose")->tag = slot;
    row.child("choose")->visible = !chosen;
    row.child("chosen")->visible = chosen;
}

const CooldownRecord* blessing() { return GetCooldownMgr().GetHistoryCoolDownInfoByID(COOL_FLAG, gameTime()); }

void countDown(Layout& layer) {
    const CooldownRecord* record = blessing();
    const int64_t left = record ? record->EndTime - gameTime() : 0;
    layer.child<Label>("clears")->set(left > 0 ? "清空倒计时:" + getTimeFromSeconed(left).clock : "");
}

void fillGrades(Layout& layer) {
    auto card = Repository.Card[ensign().DataID];
    auto skills = layer.child<TableView>("skills");
    const int slots = soul.older ? 3 : int(card->SkillID.size());
    skills->count = [=] {
        return int(std::count_if(card->SkillID.begin(), card->SkillID.begin() + slots,
                                 [](int id) { return bool(Repository.Skill[id]); }));
    };
    skills->rowSize = [](int) { return Size{304, 52}; };
    skills->row = [](int, const NodePtr& old) -> NodePtr { return old ? old : loadLayout("SMGui16.01"); };
    skills->fill = fillSkill;
    skills->reload();

    layer.child("advance")->visible = grade() < TOP_GRADE;
    if (grade() >= TOP_GRADE) return;
    const int64_t cap = Repository.Flag[grade()]->UpperLimit,
                  held = std::min(blessing() ? blessing()->Flag[0] : 0, cap);
    auto bar = layer.child<Progress>("blessing");
    bar->part = cap > 0 ? double(held) / double(cap) : 0;
    bar->child<Label>("text")->set(cap > 0 ? std::to_string(held) + "/" + std::to_string(cap) : "--");
    fillCost(*layer.child("gradeCost"), gradeCost());
    countDown(layer);
}

// ---- The layer

void show(bool advancing) {
    if (!soul.layer) return;
    soul.advancing = advancing;
    Layout& layer = *soul.layer;
    layer.child<Button>("tab1")->selected = !advancing;
    layer.child<Button>("tab2")->selected = advancing;
    layer.child("levels")->visible = !advancing;
    layer.child("grades")->visible = advancing;
    for (const char* point : {"levelPoint", "gradePoint", "buttonPoint"})
        layer.child(point)->visible = redPoints->ensign;
    layer.child<Label>("grade")->set(std::to_string(grade()) + "阶");
    layer.child<Label>("title")->set("龙魂强化＋" + std::to_string(ensign().Level));
    layer.child<Label>("strength")
        ->set("战力 " + getCommaNumberString(GetCardMgr().GetCardFightStrenth(ensign().UUID)));
    if (advancing) fillGrades(layer);
    else fillLevels(layer);
}

// Touches wait while the dragon rears up.
void celebrate() {
    auto blocker = showModulLayer(soul.layer.lock());
    soul.layer->play("Timeline2");
    soul.layer->child("effect")->visible = true;
    soul.layer->child<Particles>("sparks")->restart();
    blocker->after(soul.layer->seconds("Timeline2"), [blocker = blocker.get()] {
        blocker->remove();
        soul.layer->child("effect")->visible = false;
    });
}

void playOver(const std::shared_ptr<Layout>& effect, const std::string& timeline) {
    director().scene()->add(effect, 600);
    effect->play(timeline);
    effect->after(effect->seconds(timeline), [effect = effect.get()] { effect->remove(); });
}

void raised() {
    refreshMainSceneTopBar();
    refreshFlagNode();
}

void soulLevelUp() {
    if (ensign().Level >= EnsignMaxLevel) return showTip("已经满级！");
    if (soul.older && ensign().Level >= GetBasicInfo().unit.RoleLV) return showTip("龙魂技等级不能超过主公等级");
    if (!affords(levelCost())) return;
    UpFlagLevelCallBack.fill(*soul.layer, [](const Value&) {
        InitIsShowRedPoint_Ensign();
        show(false);
        celebrate();
        raised();
    });
    GetCardMgr().UpFlagLevel(ensign().UUID);
}

void soulAdvanced(const Value& result) {
    InitIsShowRedPoint_Ensign();
    show(true);
    if (flag(field(result, "flag"))) {
        celebrate();
        playOver(loadLayout("SMGui16.04"), "Timeline1");
    } else {
        auto effect = loadLayout("SMGui16.08");
        effect->child<Label>("words")->set("祝福值+" + std::to_string(integer(field(result, "val"))));
        playOver(effect, "Timeline3");
    }
    raised();
}

void advance() {
    if (grade() >= TOP_GRADE) return showTip("已经满阶！");
    if (!affords(gradeCost())) return;
    UpFlagQualityCallBack.fill(*soul.layer, soulAdvanced);
    GetCardMgr().UpFlagQulity(ensign().UUID);
}

void choose(Node& button) {
    if (button.tag == ensign().Exp) return;
    HandleFlagSkillCallBack.fill(*soul.layer, [](const Value&) { soul.layer->child<TableView>("skills")->reload(); });
    GetCardMgr().HandleFlagSkill(ensign().UUID, button.tag);
}

void leaveSoulLayer() { soul = {}; }

// The first touch after he has appeared sends him away.
void awake(const std::function<void()>& seen) {
    auto dragon = soul.layer->add(loadLayout("SMGui16.09"));
    dragon->blockTouches();
    dragon->play("Timeline1", [dragon = dragon.get()] { dragon->play("Timeline2"); });
    dragon->touch->ended = [dragon = dragon.get(), seen](const Touch&) {
        dragon->remove();
        if (seen) seen();
    };
}

Vec2 placeInSoulLayer(const char* name) {
    return soul.layer ? soul.layer->child(name)->boundsInScene().centre() : Vec2();
}

}  // namespace

static void open(const std::shared_ptr<Layout>& layer, bool older) {
    soul = {.layer = layer, .older = older};
    layer->child("figure")->add(GetEnsignSprite(.8));
    layer->onExit.push_back(leaveSoulLayer);
    layer->every(1, [layer = layer.get()] { countDown(*layer); });
    RefreshShow_Ensign_Layer.fill(*soul.layer, [] { show(soul.advancing); });
    show(false);
}

void SoulLayer_init(bool awakes, std::function<void()> seen) {
    if (soul.layer || !CheckHasFlag()) return;
    open(openWindow("SMGui16", "SoulLayer", closeSoulLayer, false), false);
    if (awakes) awake(seen);
}

void gui50Init(int tab) {
    closeSoulLayer();
    if (!CheckHasFlag()) return;
    auto layer = openWindow("QVGui50", "gui50Table.gamelayer", closeSoulLayer);
    open(layer, true);
    auto refreshBar = [bar = layer->child("bar")] { showPVEBasicInfor(*bar); };
    refreshBar();
    layer->every(1, refreshBar);
    if (tab == 2) show(true);
}

void closeSoulLayer() {
    if (auto layer = soul.layer.lock()) layer->remove();
}

Vec2 getSoulLevelUpMenuPoint() { return placeInSoulLayer("levelUp"); }
Vec2 getSoulAdvanceMenuPoint() { return placeInSoulLayer("gradeUp"); }

void loadSoulLayer() {
    bindHandler("SMGui16_01", [](Node&) { closeSoulLayer(); });
    bindHandler("SMGui16_02", [](Node&) { show(false); });
    bindHandler("SMGui16_03", [](Node&) { show(true); });
    bindHandler("SMGui16_04", [](Node&) { soulLevelUp(); });
    bindHandler("SMGui16_05", [](Node&) { advance(); });
    bindHandler("QVMenu1601_01", choose);
    bindOpener("gui50Init", [](const Words& values) { gui50Init(int(wordNumber(values, 1, 1))); });
    bindOpener("SoulLayer_init", [](const Words& values) { SoulLayer_init(wordNumber(values, 1) == 1); });
}
