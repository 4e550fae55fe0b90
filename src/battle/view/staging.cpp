#include "battle/view/staging.h"

namespace {

struct Ground {
    double nearest, farthest;  // lanes
};
constexpr Ground USUAL_GROUND{296, 378}, WAR_GROUND{62, 192};
constexpr double WIDEST_LANE = 34;
constexpr size_t TWO_RANKS = 5;  // from so many a side on
constexpr double STAGGER = 7;    // within a rank
// Who stands closer than this in front of another hides his face; the width is that of figures of scale 1.
constexpr Size ELBOW_ROOM{58, 46};
// The same within a rank, and what a face of the back rank needs between two of the front one.
constexpr double RANK_ROOM = 62, FACE_ROOM = 31;
constexpr double RANKS_X = 17, RANKS_Y = 15;  // of soldiers
constexpr double CAMP_LANE = 386;             // behind everybody
// Who shoots from further than a sword reaches is seen nearer by this part of the rest, so that both sides fit the
// view.
constexpr double SWORD_REACH = 80, NEARER = .5;
constexpr double STEPPING = 4;  // the part of his way that a figure makes in a second, at first

bool isWar(const GameScene& world) { return world.combatType == CombatTypeCountryWar; }
bool hasLane(const Card& card) { return !card.isbasecamp && !standsInRanks(card); }
bool inTwoRanks(const Card& card) {
    return !isWar(*card.world) && standsInTwoRanks(card.world->currentCards[size_t(card.group)]);
}

}  // namespace

bool standsInRanks(const Card& card) { return isWar(*card.world) && card.isSoldier(); }

bool standsInTwoRanks(const std::vector<Card*>& side) { return side.size() >= TWO_RANKS; }

// The dungeon's figures keep their cells. In the war heroes walk across the field too, but are seen in their lanes.
void Staging::update(const GameScene& world, double seconds) {
    if (world.worldMode != CombatMode) return;
    std::erase_if(seats, [](const Seat& seat) { return seat.card->state == StateDestory; });
    for (const Card* card : world.cards)
        if (!std::ranges::count(seats, card, &Seat::card)) seat(world, *card);
    for (Seat& seat : seats)
        if (isWar(world) && hasLane(*seat.card)) seat.shift.y = seat.lane - seat.card->groundY();
    for (int side : {CardGroupFriend, CardGroupEnemy}) makeRoom(side, seconds);
}

// Those of like reach end up level with each other, so they get lanes that lie far apart.
void Staging::seat(const GameScene& world, const Card& card) {
    if (card.isbasecamp) return seats.push_back({&card, {0, CAMP_LANE - card.groundY()}});
    if (standsInRanks(card)) {
        // All whose arms reach equally far stop in one line. Every third of them stays in it.
        const double rank = double(std::lround(card.posY / RANKS_Y) % 3);
        return seats.push_back({&card, {(card.group == CardGroupFriend ? -rank : rank) * RANKS_X, 0}});
    }
    const auto [nearest, farthest] = isWar(world) ? WAR_GROUND : USUAL_GROUND;
    int lanes = 0, rank = 0;
    for (const Card* other : world.cards) {
        if (other->group != card.group || !hasLane(*other)) continue;
        ++lanes;
        rank += std::pair(other->Distance, other->tag) < std::pair(card.Distance, card.tag);
    }
    if (inTwoRanks(card)) {
        const double back = rank / 2 % 2 * STAGGER;
        const double lane = rank % 2 ? farthest - back : nearest + back;
        return seats.push_back({&card, {0, lane - card.groundY()}, lane});
    }
    const int nearer = rank / 2 + rank % 2 * ((lanes + 1) / 2);
    const double width = std::min(WIDEST_LANE, (farthest - nearest) / std::max(lanes - 1, 1));
    const double lane = (nearest + farthest) / 2 + (nearer - (lanes - 1) / 2.) * width;
    seats.push_back({&card, {0, lane - card.groundY()}, lane});
}

double Staging::closingIn(const Card& card) const {
    double gap = card.Distance;
    for (const Seat& other : seats)
        if (other.card->group != card.group && other.card->isStanding())
            gap = std::min(gap, std::abs(other.card->posX - card.posX));
    return std::max(gap - SWORD_REACH, 0.) * NEARER;
}

// Beginning with the shortest reach, each takes the foremost place that those before him leave free.
void Staging::makeRoom(int side, double seconds) {
    const double ahead = side == CardGroupFriend ? 1 : -1;
    struct Standing {
        Seat* seat;
        double front, y;  // `front` grows towards the enemy
    };
    std::vector<Standing> line;
    for (Seat& seat : seats)
        if (seat.card->group == side && seat.card->isStanding() && hasLane(*seat.card))
            line.push_back(
                {&seat, seat.card->posX * ahead + closingIn(*seat.card), seat.card->groundY() + seat.shift.y});
    std::ranges::stable_sort(line, {}, [](auto& one) { return one.seat->card->Distance; });
    const bool ranks = !line.empty() && inTwoRanks(*line[0].seat->card);
    auto roomBetween = [ranks](const Standing& one, const Standing& other) {
        const bool level = std::abs(other.y - one.y) < ELBOW_ROOM.h;
        const double room = ranks ? (level ? RANK_ROOM : FACE_ROOM) : level ? ELBOW_ROOM.w : 0;
        return room * (one.seat->card->Scale + other.seat->card->Scale) / 2;
    };

    for (auto one = line.begin(); one != line.end(); ++one) {
        for (bool moved = true; std::exchange(moved, false);)
            for (auto other = line.begin(); other != one; ++other) {
                const double room = roomBetween(*one, *other);
                if (std::abs(other->front - one->front) >= room - .01) continue;
                one->front = other->front - room;
                moved = true;
            }
        const Card& card = *one->seat->card;
        double& shift = one->seat->shift.x;
        shift = std::lerp(shift, one->front * ahead - card.posX, card.hidden ? 1 : std::min(STEPPING * seconds, 1.));
    }
}

Vec2 Staging::shift(const Role& role) const {
    auto seat = std::ranges::find_if(seats, [&](const Seat& seat) { return seat.card == &role; });
    return seat == seats.end() ? Vec2{} : seat->shift;
}

Vec2 Staging::shiftNear(Vec2 place) const {
    Vec2 sum;
    double weights = 0;
    for (const Seat& seat : seats) {
        const double distance = (seat.card->position() - place).length() + 1, weight = 1 / (distance * distance);
        sum += seat.shift * weight;
        weights += weight;
    }
    return seats.empty() ? sum : sum * (1 / weights);
}
