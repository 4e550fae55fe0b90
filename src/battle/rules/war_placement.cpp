// Where the armies of the country war stand: blocks of soldiers with the heroes behind them.
#include "battle/rules/animation_names.h"
#include "battle/rules/world.h"

namespace {

using WarRow = std::vector<Card*>;
using Places = std::vector<std::pair<Card*, Vec2>>;

constexpr double RUN = 2000;  // a distance in points that is longer than the way to any enemy

double backwards(int side) { return side == CardGroupFriend ? -1 : 1; }

// Returns the soldiers or the heroes of a side in groups with the same attack range, the shortest range first.
std::vector<WarRow> byDistance(WarRow cards, bool soldiers) {
    std::erase_if(cards, [&](Card* card) { return card->isSoldier() != soldiers; });
    std::ranges::stable_sort(cards, {}, &Card::Distance);
    std::vector<WarRow> groups;
    for (Card* card : cards) {
        if (groups.empty() || groups.back()[0]->Distance != card->Distance) groups.emplace_back();
        groups.back().push_back(card);
    }
    return groups;
}

// Lets every figure run at its nearest enemy. Their reaches vary a little, so that a line doesn't stop all at once.
void charge(GameScene& world) {
    for (Card* card : world.cards) {
        card->isOn = card->isCanDoAction = true;
        card->Distance *= double(9 + world.random.pick(3)) / 10;
        card->groupMoveX = card->posX - backwards(card->group) * RUN;
        card->groupMoveY = card->posY;
    }
    for (Card* card : world.cards) {
        card->resetState();
        if (const Card* target = card->cwSeachNearestTargets()) card->moveTo(target->posX, target->posY, MoveSpeed);
    }
}

// Arranges a side in lines: the first group of heroes in front, then two columns of soldiers in each line, and the
// second group of heroes behind the fourth line. Further heroes stay where they are.
void formLines(const std::vector<WarRow>& soldiers, const std::vector<WarRow>& heroes, double back, Places& places) {
    constexpr double LONELY_Y = 160, FIRST_Y = 28, LINE_STEP = 23, ASIDE[] = {15, -10, -15, 15};
    constexpr size_t BEFORE_HEROES = 6;  // first column of the line behind which the second group of heroes stands
    if (soldiers.empty()) return;
    double x = soldiers[0][0]->posX;
    if (!heroes.empty())
        for (Card* hero : heroes[0])
            places.push_back({hero, {x - back * 30, heroes[0].size() == 1 ? LONELY_Y : hero->posY}});
    for (size_t column = 0; column < soldiers.size(); column += 2) {
        double y = FIRST_Y;
        for (size_t i = 0; i < 5; ++i)
            for (size_t pair = column; pair < std::min(column + 2, soldiers.size()); ++pair)
                if (i < soldiers[pair].size())
                    places.push_back({soldiers[pair][i], {x, std::exchange(y, y + LINE_STEP)}});
        x += back * (column == BEFORE_HEROES ? 35 : 25);
        if (column != BEFORE_HEROES) continue;
        for (size_t i = 0; heroes.size() > 1 && i < heroes[1].size(); ++i)
            places.push_back({heroes[1][i], {x, heroes[1][i]->posY + (i < std::size(ASIDE) ? ASIDE[i] : 0)}});
        x += back * 35;
    }
}

}  // namespace

// Places both armies in columns. Fighters with different attack ranges stand in different columns, so that no place is
// used twice.
void GameScene::cwfixPosId() {
    constexpr size_t COLUMN = 5, PAIR = 2;
    constexpr double SOLDIERS_Y = 65, SHIFTED_Y = 80, HEROES_Y = 100;
    entrances.clear();
    for (int side : {CardGroupFriend, CardGroupEnemy}) {
        Blocks& blocks = rows[size_t(side)] = {.heroes = byDistance(currentCards[side], false)};
        double x = side == CardGroupFriend ? 550 : 700;
        for (const WarRow& group : byDistance(currentCards[side], true))
            for (size_t i = 0; i < group.size(); ++i) {
                if (i % COLUMN == 0) blocks.soldiers.emplace_back();
                blocks.soldiers.back().push_back(group[i]);
                group[i]->setPos(x, (i / COLUMN % 2 ? SHIFTED_Y : SOLDIERS_Y) + 30 * double(i % COLUMN));
                if (i % COLUMN == COLUMN - 1 || i + 1 == group.size()) x += backwards(side) * 30;
            }
        for (const WarRow& group : blocks.heroes)
            for (size_t i = 0; i < group.size(); ++i) {
                group[i]->setPos(x, HEROES_Y + 60 * double(i % PAIR));
                if (i % PAIR == PAIR - 1 || i + 1 == group.size()) x += backwards(side) * 45;
            }
    }
    charge(*this);
}

void GameScene::cwfixPosIdStep2() {
    march = {.seconds = 1, .arrived = [this] { cwFixAllfriendcards(); }};
    for (const Blocks& blocks : rows) {
        for (const WarRow& column : blocks.soldiers)
            for (size_t i = 0; i < column.size(); ++i)
                march.places.push_back({column[i], column[i]->position() + Vec2{0, i < 2 ? -30. : 50.}});
        for (const WarRow& group : blocks.heroes)
            for (size_t i = 0; i < group.size(); ++i)
                march.places.push_back({group[i], group[i]->position() + Vec2{0, i % 2 ? -10. : 10.}});
    }
    for (Card* card : cards) {
        card->isOn = card->isCanDoAction = false;
        card->resetState();
        card->setAnimationName(WALK, true);
    }
}

// Brings the blocks of soldiers into lines, first along the field and then across it. Then all fighters advance a few
// steps together, and charge.
void GameScene::cwFixAllfriendcards() {
    constexpr double TOGETHER = 0.6;  // the seconds for which all blocks advance together before they charge
    Places lines;
    for (int side : {CardGroupFriend, CardGroupEnemy})
        formLines(rows[size_t(side)].soldiers, rows[size_t(side)].heroes, backwards(side), lines);
    auto advance = [this] {
        march = {.seconds = TOGETHER, .arrived = [this] { charge(*this); }};
        for (Card* card : cards)
            march.places.push_back({card, card->position() - Vec2{backwards(card->group) * MoveSpeed * TOGETHER, 0}});
    };
    march = {lines, 1.5, [=, this] { march = {lines, 0.5, advance}; }};
    for (auto& [card, place] : march.places) place.y = card->posY;
}

void GameScene::marchUpdate() {
    if (!march.arrived) return;
    const bool arrives = delta >= march.seconds;
    for (auto& [card, place] : march.places)
        card->setPos(arrives ? place : card->position() + (place - card->position()) * (delta / march.seconds));
    march.seconds -= delta;
    if (arrives) std::exchange(march, {}).arrived();
}
