#include "modes/challenges/list_parts.h"

#include "dialogs/currencies.h"
#include "dialogs/tooltip.h"
#include "heroes/hero_looks.h"
#include "items/drops.h"
#include "runtime/text.h"
#include "ui/display.h"

std::string timesText(int64_t count) {
    return "x" + (count < 10000 ? std::to_string(count) : plainNumber(double(count) / 10000) + "万");
}

std::vector<Reward> prizesOfDrops(const std::vector<int64_t>& drops) {
    std::vector<Reward> prizes;
    for (const DropItem& item : GetAllItemsWithDropID(drops).flat) prizes.push_back(rewardOf(item));
    return prizes;
}

void fillPrizes(Node& row, const std::vector<Reward>& prizes, std::string (*countText)(int64_t)) {
    for (size_t n = 0; auto cell = std::dynamic_pointer_cast<Button>(row.find("prize" + std::to_string(n + 1))); ++n) {
        cell->visible = n < prizes.size();
        if (!cell->visible) continue;
        const auto& [kind, id, count] = prizes[n];
        const ThingLook look = lookOf(id).value_or(ThingLook{.picture = RewardTypePic(kind)});
        auto plate = cell->child<Plate>("icon");
        plate->show(GetSF(look.picture), look.quality);
        plate->setCount(count <= 0 ? "" : countText ? countText(count) : std::to_string(count));
        addTip(cell, prizes[n]);
    }
}

std::shared_ptr<Button> fillHeroCell(Node& cell, const HeroCell& hero) {
    const auto row = Repository.Card[hero.dataId];
    auto button = cell.child<Button>("hero");
    button->visible = row && !hero.locked;
    cell.child("lock")->visible = hero.locked;
    if (!button->visible) return button;
    if (auto card = button->find("card")) showHeroCard(*card, hero.dataId, row->Star, true);
    else if (auto place = button->find("figure")) standHero(*place, hero.dataId, 1);
    else button->child<Plate>("face")->show(GetCardAvatar(hero.dataId), row->Star);
    button->child("advanced")->visible = hero.advanced > 0;
    button->child("advanced")->child<Label>("text")->set("+" + std::to_string(hero.advanced));
    const std::string job = getCardTypeFrame(row->CardType);
    button->child("job")->visible = !job.empty();
    if (!job.empty()) button->child<Sprite>("job")->show(job);
    button->child("banned")->visible = hero.banned;
    checkMenuItemSelectedTableAddMenuItem(button, {"Card", hero.dataId});
    return button;
}

void fillRankBadge(Node& row, int64_t rank, const std::string& words) {
    const bool best = showMedal(row, rank);
    row.child<Panel>("ground")->style = "SMCommon09_0" + std::to_string(best ? 3 + rank : 7) + ".png";
    row.child<Label>("rank")->set(best ? "" : words.empty() ? std::to_string(rank) : words);
}

std::shared_ptr<Button> findButton(const NodePtr& within, const std::string& name) {
    return within ? std::dynamic_pointer_cast<Button>(within->find(name)) : nullptr;
}
