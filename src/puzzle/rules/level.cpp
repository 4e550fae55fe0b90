/*
 * Answers what the rest of the game asks about a level: its stars, its rewards, its icon and the
 * picture of a target. The table of levels is read from its text on the first call of
 * `puzzleLevels`, and `MapCondition` looks levels up in that same table.
 */
#include "puzzle/rules/level.h"

#include "engine/files.h"
#include "puzzle/rules/level_text.h"

namespace puzzle {

// Each mark that the score reaches counts, in whatever order they stand. Marks left at 0 are
// reached by a score of 0, which gives three stars.
int Level::honor(int64_t score) const {
    return int(std::ranges::count_if(starCondition, [&](int mark) { return score >= mark; }));
}

// The number runs from 65 to 69 and starts again: level 1005 gets 69, level 1006 gets 65.
std::string Level::wayIcon() const { return "XCUI28_" + std::to_string(65 + (wayPoint - 1) % 5) + ".png"; }

// A win pays coins, and from two stars on also energy. Later levels pay more coins.
Level::Award Level::awards(int stars) const {
    // Level 1011 adds 100 coins. The clamp stops the growth at 1000, which the activities' high
    // numbers reach too.
    const int more = 10 * int(std::clamp<int64_t>(wayPoint - MIN_MAPID, 0, 100));
    return {100 + 200 * stars + more, stars > 1 ? stars : 0};
}

const std::map<int64_t, Level>& puzzleLevels() {
    // An unreadable file gives an empty table, and it isn't read again.
    static const std::map<int64_t, Level> levels =
        readLevels(readFile(assetPath("data/puzzle/levels.txt")).value_or(""), "puzzle/levels.txt");
    return levels;
}

const Level* MapCondition(int64_t wayPoint) {
    // The pointer leads into the static table, so it stays valid while the program runs.
    auto found = puzzleLevels().find(wayPoint);
    return found == puzzleLevels().end() ? nullptr : &found->second;
}

std::string targetIcon(int type) {
    static const std::map<int, const char*> PICTURES{{pTYPE_EOEliminatType_4, "Target.stripe"},
                                                     {pTYPE_EOEliminatType_4_USEROW, "Target.bend"},
                                                     {pTYPE_EOEliminatType4TL, "Target.stripeAndBend"},
                                                     {pTYPE_EOEliminatType4T5, "Target.stripeAndBomb"},
                                                     {pTYPE_Element_Barrier_DOWN, "Target.bamboo"},
                                                     {pTYPE_Element_Barrie_Left, "Target.bamboo"},
                                                     {pTYPE_Element_Reclaim, "Board.desert.1"},
                                                     {pTYPE_Element_Crystal, "Board.crystal"},
                                                     {pTYPE_Element_Clouds, "Target.coin"},
                                                     {pType_Barrier_CNFill, "Target.coin"},
                                                     {pTYPE_Element_Rabbit, "Target.rabbit"},
                                                     {pBuffer_TYPE_Toy1, "Piece.toy"},
                                                     {pTYPE_Element_SnowMan, "Target.snowman"},
                                                     {pTYPE_Locked_Door, "Board.lock"}};
    // The order decides: ordinary pieces, then the table, then the overlays' own names, and the
    // coin for the rest.
    if (CheckIs3Elements(type)) return "Piece." + std::to_string(type);
    if (auto found = PICTURES.find(type); found != PICTURES.end()) return found->second;
    auto overlay = std::ranges::find(KIND_FACTS, type, &KindFacts::kind);
    return overlay == std::end(KIND_FACTS) ? "Target.coin" : "Board." + std::string(overlay->name);
}

}  // namespace puzzle
