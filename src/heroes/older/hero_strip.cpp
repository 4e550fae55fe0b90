#include "heroes/older/hero_strip.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_list.h"
#include "heroes/readiness.h"
#include "items/item_looks.h"
#include "net/network_wait.h"
#include "profile/army_mgr.h"
#include "profile/feature_gates.h"

static std::vector<int64_t> heroesFromLevel(int64_t level) {
    std::vector<int64_t> heroes;
    for (auto& hero : GetCardMgr().GetAllCardsInfo().owned)
        if (GetCardMgr().getUnit(hero.UUID)->Level >= level) heroes.push_back(hero.UUID);
    return heroes;
}

std::vector<int64_t> olderHeroOrder() {
    const std::vector<int64_t> listed = listedHeroes();
    return listed.empty() ? heroesFromLevel(0) : listed;
}

CardTableView::CardTableView(StripMode mode, std::function<void(int64_t hero)> Card_reset)
    : View("QVGui09.01"), mode(mode), cardID(mode == STRIP_SOUL ? heroesFromLevel(OpenLv_Soul) : olderHeroOrder()) {
    onRow("QVMenu0901_01", [this, Card_reset](int place) {
        if (cardID[size_t(place - 1)] != chosen) Card_reset(cardID[size_t(place - 1)]);
    });
    watch(GetArmyMgr(), [this] { child<TableView>("strip")->reload(); });
}

void CardTableView::refreshCardTableView(int64_t hero) {
    const bool opens = std::exchange(chosen, hero) == 0;
    if (!StopShowCloseTip()) fakeValue.clear();
    std::erase_if(cardID, [](int64_t id) { return !GetCardMgr().getUnit(id); });
    showRows("strip", cardID.size(), &CardTableView::fillCell);
    if (const auto place = std::ranges::find(cardID, chosen); opens && place != cardID.end())
        child<TableView>("strip")->scrollToRow(std::max(int(place - cardID.begin()), 1));
}

void CardTableView::showLevelAhead(int64_t hero, int64_t level) {
    fakeValue[hero] = level;
    const int place = int(std::ranges::find(cardID, hero) - cardID.begin()) + 1;
    if (auto cell = child<TableView>("strip")->shown(place)) fillCell(*cell, place);
}

void CardTableView::fillCell(Node& cell, int place) {
    const CardRecord* hero = GetCardMgr().getUnit(cardID[size_t(place - 1)]);
    if (!hero) return;
    const auto ahead = fakeValue.find(hero->UUID);
    auto face = cell.child<Plate>("face");
    face->show(GetCardAvatar(hero->DataID), GetCardShowQuality(int(hero->Quality)).tier);
    face->setStars(getCardStar(hero->DataID));
    writeInQuality(*cell.child<Label>("name"), nameWithQuality(hero->DataID, hero->Quality),
                   GetCardShowQuality(int(hero->Quality)).tier);
    cell.child<Label>("level")->set("Lv." + std::to_string(ahead == fakeValue.end() ? hero->Level : ahead->second));
    cell.child("marches")->visible = std::ranges::count(GetAllCardsInAllMission(), hero->UUID) > 0;
    cell.child("point")->visible = mode == STRIP_ITEM && GetIsHaveItemCanShowRedPointByCardUUID(hero->UUID);
    auto button = cell.child<Button>("choose");
    button->tag = place;
    button->selected = hero->UUID == chosen;
}

std::shared_ptr<CardTableView> Card_createtableView(View& screen, StripMode mode,
                                                    std::function<void(int64_t hero)> Card_reset) {
    return screen.child("heroes")->add(make<CardTableView>(mode, std::move(Card_reset)));
}
