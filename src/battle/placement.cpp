// Where the sides of a fight stand, how they enter, and how they close up again.
#include "battle/formation.h"
#include "battle/world.h"

namespace {

// Rows in the order in which they fill.
constexpr int LAND_ROWS[] = {3, 6, 8, 10, 2, 12, 5, 11, 1, 9, 7, 4};
constexpr int SKY_ROWS[] = {3, 6, 2, 5, 1, 4};

constexpr double ADVANCE = 480;  // everyone sets out for a point that far ahead, and stops where he reaches an enemy
constexpr double CAMP_BEHIND = 20;
constexpr double ENTRANCE_STEP = 0.25, APPEAR_SECONDS = 0.5;
constexpr double FrontSub = 60, NonFrontSub = 110;  // gaps that the fronts may leave
constexpr double REGROUP_SPEED = 30;

int ahead(const Card& card) { return card.group == CardGroupFriend ? 1 : -1; }

}  // namespace

void GameScene::fixPosId() {
    for (int side : {CardGroupFriend, CardGroupEnemy}) {
        size_t land = 0, sky = 0;
        for (Card* card : currentCards[side])
            card->initrow = card->PosType == CardPosTypeFront ? SKY_ROWS[sky++ % std::size(SKY_ROWS)]
                                                              : LAND_ROWS[land++ % std::size(LAND_ROWS)];
        groupOffsetX[side] = side == CardGroupFriend ? ADVANCE : -ADVANCE;
    }

    struct Waiting {
        Card* card;
        int order;
    };
    std::array<std::vector<Waiting>, SIDES> waiting;
    for (Card* card : cards) {
        Vec2 start = GetCardInitPos(card->isbasecamp, card->PosType, card->group, card->initrow);
        if (card->isbasecamp) start.x -= CAMP_BEHIND * ahead(*card);
        card->setPos(start);
        card->hidden = !card->isbasecamp;
        if (card->isbasecamp) continue;
        card->groupMoveX = start.x + ADVANCE * ahead(*card);
        card->groupMoveY = start.y;
        const int order = GameRdm(1, 10);
        if (card->AttackType == 1 || card->AttackType == 2) waiting[size_t(card->group)].push_back({card, order});
    }

    // Melee first; among equals by chance.
    entrances.clear();
    for (auto& side : waiting) {
        std::ranges::stable_sort(side, [](const Waiting& a, const Waiting& b) {
            return std::pair(a.card->AttackType, -a.order) < std::pair(b.card->AttackType, -b.order);
        });
        for (size_t i = 0; i < side.size(); ++i) entrances.push_back({side[i].card, ENTRANCE_STEP * double(i)});
    }
}

// ---- Country war: blocks of soldiers with the heroes behind them. Everyone is there at once and runs at his nearest enemy.

void GameScene::cwfixPosId() {
    constexpr int COLUMN = 5, PAIR = 2;
    constexpr double SOLDIERS_Y = 65, SHIFTED_Y = 80, HEROES_Y = 100, RUN = 2000;
    entrances.clear();
    for (int side : {CardGroupFriend, CardGroupEnemy}) {
        auto order = currentCards[side];
        std::ranges::stable_sort(order, {}, &Card::Distance);
        const double back = side == CardGroupFriend ? -1 : 1;
        auto place = [&](Card& card, double x, double y) {
            card.setPos(x, y);
            card.groupMoveX = x - back * RUN, card.groupMoveY = card.targetY = y;
            card.isOn = true;
            card.Distance *= GameRdm(9, 11) / 10.;
        };
        double x = side == CardGroupFriend ? 550 : 700;
        // Each reach begins a column of its own, so that nobody stands on a place that is taken.
        auto eachReach = [&](bool soldiers, size_t most, double step, auto use) {
            size_t count = 0, column = 0;
            double reach = -1;
            for (Card* card : order) {
                if (card->isSoldier() != soldiers) continue;
                if (card->Distance != reach || count == most) {
                    if (count > 0) x += back * step, ++column;
                    if (card->Distance != reach) column = 0;
                    count = 0, reach = card->Distance;
                }
                use(*card, count++, column);
            }
            if (count > 0) x += back * step;
        };
        eachReach(true, COLUMN, 30, [&](Card& card, size_t i, size_t column) {
            place(card, x, (column % 2 ? SHIFTED_Y : SOLDIERS_Y) + 30 * double(i));
        });
        eachReach(false, PAIR, 45, [&](Card& card, size_t i, size_t) { place(card, x, HEROES_Y + 60 * double(i)); });
    }
    for (Card* card : cards) {
        card->resetState();
        if (const Card* target = card->seachNearestTargets()) card->moveTo(target->posX, target->posY, MoveSpeed);
    }
}

void GameScene::stepEntrances() {
    for (auto& entrance : entrances) {
        Card& card = *entrance.card;
        if (time < entrance.at || card.isDead()) continue;
        if (!std::exchange(entrance.seen, true)) {
            card.hidden = false;
            tell({.kind = Cue::Appear, .card = &card});
        }
        if (card.isOn || time < entrance.at + APPEAR_SECONDS) continue;
        card.isOn = true;
        card.resetState();
        if (!card.checkAppearSkill()) card.moveTo(card.groupMoveX, card.groupMoveY, MoveSpeed);
    }
    std::erase_if(entrances, [](const Entrance& entrance) { return entrance.card->isOn || entrance.card->isDead(); });
}

// After a figure was thrown into the air. Camps stay where they are: a side must be able to reach the other's.
void GameScene::checkGroupSub() {
    if (cards.empty() || cards[0]->isGoingNextRound || combatType == CombatTypeCountryWar) return;
    const Card *mine = nullptr, *theirs = nullptr;
    for (const Card* card : cards) {
        if (card->group == CardGroupFriend && (!mine || card->posX >= mine->posX)) mine = card;
        if (card->group == CardGroupEnemy && (!theirs || card->posX <= theirs->posX)) theirs = card;
    }
    if (!mine || !theirs) return;
    const bool sky = mine->PosType == CardPosTypeFront || theirs->PosType == CardPosTypeFront;
    const double gap = theirs->posX - mine->posX, allowed = sky ? FrontSub : NonFrontSub;
    if (gap <= allowed) return;
    const double shift = (gap - allowed) / 2 + 1;
    groupOffsetX[CardGroupFriend] += shift;
    groupOffsetX[CardGroupEnemy] -= shift;
    for (Card* card : cards) {
        if (card->isbasecamp || !card->isOn) continue;
        const Vec2 place = GetPosTemp(card->PosType, card->group, card->initrow);
        card->groupMoveX = place.x + groupOffsetX[size_t(card->group)];
        card->groupMoveY = place.y;
        card->moveTo(card->groupMoveX, card->groupMoveY, REGROUP_SPEED);
    }
}
