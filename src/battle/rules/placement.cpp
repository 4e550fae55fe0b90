// Where the sides of a fight stand, how they enter, and how they close a gap between them.
#include "battle/rules/formation.h"
#include "battle/rules/world.h"

namespace {

// The rows of a formation, in the order in which figures are placed there.
constexpr int LAND_ROWS[] = {3, 6, 8, 10, 2, 12, 5, 11, 1, 9, 7, 4};
constexpr int SKY_ROWS[] = {3, 6, 2, 5, 1, 4};

constexpr double ADVANCE = 480;  // figures set out for a point that far ahead, and stop when they reach an enemy
constexpr double CAMP_BEHIND = 20;
constexpr double ENTRANCE_STEP = 0.25, APPEAR_SECONDS = 0.5;
constexpr double WIDE_ENTRANCE_STEP = 0.5;
constexpr Vec2 WIDE_FRIEND_CAMP{40, 290}, WIDE_ENEMY_CAMP{432, 290};
constexpr double FrontSub = 60, NonFrontSub = 110;  // widest gaps between the sides, with and without flying figures
constexpr double REGROUP_SPEED = 30;

int ahead(const Card& card) { return card.group == CardGroupFriend ? 1 : -1; }

// Puts a fighter at its starting point, where it stays invisible until its entrance.
void waitAt(Card& card, Vec2 start) {
    card.setPos(start);
    card.hidden = true;
    card.groupMoveX = start.x + ADVANCE * ahead(card);
    card.groupMoveY = start.y;
}

}  // namespace

// Gives each figure a row. A side with more figures than rows begins with the first row again.
void GameScene::takeRows() {
    for (int side : {CardGroupFriend, CardGroupEnemy}) {
        size_t land = 0, sky = 0;
        for (Card* card : currentCards[side])
            card->initrow = card->PosType == PosTypeSky ? SKY_ROWS[sky++ % std::size(SKY_ROWS)]
                                                        : LAND_ROWS[land++ % std::size(LAND_ROWS)];
        groupOffsetX[side] = side == CardGroupFriend ? ADVANCE : -ADVANCE;
    }
}

void GameScene::fixPosId() {
    takeRows();
    struct Waiting {
        Card* card;
        int randomIndex;
    };
    std::array<std::vector<Waiting>, SIDES> waiting;
    for (Card* card : cards) {
        const Vec2 start = GetCardInitPos(card->isbasecamp, card->PosType, card->group, card->initrow);
        if (card->isbasecamp) {
            card->setPos(start.x - CAMP_BEHIND * ahead(*card), start.y);
            continue;
        }
        waitAt(*card, start);
        const int randomIndex = int(random.pick(10)) + 1;
        if (card->AttackType == 1 || card->AttackType == 2) waiting[size_t(card->group)].push_back({card, randomIndex});
    }

    // Melee figures enter first. Among equals the order is random.
    entrances.clear();
    for (auto& side : waiting) {
        std::ranges::stable_sort(side, [](const Waiting& a, const Waiting& b) {
            return std::pair(a.card->AttackType, -a.randomIndex) < std::pair(b.card->AttackType, -b.randomIndex);
        });
        for (size_t i = 0; i < side.size(); ++i) entrances.push_back({side[i].card, ENTRANCE_STEP * double(i)});
    }
}

void GameScene::fixPosId2() {
    takeRows();
    entrances.clear();
    for (Card* camp : {selfbaseCamp, enmeybaseCamp})
        if (camp) camp->setPos(camp == selfbaseCamp ? WIDE_FRIEND_CAMP : WIDE_ENEMY_CAMP);
    for (auto& side : currentCards)
        for (size_t i = 0; i < side.size(); ++i) {
            waitAt(*side[i], GetPosTemp(side[i]->PosType, side[i]->group, side[i]->initrow));
            entrances.push_back({side[i], WIDE_ENTRANCE_STEP * double(i)});
        }
}

void GameScene::entranceUpdate() {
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

// Closes a gap between the fronts after a figure was thrown into the air. Camps stay where they are, since each side
// must be able to reach the other's.
void GameScene::checkGroupSub() {
    if (cards.empty() || cards[0]->isGoingNextRound || combatType == CombatTypeCountryWar) return;
    const Card *mine = nullptr, *theirs = nullptr;
    for (const Card* card : cards) {
        if (card->group == CardGroupFriend && (!mine || card->posX >= mine->posX)) mine = card;
        if (card->group == CardGroupEnemy && (!theirs || card->posX <= theirs->posX)) theirs = card;
    }
    if (!mine || !theirs) return;
    const bool sky = mine->PosType == PosTypeSky || theirs->PosType == PosTypeSky;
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
