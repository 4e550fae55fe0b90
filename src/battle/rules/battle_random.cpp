// The random generators of fights.
#include "battle/rules/battle_random.h"

#include "runtime/chance.h"

int BattleRandom::RANDOM(int low, int high) {
    const int count = high - low + 1;
    if (count <= 0) return 0;
    const double product = 1103515245.0 * x;
    const double sum = product + 12345;
    x = sum - std::floor(sum / 4294967296) * 4294967296;
    // Converting `x` loses nothing, because it is whole and not negative.
    return int(uint64_t(x) % uint64_t(count)) + low;
}

int MathRandom(int low, int high) { return high < low ? 0 : int(anyOf(low, high)); }
