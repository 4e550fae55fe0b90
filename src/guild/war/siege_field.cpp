/*
 * Draws a siege as two groups of soldiers who stand in numbered slots and step into the middle to
 * fight. A side's `slots` say who stands where, and `fights` holds the pairs in the middle under
 * the attacker's id. layoutPartyWalkers builds the first picture and has to run while the slots
 * are still empty; after that, the animation methods change it one event at a time. A soldier
 * keeps the slot while fighting, so that the winner can walk back to it. If a side is full,
 * further players appear without a slot.
 */
#include "guild/war/siege_field.h"

#include "engine/action.h"
#include "engine/sideways.h"
#include "runtime/chance.h"

namespace {

// That makes 5 soldiers in a row, 10 in a rank and 30 on a side.
constexpr int FILE_SLOTS = 5, RANK_SLOTS = 2 * FILE_SLOTS, SIDE_SLOTS = 3 * RANK_SLOTS;
constexpr double SOLDIER_SCALE = 0.3, WALK_SECONDS = 3, FIGHT_Y = 160;
// Distances between soldiers, chosen so that nobody hides another one's face.
constexpr double FAR_Y = 185, LINE_GAP = 34, FILE_GAP = 19, ASIDE = 8;

// Returns the height at which the next pair of soldiers fights. `others` is the number of pairs that are fighting
// already.
double fightY(int others) { return FIGHT_Y - LINE_GAP * (others % 4); }

// A negative horizontal scale mirrors the figure, which then looks to the left.
void turnSoldier(Figure& soldier, double facing) { soldier.scale = {facing * SOLDIER_SCALE, SOLDIER_SCALE}; }

// Lets a soldier walk to a place. The soldier looks ahead while walking, and to the side `facing` after that. Without
// an `animation` the soldier disappears at the end.
void walkSoldier(Figure& soldier, Vec2 to, double facing = 0, const std::string& animation = "") {
    // A soldier may still be on the way somewhere. Without this, the end of the old walk would
    // also take effect, and could even remove the soldier.
    soldier.stopActions();
    turnSoldier(soldier, to.x < soldier.position.x ? -1 : 1);
    soldier.play("Walk", true);
    auto stay = call([=, &soldier] { turnSoldier(soldier, facing), soldier.play(animation, true); });
    soldier.run(sequence({moveTo(WALK_SECONDS, to), animation.empty() ? removeSelf() : stay}));
}

using CampLooks = std::array<const char*, 3>;
// Both lists are in the order of the camps 1 to 3. Other numbers are clamped, so the neutral camp
// 0 gets the looks of camp 1.
constexpr CampLooks SKINS{"HeroRed", "HeroBule", "HeroGreen"}, TENTS{"Card56002", "Card56001", "Card56003"};
const char* lookOfCamp(int camp, const CampLooks& looks) { return looks[size_t(std::clamp(camp, 1, 3) - 1)]; }

}  // namespace

NodePtr makeSiegeCamps(int attackingCamp, int holdingCamp) {
    auto camps = make<Node>();
    auto stand = [&](const char* look, Vec2 place, double scale, double facing) {
        auto figure = camps->add(make<Figure>(look));
        figure->position = place;
        figure->scale = {facing * scale, scale};
        figure->play("Standby", true);
    };
    // The offsets are multiplied by `facing`, so the attackers' tent and general stand left of the
    // middle and the defenders' stand right of it, as a mirror image.
    for (auto [camp, facing] : {std::pair(attackingCamp, 1.), {holdingCamp, -1.}}) {
        const double middle = SIDEWAYS.w / 2 - 45;
        stand(lookOfCamp(camp, TENTS), {middle - facing * 197, 176}, .55, facing);
        stand(lookOfCamp(camp, SKINS), {middle - facing * 99, 112}, .46, facing);
    }
    return camps;
}

Vec2 SiegeField::Side::placeOf(int slot) const {
    const int file = (slot - 1) / FILE_SLOTS, line = (slot - 1) % FILE_SLOTS;
    return {frontX - facing * (FILE_GAP * file + ASIDE * (line % 2)), FAR_Y - LINE_GAP * line};
}

int SiegeField::Side::slotOf(int64_t playerId) const {
    for (auto& [slot, taken] : slots)
        if (taken.playerId == playerId) return slot;
    return 0;
}

int SiegeField::Side::freeSlot() const {
    std::vector<int> free;
    for (int slot = 1; slot <= SIDE_SLOTS; ++slot) {
        if (!slots.contains(slot)) free.push_back(slot);
        // The search pauses at the end of each rank, at slots 10, 20 and 30. If slots 1 to 10 are
        // taken and just 12 and 15 are free in the second rank, one of these two is drawn at slot
        // 20, and the third rank isn't looked at.
        if (slot % RANK_SLOTS == 0 && !free.empty()) return free[size_t(anyOf(0, int64_t(free.size()) - 1))];
    }
    return 0;
}

SiegeField::SiegeField(int attackingCamp, int holdingCamp)
    : attackers{attackingCamp, 1, 60, SIDEWAYS.w / 2 - 74, -100},
      defenders{holdingCamp, -1, SIDEWAYS.w - 150, SIDEWAYS.w / 2 - 16, SIDEWAYS.w + 20} {}

// Creates a standing soldier but doesn't occupy a slot; that is up to the caller.
SiegeField::Soldier SiegeField::enlist(const Side& side, Vec2 place) {
    auto soldier = add(make<Figure>(lookOfCamp(side.camp, SKINS)), -int(place.y));
    soldier->position = place;
    // Soldiers who are nearer are drawn over the others.
    soldier->onFrame = [self = soldier.get()](double) { self->z = -int(self->position.y); };
    turnSoldier(*soldier, side.facing);
    soldier->play("Standby", true);
    return soldier;
}

// Places the players of one side. Full ranks are in the order of the list; the last rank is filled at random.
void SiegeField::fillSide(Side& side, const Value& players, size_t count) {
    const int shown = int(std::min({count, players.size(), size_t(SIDE_SLOTS)}));
    // With 17 players, (17 - 1) / 10 * 10 = 10 stand in order, and the other 7 are spread at
    // random over slots 11 to 20. With 20 players, the second ten are also random. A full side
    // needs no drawing.
    const int inOrder = shown == SIDE_SLOTS ? shown : (shown - 1) / RANK_SLOTS * RANK_SLOTS;
    for (int n = 1; n <= shown; ++n) {
        const int slot = n <= inOrder ? n : side.freeSlot();
        side.slots[slot] = {integer(field(at(players, n), "playerId")), enlist(side, side.placeOf(slot))};
    }
}

void SiegeField::layoutPartyWalkers(const Value& reply, int64_t garrison) {
    fillSide(attackers, field(reply, "preparedPlayers"), SIDE_SLOTS);
    fillSide(defenders, field(reply, "defendPlayers"), size_t(std::max<int64_t>(garrison, 0)));
    int line = 0;
    // The keys of `matches` are the attackers' ids as text. These fighters have slot 0, so a
    // winner among them stays in the middle.
    for (auto& match : field(reply, "matches").items()) {
        auto fighter = [&](const Side& side) {
            auto soldier = enlist(side, {side.fightX, fightY(line)});
            soldier->play("Attack", true);
            return Fighter{soldier, 0};
        };
        fights[std::atoll(match.key().c_str())] = {fighter(attackers), fighter(defenders)};
        ++line;
    }
}

void SiegeField::joinAttackPartyAnimation(bool isFriend, int64_t playerId) {
    Side& side = isFriend ? attackers : defenders;
    auto soldier = enlist(side, {side.outsideX, FIGHT_Y});
    const int slot = side.freeSlot();
    // With no free slot, the newcomer walks to the lower edge and disappears there, because no
    // animation is given.
    if (slot == 0) return walkSoldier(*soldier, {side.frontX, 0});
    side.slots[slot] = {playerId, soldier};
    walkSoldier(*soldier, side.placeOf(slot), side.facing, "Standby");
}

void SiegeField::leaveAttackPartyAnimation(bool isFriend, int64_t playerId) {
    Side& side = isFriend ? attackers : defenders;
    // For an unknown player slotOf returns 0, which is never occupied, so nothing is extracted. A
    // new soldier then appears at the front and walks away instead.
    auto taken = side.slots.extract(side.slotOf(playerId));
    auto soldier = taken ? taken.mapped().soldier : enlist(side, {side.frontX, FIGHT_Y});
    walkSoldier(*soldier, {side.outsideX, FIGHT_Y});
}

SiegeField::Fighter SiegeField::stepForward(Side& side, int64_t playerId, double y) {
    int slot = side.slotOf(playerId);
    // A player who isn't in the ranks yet gets a free slot and starts from there. If there is
    // none, the soldier comes from outside and has slot 0.
    if (slot == 0 && (slot = side.freeSlot()) != 0) side.slots[slot] = {playerId, enlist(side, side.placeOf(slot))};
    auto soldier = slot ? side.slots[slot].soldier : enlist(side, {side.outsideX, y});
    walkSoldier(*soldier, {side.fightX, y}, side.facing, "Attack");
    return {soldier, slot};
}

void SiegeField::goFightAnimation(int64_t attacker, int64_t defender) {
    // An older fight of the same attacker must not count when the height is chosen. With 0 to 3
    // other pairs the heights are 160, 126, 92 and 58; the fifth pair is at 160 again.
    fights.erase(attacker);
    const double y = fightY(int(fights.size()));
    const Fighter first = stepForward(attackers, attacker, y);
    fights[attacker] = {first, stepForward(defenders, defender, y)};
}

void SiegeField::fightResultAnimation(int64_t attacker, bool finished) {
    // The seconds for which a beaten soldier lies on the field, and then fades out.
    constexpr double LIES = 6, FADES = 1;
    auto fight = fights.extract(attacker);
    // Results for fights that aren't known here are ignored.
    if (!fight) return;
    auto [winner, loser] = fight.mapped();
    if (!finished) std::swap(winner, loser);
    Side &winners = finished ? attackers : defenders, &losers = finished ? defenders : attackers;
    if (winner.slot) walkSoldier(*winner.soldier, winners.placeOf(winner.slot), winners.facing, "Standby");
    else winner.soldier->play("Standby", true);
    // The slot is found by the soldier and not by its number. If the loser has left during the
    // fight and somebody else has taken the slot, the new soldier keeps it.
    std::erase_if(losers.slots, [fallen = loser.soldier](auto& slot) { return slot.second.soldier == fallen; });
    // Otherwise a walk that is still running would end by playing "Attack" on the fallen soldier.
    loser.soldier->stopActions();
    loser.soldier->play("Die");
    loser.soldier->run(sequence({delay(LIES), fadeTo(FADES, 0), removeSelf()}));
}
