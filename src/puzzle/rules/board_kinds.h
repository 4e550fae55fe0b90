// Constants of the match-3 board: kinds of pieces, what an elimination does to a cell, ways to use a booster, and the
// animations of the figure beside the board.
#pragma once

namespace puzzle {

constexpr int PTYPE_GAME_MODE_NEW_PVE = 1;

// The kinds of pieces. A piece's value is its kind plus its colour.
enum PieceKind {
    TYPE_NONE = 0,
    TYPE_ELEMINATE_3 = 0,
    TYPE_ELEMINATE_4_ROW = 10,
    TYPE_ELEMINATE_4_COL = 20,
    TYPE_ELEMINATE_BEND = 30,
    TYPE_ELEMINATE_5 = 40,
};

// The effect of an elimination on a cell's piece: nothing, remove it, or turn it into a special piece. If two
// eliminations reach the same cell, the later entry of this list usually wins.
enum BoardOperation {
    PVEANIMATE_NONE,
    PVEANIMATE_ELIMINATE,
    PVEANIMATE_GENERATE_4ROW,
    PVEANIMATE_GENERATE_4COL,
    PVEANIMATE_GENERATE_4_STRENGH,
    PVEANIMATE_GENERATE_SUPER,
    PVEANIMATE_GENERATE_COMBINANT,
};

enum BoosterUse { GAMEITEM_USETYPE_NORMAL, GAMEITEM_USETYPE_CHOOSE, GAMEITEM_USETYPE_USEITEM };

// The animations of the figure beside the board. They are named "Timeline" plus the number.
enum AvatarAction {
    TypePlayerActionStandBy = 1,
    TypePlayerStartAction,
    TypePlayerStartWin,
    TypePlayerActionActive,
    TypePlayerActionMagic,
    TypePlayerActionAfried,
    TypePlayerActionFail,
};

}  // namespace puzzle
