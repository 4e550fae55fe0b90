#include "heroes/older/development.h"

#include "dialogs/get_way.h"
#include "dialogs/top_bar.h"
#include "engine/handlers.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_strip.h"
#include "heroes/older/older_rules.h"
#include "heroes/stat_sum.h"
#include "items/older/enhance_screen.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/modal.h"
#include "ui/red_points.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

struct Tab {
    const char* layout;
    int64_t opensAt;  // key of the campaign stage
    const char* refusal;
    void (*show)(Layout& panel);
    void (*leave)() = nullptr;
};
const std::array<Tab, 5> TABS{{
    {},
    {"QVGui30", 1004, "通关征战1-3开启武将升品", showQualityPanel},
    {"QVGui31", 1012, "通关征战第二章第五关后开启武将升级", showLevelPanel, leaveLevelPanel},
    {"QVGui32", 1011, "通关征战2-4开启武将升星", showStarPanel},
    {"QVGui33", 1014, "通关征战2-7开启武将技能", showSkillPanel},
}};

void leaveTab() {
    if (auto leave = TABS[size_t(gui30Data.tab)].leave) leave();
}

void showTab(DevelopmentTab tab) {
    gui30Data.tab = tab;
    for (int other = DEVELOP_QUALITY; other <= DEVELOP_SKILLS; ++other)
        gui30Data.layer->child<Button>("tab" + std::to_string(other))->selected = other == tab;
    auto place = gui30Data.layer->child("panel");
    place->removeChildren();
    gui30Data.panel = place->add(loadLayout(TABS[size_t(tab)].layout));
    refreshDevelopment();
}

void chooseHero(int64_t hero) {
    if (hero == gui30Data.cardUUID) return;
    leaveTab();
    gui30Data.cardUUID = hero;
    refreshDevelopment();
    StrengthenRefreshCallback();
}

void leaveDevelopment() {
    leaveTab();
    gui30Data.layer = gui30Data.panel = {};
}

}  // namespace

void openDevelopment(DevelopmentTab tab, int64_t hero) {
    const Tab& wanted = TABS[size_t(tab)];
    if (GetBasicInfo().unit.MaxMap < wanted.opensAt) return showTip(wanted.refusal);
    closeDevelopment();
    const auto heroes = olderHeroOrder();
    if (!GetCardMgr().getUnit(hero)) hero = heroes.empty() ? 0 : heroes.front();
    if (hero == 0) return;
    gui30Data.cardUUID = hero;
    auto layer = openWindow("QVGui30.01", "gui30Table.gamelayer", closeDevelopment);
    gui30Data.layer = layer;
    layer->onExit.push_back(leaveDevelopment);
    auto refreshBar = [bar = layer->child("bar")] { showPVEBasicInfor(*bar); };
    refreshBar();
    layer->every(1, refreshBar);
    showTab(tab);
}

void closeDevelopment() {
    if (auto layer = gui30Data.layer.lock()) layer->remove();
}

void showDevelopmentHead() {
    const CardRecord* hero = gui30Data.hero();
    if (!hero) return;
    Layout& layer = *gui30Data.layer;
    auto data = Repository.Card[hero->DataID];
    const QualityStep step = GetCardShowQuality(int(hero->Quality));
    layer.child<Label>("name")->set(data->Name + (step.step ? "+" + std::to_string(step.step) : ""));
    layer.child<Label>("name")->colour = GetCardNameColorFlag(int(hero->Quality));
    layer.child<Stars>("stars")->count = data->Star;
    layer.child<Sprite>("country")->show(GetCardCountryWithFlag(data->Country));
    layer.child<Sprite>("job")->show(GetCardJobFlag(data->CardType));
    layer.child<Label>("level")->set("Lv." + std::to_string(hero->Level));
    const StatValues sum = GetCardMgr().GetCardStatus(hero->UUID);
    layer.child<Label>("attack")->set(int64_t(withPct(sum.Attack, sum.AttackPct)));
    layer.child<Label>("defence")->set(int64_t(withPct(sum.Defence, sum.DefencePct)));
    layer.child<Label>("hp")->set(int64_t(withPct(sum.MaxHP, sum.MaxHPPct)));
    layer.child<Label>("strength")->set(GetCardMgr().GetCardFightStrenth(hero->UUID));
    auto figure = layer.child("figure");
    if (figure->tag == hero->DataID) return;
    figure->tag = int(hero->DataID);
    figure->removeChildren();
    figure->add(GetCardSprite(hero->DataID, 1.2));
}

void refreshDevelopment() {
    if (!gui30Data.layer || !gui30Data.hero()) return;
    showDevelopmentHead();
    fillHeroStrip(*gui30Data.layer->child<TableView>("heroes"), gui30Data.cardUUID, chooseHero);
    TABS[size_t(gui30Data.tab)].show(*gui30Data.panel);
}

// ---- Before and after

HeroSnapshot snapshotOf(const CardRecord& hero) {
    return {hero.DataID, hero.Quality, GetCardMgr().GetCardFightStrenth(hero.UUID),
            GetCardMgr().GetCardStatus(hero.UUID)};
}

static void fillSide(Node& side, const HeroSnapshot& hero) {
    auto data = Repository.Card[hero.dataId];
    const QualityStep step = GetCardShowQuality(int(hero.quality));
    side.child<Plate>("face")->show(GetCardAvatar(hero.dataId), step.tier);
    side.child<Label>("name")->set(data->Name + (step.step ? "+" + std::to_string(step.step) : ""));
    side.child<Stars>("stars")->count = data->Star;
}

static void showComparison(const HeroSnapshot& before, const HeroSnapshot& after, const std::string& gain) {
    auto popup = openWindow("QVGui31.03", "gui30Table.updateLayer");
    fillSide(*popup->child("before"), before);
    fillSide(*popup->child("after"), after);
    auto row = [&](int number, int64_t from, int64_t to) {
        const std::string n = std::to_string(number);
        popup->child<Label>("from" + n)->set(from);
        popup->child<Label>("gain" + n)->set("+" + std::to_string(to - from));
        popup->child<Label>("to" + n)->set(to);
    };
    auto stat = [&](int number, double StatValues::*value, double StatValues::*pct) {
        row(number, int64_t(withPct(before.stats.*value, before.stats.*pct)),
            int64_t(withPct(after.stats.*value, after.stats.*pct)));
    };
    row(1, before.strength, after.strength);
    stat(2, &StatValues::Attack, &StatValues::AttackPct);
    stat(3, &StatValues::Defence, &StatValues::DefencePct);
    stat(4, &StatValues::MaxHP, &StatValues::MaxHPPct);
    popup->child<Label>("unlocked")->set(gain);
    popup->play("Timeline1");
    popup->child("body")->touch->ended = [popup = popup.get()](const Touch&) { popup->remove(); };
}

void celebrateRaise(const HeroSnapshot& before, const std::string& gain) {
    constexpr double CELEBRATES_AT = 2. / 3, RESULT_AT = 2;
    auto layer = gui30Data.layer.lock();
    const CardRecord* hero = gui30Data.hero();
    if (!layer || !hero) return;
    auto blocker = showModulLayer(layer);
    layer->child("effect")->visible = true;
    blocker->after(CELEBRATES_AT, [layer = layer.get()] {
        for (auto& child : layer->child("figure")->children())
            if (auto figure = std::dynamic_pointer_cast<Figure>(child))
                figure->play("Celebrate"), figure->queue("Standby", true);
    });
    blocker->after(RESULT_AT, [=, after = snapshotOf(*hero), blocker = blocker.get()] {
        blocker->remove();
        if (!gui30Data.layer) return;
        gui30Data.layer->child("effect")->visible = false;
        refreshDevelopment();
        showComparison(before, after, gain);
    });
}

// ---- Quality

static bool qualityReady(const UpgradeRow& row) {
    for (size_t i = 0; i < row.MaterialID.size(); ++i)
        if (heldGoods(row.MaterialID[i]) < row.Number[i]) return false;
    return true;
}

void showQualityPanel(Layout& panel) {
    const CardRecord& hero = *gui30Data.hero();
    auto row = upgradeRow(hero);
    int64_t held = 0, needed = 0;
    for (size_t i = 0; i < row->MaterialID.size(); ++i) {
        const int64_t has = heldGoods(row->MaterialID[i]), takes = row->Number[i];
        held += std::min(has, takes), needed += takes;
        auto slot = panel.child<Button>("material" + std::to_string(i + 1));
        slot->visible = takes > 0;
        showMaterial(*slot, row->MaterialID[i], takes);
    }
    panel.child<Progress>("progress")->part = needed ? double(held) / double(needed) : 1;
    panel.child("progress")->child<Label>("text")->set("数量" + std::to_string(held) + "/" + std::to_string(needed));
    const bool tooLow = hero.Level < row->DemandLevel;
    auto raise = panel.child<Button>("raise");
    raise->child<Label>("price")->set(tooLow ? "需要等级" + std::to_string(row->DemandLevel)
                                             : "[pic:SMCommon03_03.png] " + std::to_string(row->Consumption));
    raise->enabled = !tooLow;
    panel.child("ready")->visible = held >= needed && !tooLow && GetBasicInfo().unit.Money >= row->Consumption;
}

static void raiseQuality() {
    const CardRecord& hero = *gui30Data.hero();
    auto row = upgradeRow(hero);
    if (hero.Quality >= TOP_QUALITY) return showTip("武将已满品");
    if (!checkMoney(row->Consumption)) return;
    if (!qualityReady(*row)) return showTip("材料不够");
    UpdateCardQualityCallback.fill(
        *gui30Data.layer,
        [before = snapshotOf(hero)](int64_t, const Value&, const CardRecord&) { celebrateRaise(before); });
    GetCardMgr().sendUdpateCardQuality(hero.UUID);
}

void loadDevelopment() {
    for (int tab = DEVELOP_QUALITY; tab <= DEVELOP_SKILLS; ++tab) {
        const std::string n = std::to_string(tab);
        // A tab that refuses leaves the open one alone.
        bindHandler("QVMenu30_0" + n, [tab](Node&) {
            if (GetBasicInfo().unit.MaxMap < TABS[size_t(tab)].opensAt) return showTip(TABS[size_t(tab)].refusal);
            if (tab == gui30Data.tab) return;
            leaveTab();
            showTab(DevelopmentTab(tab));
        });
        bindOpener("gui3" + std::to_string(tab - 1) + "Init",
                   [tab](const Words& values) { openDevelopment(DevelopmentTab(tab), wordNumber(values, 1)); });
    }
    bindHandler("QVMenu30_14", [](Node&) { raiseQuality(); });
    bindHandler("QVMenu30_99", [](Node&) {
        closeDevelopment();
        gui09Init(0, gui30Data.cardUUID);
    });
    loadDevelopmentLevels();
    loadDevelopmentStars();
    loadDevelopmentSkills();
}
