#include "battle/view/hero_damage.h"

#include "battle/sides.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "runtime/coin.h"

double sumOf(const DamageByHero& dealt) {
    double sum = 0;
    for (auto& [hero, damage] : dealt) sum += damage;
    return sum;
}

std::string damageText(double damage) { return coin::create(int64_t(std::ceil(damage))).getcoinstring(); }

static std::shared_ptr<Layout> damageEntry(const CardRecord& hero) {
    const auto row = Repository.Card[hero.DataID];
    auto entry = loadLayout("SMGui14.05");
    entry->child<Plate>("face")->show(GetCardAvatar(hero.DataID), row->Star);
    entry->child<Plate>("face")->setStars(row->Star);
    entry->child<Label>("name")->set(row->Name);
    entry->child<Label>("advanced")->set(hero.Advanced > 0 ? "+" + std::to_string(hero.Advanced) : "");
    entry->child<Label>("level")->set("Lv." + std::to_string(hero.TempLevel));
    entry->child<Label>("medals")->set("[pic:SMCommon03_02.png]+" + std::to_string(hero.Level));
    return entry;
}

HeroDamage::HeroDamage(MissionType mode, double width, double rowHeight) {
    // Factors by which one or two heroes are enlarged; they are placed one below the other.
    constexpr double GAP = 3, PAIR = 1.4, ALONE = 2;
    const auto heroes = fightingHeroes(mode == MissionType_Tower ? ArmyType_Tower : 0);
    const size_t columns = heroes.size() > 2 ? 2 : 1;
    const double factor = columns == 2 ? 1 : heroes.size() == 2 ? PAIR : ALONE;
    rowHeight *= factor;
    size = {width, rowHeight * double((heroes.size() + columns - 1) / columns)};
    anchor = {0, 1};
    for (const CardRecord* hero : heroes) {
        const double column = double(entries.size() % columns), row = double(entries.size() / columns);
        auto entry =
            add(at(damageEntry(*hero), {width * (column + .5) / double(columns), size.h - rowHeight * (row + .5)}));
        entry->scale = Vec2{1, 1} * (factor * (width / 2 - GAP) / entry->size.w);
        entries.push_back({hero->UUID, entry});
    }
}

void HeroDamage::show(const DamageByHero& dealt) {
    const double sum = sumOf(dealt);
    for (auto& [uuid, node] : entries) {
        const double damage = dealt.contains(uuid) ? dealt.at(uuid) : 0;
        node->child<Progress>("share")->part = sum > 0 ? damage / sum : 0;
        node->child("share")->child<Label>("text")->set(damageText(damage));
    }
}
