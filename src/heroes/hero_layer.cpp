#include "heroes/hero_layer.h"

#include "engine/director.h"
#include "engine/handlers.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_detail.h"
#include "heroes/hero_looks.h"
#include "heroes/hero_shop.h"
#include "heroes/raise_prices.h"
#include "heroes/soul_layer.h"
#include "heroes/stat_sum.h"
#include "home/coin_info.h"
#include "home/hangup_layer.h"
#include "home/level_presses.h"
#include "home/main_scene.h"
#include "home/mine/mine_requests.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "profile/red_points.h"
#include "quests/guide/guide_state.h"
#include "runtime/screen_adapt.h"
#include "shop/prices.h"
#include "ui/display.h"
#include "ui/features.h"
#include "ui/red_points.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/window_stack.h"

namespace {

constexpr int MOST_MARCHING = 6;
constexpr double ROW_HEIGHT = 48;
constexpr char LAYER[] = "SMGui03", HERO[] = "SMGui03.01", NEW_PLACE[] = "SMGui03.02", ENSIGN[] = "SMGui03.14";

struct Screen {
    Ref<Layout> layer;  // none while it waits in the cache
    HeroTab tab = HEROES_MARCHING;
    std::vector<HeroEntry> heroes;  // of the tab
    LevelPresses checkMenuTable;    // by the place in the march
    coin purse;                     // what the buttons were enabled for
} screen;

std::shared_ptr<TableView> list() { return screen.layer->child<TableView>("heroes"); }
bool covers(const coin& price) { return GetCoinInfo().compareCoin(price) >= 0; }

// The guide names places, too, and may name one where nobody stands.
bool listed(int index) { return screen.layer && index >= 0 && index < int(screen.heroes.size()); }
const CardRecord* heroAt(int index) { return listed(index) ? screen.heroes[size_t(index)].unit() : nullptr; }

// ---- The lists

std::vector<const CardRecord*> bestFirst() {
    std::vector<const CardRecord*> heroes;
    for (auto& [uuid, hero] : GetCardMgr().units)
        if (CheckIsCard(hero.DataID)) heroes.push_back(&hero);
    std::ranges::stable_sort(heroes, std::greater(), [](auto* hero) {
        return std::tuple(Repository.Card[hero->DataID]->Star, hero->Level, hero->TempLevel, hero->Advanced);
    });
    return heroes;
}

std::vector<HeroEntry> onTheMarch() {
    std::vector<HeroEntry> entries;
    for (auto* hero : bestFirst())
        if (hero->isWork == 0) entries.push_back({hero->UUID});
    return entries;
}

// Alike ones stand in one row, in front of it the best of them.
std::vector<HeroEntry> atRest() {
    std::vector<HeroEntry> entries;
    std::map<std::pair<int64_t, int64_t>, size_t> groups;
    for (auto* hero : bestFirst()) {
        if (hero->isWork == 0) continue;
        auto [group, isNew] = groups.try_emplace({hero->DataID, hero->Advanced}, entries.size());
        if (isNew) entries.push_back({hero->UUID});
        else ++entries[group->second].showNum;
    }
    return entries;
}

// ---- Rows: the dragon soul, the heroes, and the place that can be bought once all others are taken

int ensignRows() { return screen.tab == HEROES_MARCHING && CheckHasFlag(); }
bool offersPlace() {
    const int64_t places = GetBasicInfo().unit.MaxWorkCard;
    return screen.tab == HEROES_MARCHING && int64_t(screen.heroes.size()) == places && places < MOST_MARCHING;
}
int indexOf(int row) { return row - 1 - ensignRows(); }
std::shared_ptr<Layout> shownHero(int index) {
    return std::dynamic_pointer_cast<Layout>(list()->shown(index + 1 + ensignRows()));
}
const char* layoutOf(int row) {
    return indexOf(row) < 0 ? ENSIGN : indexOf(row) < int(screen.heroes.size()) ? HERO : NEW_PLACE;
}

void showStats(Node& row, const StatValues& sum, bool magicToo) {
    auto write = [&](const char* name, double value) {
        row.child<Label>(name)->set(coin::create(int64_t(value)).getcoinstring());
    };
    const double defence = withPct(sum.Defence, sum.DefencePct);
    const double magic = magicToo ? withPct(sum.MagicDefence, sum.MagicDefencePct) : 0;
    write("attack", withPct(sum.Attack, sum.AttackPct));
    write("defence", std::max(defence, magic));
    write("hp", withPct(sum.MaxHP, sum.MaxHPPct));
    row.child<Sprite>("defenceIcon")->show(magic <= defence ? "SMCommon03_22.png" : "SMCommon03_23.png");
}

void showPrice(Button& button, const std::string& words, const std::string& price) {
    button.setText(words);
    button.child<Label>("price")->set(price);
}

void offerLevels(Button& button, const CardRecord& hero, int64_t levels) {
    button.visible = levels > 0;
    const coin price = getTempLevelupCost(getCardStar(hero.DataID), hero.TempLevel, levels);
    showPrice(button, "等级＋" + std::to_string(levels), price.getcoinstring());
    button.enabled = covers(price);
}

struct Steps {
    int64_t few, many;
};
Steps stepsLeft(const CardRecord& hero) {
    const int64_t left = CardMaxTempLevel - hero.TempLevel;
    return {std::min<int64_t>(left, 10), left >= 100 ? 100 : 0};
}

void hideLevelupOptions(Layout& row) {
    row.child("options")->visible = false;
    row.child<Button>("detail")->enabled = true;
}

void showAllLevelupOptions(Layout& row, const CardRecord& hero) {
    row.child("options")->visible = true;
    row.child<Button>("detail")->enabled = false;
    offerLevels(*row.child<Button>("levelUp10"), hero, stepsLeft(hero).few);
    offerLevels(*row.child<Button>("levelUp100"), hero, stepsLeft(hero).many);
}

bool hasOptions(int index) {
    return screen.checkMenuTable.offers(index) && heroAt(index) && stepsLeft(*heroAt(index)).few > 0;
}

// What the purse covers, and whether the larger steps are offered.
void fillOffers(Layout& row, int index) {
    const CardRecord* hero = heroAt(index);
    if (!hero || screen.tab != HEROES_MARCHING) return;
    offerLevels(*row.child<Button>("levelUp"), *hero, std::min<int64_t>(CardMaxTempLevel - hero->TempLevel, 1));
    row.child("full")->visible = !row.child("levelUp")->visible;
    if (hasOptions(index)) showAllLevelupOptions(row, *hero);
    else hideLevelupOptions(row);
}

void freshCell(Layout& row, int index) {
    const HeroEntry& entry = screen.heroes[size_t(index)];
    auto data = entry.data();
    const CardRecord* hero = entry.unit();
    for (const char* button : {"detail", "levelUp", "deploy", "buy", "levelUp10", "levelUp100"})
        row.child(button)->tag = index;
    row.child<Plate>("face")->show(GetCardAvatar(data->ID), data->Star);
    row.child<Plate>("face")->setStars(data->Star);
    row.child<Sprite>("job")->show(getCardTypeFrame(data->CardType >= 1 && data->CardType <= 4 ? data->CardType : 1));
    row.child<Label>("name")->set(data->Name);
    row.child("advanced")->visible = hero && hero->Advanced > 0;
    hideLevelupOptions(row);
    if (hero) {
        row.child("advanced")->child<Label>("text")->set("+" + std::to_string(hero->Advanced));
        row.child<Label>("level")->set("+" + std::to_string(hero->Level));
        row.child<Label>("tempLevel")->set("Lv." + std::to_string(hero->TempLevel));
    }
    row.child<Label>("alike")->set("(X" + std::to_string(entry.showNum) + ")");
    showStats(row, hero ? GetCardMgr().GetCardStatus(hero->UUID) : GetCardMgr().GetCardStatus(0, data->ID), true);
    row.play("Timeline" + std::to_string(screen.tab));
    if (!hero) fillHeroOffer(row, entry, index);
    fillOffers(row, index);
}

void fillEnsign(Layout& row) {
    const CardRecord* ensign = GetCardMgr().GetFlag();
    const BasicRecord& player = GetBasicInfo().unit;
    if (!ensign) return;
    row.child<Label>("name")->set(Repository.Card[ensign->DataID]->Name);
    row.child<Label>("grade")->set(std::to_string(ensign->DataID % 100) + "阶");
    row.child<Label>("level")->set("Lv." + std::to_string(ensign->Level));
    showStats(row, GetCardMgr().GetEnsignStats(), false);
    row.child("point")->visible = redPoints->ensign;
    const bool locked = player.HistoryMaxMap < ENSIGN_STAGE || player.RookieStep < ENSIGN_STEP;
    row.child("lock")->visible = locked;
    row.child<Button>("open")->setText(locked || player.RookieStep == ENSIGN_STEP ? "唤 醒" : "龙魂强化");
}

void fillNewPlace(Layout& row) {
    const int64_t price = workPlacePrice(GetBasicInfo().unit);
    showPrice(*row.child<Button>("add"), "增加", price ? "[pic:SMCommon03_01.png] " + std::to_string(price) : FREE);
}

void fillRow(Node& node, int row) {
    auto& layout = dynamic_cast<Layout&>(node);
    if (layout.file == ENSIGN) fillEnsign(layout);
    else if (layout.file == NEW_PLACE) fillNewPlace(layout);
    else freshCell(layout, indexOf(row));
}

// ---- The layer

void refreshMoneyNode() {
    const int64_t march = marchingHeroes(), all = GetAllCardCount();
    screen.layer->child<Label>("total")->set(GetCoinInfo().coin.getcoinstring());
    screen.layer->child<Button>("tab1")->setText("上阵(" + std::to_string(march) + "/" +
                                                 std::to_string(GetBasicInfo().unit.MaxWorkCard) + ")");
    screen.layer->child<Button>("tab2")->setText("休息(" + std::to_string(all - march) + ")");
}

// The shop's bar takes the lower end of the list.
void placeList() {
    constexpr double SHOP_BAR = 45;
    const ListPlace place = getTableViewPosAndHeight(290, 45);
    const double bar = screen.tab == HEROES_ON_SALE ? SHOP_BAR : 0;
    list()->size.h = place.height - bar;
    list()->position.y = place.y + bar + list()->size.h / 2;
    screen.layer->child("shopBar")->position.y = place.y;
    screen.layer->child("shopBar")->visible = bar > 0;
}

// The list keeps its place when it only shows the same tab anew.
void showCardTab(HeroTab tab, bool opens = false) {
    const bool same = screen.tab == tab && !opens;
    screen.tab = tab;
    screen.heroes = heroesOf(tab);
    for (int other = HEROES_MARCHING; other <= HEROES_ON_SALE; ++other)
        screen.layer->child<Button>("tab" + std::to_string(other))->selected = other == tab;
    refreshMoneyNode();
    placeList();
    screen.layer->child("noneRests")->visible = tab == HEROES_RESTING && screen.heroes.empty();
    list()->reload(same);
    if (tab == HEROES_ON_SALE) fillHeroShopBar(*screen.layer);
    if (tab == HEROES_MARCHING && GetBasicInfo().unit.RookieStep == FREE_PLACE_STEP && !iphone5)
        list()->scrollToRow(list()->count());
}

// Fingers that rest on +1, panels whose time is over, and gold that has come in.
void frame(double seconds) {
    const bool richer = std::exchange(screen.purse, GetCoinInfo().coin) != GetCoinInfo().coin;
    if (richer) screen.layer->child<Label>("total")->set(screen.purse.getcoinstring());
    screen.checkMenuTable.pass(seconds);
    if (screen.tab != HEROES_MARCHING) return;
    for (int index = 0; listed(index); ++index) {
        auto row = shownHero(index);
        if (!row) continue;
        screen.checkMenuTable.watch(index, row->child<Button>("levelUp")->held(), seconds);
        if (richer || row->child("options")->visible != hasOptions(index)) fillOffers(*row, index);
    }
}

// ---- Temporary levels

void levelsGained(int64_t uuid) {
    if (!screen.layer || screen.tab != HEROES_MARCHING) return;
    for (int index = 0; listed(index); ++index) {
        auto row = shownHero(index);
        if (!row) continue;
        freshCell(*row, index);
        if (screen.heroes[size_t(index)].uuid == uuid) showLevelGained(screen.layer.lock(), *row->child("levelUp"));
    }
    refreshMoneyNode();
}

void buyLevels(const CardRecord& hero, int64_t levels) {
    if (levels < 1 || hero.TempLevel + levels > CardMaxTempLevel) return;
    if (!covers(getTempLevelupCost(getCardStar(hero.DataID), hero.TempLevel, levels))) return;
    GetCardMgr().handleupTempLevel(hero.UUID, levels, [uuid = hero.UUID](const Value&) { levelsGained(uuid); });
}

void levelUp(Node& button) {
    if (const CardRecord* hero = heroAt(button.tag)) buyLevels(*hero, 1);
    screen.checkMenuTable.tapped(button.tag);
}

void levelUpAtOnce(Node& button, int64_t Steps::*step) {
    if (const CardRecord* hero = heroAt(button.tag)) buyLevels(*hero, stepsLeft(*hero).*step);
    screen.checkMenuTable.bought(button.tag);
}

// ---- Places in the march

void deploy(Node& button) {
    const CardRecord* hero = heroAt(button.tag);
    if (!hero) return;
    if (marchingHeroes() >= MOST_MARCHING) return showTip("上阵武将已满6个，无法上阵新武将");
    if (GetBasicInfo().unit.MaxWorkCard <= marchingHeroes()) return showTip("上阵位已满，请增加上阵位");
    for (auto& [uuid, other] : GetCardMgr().units)
        if (CheckIsCard(other.DataID) && other.isWork == 0 && heroNumber(other.DataID) == heroNumber(hero->DataID))
            return showTip("不能上阵相同名字的武将");
    GetCardMgr().setCardisWork(hero->UUID, 0, [](const Value&) { CardLayerRefreshView(); });
}

void askForPlace(int64_t price, std::function<void()> buy) {
    if (GetBasicInfo().unit.Gold < price) showTip("钻石不足");
    else showTip02("确定要花费" + std::to_string(price) + "钻石增加一个上阵位置吗？", std::move(buy));
}

void buyHeroPlace() {
    AddWorkCardCountCallback = [](const Value&) {
        refreshMainSceneTopBar();
        showHeroTab(HEROES_MARCHING);
    };
    auto buy = [] { GetBasicInfo().AddWorkCardCount(); };
    if (const int64_t price = workPlacePrice(GetBasicInfo().unit)) askForPlace(price, buy);
    else buy();
}

void buyTreasurePlace() {
    AddWorkTreasureCountCallback = [](const Value&) {
        refreshMainSceneTopBar();
        callSlot(TreasureLayerRefreshView, false);
    };
    askForPlace(treasurePlacePrice(GetBasicInfo().unit), AddWorkTreasureCount);
}

void buyPlace(Node&) {
    if (WorkSpaceType == HERO_PLACES) buyHeroPlace();
    if (WorkSpaceType == TREASURE_PLACES) buyTreasurePlace();
}

// ---- Coming and going. Its timers end when it leaves.

void enter() {
    screen.layer->every(1, [] {
        if (screen.tab == HEROES_ON_SALE) watchHeroShop(*screen.layer);
    });
    RefreshShow_Ensign_Cell = refreshFlagNode;
}

void leave() {
    AddWorkCardCountCallback = AddWorkTreasureCountCallback = nullptr;
    RefreshShow_Ensign_Cell = nullptr;
    autoRefreshShopCallback = buyItemInShopCallback = nullptr;
    screen.layer = {};
}

// The return key leads back to the idle tasks, since no tab would be open otherwise.
void closeLayer() { openMainTab(checkOpenHangUp(GetBasicInfo().unit) ? TAB_HANGUP : TAB_MARCH); }

std::shared_ptr<Layout> buildLayer() {
    auto layer = loadLayout(LAYER);
    auto heroes = layer->child<TableView>("heroes");
    heroes->count = [] { return ensignRows() + int(screen.heroes.size()) + offersPlace(); };
    heroes->rowSize = [](int) { return Size{320, ROW_HEIGHT}; };
    heroes->row = [](int row, const NodePtr& old) -> NodePtr {
        auto layout = std::dynamic_pointer_cast<Layout>(old);
        return layout && layout->file == layoutOf(row) ? layout : loadLayout(layoutOf(row));
    };
    heroes->fill = fillRow;
    layer->onFrame = frame;
    layer->onEnter.push_back(enter);
    layer->onExit.push_back(leave);
    stackWindow(*layer, "CardLayer", closeLayer);
    return layer;
}

}  // namespace

std::vector<HeroEntry> heroesOf(HeroTab tab) {
    return tab == HEROES_MARCHING ? onTheMarch() : tab == HEROES_RESTING ? atRest() : heroesOnSale();
}
int64_t marchingHeroes() {
    return std::ranges::count_if(GetCardMgr().units,
                                 [](auto& one) { return CheckIsCard(one.second.DataID) && one.second.isWork == 0; });
}

CardRecord* HeroEntry::unit() const { return uuid ? GetCardMgr().getUnit(uuid) : nullptr; }
Row<CardRow> HeroEntry::data() const {
    const CardRecord* hero = unit();
    return Repository.Card[hero ? hero->DataID : dataId];
}

NodePtr CardLayer_init(const NodePtr& parent) {
    auto layer = popCacheLayer(LAYER);
    if (!layer) pushCacheLayer(LAYER, layer = buildLayer());
    screen = {.layer = layer};
    parent->add(layer);
    showCardTab(HEROES_MARCHING, true);
    WorkSpaceType = HERO_PLACES;
    return layer;
}

void showHeroTab(HeroTab tab) {
    if (screen.layer) showCardTab(tab);
}
void CardLayerRefreshView() { showHeroTab(screen.tab); }

void refreshCardCellAtIndex(int index) {
    if (!listed(index) || screen.tab != HEROES_MARCHING) return;
    if (auto row = shownHero(index)) freshCell(*row, index);
}

void refreshFlagNode() {
    if (!screen.layer || !ensignRows()) return;
    if (auto row = std::dynamic_pointer_cast<Layout>(list()->shown(1))) fillEnsign(*row);
}

void openHeroDetail(int index) {
    if (listed(index)) CardInfomationLayer_init(screen.heroes[size_t(index)], screen.tab, index);
}

void openDragonSoul(bool fromGuide, std::function<void()> seen) {
    const BasicRecord& player = GetBasicInfo().unit;
    if (player.HistoryMaxMap < ENSIGN_STAGE) return showTip("需通关第70关后方可开启，主公加油");
    if (!opensWithStep(ENSIGN_STEP)) return showTip("需接取开启龙魂任务才能进入，主公加油");
    if (fromGuide) refreshFlagNode();
    SoulLayer_init(fromGuide, std::move(seen));
}

// ---- What the guide points at

static GuideAnchor anchorAt(int cell, const char* name, double lower) {
    auto row = screen.layer ? list()->shown(cell + 1) : nullptr;
    auto button = row ? std::dynamic_pointer_cast<Button>(row->find(name)) : nullptr;
    if (!button) return {};
    return {button->toScene().apply({button->size.w / 2, button->size.h / 2}) - Vec2{0, lower}, button};
}
GuideAnchor getLevelupMenuPoint() { return anchorAt(ensignRows(), "levelUp", 5); }
GuideAnchor getCardDetailMenuPoint() { return anchorAt(ensignRows(), "detail", 10); }
GuideAnchor getBuyCardMenuPoint() { return anchorAt(0, "buy", 5); }
GuideAnchor getSetWorkMenuPoint() { return anchorAt(0, "deploy", 5); }
GuideAnchor getAddWorkCountPoint() { return anchorAt(2 + ensignRows(), "add", 20); }
GuideAnchor getSoulOpenMenuPoint() { return anchorAt(0, "open", iphoneX ? 0 : 10); }
std::array<Vec2, 3> getTopMenuPosition() {
    std::array<Vec2, 3> places;
    if (!screen.layer) return places;
    for (size_t tab = 1; tab <= places.size(); ++tab) {
        auto button = screen.layer->child("tab" + std::to_string(tab));
        places[tab - 1] = button->toScene().apply({button->size.w / 2, button->size.h / 2});
    }
    return places;
}

void loadHeroLayer() {
    bindHandler("SMGui03_01", [](Node&) { showHeroTab(HEROES_MARCHING); });
    bindHandler("SMGui03_02", [](Node&) { showHeroTab(HEROES_RESTING); });
    bindHandler("SMGui03_03", [](Node&) { openHeroShop(); });
    bindHandler("SMGui03_04", [](Node&) { renewHeroShop(); });
    bindHandler("SMGui0301_01", levelUp);
    bindHandler("SMGui0301_02", deploy);
    bindHandler("SMGui0301_03", [](Node& button) {
        if (listed(button.tag) && screen.tab == HEROES_ON_SALE) buyHero(screen.heroes[size_t(button.tag)]);
    });
    bindHandler("SMGui0301_04", [](Node& button) { levelUpAtOnce(button, &Steps::few); });
    bindHandler("SMGui0301_05", [](Node& button) { levelUpAtOnce(button, &Steps::many); });
    bindHandler("SMGui0301_99", [](Node& row) { openHeroDetail(row.tag); });
    bindHandler("SMGui0302_01", buyPlace);
    bindHandler("SMGui0314_01", [](Node&) { openDragonSoul(); });
}
