// The fights' generators.
#include "battle/battle_random.h"

#include <random>

int BattleRandom::draw(int low, int high) {
    const int count = high - low + 1;
    if (count <= 0) return 0;
    // The product can pass 2^53 and is then rounded. After seed(1), draw(1, 6) makes x 1103527590,
    // which leaves 0 by 6 and returns 1.
    const double product = 1103515245.0 * x;
    const double sum = product + 12345;
    x = sum - std::floor(sum / 4294967296) * 4294967296;
    return int(std::fmod(x, count)) + low;
}

int MathRandom(int low, int high) {
    static std::minstd_rand generator(1);
    return high < low ? 0 : std::uniform_int_distribution(low, high)(generator);
}
