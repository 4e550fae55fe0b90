#include "items/older/forge.h"

#include "dialogs/get_way.h"
#include "dialogs/purchases.h"
#include "dialogs/stat_lists.h"
#include "dialogs/top_bar.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "heroes/hero_looks.h"
#include "heroes/older/development.h"
#include "heroes/older/hero_strip.h"
#include "heroes/older/raise_looks.h"
#include "heroes/readiness.h"
#include "home/town/buildings.h"
#include "items/equipment/item_mgr.h"
#include "items/older/enhance_screen.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "ui/display.h"
#include "ui/toast.h"

constexpr int ATTRIBUTE_ROWS = 2, MATERIAL_CELLS = 4;
constexpr double TAB_STEP = 78;

ForgeView::ForgeView(ForgeTab tab, const std::string& screen, int first)
    : HeroPage("QVGui" + screen, "gui" + screen + "Table.gamelayer", gui30Data->cardUUID),
      slot(std::clamp(first, 1, OLDER_SLOTS)),
      tab(tab) {
    for (int n = FORGE_ENHANCE; n <= FORGE_NAMING; ++n)
        on("QVMenu09_0" + std::to_string(n), [this, n] { chooseTab(ForgeTab(n)); });
    on("QVMenu09_07", [this] { openDevelopment(DEVELOP_QUALITY, hero().UUID, whileOpen(&View::close)); });
    // The cells belong to a shared layout, so their handlers get the name of the current screen.
    const std::string tapsSlot = "QVMenu" + screen + "__Click_equip", tapsMaterial = "QVMenu" + screen + "_Click_prop";
    for (int n = 1; n <= OLDER_SLOTS; ++n) child<Button>("slot" + std::to_string(n))->handler = tapsSlot;
    for (int n = 1; n <= MATERIAL_CELLS; ++n) child<Button>("material" + std::to_string(n))->handler = tapsMaterial;
    on(tapsSlot, [this](int tapped) {
        if (tapped != slot) choose(hero().UUID, tapped);
    });
    on(tapsMaterial,
       [this](int cell) { ShowGetWay(propInfo[size_t(cell - 1)].goods, propInfo[size_t(cell - 1)].count); });
    strip = Card_createtableView(*this, STRIP_ITEM, [this](int64_t other) { choose(other, 1); });
    watch(GetPackageMgr());
    watch(GetBasicInfo());
    runTopBar(*this);
}

// ---- What the forge shows

void ForgeView::refresh() {
    strip->refreshCardTableView(hero().UUID);
    showHero();
    showTabs();
    showOlderPiece(*child<Plate>("piece"), piece());
    writePieceName(*child<Label>("pieceName"), piece());
    child<Stars>("pieceStars")->count = starOfPiece(piece());
    child<Label>("pieceStrength")->set("装备评分 " + std::to_string(GetItemFightStrenth(piece(), job())));
    child<Label>("pieceLevel")
        ->set("等级 " + std::to_string(piece().Level) + "/" + std::to_string(getItemCurrQualityMaxLv(piece())));
    showPanel();
}

void ForgeView::showHero() {
    auto name = child<Label>("heroName");
    name->set(nameWithQuality(hero().DataID, hero().Quality));
    name->colour = GetCardNameColorFlag(int(hero().Quality));
    child<Sprite>("job")->show(GetCardJobFlag(job()));
    child("toHero")->visible = gui09Data->isCanGoToCard;
    for (int n = 1; n <= OLDER_SLOTS; ++n) {
        const int64_t worn = hero().ItemID[size_t(n - 1)];
        auto cell = child("slot" + std::to_string(n));
        showOlderPiece(*cell->child<Plate>("worn"), olderPiece(worn));
        showQualityPips(*cell->child("pips"), olderPiece(worn).Quality + 1);
        cell->child("chosen")->visible = n == slot;
        cell->child("ready")->visible = hasPoint(worn);
        cell->child("rises")->visible = tab == FORGE_ENHANCE && getItemIsCanLvUp(worn);
        const int64_t suit = tab == FORGE_NAMING ? olderPiece(worn).SuitLV : 0;
        cell->child<Label>("suit")->set(suit ? getItemSuitLvStr(suit) : "");
    }
    standHero(*child("figure"), hero().DataID, 1.1);
}

void ForgeView::showTabs() {
    selectTab("tab", tab);
    child("tab3")->visible = tab == FORGE_WASH || starOfPiece(piece()) >= Gui12_Open_Need;
    child("tab4")->visible = tab == FORGE_NAMING || hero().Level >= Gui14_Open_Need;
    child("tab4")->position.x = child("tab3")->position.x + (child("tab3")->visible ? TAB_STEP : 0);
    child("tab1_point")->visible = GetIsHaveItemCanQualityUpByCardUUID(hero().UUID);
    child("tab2_point")->visible = GetIsHaveItemCanStarUpByCardUUID(hero().UUID);
    child("tab4_point")->visible = GetIsHaveItemCanSuitLvUpByCardUUID(hero().UUID);
}

void ForgeView::showAttributes(const std::optional<ItemRecord>& next) {
    const auto now = GetStatsTabWithCardStats(baseStatsOf(piece(), job()));
    const auto then = GetStatsTabWithCardStats(baseStatsOf(next.value_or(piece()), job()));
    for (size_t i = 0; i < ATTRIBUTE_ROWS; ++i) {
        auto row = child("attribute" + std::to_string(i + 1));
        row->visible = i < now.size() && i < then.size();
        if (!row->visible) continue;
        row->child<Label>("what")->set(now[i].name);
        row->child<Label>("now")->set(int64_t(now[i].amount));
        row->child("next")->visible = next.has_value();
        row->child<Label>("then")->set(int64_t(then[i].amount));
    }
}

void ForgeView::showMoney(int64_t money, const std::string& button) {
    child(button)->child<Label>("price")->set(moneyPriceText(money));
}

void ForgeView::showPrice(const std::optional<ForgePrice>& price, const std::string& button) {
    child(button)->visible = price.has_value();
    if (auto full = find("full")) full->visible = !price;
    showMoney(price ? price->money : 0, button);
    propInfo = price ? price->materials : std::vector<ForgePrice::Material>();
    for (size_t i = 0; i < MATERIAL_CELLS; ++i) {
        auto cell = child<Button>("material" + std::to_string(i + 1));
        cell->visible = i < propInfo.size();
        if (cell->visible) showMaterial(*cell, propInfo[i].goods, propInfo[i].count);
    }
}

// ---- Taps in the forge

void ForgeView::choose(int64_t wantedHero, int wantedSlot) {
    if (wantedHero != uuid) select(wantedHero);
    slot = wantedSlot;
    if (!serves()) return gui09Init(1, wantedHero, gui09Data->isCanGoToCard);
    refresh();
    chosen();
}

void ForgeView::chooseTab(ForgeTab wanted) {
    if (wanted == FORGE_WASH && starOfPiece(piece()) < Gui12_Open_Need)
        return showTip("装备" + std::to_string(Gui12_Open_Need) + "星解锁洗练功能");
    if (wanted == tab) return;
    switch (wanted) {
        case FORGE_ENHANCE:
            return gui09Init(slot, hero().UUID, gui09Data->isCanGoToCard);
        case FORGE_STARS:
            return gui10Init(slot, hero().UUID);
        case FORGE_WASH:
            return gui12Init(slot, hero().UUID);
        case FORGE_NAMING:
            return gui14Init(slot, hero().UUID);
    }
}

bool ForgeView::canPay(const ForgePrice& price) {
    if (!checkMoney(price.money)) return false;
    for (auto [goods, count] : price.materials)
        if (heldGoods(goods) < count) return ShowGetWay(goods, count), false;
    return true;
}

// ---- The server's answers about improved pieces

void ForgeView::await(Slot<int64_t, Value>& answer, const std::string& success, std::map<int64_t, const char*> refusals,
                      std::function<void()> then) {
    refusals.insert({{FORGE_NO_MONEY, "金币不足"}, {FORGE_NO_MATERIAL, "材料不足"}});
    fill(answer, [=, this, before = piece()](int64_t error) {
        if (refused(error, refusals)) return;
        refresh();
        celebrate(success, before);
        if (then) then();
        StrengthenRefreshCallback();
    });
}

void ForgeView::celebrate(const std::string& words, const ItemRecord& before) {
    playEffect(tab == FORGE_ENHANCE ? "level_up" : "star_up");
    cheerHero(*child("figure"));
    if (starOfPiece(piece()) > starOfPiece(before) && piece().UUID == before.UUID)
        dropStar(*child<Stars>("pieceStars"), starOfPiece(piece()));

    auto effects = child("effects");
    effects->removeChildren();
    auto flash = effects->add(loadLayout("QVGui09.02", "flash"));
    flash->child<Label>("words")->set(words);
    flash->child("light")->run(fadeTo(0.5, 0));
    flash->run(sequence({delay(1.4), removeSelf()}));

    const auto was = GetStatsTabWithCardStats(baseStatsOf(before, job()));
    const auto now = GetStatsTabWithCardStats(baseStatsOf(olderPiece(before.UUID), job()));
    for (size_t i = 0; i < std::min(was.size(), now.size()); ++i) {
        const int64_t gain = int64_t(now[i].amount) - int64_t(was[i].amount);
        if (gain <= 0) continue;
        auto line = effects->add(loadLayout("QVGui09.02", "gain"));
        line->child<Label>("words")->set(now[i].name + "+" + std::to_string(gain));
        line->visible = false;
        line->run(sequence({delay(0.7 + 0.2 * double(i)), show(), moveBy(0.5, {0, 40}), removeSelf()}));
    }
}

// ---- Opening the forge

bool enterForge(int64_t hero) {
    if (refused(whyBuildingIsShut(Building_ZBQG))) return false;
    const auto heroes = olderHeroOrder();
    if (heroes.empty()) return false;
    const CardRecord* wanted = GetCardMgr().getUnit(hero);
    closeView<ForgeView>();
    gui30Data->cardUUID = wanted && !isEnsign(wanted->DataID) ? hero : heroes.front();
    return true;
}

void GotoEquipLvUp(int slot, int64_t hero) {
    const CardRecord* wearer = GetCardMgr().getUnit(hero);
    if (!wearer) return;
    if (slot < 1 || slot > OLDER_SLOTS) slot = 1;
    const int64_t piece = wearer->ItemID[size_t(slot - 1)];
    if (getItemIsCanQualityUp(piece)) gui09Init(slot, hero);
    else if (getItemIsCanStarUp(piece)) gui10Init(slot, hero);
    else if (getItemIsCanSuitLvUp(piece, wearer->Level, hero)) gui14Init(slot, hero);
    else gui09Init(slot, hero);
}
