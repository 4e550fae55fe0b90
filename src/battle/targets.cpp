// The target kinds.
#include "battle/targets.h"

namespace {

constexpr double UPPER_HALF = 130, ErrorLimit = 5;

bool isUpper(const Card& card) { return card.targetY >= UPPER_HALF; }
bool isOneColumn(const Card& a, const Card& b) { return std::abs(a.targetY - b.targetY) <= ErrorLimit; }

bool isWithin(const Card& centre, const Card& card, double range) {
    return (card.position() - centre.position()).length() <= range;
}

// The sector opens behind the centre, seen from the side that attacks it.
bool isInSector(const Card& centre, const Card& card, double angle, double radius) {
    if (!isWithin(centre, card, radius)) return false;
    const Vec2 way = card.position() - centre.position();
    double degrees = std::atan2(way.y, way.x) * 180 / PI;
    if (centre.group != CardGroupEnemy) degrees = 180 - std::abs(degrees);
    return std::abs(degrees) <= angle / 2;
}

template <class Test>
void take(const std::vector<Card*>& from, std::vector<Card*>& found, Test test) {
    for (Card* card : from)
        if (test(*card)) found.push_back(card);
}

// The one with the most of something among those that pass; of equals the earlier, or with `later` the later.
template <class Test, class Measure>
void takeMost(const std::vector<Card*>& from, std::vector<Card*>& found, bool later, Test test, Measure measure) {
    Card* best = nullptr;
    for (Card* card : from)
        if (test(*card) && (!best || measure(*card) > measure(*best) || (later && measure(*card) == measure(*best)))) best = card;
    if (best) found.push_back(best);
}

// The first row of these that isn't empty.
void takeRow(const std::array<std::vector<Card*>, 4>& rows, std::initializer_list<int> order, std::vector<Card*>& found) {
    for (int row : order)
        if (!rows[row].empty()) {
            found = rows[row];
            return;
        }
}

void takeFurthestReaching(const std::vector<Card*>& from, int side, std::vector<Card*>& found) {
    for (int type = 2; type >= 0 && found.empty(); --type)
        take(from, found, [&](const Card& card) {
            return card.group != side && card.isStanding() && !card.isbasecamp && card.AttackType == type;
        });
}

void takeAngriest(GameScene& world, int side, std::vector<Card*>& found) {
    double most = -1;
    for (const Card* card : world.cards)
        if (card->group != side && card->isStanding()) most = std::max(most, card->getAnger());
    take(world.cards, found, [&](const Card& card) {
        return card.group != side && card.isStanding() && card.getAnger() == most;
    });
    if (found.empty()) return;
    found = {found[size_t(world.GameRdm(1, int(found.size())) - 1)]};
}

}  // namespace

void GetTargets(int kind, const TargetQuery& query, std::vector<Card*>& found) {
    found.clear();
    GameScene& world = query.world;
    Card* owner = query.owner;
    Card* target = query.target;
    const int side = owner->group, other = owner->otherSide();
    const auto& all = world.cards;
    const auto& candidates = query.points ? *query.points : all;
    auto isFriend = [&](const Card& card) { return card.group == side; };
    auto isEnemy = [&](const Card& card) { return card.group != side; };
    auto livingFriend = [&](const Card& card) { return isFriend(card) && !card.isDead(); };
    auto livingEnemy = [&](const Card& card) { return isEnemy(card) && !card.isDead(); };
    auto HP = [](const Card& card) { return card.getHP(); };
    auto lack = [](const Card& card) { return -card.getHP(); };
    auto ofType = [&](auto isOurs, int type) {
        take(all, found, [&](const Card& card) { return isOurs(card) && card.CardType == type; });
    };
    const auto& ours = world.rowCards[side % SIDES];
    const auto& theirs = world.rowCards[other % SIDES];

    switch (kind) {
        case 1: found.push_back(owner); return;
        case 2: return takeRow(ours, {1, 2, 3}, found);
        case 3: return ours[1].empty() ? takeRow(ours, {3, 2}, found) : takeRow(ours, {2, 3, 1}, found);
        case 4: return takeRow(ours, {3, 2, 1}, found);
        case 5: return take(all, found, [&](const Card& card) { return isFriend(card) && isUpper(card); });
        case 6: return take(all, found, [&](const Card& card) { return isFriend(card) && !isUpper(card); });
        case 7: return takeMost(all, found, true, livingFriend, HP);
        case 8:
            return takeMost(candidates, found, false, [&](const Card& card) {
                return livingFriend(card) && &card != owner && !card.isbasecamp;
            }, lack);
        case 9: return ofType(isFriend, CardTypeTank);
        case 10: return ofType(isFriend, CardTypeWarrior);
        case 11: return ofType(isFriend, CardTypeMage);
        case 12: return ofType(isFriend, CardTypePriest);
        case 13: return take(candidates, found, isFriend);
        case 14: if (target) found.push_back(target); return;
        case 15: return takeRow(theirs, {1, 2, 3}, found);
        case 16: return theirs[1].empty() ? takeRow(theirs, {3, 2}, found) : takeRow(theirs, {2, 3, 1}, found);
        case 17: return takeRow(theirs, {3, 2, 1}, found);
        case 18: return take(all, found, [&](const Card& card) { return isEnemy(card) && isUpper(card); });
        case 19: return take(all, found, [&](const Card& card) { return isEnemy(card) && !isUpper(card); });
        case 20: return takeMost(all, found, true, livingEnemy, HP);
        case 21: return takeMost(all, found, false, livingEnemy, lack);
        case 22: return ofType(isEnemy, CardTypeTank);
        case 23: return ofType(isEnemy, CardTypeWarrior);
        case 24: return ofType(isEnemy, CardTypeMage);
        case 25: return ofType(isEnemy, CardTypePriest);
        case 26: return take(candidates, found, isEnemy);
        case 27:
        case 28:
            if (!target) return;
            found.push_back(target);
            return take(all, found, [&](const Card& card) {
                if (&card == target || !isEnemy(card)) return false;
                return kind == 27 ? isOneColumn(*target, card) : isInSector(*target, card, query.value1, query.value2);
            });
        case 29: return take(all, found, [&](const Card& card) { return isFriend(card) && &card != owner; });
        case 30:
            return takeMost(all, found, false, [&](const Card& card) {
                return isEnemy(card) && card.isStanding() && card.getAttack() > 0;
            }, [](const Card& card) { return card.getAttack(); });
        case 31: return takeAngriest(world, side, found);
        case 32: return takeFurthestReaching(candidates, side, found);
        case 33:
            for (Card* card : world.lastSkillcard[side % SIDES])
                if (!card->isDead() && card != owner) {
                    found.push_back(card);
                    return;
                }
            return;
        default: return;
    }
}

bool GetPointTargets(int kind, const TargetQuery& query, double range, std::vector<Card*>& found) {
    found.clear();
    if (kind == 0) return false;
    GameScene& world = query.world;
    Card* owner = query.owner;
    const int side = owner->group;

    if (kind >= 12 && kind <= 14) {
        const bool everywhere = range == 0 || (kind == 13 && owner->isEnsign);
        const int ahead = side == CardGroupFriend ? 1 : -1;
        take(world.cards, found, [&](const Card& card) {
            if (!card.isStanding() || !(everywhere || isWithin(*owner, card, range))) return false;
            if (kind == 12) return (card.posX - owner->posX) * ahead > 0;
            return (card.group == side) == (kind == 14);
        });
        return true;
    }

    Card* centre = kind == 1 ? owner : kind == 2 ? query.target : nullptr;
    if (kind >= 3 && kind <= 6) {
        const bool friendly = kind >= 5;
        const int type = kind % 2 ? 1 : 2;  // melee or ranged
        auto isCandidate = [&](const Card& card) { return card.isStanding() && (card.group == side) == friendly; };
        take(world.cards, found, [&](const Card& card) { return isCandidate(card) && card.AttackType == type; });
        if (found.empty()) take(world.cards, found, isCandidate);
        if (!found.empty()) centre = found[size_t(world.GameRdm(1, int(found.size())) - 1)];
        found.clear();
    }
    if (!centre) return true;
    found.push_back(centre);
    if (range > 0)
        take(world.cards, found, [&](const Card& card) {
            return &card != centre && card.isStanding() && isWithin(*centre, card, range);
        });
    return true;
}
