#include "battle/view/damage_statistics.h"

#include "heroes/hero_looks.h"
#include "runtime/repository.h"
#include "ui/view.h"

DamageColumn damageColumn(const GameScene& world, int side) {
    std::map<int, int64_t> byKind;
    for (auto& card : world.allCards)
        if (card->group == side) byKind[card->ID] += int64_t(card->getTotalDamage());
    DamageColumn column;
    for (auto [id, damage] : byKind) {
        column.rows.push_back({id, damage});
        column.TotalDemage += damage;
    }
    std::ranges::stable_sort(column.rows, std::greater(), &DamageColumn::Row::Demage);
    return column;
}

namespace {

class DamageStatistics : public View {
public:
    explicit DamageStatistics(const GameScene& world)
        : View("QVGui26", "gui26Table.gamelayer"),
          FriendData(damageColumn(world, CardGroupFriend)),
          EnemyData(damageColumn(world, CardGroupEnemy)) {
        constexpr size_t ROWS_IN_SIGHT = 6;
        constexpr double ROW_HEIGHT = 43;
        on("QVMenu26_01", &View::close);
        child<Label>("ownTotal")->set("我方 " + std::to_string(FriendData.TotalDemage));
        child<Label>("enemyTotal")->set("敌方 " + std::to_string(EnemyData.TotalDemage));
        const size_t rows = std::max(FriendData.rows.size(), EnemyData.rows.size());
        const double unused = ROW_HEIGHT * double(ROWS_IN_SIGHT - std::clamp<size_t>(rows, 1, ROWS_IN_SIGHT));
        child("list")->size.h -= unused;
        stretchWindow(*child("body"), ROW_HEIGHT, -unused);
        showRows("list", rows, [this](Node& row, int number) {
            showHalf(*row.child("own"), FriendData, size_t(number - 1));
            showHalf(*row.child("enemy"), EnemyData, size_t(number - 1));
        });
    }

private:
    static void showHalf(Node& half, const DamageColumn& column, size_t place) {
        half.visible = place < column.rows.size();
        if (!half.visible) return;
        const auto [id, damage] = column.rows[place];
        half.child<Plate>("face")->show(GetCardAvatar(id), Repository.Card[id]->Star);
        half.child<Label>("name")->set(Repository.Card[id]->Name);
        half.child<Label>("dealt")->set(damage);
        half.child<Progress>("share")->part = damage > 0 ? double(damage) / double(column.TotalDemage) : 0;
    }

    const DamageColumn FriendData, EnemyData;
};

}  // namespace

void gui26Init(const GameScene& world) { openView<DamageStatistics>(world); }
