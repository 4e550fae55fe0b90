#include "heroes/older/hero_strip.h"

#include "dialogs/get_way.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_list.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "ui/display.h"

std::vector<int64_t> olderHeroOrder() {
    std::vector<int64_t> heroes = listedHeroes();
    if (!heroes.empty()) return heroes;
    for (auto& hero : GetCardMgr().GetAllCardsInfo().owned) heroes.push_back(hero.UUID);
    return heroes;
}

void fillHeroStrip(TableView& strip, int64_t chosen, std::function<void(int64_t hero)> choose, int64_t fromLevel,
                   bool (*hasPoint)(int64_t hero)) {
    const bool opens = !strip.fill;
    auto heroes = olderHeroOrder();
    std::erase_if(heroes,
                  [=](int64_t id) { return !GetCardMgr().getUnit(id) || GetCardMgr().getUnit(id)->Level < fromLevel; });
    strip.count = [n = int(heroes.size())] { return n; };
    strip.rowSize = [](int) { return Size{46, 46}; };
    strip.row = [](int, const NodePtr& old) -> NodePtr { return old ? old : loadLayout("QVGui77.03"); };
    strip.fill = [=](Node& cell, int place) {
        const CardRecord* hero = GetCardMgr().getUnit(heroes[size_t(place - 1)]);
        if (!hero) return;
        cell.child<Plate>("face")->show(GetCardAvatar(hero->DataID), GetCardShowQuality(int(hero->Quality)).tier);
        cell.child<Plate>("face")->setLevel(std::to_string(hero->Level));
        cell.child<Plate>("face")->setStars(getCardStar(hero->DataID));
        cell.child("point")->visible = hasPoint && hasPoint(hero->UUID);
        cell.child("chosen")->visible = hero->UUID == chosen;
        cell.child<Button>("choose")->onTap = [choose, id = hero->UUID] { choose(id); };
    };
    strip.reload();
    if (const auto place = std::ranges::find(heroes, chosen); opens && place != heroes.end())
        strip.scrollToRow(std::max(int(place - heroes.begin()) - 1, 1));
}

std::string moneyPriceText(int64_t money) {
    const std::string amount = shortCount(money);
    return "[pic:SMCommon03_03.png] " + (GetBasicInfo().unit.Money < money ? "[red]" + amount + "[/]" : amount);
}

void showMaterial(Button& slot, int64_t goods, int64_t needed) {
    constexpr Colour RED{186, 51, 38, 255}, INK{42, 35, 32, 255};
    const int64_t held = heldGoods(goods);
    slot.child<Plate>("icon")->show(Repository.Goods[goods]->Icon);
    slot.child("icon")->grey = held < needed;
    auto count = slot.child<Label>("count");
    count->set(std::to_string(held) + "/" + std::to_string(needed));
    count->colour = held < needed ? RED : INK;
    slot.onTap = [=] { ShowGetWay(goods, needed); };
}
