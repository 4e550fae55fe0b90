#include "battle/view/staging.h"

namespace {

// The size of figures, by the number of fighters on the larger side; and the size in armies and dungeons.
constexpr double FIGURE_SCALES[] = {.62, .62, .62, .58, .53, .47}, CROWDED_SCALE = .5;
// Fighters stand in two ranks. The front rank doesn't hide the heads of the back rank, and those stay below the
// buttons. Neighbours in a rank are at different depths, and the back rank is moved to the side, so that nobody stands
// directly behind another fighter.
constexpr double FRONT_RANK = 296, HEADROOM = 457, HEIGHT = 162, STAGGER = 14, ASIDE = 13;
// In the country war, the soldiers of each army form five rows, which are closer together further back. Heroes stand
// between two rows, so that the row in front only hides their feet.
constexpr int WAR_ROWS = 5, HEROES_ROWS[] = {0, 2, 1, 3};
constexpr double WAR_NEAREST = 51, WAR_STEP = 45, FORESHORTENING = 2, BEHIND_ROW = .65, ROW_ASIDE = 5;
// Figures further back are smaller. In the country war, with its 132 fighters, all figures are smaller.
constexpr double NEAR_Y = 290, FAR_Y = 400, FAR_SIZE = .86, WAR_SIZE = .84;
// The space that each fighter needs, in the figure's own coordinates: to fighters whose depth differs by less than
// `LEVEL`, and to all others, whose faces would be hidden. In the country war heroes need less, and soldiers only avoid
// their own row, so that both armies fit into the view.
constexpr double ELBOW_ROOM = 128, FACE_ROOM = 58, LEVEL = 46, WAR_ROOM = 58, SOLDIERS_ROOM = 20;
constexpr double CAMP_LANE = 392;  // depth of the camps, behind all fighters
// Archers and casters are drawn nearer to the enemy than they are in the rules, so that both sides fit into the view.
// This is the part by which their distance beyond a sword's reach is reduced.
constexpr double SWORD_REACH = 80, NEARER = .5;
constexpr double STEPPING = 4;  // a figure's speed towards its new place: this many times the remaining way in a second
constexpr double FALLING = .6;  // seconds that the fall of a fighter takes

bool isWar(const GameScene& world) { return world.combatType == CombatTypeCountryWar; }

double laneInRanks(const Card& card, int rank, int comrades) {
    const double back = HEADROOM - HEIGHT * figureScale(card);
    if (comrades == 1) return (FRONT_RANK + back) / 2;
    const double inwards = rank / 2 % 2 ? STAGGER : 0;
    if (comrades == 2) return rank ? back : FRONT_RANK + STAGGER;
    return rank % 2 ? back - inwards : FRONT_RANK + inwards;
}

double warLane(double row) { return WAR_NEAREST + row * (WAR_STEP - row * FORESHORTENING); }

}  // namespace

bool standsInRanks(const Card& card) { return isWar(*card.world) && card.isSoldier(); }

double figureScale(const Card& card) {
    const GameScene& world = *card.world;
    if (isWar(world) || world.worldMode != CombatMode) return CROWDED_SCALE;
    const size_t most = std::ranges::max(world.currentCards, {}, &std::vector<Card*>::size).size();
    return FIGURE_SCALES[std::min(most, std::size(FIGURE_SCALES) - 1)];
}

double sizeAt(const Card& card, double ground) {
    const bool war = isWar(*card.world);
    const double nearest = war ? warLane(0) : NEAR_Y, farthest = war ? warLane(WAR_ROWS - 1) : FAR_Y;
    const double away = std::clamp((ground - nearest) / (farthest - nearest), 0., 1.);
    return std::lerp(1, FAR_SIZE, away) * (war ? WAR_SIZE : 1);
}

// Updates the positions on the screen. Figures in dungeons keep their positions. In the country war fighters also move
// across the field in the rules, but stay in their lanes on the screen.
void Staging::update(const GameScene& world, double seconds) {
    if (world.worldMode != CombatMode) return;
    std::erase_if(seats, [](const Seat& seat) { return seat.card->state == StateDestory; });
    for (const Card* card : world.cards)
        if (!std::ranges::count(seats, card, &Seat::card)) seat(world, *card);
    for (Seat& seat : seats) {
        seat.lain = seat.card->isStanding() ? 0 : seat.lain + seconds;
        if (isWar(world)) seat.shift.y = seat.lane - seat.card->groundY();
    }
    for (int side : {CardGroupFriend, CardGroupEnemy}) makeRoom(side, seconds);
}

// Gives a new fighter a lane. Fighters with the same reach end up beside each other, so their lanes are far apart.
// Soldiers of one kind fill their rows in turn.
void Staging::seat(const GameScene& world, const Card& card) {
    if (card.isbasecamp) return seats.push_back({&card, {0, CAMP_LANE - card.groundY()}});
    const bool soldier = standsInRanks(card);
    auto order = [soldier](const Card& one) {
        return soldier ? std::pair(double(one.ID), one.GID) : std::pair(one.Distance, one.tag);
    };
    int comrades = 0, rank = 0;
    for (const Card* other : world.cards) {
        if (other->group != card.group || other->isbasecamp || standsInRanks(*other) != soldier) continue;
        ++comrades;
        rank += order(*other) < order(card);
    }
    double lane = laneInRanks(card, rank, comrades), aside = comrades == 1 ? 0 : rank % 2 ? ASIDE : -ASIDE;
    if (isWar(world)) {
        const double row = soldier ? rank % WAR_ROWS : HEROES_ROWS[size_t(rank) % std::size(HEROES_ROWS)] + BEHIND_ROW;
        lane = warLane(row), aside = int(row) % 2 ? ROW_ASIDE : -ROW_ASIDE;
    }
    const double behind = card.group == CardGroupFriend ? -card.posX : card.posX;
    seats.push_back({&card, {aside, lane - card.groundY()}, lane, aside, behind});
}

// True if a fighter's place can't be taken by others, which includes the time of the fall.
bool Staging::Seat::holdsPlace() const { return lain < FALLING && !card->isRelife(); }

double Staging::closingIn(const Card& card) const {
    double gap = card.Distance;
    for (const Seat& other : seats)
        if (other.card->group != card.group && other.holdsPlace())
            gap = std::min(gap, std::abs(other.card->posX - card.posX));
    return std::max(gap - SWORD_REACH, 0.) * NEARER;
}

// Distributes the places of one side. Fighters with the shortest reach come first. In the country war, the soldiers who
// started nearest to the enemy come first. Each fighter takes the foremost place that is free.
void Staging::makeRoom(int side, double seconds) {
    const double ahead = side == CardGroupFriend ? 1 : -1;
    struct Standing {
        Seat* seat;
        double front, y;  // `front` is the position in the direction of the enemy
    };
    std::vector<Standing> line;
    for (Seat& seat : seats)
        if (seat.card->group == side && seat.holdsPlace() && !seat.card->isbasecamp)
            line.push_back({&seat, (seat.card->posX + seat.aside) * ahead + closingIn(*seat.card),
                            seat.card->groundY() + seat.shift.y});
    std::ranges::stable_sort(line, {}, [](auto& one) {
        return standsInRanks(*one.seat->card) ? one.seat->behind : one.seat->card->Distance;
    });
    if (line.empty()) return;
    const Card& first = *line[0].seat->card;
    const double elbowRoom = isWar(*first.world) ? WAR_ROOM : ELBOW_ROOM * figureScale(first),
                 faceRoom = isWar(*first.world) ? 0 : FACE_ROOM * figureScale(first);
    auto roomBetween = [=](const Standing& one, const Standing& other) {
        const bool soldier = standsInRanks(*one.seat->card);
        if (soldier != standsInRanks(*other.seat->card)) return 0.;
        if (soldier) return one.seat->lane == other.seat->lane ? SOLDIERS_ROOM : 0;
        const double room = std::abs(other.y - one.y) < LEVEL ? elbowRoom : faceRoom;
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
        double distance = INFINITY;  // distance to the nearest point at which something leaves or hits the figure
        for (Vec2 point :
             {seat.card->position(), seat.card->hitPoint(), seat.card->actionPoint(), seat.card->centrePoint()})
            distance = std::min(distance, (point - place).length() + 1);
        const double weight = 1 / (distance * distance);
        sum += seat.shift * weight;
        weights += weight;
    }
    return seats.empty() ? sum : sum * (1 / weights);
}
