// The rules for each kind of targets, and for each kind of area.
#include "battle/rules/targets.h"

namespace {

constexpr double UPPER_HALF = 130;
constexpr double ErrorLimit = 45;  // how far apart two figures of one line may stand

using Cards = std::vector<Card*>;
enum Side : bool { THEIRS, OURS };
enum : int { MELEE = 1, RANGED = 2 };

bool isOn(Side side, const TargetQuery& query, const Card& card) { return (card.group == query.owner->group) == side; }
const Cards& candidates(const TargetQuery& query) { return query.points ? *query.points : query.world.cards; }

bool isWithin(const Card& centre, const Card& card, double range) {
    return (card.position() - centre.position()).length() <= range;
}

// Returns a direction in degrees from 0 to 360, anticlockwise from the right. Directions along the axes are exact,
// although PI is rounded.
double direction(Vec2 way) {
    if (way.x == 0) return way.y > 0 ? 90 : way.y < 0 ? 270 : 0;
    const double degrees = std::atan(way.y / way.x) * 180 / PI;
    return way.x < 0 ? 180 + degrees : way.y < 0 ? 360 + degrees : degrees;
}

void take(const Cards& from, Cards& found, auto test) {
    found.clear();
    for (Card* card : from)
        if (test(*card)) found.push_back(card);
}

// Keeps only the fighter with the highest value. Among equals that is the first one, or with `later` the last.
void keepMost(Cards& found, auto measure, bool later = false) {
    if (found.empty()) return;
    Card* best = found[0];
    for (Card* card : found)
        if (measure(*card) > measure(*best) || (later && measure(*card) == measure(*best))) best = card;
    found = {best};
}

// ---- Target kinds

void nobody(const TargetQuery&, Cards& found) { found.clear(); }
void caster(const TargetQuery& query, Cards& found) { found = {query.owner}; }
void mainTarget(const TargetQuery& query, Cards& found) { found.assign(query.target ? 1 : 0, query.target); }

// Finds the figures of a row. If the row is empty, the next one counts. Without a front row, the middle one stands in
// front and the back one behind it.
template <Side side, int wanted>
void row(const TargetQuery& query, Cards& found) {
    const auto& rows = query.world.rowCards[(side ? query.owner->group : query.owner->otherSide()) % SIDES];
    const bool fromBehind =
        wanted == CardPosTypeBack || (wanted == CardPosTypeMiddle && rows[CardPosTypeFront].empty());
    found.clear();
    for (int i = 0; i < 3 && found.empty(); ++i) found = rows[size_t(fromBehind ? 3 - i : (wanted - 1 + i) % 3 + 1)];
}

template <Side side, int wanted>
void half(const TargetQuery& query, Cards& found) {
    take(query.world.cards, found,
         [&](Card& card) { return isOn(side, query, card) && CombatPosUnDown(card) == wanted; });
}

template <Side side, int type>
void job(const TargetQuery& query, Cards& found) {
    take(query.world.cards, found, [&](Card& card) { return isOn(side, query, card) && card.CardType == type; });
}

template <Side side>
void all(const TargetQuery& query, Cards& found) {
    take(candidates(query), found, [&](Card& card) { return isOn(side, query, card); });
}

template <Side side>
void healthiest(const TargetQuery& query, Cards& found) {
    take(query.world.cards, found, [&](Card& card) { return isOn(side, query, card) && !card.isDead(); });
    keepMost(
        found, [](Card& card) { return card.getHP(); }, true);
}

void weakestFriend(const TargetQuery& query, Cards& found) {
    take(candidates(query), found, [&](Card& card) {
        return isOn(OURS, query, card) && !card.isDead() && &card != query.owner && !card.isbasecamp;
    });
    keepMost(found, [](Card& card) { return -card.getHP(); });
}

void weakestEnemy(const TargetQuery& query, Cards& found) {
    take(query.world.cards, found, [&](Card& card) { return isOn(THEIRS, query, card) && !card.isDead(); });
    keepMost(found, [](Card& card) { return -card.getHP(); });
}

void besideMainTarget(const TargetQuery& query, Cards& found, auto test) {
    if (!query.target) return found.clear();
    take(query.world.cards, found,
         [&](Card& card) { return &card != query.target && isOn(THEIRS, query, card) && test(card); });
    found.insert(found.begin(), query.target);
}

void column(const TargetQuery& query, Cards& found) {
    besideMainTarget(query, found, [&](Card& card) { return CombatPosIsOneColumn(*query.target, card); });
}

void splash(const TargetQuery& query, Cards& found) {
    besideMainTarget(query, found,
                     [&](Card& card) { return CombatPosIsInSector(*query.target, card, query.value1, query.value2); });
}

void otherFriends(const TargetQuery& query, Cards& found) {
    take(query.world.cards, found, [&](Card& card) { return isOn(OURS, query, card) && &card != query.owner; });
}

void strongest(const TargetQuery& query, Cards& found) {
    take(query.world.cards, found,
         [&](Card& card) { return isOn(THEIRS, query, card) && card.isStanding() && card.getAttack() > 0; });
    keepMost(found, [](Card& card) { return card.getAttack(); });
}

void angriest(const TargetQuery& query, Cards& found) {
    take(query.world.cards, found, [&](Card& card) { return isOn(THEIRS, query, card) && card.isStanding(); });
    if (found.empty()) return;
    const double most = std::ranges::max(found, {}, &Card::getAnger)->getAnger();
    std::erase_if(found, [&](Card* card) { return card->getAnger() < most; });
    found = {found[query.world.random.pick(found.size())]};
}

void furthestReaching(const TargetQuery& query, Cards& found) {
    found.clear();
    for (int type = RANGED; type >= 0 && found.empty(); --type)
        take(candidates(query), found, [&](Card& card) {
            return isOn(THEIRS, query, card) && card.isStanding() && !card.isbasecamp && card.AttackType == type;
        });
}

void lastCaster(const TargetQuery& query, Cards& found) {
    take(query.world.lastSkillcard[query.owner->group % SIDES], found,
         [&](Card& card) { return !card.isDead() && &card != query.owner; });
    if (!found.empty()) found.resize(1);
}

// clang-format off
constexpr std::pair<SkillTarget, TargetFunc> TARGET_KINDS[] = {
    {SkillTargetSelf,        caster},
    {SkillTargetFF,          row<OURS, CardPosTypeFront>},
    {SkillTargetFM,          row<OURS, CardPosTypeMiddle>},
    {SkillTargetFB,          row<OURS, CardPosTypeBack>},
    {SkillTargetFU,          half<OURS, CardPosTypeUp>},
    {SkillTargetFD,          half<OURS, CardPosTypeDown>},
    {SkillTargetFHH,         healthiest<OURS>},
    {SkillTargetFHL,         weakestFriend},
    {SkillTargetFCT,         job<OURS, CardTypeTank>},
    {SkillTargetFCW,         job<OURS, CardTypeWarrior>},
    {SkillTargetFCM,         job<OURS, CardTypeMage>},
    {SkillTargetFCP,         job<OURS, CardTypePriest>},
    {SkillTargetFAll,        all<OURS>},
    {SkillTargetE,           mainTarget},
    {SkillTargetEF,          row<THEIRS, CardPosTypeFront>},
    {SkillTargetEM,          row<THEIRS, CardPosTypeMiddle>},
    {SkillTargetEB,          row<THEIRS, CardPosTypeBack>},
    {SkillTargetEU,          half<THEIRS, CardPosTypeUp>},
    {SkillTargetED,          half<THEIRS, CardPosTypeDown>},
    {SkillTargetEHH,         healthiest<THEIRS>},
    {SkillTargetEHL,         weakestEnemy},
    {SkillTargetECT,         job<THEIRS, CardTypeTank>},
    {SkillTargetECW,         job<THEIRS, CardTypeWarrior>},
    {SkillTargetECM,         job<THEIRS, CardTypeMage>},
    {SkillTargetECP,         job<THEIRS, CardTypePriest>},
    {SkillTargetEAll,        all<THEIRS>},
    {SkillTargetEColumn,     column},
    {SkillTargetESplash,     splash},
    {SkillTargetFriedNotMe,  otherFriends},
    {SkillTargetEnemyAttact, strongest},
    {SkillTargetAnger,       angriest},
    {SkillTargetEnemyFar,    furthestReaching},
    {SkillTargetFLastSkill,  lastCaster},
};
// clang-format on

// ---- Kinds of areas in which a skill looks for targets

bool everywhere(const TargetQuery&, double, Cards& found) { return found.clear(), false; }
bool nowhere(const TargetQuery&, double, Cards& found) { return found.clear(), true; }

// Finds the figure in the centre of an area, and then all figures around it on both sides.
bool around(Card* centre, const TargetQuery& query, double range, Cards& found) {
    if (!centre) return nowhere(query, range, found);
    take(query.world.cards, found, [&](Card& card) {
        return range > 0 && &card != centre && card.isStanding() && isWithin(*centre, card, range);
    });
    found.insert(found.begin(), centre);
    return true;
}

bool aroundCaster(const TargetQuery& query, double range, Cards& found) {
    return around(query.owner, query, range, found);
}
bool aroundTarget(const TargetQuery& query, double range, Cards& found) {
    return around(query.target, query, range, found);
}

template <Side side, int type>
bool aroundAny(const TargetQuery& query, double range, Cards& found) {
    auto stands = [&](Card& card) { return card.isStanding() && isOn(side, query, card); };
    take(query.world.cards, found, [&](Card& card) { return stands(card) && card.AttackType == type; });
    if (found.empty()) take(query.world.cards, found, stands);
    return around(found.empty() ? nullptr : found[query.world.random.pick(found.size())], query, range, found);
}

// Finds the figures within reach of the caster. A range of 0 means no limit.
bool inReach(const TargetQuery& query, double range, Cards& found, auto test) {
    take(query.world.cards, found, [&](Card& card) {
        return card.isStanding() && (range == 0 || isWithin(*query.owner, card, range)) && test(card);
    });
    return true;
}

bool inFront(const TargetQuery& query, double range, Cards& found) {
    const int ahead = query.owner->group == CardGroupFriend ? 1 : -1;
    return inReach(query, range, found, [&](Card& card) { return (card.posX - query.owner->posX) * ahead > 0; });
}

// The figures of a side within reach. A dragon soul reaches every enemy.
template <Side side>
bool wholeSide(const TargetQuery& query, double range, Cards& found) {
    if (side == THEIRS && query.owner->isEnsign) range = 0;
    return inReach(query, range, found, [&](Card& card) { return isOn(side, query, card); });
}

// clang-format off
constexpr std::pair<BuffTyPointTarget, PointTargetFunc> AREA_KINDS[] = {
    {BuffTyPointTargetNone,        everywhere},
    {BuffTyPointTargetSelf,        aroundCaster},
    {BuffTyPointTargetTarget,      aroundTarget},
    {BuffTyPointTargetEnemyClose,  aroundAny<THEIRS, MELEE>},
    {BuffTyPointTargetEnemyFar,    aroundAny<THEIRS, RANGED>},
    {BuffTyPointTargetFriendClose, aroundAny<OURS, MELEE>},
    {BuffTyPointTargetFriendFar,   aroundAny<OURS, RANGED>},
    {BuffTyPointTargetSelfFront,   inFront},
    {BuffTyPointTargetAllEnemy,    wholeSide<THEIRS>},
    {BuffTyPointTargetAllFriend,   wholeSide<OURS>},
};
// clang-format on

}  // namespace

TargetFunc GetTargetFunc(int kind) {
    for (auto [known, rule] : TARGET_KINDS)
        if (known == kind) return rule;
    return nobody;
}

PointTargetFunc GetPointTargets(int kind) {
    for (auto [known, rule] : AREA_KINDS)
        if (known == kind) return rule;
    return nowhere;
}

int CombatPosUnDown(const Card& card) { return card.targetY >= UPPER_HALF ? CardPosTypeUp : CardPosTypeDown; }

bool CombatPosIsOneColumn(const Card& a, const Card& b) { return std::abs(a.targetY - b.targetY) <= ErrorLimit; }

bool CombatPosIsInSector(const Card& centre, const Card& card, double angle, double radius) {
    if (!isWithin(centre, card, radius)) return false;
    const double degrees = direction(card.position() - centre.position());
    if (centre.group == CardGroupEnemy) return degrees <= angle / 2 || degrees >= 360 - angle / 2;
    return degrees >= 180 - angle / 2 && degrees <= 180 + angle / 2;
}
