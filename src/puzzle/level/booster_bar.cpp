#include "puzzle/level/booster_bar.h"

#include "engine/action.h"
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "profile/cooldown.h"
#include "runtime/repository.h"

namespace puzzle {

int64_t energyCharges() {
    const CooldownRecord* charge = GetCooldownMgr().GetCoolDownInfoByID(COOL_ITEM_USE_NUM);
    return charge ? std::min(charge->value(), FULL_CHARGE) : 0;
}

// Shows the charges of the energy bomb. The gauge fills by one charge in 1.2 seconds, and empties at once.
static void refreshEnergyAnimation(Progress& gauge) {
    const double to = double(energyCharges()) / FULL_CHARGE, from = gauge.part = std::min(gauge.part, to);
    gauge.stopActions();
    if (from < to)
        gauge.run(during(1.2 * FULL_CHARGE * (to - from),
                         [&gauge, from, to](Node&, double part) { gauge.part = from + (to - from) * part; }));
}

BoosterBar::BoosterBar(const Level& level, Ref<Node> prompt) : View("Gui17.boosters"), level(level), prompt(prompt) {
    std::vector<Booster> boosters{pItemTypeAddStep};
    for (int item : level.items) boosters.push_back(Booster(item - FIRST_BOOSTER_ITEM));
    const NodePtr row = child("cells");
    const double width = row->size.w / double(boosters.size());
    for (double x = width / 2; Booster booster : boosters) {
        const auto cell = row->add(at(loadLayout("Gui17.boosters", "cell"), {x, row->size.h / 2}));
        x += width;
        const auto button = cell->child<Button>("use");
        button->name = "booster" + std::to_string(booster);
        cell->tag = button->tag = booster;
        if (booster == pItemTypeEnergyBomb) button->handler = "XCMemuDczd01_1";
        cell->child<Sprite>("icon")->show(std::to_string(itemOf(booster)) + ".png");
    }
    watch(GetPackageMgr());
}

void BoosterBar::refresh() {
    prompt->visible = useItemType.has_value();
    if (useItemType) prompt->child<Label>("effect")->set(Repository.Item[itemOf(*useItemType)]->Note);
    for (const NodePtr& cell : child("cells")->children()) {
        const auto booster = Booster(cell->tag);
        cell->visible = booster != pItemTypeAddStep || level.wayPoint == ENERGY_LEVEL || recommended.contains(booster);
        cell->child("armed")->visible = useItemType == booster;
        cell->child("mark")->visible = recommended.contains(booster);
        reSetViewItemCount(*cell, booster);
    }
}

void BoosterBar::reSetViewItemCount(Node& cell, Booster booster) const {
    const int64_t item = itemOf(booster), temporary = GetPackageMgr().getTempItemCount(item);
    const int64_t held = temporary ? temporary : GetPackageMgr().getItemCount(item);
    const bool isBomb = booster == pItemTypeEnergyBomb, usedUp = !isBomb && isUsedUp(booster);
    const auto price = propPrice(item);
    std::string words = price ? "[pic:SMCommon03_01.png]" + std::to_string(*price) : "[ash]×0[/]";
    if (isBomb) words = std::to_string(energyCharges()) + "/" + std::to_string(FULL_CHARGE);
    else if (usedUp) words = "[ash]已用完[/]";
    else if (held) words = (temporary ? "[mint]×" : "[paper]×") + std::to_string(held) + "[/]";
    else if (booster == pItemTypeAddStep) words = "+";
    cell.child<Label>("held")->set(words);
    cell.child("gauge")->visible = isBomb;
    if (isBomb) refreshEnergyAnimation(*cell.child<Progress>("gauge"));
    cell.child("icon")->grey = usedUp || (isBomb && energyCharges() < FULL_CHARGE);
}

bool BoosterBar::isUsedUp(Booster booster) const {
    const auto used = uses.find(itemOf(booster));
    return used != uses.end() && used->second >= Repository.Item[itemOf(booster)]->UseNumber;
}

void BoosterBar::finishedUsedItem(Booster booster) {
    ++uses[itemOf(booster)];
    GetPackageMgr().UseItem(itemOf(booster), 1, level.wayPoint);
    useItemType.reset();
    recommend(booster, false);
}

void BoosterBar::giveTemporary(Booster booster) {
    GetPackageMgr().addTempItem(itemOf(booster) + 100, 1);
    refresh();
}

void BoosterBar::arm(std::optional<Booster> booster) {
    useItemType = booster;
    refresh();
}

void BoosterBar::recommend(Booster booster, bool marked) {
    const NodePtr cell = cellOf(booster);
    if (marked && cell && !isUsedUp(booster)) {
        recommended.insert(booster);
        cell->run(jumpBy(.9, {}, 8, 3));
    } else {
        recommended.erase(booster);
    }
    refresh();
}

NodePtr BoosterBar::cellOf(Booster booster) const { return child("cells")->childWithTag(booster); }

Vec2 BoosterBar::placeOf(Booster booster) const {
    const NodePtr cell = cellOf(booster);
    return (cell ? cell : child("cells"))->boundsInScene().centre();
}

}  // namespace puzzle
