#include "heroes/hero_layer.h"

#include "dialogs/tooltip.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_detail.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/hero_looks.h"
#include "heroes/hero_shop.h"
#include "heroes/raise_prices.h"
#include "heroes/readiness.h"
#include "heroes/soul_layer.h"
#include "heroes/stat_sum.h"
#include "home/coin_info.h"
#include "home/hangup_layer.h"
#include "home/level_presses.h"
#include "home/main_scene.h"
#include "home/mine/mine_requests.h"
#include "items/package_mgr.h"
#include "profile/army_record.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "profile/red_points.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_steps.h"
#include "quests/guide/pointing_finger.h"
#include "runtime/screen_adapt.h"
#include "shop/prices.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

constexpr char HERO_ROW[] = "SMGui03.01", NEW_PLACE_ROW[] = "SMGui03.02", ENSIGN_ROW[] = "SMGui03.14";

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
        if (hero->marches()) entries.push_back({hero->UUID});
    return entries;
}

// Returns the resting heroes. Equal heroes share one row.
std::vector<HeroEntry> atRest() {
    std::vector<HeroEntry> entries;
    std::map<std::pair<int64_t, int64_t>, size_t> groups;
    for (auto* hero : bestFirst()) {
        if (hero->marches()) continue;
        auto [group, isNew] = groups.try_emplace({hero->DataID, hero->Advanced}, entries.size());
        if (isNew) entries.push_back({hero->UUID});
        else ++entries[group->second].showNum;
    }
    return entries;
}

bool areAlike(const HeroEntry& hero, const HeroEntry& other) {
    const CardRecord *one = hero.unit(), *two = other.unit();
    return one && two && one->DataID == two->DataID && one->Advanced == two->Advanced;
}

int firstWho(const std::vector<HeroEntry>& heroes, bool (*fits)(const HeroEntry&)) {
    auto found = std::ranges::find_if(heroes, fits);
    return found == heroes.end() ? 0 : int(found - heroes.begin());
}
// Returns the position of the first marching hero who can get another star. Heroes with the most stars are skipped.
int firstToRise(const std::vector<HeroEntry>& heroes) {
    return firstWho(heroes, [](auto& hero) { return !isTopStar(hero.data()->ID); });
}

bool marchesAlready(const HeroEntry& resting) {
    return std::ranges::any_of(
        onTheMarch(), [&](auto& hero) { return heroNumber(hero.data()->ID) == heroNumber(resting.data()->ID); });
}
int firstToDeploy(const std::vector<HeroEntry>& heroes) {
    return firstWho(heroes, [](auto& hero) { return !marchesAlready(hero); });
}

// Returns the position of the marching hero whose temporary level is lowest, counted in tens. The guide therefore
// raises a hero by ten levels before it points at the next one.
int nextToRaise(const std::vector<HeroEntry>& heroes) {
    auto tens = [](const HeroEntry& hero) { return hero.unit() ? hero.unit()->TempLevel / 10 : 0; };
    return int(std::ranges::min_element(heroes, {}, tens) - heroes.begin());
}

// ---- The contents of a hero's row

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
    button.enabled = GetCoinInfo().covers(price);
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

void fillEnsign(Layout& row) {
    const CardRecord* ensign = GetCardMgr().GetFlag();
    const BasicRecord& player = GetBasicInfo().unit;
    if (!ensign) return;
    row.child<Label>("name")->set(Repository.Card[ensign->DataID]->Name);
    row.child<Label>("grade")->set(std::to_string(ensign->DataID % 100) + "阶");
    row.child<Label>("level")->set("Lv." + std::to_string(ensign->Level));
    showStats(row, GetCardMgr().GetEnsignStats(), false);
    row.child("point")->visible = GetIsShowRedPoint_Ensign();
    const bool locked = !hasCleared(player, ENSIGN_STAGE) || player.RookieStep < STEP_SOUL_LEVEL;
    row.child("lock")->visible = locked;
    row.child<Button>("open")->setText(locked || player.RookieStep == STEP_SOUL_LEVEL ? "唤 醒" : "龙魂强化");
}

void fillNewPlace(Layout& row) {
    const int64_t price = workPlacePrice(GetBasicInfo().unit);
    showPrice(*row.child<Button>("add"), "增加", price ? "[pic:SMCommon03_01.png] " + std::to_string(price) : FREE);
}

// ---- The layer. It is built once for each main screen and reused when its tab opens again

class HeroLayer : public View {
public:
    HeroLayer() : View("SMGui03") {
        stackAs("CardLayer");
        addTip(child<Button>("purse"), COIN);
        on("SMGui03_01", [this] { showCardTab(HEROES_MARCHING); });
        on("SMGui03_02", [this] { showCardTab(HEROES_RESTING); });
        on("SMGui03_03", [] { openHeroShop(); });
        on("SMGui0302_01", buyHeroPlace);
        on("SMGui0314_01", [] { openDragonSoul(); });
        onRow("SMGui0301_01", &HeroLayer::levelUp);
        onRow("SMGui0301_02", &HeroLayer::deploy);
        onRow("SMGui0301_03", [this](int row) { buyHero(heroes.at(size_t(indexOf(row)))); });
        onRow("SMGui0301_04", [this](int row) { levelUpAtOnce(row, &Steps::few); });
        onRow("SMGui0301_05", [this](int row) { levelUpAtOnce(row, &Steps::many); });
        onRow("SMGui0301_99", [this](int row) { openDetail(indexOf(row)); });
        watch(GetPackageMgr(), &HeroLayer::refreshPoints);
        watch(GetBasicInfo(), &HeroLayer::refreshPoints);
        watch(GetCardMgr());
        onFrame = [this](double seconds) { watchPresses(seconds); };

        // The list has three kinds of rows: the dragon soul, the heroes, and the place that can be bought. So the
        // layout of each row is chosen here.
        list->rowSize = [](int) { return Size{320, 48}; };
        list->row = [this](int row, const NodePtr& old) -> NodePtr {
            auto layout = std::dynamic_pointer_cast<Layout>(old);
            return layout && layout->file == layoutOf(row) ? layout : loadLayout(layoutOf(row));
        };
    }

    // The return key opens the idle tasks, because otherwise no tab would be open.
    void close() override { openMainTab(checkOpenHangUp(GetBasicInfo().unit) ? TAB_HANGUP : TAB_MARCH); }

    void refresh() override {
        listAnew();
        selectTab("tab", tab);
        refreshMoneyNode();
        placeList();
        child("noneRests")->visible = tab == HEROES_RESTING && heroes.empty();
        child("soldOut")->visible = tab == HEROES_ON_SALE && heroes.empty();
        showRows("heroes", size_t(ensignRows()) + heroes.size() + offersPlace(), &HeroLayer::fillRow);
        showBehind(*child("camp"), *list);
        child("camp")->visible &= !heroes.empty();
        if (tab == HEROES_ON_SALE) shop->refresh();
        if (tab == HEROES_MARCHING && GetBasicInfo().unit.RookieStep == STEP_THIRD_PLACE && !iphone5)
            list->scrollToRow(list->count());
        if (guideIsLeading() && !fingeredButton()) scrollForGuide();
    }

    // The list keeps its scroll position if the same tab is shown again, unless the guide is about to point at a row.
    void showCardTab(HeroTab chosen) {
        if (std::exchange(tab, chosen) != chosen || guideIsLeading()) clearRows("heroes");
        heroes.clear();
        refresh();
    }

    void refreshHeroRow(int index) {
        if (auto row = shownHero(index); row && tab == HEROES_MARCHING) freshCell(*row, index);
    }
    void refreshEnsignRow() {
        if (auto row = std::dynamic_pointer_cast<Layout>(list->shown(1)); row && ensignRows()) fillEnsign(*row);
    }
    void openDetail(int index) {
        if (listed(index)) CardInfomationLayer_init(heroes[size_t(index)], tab, index);
    }

    // Returns a button in a hero's row. Index -1 is the dragon soul, whose row is the first.
    std::shared_ptr<Button> buttonAt(int index, const char* member) const {
        auto row = list->shown(index + 1 + ensignRows());
        return row ? std::dynamic_pointer_cast<Button>(row->find(member)) : nullptr;
    }

    // Returns the button for the hero that `choose` selects.
    std::shared_ptr<Button> buttonAt(int (*choose)(const std::vector<HeroEntry>&), const char* member) const {
        return buttonAt(choose(heroes), member);
    }

private:
    void opened() override {
        tab = HEROES_MARCHING;
        checkMenuTable = {};
        heroes.clear();
        clearRows("heroes");
    }

    // Updates the list. Heroes keep their positions while the tab is open, so that repeated taps always raise the same
    // hero. New heroes are added at the end.
    void listAnew() {
        auto listed = heroesOf(tab);
        std::ranges::stable_sort(listed, {}, [this](const HeroEntry& hero) {
            return std::ranges::find_if(heroes, [&](auto& other) { return areAlike(hero, other); }) - heroes.begin();
        });
        heroes = std::move(listed);
    }

    // ---- Rows count from 1, positions in `heroes` from 0

    int ensignRows() const { return tab == HEROES_MARCHING && CheckHasFlag(); }
    // True if the list offers another place in the march: when all places are taken, or when the guide gives one.
    bool offersPlace() const {
        const BasicRecord& player = GetBasicInfo().unit;
        const bool wanted = int64_t(heroes.size()) == player.MaxWorkCard || player.RookieStep == STEP_THIRD_PLACE;
        return tab == HEROES_MARCHING && wanted && player.MaxWorkCard < ARMY_PLACES;
    }
    int indexOf(int row) const { return row - 1 - ensignRows(); }
    // True if the list has a hero at this position. The guide may ask for positions without one.
    bool listed(int index) const { return index >= 0 && index < int(heroes.size()); }
    const CardRecord* heroAt(int index) const { return listed(index) ? heroes[size_t(index)].unit() : nullptr; }
    std::shared_ptr<Layout> shownHero(int index) const {
        return listed(index) ? std::dynamic_pointer_cast<Layout>(list->shown(index + 1 + ensignRows())) : nullptr;
    }
    const char* layoutOf(int row) const {
        return indexOf(row) < 0 ? ENSIGN_ROW : listed(indexOf(row)) ? HERO_ROW : NEW_PLACE_ROW;
    }

    void fillRow(Node& node, int row) {
        auto& layout = dynamic_cast<Layout&>(node);
        if (layout.file == ENSIGN_ROW) fillEnsign(layout);
        else if (layout.file == NEW_PLACE_ROW) fillNewPlace(layout);
        else freshCell(layout, indexOf(row));
    }

    void freshCell(Layout& row, int index) {
        const HeroEntry& entry = heroes[size_t(index)];
        auto data = entry.data();
        const CardRecord* hero = entry.unit();
        row.child<Plate>("face")->show(GetCardAvatar(data->ID), data->Star);
        row.child<Plate>("face")->setStars(data->Star);
        row.child<Sprite>("job")->show(
            getCardTypeFrame(data->CardType >= 1 && data->CardType <= 4 ? data->CardType : 1));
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
        row.play("Timeline" + std::to_string(tab));
        if (!hero) row.child("buy")->child<Label>("price")->set(heroOfferPrice(entry, index));
        showPoint(row, index);
        fillOffers(row, index);
    }

    // Shows a red point on heroes who can be raised on the page that the row opens.
    void showPoint(Layout& row, int index) {
        row.child("point")->visible = heroAt(index) && canBeRaised(*heroAt(index));
    }
    // Called when goods, medals or coins have changed, which decide who can be raised.
    void refreshPoints() {
        refreshEnsignRow();
        for (int index = 0; listed(index); ++index)
            if (auto row = shownHero(index)) showPoint(*row, index);
    }

    bool hasOptions(int index) const {
        return checkMenuTable.offers(index) && heroAt(index) && stepsLeft(*heroAt(index)).few > 0;
    }

    // Shows the buttons that raise a hero's temporary level, by one or by more levels, and whether the player can pay.
    void fillOffers(Layout& row, int index) {
        const CardRecord* hero = heroAt(index);
        if (!hero || tab != HEROES_MARCHING) return;
        offerLevels(*row.child<Button>("levelUp"), *hero, std::min<int64_t>(CardMaxTempLevel - hero->TempLevel, 1));
        row.child("full")->visible = !row.child("levelUp")->visible;
        if (hasOptions(index)) showAllLevelupOptions(row, *hero);
        else hideLevelupOptions(row);
    }

    void refreshMoneyNode() {
        const int64_t march = marchingHeroes(), all = GetAllCardCount();
        child<Label>("total")->set(GetCoinInfo().coin.getcoinstring());
        child<Button>("tab1")->setText("上阵(" + std::to_string(march) + "/" +
                                       std::to_string(GetBasicInfo().unit.MaxWorkCard) + ")");
        child<Button>("tab2")->setText("休息(" + std::to_string(all - march) + ")");
    }

    // Scrolls to the hero that the guide will point at, if that isn't the first one.
    void scrollForGuide() {
        const int64_t step = guideTable->currStep;
        if (tab == HEROES_RESTING && step == STEP_DEPLOY) bringIntoSight(firstToDeploy(heroes));
        if (tab != HEROES_MARCHING) return;
        if (step == STEP_STAR_UP) bringIntoSight(firstToRise(heroes));
        if (step == 0 || step == STEP_GUARD_BOSS) bringIntoSight(nextToRaise(heroes));
    }

    // Scrolls to a hero, with the row above still visible. A row that is completely visible isn't moved, because the
    // player may be about to tap it.
    void bringIntoSight(int index) {
        if (auto row = shownHero(index)) {
            const Rect whole = row->boundsInScene(), window = list->boundsInScene();
            if (whole.y > window.y - 1 && whole.y + whole.h < window.y + window.h + 1) return;
        }
        list->scrollToRow(index + ensignRows());
    }

    // Sets the height of the list. In the shop's tab, a bar below the list needs some of it.
    void placeList() {
        shop->visible = tab == HEROES_ON_SALE;
        shop->position.y = foot;
        const double bar = shop->visible ? shop->size.h : 0;
        list->size.h = top - foot - bar;
        list->position.y = top - list->size.h / 2;
    }

    // Called in each frame. Watches long presses on the button "+1", hides the buttons for more levels when their time
    // is over, and updates all buttons when the player has got more gold.
    void watchPresses(double seconds) {
        const bool richer = std::exchange(purse, GetCoinInfo().coin) != GetCoinInfo().coin;
        if (richer) child<Label>("total")->set(purse.getcoinstring());
        checkMenuTable.pass(seconds);
        if (tab != HEROES_MARCHING) return;
        for (int index = 0; listed(index); ++index) {
            auto row = shownHero(index);
            if (!row) continue;
            checkMenuTable.watch(index, *row, row->child<Button>("levelUp")->held(), seconds);
            if (richer || row->child("options")->visible != hasOptions(index)) fillOffers(*row, index);
        }
    }

    // ---- Temporary levels

    void levelUp(int row) {
        if (const CardRecord* hero = heroAt(indexOf(row))) buyLevels(*hero, 1);
        checkMenuTable.tapped(indexOf(row));
    }

    void levelUpAtOnce(int row, int64_t Steps::*step) {
        if (const CardRecord* hero = heroAt(indexOf(row))) buyLevels(*hero, stepsLeft(*hero).*step);
        checkMenuTable.bought(indexOf(row));
    }

    void buyLevels(const CardRecord& hero, int64_t levels) {
        if (levels < 1 || hero.TempLevel + levels > CardMaxTempLevel) return;
        if (!GetCoinInfo().covers(getTempLevelupCost(getCardStar(hero.DataID), hero.TempLevel, levels))) return;
        fill(HandleupTempLevelCallBack, [this, uuid = hero.UUID] { levelsGained(uuid); });
        GetCardMgr().handleupTempLevel(hero.UUID, levels);
    }

    void levelsGained(int64_t uuid) {
        if (tab != HEROES_MARCHING) return;
        for (int index = 0; listed(index); ++index) {
            auto row = shownHero(index);
            if (!row) continue;
            freshCell(*row, index);
            if (heroes[size_t(index)].uuid == uuid) showLevelGained(shared_from_this(), *row->child("levelUp"));
        }
        refreshMoneyNode();
    }

    void deploy(int row) {
        const CardRecord* hero = heroAt(indexOf(row));
        if (!hero) return;
        if (marchingHeroes() >= ARMY_PLACES)
            return showTip("上阵武将已满" + std::to_string(ARMY_PLACES) + "个，无法上阵新武将");
        if (GetBasicInfo().unit.MaxWorkCard <= marchingHeroes()) return showTip("上阵位已满，请增加上阵位");
        if (marchesAlready(heroes[size_t(indexOf(row))])) return showTip("不能上阵相同名字的武将");
        fill(HandleSetisWorkCallBack, &HeroLayer::refresh);
        GetCardMgr().setCardisWork(hero->UUID, 0);
    }

    const std::shared_ptr<TableView> list = child<TableView>("heroes");
    const double foot = list->position.y - list->size.h / 2, top = foot + list->size.h;
    const std::shared_ptr<HeroShopBar> shop = add(make<HeroShopBar>());
    HeroTab tab = HEROES_MARCHING;
    std::vector<HeroEntry> heroes;  // the heroes of the tab
    LevelPresses checkMenuTable;    // counts the presses of the level buttons, by the hero's position in the march
    coin purse;                     // the amount of gold for which the buttons were last updated
};

// Returns a button of the open layer. `who` is a position in the list, or a function that selects one.
template <class Who>
std::shared_ptr<Button> heroButton(Who who, const char* member) {
    auto layer = findView<HeroLayer>();
    return layer ? layer->buttonAt(who, member) : nullptr;
}

}  // namespace

std::vector<HeroEntry> heroesOf(HeroTab tab) {
    return tab == HEROES_MARCHING ? onTheMarch() : tab == HEROES_RESTING ? atRest() : heroesOnSale();
}
int64_t marchingHeroes() {
    return std::ranges::count_if(GetCardMgr().units,
                                 [](auto& one) { return CheckIsCard(one.second.DataID) && one.second.marches(); });
}

CardRecord* HeroEntry::unit() const { return uuid ? GetCardMgr().getUnit(uuid) : nullptr; }
Row<CardRow> HeroEntry::data() const {
    const CardRecord* hero = unit();
    return Repository.Card[hero ? hero->DataID : dataId];
}

NodePtr CardLayer_init(const NodePtr& parent) {
    auto layer = popCacheLayer("SMGui03");
    if (!layer) pushCacheLayer("SMGui03", layer = make<HeroLayer>());
    return parent->add(layer);
}

// ---- For other screens. These functions do nothing while the layer is closed

void showHeroTab(HeroTab tab) {
    if (auto layer = findView<HeroLayer>()) layer->showCardTab(tab);
}
void CardLayerRefreshView() {
    if (auto layer = findView<HeroLayer>()) layer->refresh();
}
void refreshCardCellAtIndex(int index) {
    if (auto layer = findView<HeroLayer>()) layer->refreshHeroRow(index);
}
void refreshFlagNode() {
    if (auto layer = findView<HeroLayer>()) layer->refreshEnsignRow();
}
void openHeroDetail(int index) {
    if (auto layer = findView<HeroLayer>()) layer->openDetail(index);
}

static void askForPlace(int64_t price, std::function<void()> buy) {
    if (GetBasicInfo().unit.Gold < price) showTip("钻石不足");
    else showTip02("确定要花费" + std::to_string(price) + "钻石增加一个上阵位置吗？", std::move(buy));
}

void buyHeroPlace() {
    auto buy = [] {
        AddWorkCardCountCallback.fillOnce([] { showHeroTab(HEROES_MARCHING); });
        GetBasicInfo().AddWorkCardCount();
    };
    if (const int64_t price = workPlacePrice(GetBasicInfo().unit)) askForPlace(price, buy);
    else buy();
}

void buyTreasurePlace() {
    askForPlace(treasurePlacePrice(GetBasicInfo().unit), [] {
        AddWorkTreasureCountCallback.fillOnce([] { TreasureLayerRefreshView(); });
        AddWorkTreasureCount();
    });
}

void openDragonSoul(bool fromGuide, std::function<void()> seen) {
    if (refused(whyDragonSoulIsShut())) return;
    if (fromGuide) refreshFlagNode();
    SoulLayer_init(fromGuide, std::move(seen));
}

// ---- What the guide points at

std::shared_ptr<Button> getLevelupMenuPoint() { return heroButton(0, "levelUp"); }
std::shared_ptr<Button> getNextLevelPoint() {
    const auto ten = heroButton(nextToRaise, "levelUp10");
    const bool offered = ten && ten->parent()->visible && ten->enabled;
    return offered ? ten : heroButton(nextToRaise, "levelUp");
}
std::shared_ptr<Button> getCardDetailMenuPoint() { return heroButton(0, "detail"); }
std::shared_ptr<Button> getRisingCardMenuPoint() { return heroButton(firstToRise, "detail"); }
std::shared_ptr<Button> getBuyCardMenuPoint() { return heroButton(0, "buy"); }
std::shared_ptr<Button> getSetWorkMenuPoint() { return heroButton(firstToDeploy, "deploy"); }
std::shared_ptr<Button> getAddWorkCountPoint() { return heroButton(int(marchingHeroes()), "add"); }
std::shared_ptr<Button> getSoulOpenMenuPoint() { return heroButton(-1, "open"); }
std::shared_ptr<Button> getTopMenuPosition(HeroTab tab) {
    auto layer = findView<HeroLayer>();
    return layer ? layer->child<Button>("tab" + std::to_string(tab)) : nullptr;
}
