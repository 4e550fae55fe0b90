// The line-up of the challenge tower: its slots, a floor's ban, and the heroes that it can be filled with.
#pragma once

#include "host/value.h"

constexpr size_t TOWER_FIGHTERS = 6;         // of its slots; the others only watch
using TowerSlots = std::array<int64_t, 12>;  // heroes, 0 for an empty one

TowerSlots getFriendArmy();  // as the server keeps it

// What the server says about a floor.
struct TowerFloor {
    explicit TowerFloor(const Value& data);

    size_t selfCardNum;  // slots that may be filled
    int selfCountry;     // the banned camp; 0 none
    int selfStar;        // 1 bans nobody, 2 to 6 heroes from 6 down to 2 stars
    std::vector<int> enemyCard;

    bool bans(int64_t dataId) const;  // only to inform: he may fight all the same
    std::string banText() const;
};

// Heroes of the same kind and advancement stand in one group, the most stars first. Camps 1 to 3 can be left out.
using CampFilter = std::array<bool, 3>;
using HeroGroups = std::vector<std::vector<int64_t>>;
HeroGroups getAllCardsInOrder(const CampFilter& camps);
