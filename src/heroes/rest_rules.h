// Rules for the march, the group of heroes that fights: its size, and the refund for a hero who leaves it. Client and
// server both use them.
#pragma once

#include "heroes/card_record.h"
#include "heroes/raise_prices.h"
#include "profile/special_data_record.h"

// Result codes if another hero can't march: all places that the player has are taken, or `ARMY_PLACES` heroes march
// already.
enum MarchRefusal { MARCH_PLACES_TAKEN = 1, MARCH_IS_FULL };

// The id of the record that stores how much of a hero's levels and skill the player never paid for, in medals and
// books. That part isn't paid back when the hero leaves the march.
constexpr int64_t unpaidRecord(int64_t hero) { return hero + 20000000; }
enum UnpaidPart : size_t { UNPAID_MEDALS, UNPAID_BOOKS };

struct Refund {
    int64_t medals, books;
};
inline Refund refundOf(const CardRecord& hero, const SpecialDataRecord* unpaid) {
    auto paid = [unpaid](int64_t worth, UnpaidPart part) {
        return std::max<int64_t>(worth - (unpaid ? unpaid->Data[part] : 0), 0);
    };
    return {paid(getLevelupCost(Repository.Card[hero.DataID]->Star, 1, hero.Level - 1), UNPAID_MEDALS),
            paid(skillBooks(1, hero.SkillLv[0] - 1), UNPAID_BOOKS)};
}
