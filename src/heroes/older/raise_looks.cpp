#include "heroes/older/raise_looks.h"

#include "engine/effects.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/hero_looks.h"
#include "heroes/older/older_rules.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "runtime/repository.h"
#include "ui/display.h"
#include "ui/layout_effects.h"

void showQualityPips(Node& pips, int64_t quality) {
    const auto [step, tier] = GetCardShowQuality(int(quality));
    for (int n = 1; n <= 6; ++n) {
        auto pip = pips.child<Sprite>("pip" + std::to_string(n));
        pip->visible = n <= step;
        pip->show(getCardQualitySpriteFrame2(tier));
    }
}

void showQualityLadder(Node& ladder, int64_t quality) {
    constexpr std::array TIERS{"白", "绿", "蓝", "紫", "橙", "红"};
    const auto [step, tier] = GetCardShowQuality(int(quality));
    const bool red = tier == std::ssize(TIERS);
    int left = 1;
    while (quality + left < TOP_QUALITY && GetCardShowQuality(int(quality) + left).tier == tier) ++left;
    for (int n = 1; n <= std::ssize(TIERS); ++n)
        ladder.child("tier" + std::to_string(n))->scale = n == tier ? Vec2{1.35, 1.35} : Vec2{1, 1};
    ladder.child<Progress>("climbed")->part = red ? 1 : (tier - 1 + double(step) / (step + left)) / (TIERS.size() - 1);
    const std::string goal = red ? "达到最高品阶" : std::string("晋为") + TIERS[size_t(tier)] + "色武将";
    ladder.child<Label>("ahead")->set(quality >= TOP_QUALITY ? "已是最高的红色品阶"
                                                             : "再升品" + std::to_string(left) + "次，" + goal);
}

void cheerHero(Node& place) {
    for (auto& node : place.children())
        if (auto figure = std::dynamic_pointer_cast<Figure>(node))
            figure->play("Celebrate"), figure->queue("Standby", true);
}

void dropStar(Stars& stars, int number) {
    const double step = std::min(stars.side, (stars.size.w - stars.side) / (stars.of - 1));
    auto star = stars.add(loadLayout("QVGui30.01", "newStar"));
    star->position = {stars.size.w / 2 + (number - (stars.of + 1) / 2.) * step, stars.size.h / 2};
    playAndRemove(*star);
}

// Prices that the player can't pay are written in a red that is readable on gold.
std::string moneyPriceText(int64_t money) {
    const std::string amount = shortCount(money);
    return "[pic:SMCommon03_03.png] " + (GetBasicInfo().unit.Money < money ? "[#7c1f12]" + amount + "[/]" : amount);
}

void showMaterial(Node& cell, int64_t goods, int64_t needed) {
    const int64_t held = heldGoods(goods);
    cell.child<Plate>("icon")->show(Repository.Goods[goods]->Icon);
    cell.child("icon")->grey = held < needed;
    auto count = cell.child<Label>("count");
    count->set(shortCount(held) + "/" + std::to_string(needed));
    count->colour = colourOf(held < needed ? "red" : "ink");
}
