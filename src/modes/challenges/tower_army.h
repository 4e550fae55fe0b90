// The line-up of the challenge tower: its slots, the heroes that a floor bans, and the available heroes.
#pragma once

#include "host/value.h"

constexpr size_t TOWER_FIGHTERS = 6;         // how many slots take part in fights; heroes in the other slots only watch
using TowerSlots = std::array<int64_t, 12>;  // the heroes in each slot; 0 for an empty one

TowerSlots getFriendArmy();  // the line-up as the server has stored it

// The server's data about a floor.
struct TowerFloor {
    explicit TowerFloor(const Value& data);

    size_t selfCardNum;  // number of slots that can be filled
    int selfCountry;     // the banned country; 0 for none
    int selfStar;        // the ban by stars: 1 bans nobody, 2 to 6 ban heroes from 6 down to 2 stars
    std::vector<int> enemyCard;

    bool bans(int64_t dataId) const;  // true if a hero is banned; this is only shown, and the hero can fight anyway
    std::string banText() const;
};

// Returns the heroes in groups of equal heroes with equal advancement. Those with the most stars come first. Countries
// 1 to 3 can be left out.
using CampFilter = std::array<bool, 3>;
using HeroGroups = std::vector<std::vector<int64_t>>;
HeroGroups getAllCardsInOrder(const CampFilter& camps);
