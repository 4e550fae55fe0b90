#include "heroes/hero_detail.h"

#include "dialogs/rules.h"
#include "engine/handlers.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/hero_looks.h"
#include "heroes/raise_prices.h"
#include "heroes/readiness.h"
#include "heroes/stat_sum.h"
#include "home/main_scene.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_state.h"
#include "runtime/coin.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "ui/display.h"
#include "ui/red_points.h"
#include "ui/two_button_tip.h"
#include "ui/window_stack.h"

namespace {

constexpr int RULES = 10;
constexpr double TOP = 349, HEADING = 15, BOTTOM = 89, BOTTOM_WITHOUT_PANEL = 34;

// Advancement begins with the second star of a family.
bool canAdvance() {
    const int star = heroDetail.hero.data()->Star;
    return heroDetail.marches() && star != 1 && star != 4;
}

void showTab(DetailTab tab) {
    Layout& layer = *heroDetail.layer;
    heroDetail.tab = tab;
    for (int other = DETAIL_TALENTS; other <= DETAIL_PAGE; ++other)
        layer.child<Button>("tab" + std::to_string(other))->selected = other == tab;
    layer.child("medals")->visible = heroDetail.marches() && tab != DETAIL_ADVANCEMENT;
    layer.child("advancing")->visible = false;
    layer.child("advancement")->visible = tab == DETAIL_ADVANCEMENT;
    layer.child("heading")->visible = tab == DETAIL_TALENTS;

    auto table = layer.child<TableView>("rows");
    table->visible = tab == DETAIL_TALENTS || tab == DETAIL_SKILLS;
    const double top = tab == DETAIL_TALENTS ? TOP - HEADING : TOP,
                 bottom = heroDetail.marches() ? BOTTOM : BOTTOM_WITHOUT_PANEL;
    table->size.h = top - bottom;
    table->position.y = (top + bottom) / 2;
    if (table->visible) fillDetailTable(*table);

    layer.child("page")->removeChildren();
    if (tab == DETAIL_PAGE) layer.child("page")->add(at(loadLayout("SMGui03.07"), {6, TOP - 258}, {0, 0}));
    if (tab == DETAIL_ADVANCEMENT) fillAdvancement();
}

void switchTab(DetailTab tab) {
    if (heroDetail.layer && heroDetail.tab != tab) showTab(tab);
}

// ---- Rest

void rest() {
    const CardRecord* hero = heroDetail.hero.unit();
    if (!hero || !heroDetail.marches()) return;
    if (marchingHeroes() <= 1) return showTip02("无法下阵,行军中至少要有一名武将上阵");
    auto tip = openWindow("QVTips04", "QVTips04");
    tip->child<Label>("medals")->set(getLevelupCost(heroDetail.hero.data()->Star, 1, hero->Level - 1));
    tip->child<Label>("books")->set(skillBooks(1, hero->SkillLv[0] - 1));
}

void restNow() {
    mGuiMgr.popGuiByName("QVTips04");
    GetCardMgr().setCardisWork(heroDetail.hero.uuid, 1, [](const Value&) {
        closeHeroDetail();
        CardLayerRefreshView();
        refreshMainSceneTopBar();
    });
}

void onExit() {
    heroDetail.layer = {};
    HandleSkillLevelupCallback = nullptr;
    RefreshShow_Card_AdvanceLayer = nullptr;
    closeStarUp();
}

void refreshShown() {
    if (heroDetail.tab == DETAIL_ADVANCEMENT) showTab(DETAIL_ADVANCEMENT);
    refreshDetailPoints();
}

}  // namespace

void showPriced(Button& button, const std::string& price) { button.child<Label>("price")->set(price); }

void refreshDetailHeader() {
    Layout& layer = *heroDetail.layer;
    auto data = heroDetail.hero.data();
    const CardRecord* hero = heroDetail.hero.unit();
    layer.child<Plate>("face")->show(GetCardAvatar(data->ID), data->Star);
    layer.child<Plate>("face")->setStars(data->Star);
    auto name = layer.child<Label>("name");
    name->set(data->Name);
    layer.child("job")->position.x = name->position.x + name->measure().w + 12;
    layer.child("country")->position.x = layer.child("job")->position.x + 17;
    layer.child<Sprite>("job")->show(getCardTypeFrame(data->CardType >= 1 && data->CardType <= 4 ? data->CardType : 1));
    constexpr std::array COUNTRIES{"SMCommon03_08.png", "SMCommon03_10.png", "SMCommon03_12.png"};
    layer.child<Sprite>("country")->show(
        COUNTRIES[data->Country >= 1 && data->Country <= 3 ? size_t(data->Country - 1) : 0]);

    const StatValues sum = GetCardMgr().GetCardStatus(heroDetail.hero.uuid, data->ID);
    const std::array<double, 4> stats{withPct(sum.Attack, sum.AttackPct), withPct(sum.Defence, sum.DefencePct),
                                      withPct(sum.MagicDefence, sum.MagicDefencePct), withPct(sum.MaxHP, sum.MaxHPPct)};
    for (size_t i = 0; i < stats.size(); ++i)
        layer.child<Label>("stat" + std::to_string(i + 1))->set(coin::create(int64_t(stats[i])).getcoinstring());
    layer.child<Label>("strength")
        ->set("战力 " + getCommaNumberString(GetCardMgr().GetCardFightStrenth(heroDetail.hero.uuid, data->ID)));

    layer.child<Label>("level")->set(hero && heroDetail.marches() ? "+" + std::to_string(hero->Level) : "");
    layer.child<Label>("tempLevel")->set(hero && heroDetail.marches() ? "Lv." + std::to_string(hero->TempLevel) : "");
    layer.child("advanced")->visible = hero && hero->Advanced > 0;
    if (hero) layer.child("advanced")->child<Label>("text")->set("+" + std::to_string(hero->Advanced));
    layer.child("tab3")->visible = canAdvance();
    layer.child("rest")->visible = heroDetail.marches();
}

void refreshDetailPoints() {
    if (!heroDetail.layer) return;
    const CardRecord* hero = heroDetail.marches() ? heroDetail.hero.unit() : nullptr;
    const RaisesReady ready = hero ? UpSatisfied(hero->DataID, hero->UUID) : RaisesReady();
    heroDetail.layer->child("skillPoint")->visible = ready.skill;
    for (const char* point : {"advancePoint", "advanceButtonPoint"})
        heroDetail.layer->child(point)->visible = canAdvance() && ready.level;
}

void heroRaised() {
    refreshMainSceneTopBar();
    refreshCardCellAtIndex(heroDetail.index);
}

void CardInfomationLayer_init(const HeroEntry& hero, HeroTab list, int index, bool onSkills) {
    if (!hero.data()) return;
    closeHeroDetail();
    auto layer = openWindow("SMGui03.03", "CardInfoLayer", closeHeroDetail);
    heroDetail = {layer, hero, list, index};
    RefreshShow_Card_AdvanceLayer = refreshShown;
    layer->onExit.push_back(onExit);
    layer->onFrame = watchMedalButton;
    startMedals();
    refreshDetailHeader();
    if (heroDetail.marches()) fillMedalPanel();
    showTab(onSkills ? DETAIL_SKILLS : DETAIL_TALENTS);
    refreshDetailPoints();
}

void closeHeroDetail() {
    if (auto layer = heroDetail.layer.lock()) layer->remove();
}

// ---- What the guide points at

static Vec2 placeOf(const char* name) {
    auto node = heroDetail.layer ? heroDetail.layer->find(name) : nullptr;
    return node ? node->boundsInScene().centre() : Vec2();
}
Vec2 getCardDetailLayerClosePoint() { return heroDetail.layer ? placeOf("close") - Vec2{0, 5} : Vec2{299, 367}; }
Vec2 getCupLevelupMenuPoint() { return placeOf("strengthen"); }
Vec2 getStarUpMenuPoint() { return placeOf("starUp"); }
Vec2 getSkillUpMenuPoint() {
    auto row = heroDetail.layer && heroDetail.tab == DETAIL_SKILLS
                   ? heroDetail.layer->child<TableView>("rows")->shown(2)
                   : nullptr;
    return row ? row->child("levelUp")->boundsInScene().centre() : Vec2();
}

void loadHeroDetail() {
    for (int tab = DETAIL_TALENTS; tab <= DETAIL_PAGE; ++tab)
        bindHandler("SMGui0303_0" + std::to_string(tab), [tab](Node&) { switchTab(DetailTab(tab)); });
    bindHandler("SMGui0303_05", [](Node&) { ShowRuleTip(RULES); });
    bindHandler("SMGui0303_06", [](Node&) { closeHeroDetail(); });
    bindHandler("SMGui0303_10", [](Node&) { rest(); });
    bindHandler("QVTips0401", [](Node&) { mGuiMgr.popGuiByName("QVTips04"); });
    bindHandler("QVTips0402", [](Node&) { restNow(); });
    bindHandler("SMGui0305_01", [](Node&) { raiseSkill(); });
    loadHeroMedals();
    loadHeroAdvancement();
    loadHeroStarUp();
    // A hero by his id, one on sale by his data id.
    bindOpener("CardInfomationLayer_init", [](const Words& values) {
        constexpr int64_t FIRST_DATA_ID = 50000000;
        const int64_t id = wordNumber(values, 1, 1001);
        const HeroEntry hero = id < FIRST_DATA_ID ? HeroEntry{.uuid = id} : HeroEntry{.dataId = id};
        CardInfomationLayer_init(hero, HeroTab(wordNumber(values, 2, 1)), int(wordNumber(values, 3, 0)),
                                 wordNumber(values, 4, 0) == 1);
    });
}
