#include "puzzle/rules/level.h"

#include "engine/files.h"
#include "puzzle/rules/level_text.h"

namespace puzzle {

int Level::honor(int64_t score) const {
    return int(std::ranges::count_if(starCondition, [&](int mark) { return score >= mark; }));
}

std::string Level::wayIcon() const { return "XCUI28_" + std::to_string(65 + (wayPoint - 1) % 5) + ".png"; }

// Coins, and energy from two stars on. Later levels pay more coins.
Level::Award Level::awards(int stars) const {
    const int more = 10 * int(std::clamp<int64_t>(wayPoint - MIN_MAPID, 0, 100));
    return {100 + 200 * stars + more, stars > 1 ? stars : 0};
}

const std::map<int64_t, Level>& puzzleLevels() {
    static const std::map<int64_t, Level> levels =
        readLevels(readFile(assetPath("data/puzzle/levels.txt")).value_or(""), "puzzle/levels.txt");
    return levels;
}

const Level* MapCondition(int64_t wayPoint) {
    auto found = puzzleLevels().find(wayPoint);
    return found == puzzleLevels().end() ? nullptr : &found->second;
}

std::string targetIcon(int type) {
    static const std::map<int, int> PICTURES{{1, 23},  {2, 24},  {3, 25},  {4, 26},  {5, 27},  {6, 28},
                                             {8, 48},  {41, 29}, {42, 39}, {44, 30}, {45, 51}, {46, 40},
                                             {47, 47}, {52, 31}, {54, 36}, {56, 47}, {58, 37}, {59, 32},
                                             {64, 47}, {66, 43}, {67, 33}, {68, 54}, {69, 38}, {108, 55}};
    auto found = PICTURES.find(type);
    return "Demand_" + std::to_string(found == PICTURES.end() ? 45 : found->second) + ".png";
}

}  // namespace puzzle
