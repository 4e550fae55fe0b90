// Kinds on the puzzle board: of pieces, of what happens to them, of boosters in use, and of the avatar's moods.
#pragma once

namespace puzzle {

constexpr int PTYPE_GAME_MODE_NEW_PVE = 1;

// A piece is its kind plus its colour.
enum PieceKind {
    TYPE_NONE = 0,
    TYPE_ELEMINATE_3 = 0,
    TYPE_ELEMINATE_4_ROW = 10,
    TYPE_ELEMINATE_4_COL = 20,
    TYPE_ELEMINATE_BEND = 30,
    TYPE_ELEMINATE_5 = 40,
};

// Where two of them claim one cell, the later one keeps it.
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

// The avatar plays "Timeline" and the number.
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
