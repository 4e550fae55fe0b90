// Ids and limits of heroes, and the heroes that players may still lack.
//
// A data id has eight digits. The first two are 50 for a hero and 55 for the dragon soul. The third is the number of
// stars, and the last three name the hero. An id that is 100000 higher is the same hero with one more star.
#pragma once

#include "host/log.h"

// The countries of heroes and players: 楚汉, 三国, 隋唐, 群雄. Players without a country belong to the first one.
enum Country { CountryChu = 1, CountrySan, CountrySui, CountryQun };

constexpr int CardMaxTempLevel = 1200, CardMaxLevel = 3000, CardMaxAdvanced = 12;
constexpr int CardMaxSkillLevel = 100, EnsignMaxLevel = 100;
constexpr int EnsignStartDataID = 55000000, EnsignEndDataID = 55999999;  // the dragon soul's ids are between these two
constexpr int InvalidStatsID = 409003101;  // a row without stats, which is skipped in sums

constexpr bool isEnsign(int64_t dataId) { return dataId > EnsignStartDataID && dataId < EnsignEndDataID; }
inline bool CheckIsCard(int64_t dataId) {
    if (dataId == 0) return dlog("wrong id type"), false;
    for (; dataId >= 100; dataId /= 10) {
    }
    return dataId != 55;
}
// Returns the number of stars; 0 if the id isn't a hero's.
inline int getCardStar(int64_t dataId) {
    if (dataId < 50000000) return dlog("cardDataID is wrong!"), 0;
    return int(dataId / 100000 % 10);
}
constexpr int heroNumber(int64_t dataId) { return int(dataId % 1000); }
// True if both ids are the same hero, with any number of stars.
constexpr bool sameHero(int64_t a, int64_t b) { return a / 1000000 == b / 1000000 && heroNumber(a) == heroNumber(b); }

// Heroes that are listed as missing while the player has no hero with the same last four digits.
constexpr std::array<int, 46> NoGetCardData{
    50300001, 50400025, 50300033, 50300017, 50300035, 50300021, 50300026, 50300046, 50300061, 50300004,
    50300005, 50300019, 50300022, 50300023, 50300034, 50300036, 50300055, 50300064, 50300067, 50200007,
    50100010, 50100011, 50200012, 50200013, 50200014, 50100015, 50200016, 50200018, 50200020, 50200024,
    50100031, 50100032, 50200039, 50100042, 50100043, 50100044, 50100051, 50100052, 50100053, 50200056,
    50200057, 50200058, 50200059, 50200060, 50200062, 50200063};
