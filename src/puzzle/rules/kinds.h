// The kinds of pieces and obstacles on the match-3 board, and a table with the effects of each obstacle on its cell.
#pragma once

#include "puzzle/rules/board_kinds.h"

namespace puzzle {

constexpr int pMaxRow = 8, pMaxCol = 8;
constexpr int pNormalMax_ICON = 6, pMAX_ICON = 8;  // the number of colours, without and with the two mushrooms

// One list of numbers for the kinds of pieces, the kinds of obstacles, and the goals of levels.
enum Kind {
    pTYPE_HOLL = -7,
    pTYPE_FENSE_Left = -6,
    pTYPE_FENSE_DOWN = -5,
    pTYPE_Mark = -4,
    pTYPE_HELL = -2,  // a gap: pieces fall through it
    pTYPE_WALL = -1,
    pTYPE_NONE = 0,  // no piece; as an obstacle it keeps its cell empty until the way from above is opened

    pTYPE_PhyAttack = 1,
    pTYPE_MagAttack,
    pTYPE_ManaStone,
    pTYPE_BombStar,
    pTYPE_BloodBottle,
    pTYPE_GreenBottle,
    pTYPE_Element_Combinant,   // a piece: small mushroom
    pTYPE_Element_Combinant2,  // a piece: big mushroom

    // These kinds are only used as a level's targets: stripes and bends that were set off, and stripes that were
    // swapped with a bend or with a colour bomb.
    pTYPE_EOEliminatType_4 = 31,
    pTYPE_EOEliminatType_4_USEROW = 33,
    pTYPE_EOEliminatType4TL = 35,
    pTYPE_EOEliminatType4T5 = 37,

    pTYPE_Element_Barrier = 41,  // an obstacle: wood
    pTYPE_Element_Reclaim = 42,  // an obstacle: desert
    pBuffer_TYPE_Frost = 44,
    pBuffer_TYPE_Freeze = 45,   // an obstacle: sand
    pBuffer_TYPE_IceCube = 46,  // an obstacle: rock
    pTYPE_JUMP_MONSTER = 47,
    pTYPE_Element_Barrier_DOWN = 48,  // an obstacle: breakable fences
    pTYPE_Element_Barrie_Left = 49,
    pTYPE_Element_Ball_Step = 50,
    pTYPE_Element_Bomb_Barrier = 51,
    pTYPE_Element_Poison = 52,
    pTYPE_Element_Shell = 53,
    pTYPE_Element_Crystal = 54,
    pTYPE_Element_PosionFrog = 55,
    pTYPE_JUMP_MONSTER2 = 56,
    pTYPE_Element_Shell2 = 57,  // an obstacle: man-eating flower
    pTYPE_Element_Clouds = 58,
    pTYPE_Element_ReScure = 59,  // an obstacle: cage
    pTYPE_Element_IceStorm = 60,
    pTYPE_Element_FlipDoor = 61,
    pTYPE_Element_UFO = 62,
    pTYPE_Element_SnowMan = 63,
    pTYPE_JUMP_MONSTER3 = 64,  // an obstacle: swallow monster
    pTYPE_Element_Light = 65,
    pTYPE_Element_Turbo = 66,  // an obstacle: groundhog
    pTYPE_Element_Rabbit = 67,
    pTYPE_Element_ColorDoor = 68,
    pBuffer_TYPE_Toy1 = 69,
    pTYPE_Locked_Door = 70,
    pTYPE_WindBag = 71,
    pTYPE_ClosedDoor = 72,       // lies on a flip door's cell while the door is closed
    pType_Barrier_CNFill = 108,  // on a cell: the monsters' road; on a piece: a monster on it
    pType_Barrier_RewardCoin = 109,
};

enum CloudKind {
    pTYPE_Element_Cloud_cloud1 = 1,
    pTYPE_Element_Cloud_cloud2,
    pTYPE_Element_Cloud_Stone1,
    pTYPE_Element_Cloud_Stone2,
    pTYPE_Element_Cloud_Monster,
};
enum DoorPart { DOOR_POST = 1, DOOR_LOCK };
enum DoorDirection { DOOR_LEFT = 1, DOOR_RIGHT, DOOR_UP, DOOR_DOWN };

// Kinds of eliminations: a single hit, runs, special pieces that go off, and special pieces swapped in pairs.
enum EliminationKind {
    EOEliminatType_1,
    EOEliminatType_3,
    EOEliminatType_4_ROW,
    EOEliminatType_4_COL,
    EOEliminatType_4_BEND,
    EOEliminatType_5,
    EOEliminatType_4_USEROW,
    EOEliminatType_4_USECOL,
    EOEliminatType_4_USEBEND,
    EOEliminatType_5_SUPER,
    EOEliminatType4T4 = 12,
    EOEliminatType4TL,
    EOEliminatTypeLTL,
    EOEliminatType4T5,
    EOEliminatTypeLT5,
    EOEliminatType5T5,
};

// The boosters. A booster's item has the id `FIRST_BOOSTER_ITEM` plus its number. From 101 on they are props, which the
// player chooses before a level.
constexpr int FIRST_BOOSTER_ITEM = 110000000;
enum Booster {
    pItemTypeFunnel = 1,
    pItemTypeFresh,
    pItemTypeHammer,
    pItemTypeBack,
    pItemTypeMagic,
    pItemTypeForeceChange,
    pItemTypeAddStep,
    pItemTypePowerMagic = 11,
    pItemTypeEnergyBomb,
    pPropTime = 101,
    pPropMagic = 105,
    pPropSteps = 107,
};

// ---- Values of pieces

constexpr bool inRange(int value, int base) { return value > base && value <= base + pMAX_ICON; }
constexpr bool CheckIs3Elements(int value) { return inRange(value, TYPE_ELEMINATE_3); }
constexpr bool CheckIs4RowUse(int value) { return inRange(value, TYPE_ELEMINATE_4_ROW); }
constexpr bool CheckIs4ColUse(int value) { return inRange(value, TYPE_ELEMINATE_4_COL); }
constexpr bool CheckIsBendUse(int value) { return inRange(value, TYPE_ELEMINATE_BEND); }
constexpr bool CheckIsSuperUse(int value) { return value == TYPE_ELEMINATE_5; }
constexpr bool CheckIsCrystal(int value) { return value == pTYPE_Element_Crystal; }
constexpr bool checkIsCombinant(int value) { return value == pTYPE_Element_Combinant; }
constexpr bool checkIsCombinant2(int value) { return value == pTYPE_Element_Combinant2; }
constexpr bool CheckIsToy(int value) { return value == pBuffer_TYPE_Toy1 || value == pTYPE_Element_UFO; }
constexpr bool isStripe(int value) { return CheckIs4RowUse(value) || CheckIs4ColUse(value); }
constexpr bool isSpecial(int value) { return value > TYPE_ELEMINATE_4_ROW && value <= TYPE_ELEMINATE_5; }
// A piece's rank. Plain pieces have the lowest. Then come stripes (they clear a row or column), bends (they clear 3 × 3
// cells) and the colour bomb.
constexpr int rankOf(int value) { return isStripe(value) ? 1 : value / 10; }
constexpr bool isColour(int value) { return value >= 1 && value <= pNormalMax_ICON; }
// The colour or mushroom by which a piece matches others; 0 for the colour bomb, and for values that are no pieces.
constexpr int colourOf(int value) { return value < TYPE_ELEMINATE_5 ? value % 10 : 0; }

// ---- Overlays, which are the obstacles on a cell

// A set of kinds of obstacles.
using Kinds = uint64_t;
constexpr Kinds bitOf(int kind) {
    if (kind <= pTYPE_NONE) return Kinds{1} << (kind - pTYPE_HOLL);
    if (kind >= pTYPE_Element_Barrier && kind <= pTYPE_ClosedDoor)
        return Kinds{1} << (kind - pTYPE_Element_Barrier + 8);
    return kind == pType_Barrier_CNFill ? Kinds{1} << 63 : 0;
}
constexpr Kinds kinds(auto... kind) { return (bitOf(kind) | ...); }

struct KindFacts {
    int kind;
    std::string_view name;   // the kind's name in levels.txt
    std::string_view facts;  // letters that say what the obstacle does to its cell, as listed below
    int points;              // the points for a hit on the obstacle; a cascade multiplies them
};
// The letters in `facts`. Each states a property of a cell with such an obstacle:
// e  it holds no piece             m  its piece joins no run       d  nothing drops out of it or through it
// o  nothing enters its portal     t  no piece slides out of it    f  no piece falls into it
// p  its piece can't be dragged    b  blasts hit the overlay       l  the overlay has layers
// r  the overlay moves with the piece                              c  rules that pick plain pieces skip it
// clang-format off
constexpr KindFacts KIND_FACTS[] = {
    {pTYPE_WALL,                 "wall",        "emdotfp....",    0},
    {pTYPE_HOLL,                 "hole",        "e.dotfp....",    0},
    {pTYPE_HELL,                 "gap",         "em..tfp....",    0},
    {pTYPE_NONE,                 "empty",       "e....f.....",    0},
    {pTYPE_Mark,                 "mark",        "...........",    0},
    {pTYPE_FENSE_DOWN,           "fenceDown",   "..d........",    0},
    {pTYPE_FENSE_Left,           "fenceLeft",   "...........",    0},
    {pTYPE_Element_Barrier_DOWN, "bambooDown",  "..d.....l..",  100},
    {pTYPE_Element_Barrie_Left,  "bambooLeft",  "........l..",  100},
    {pTYPE_Element_Barrier,      "wood",        "emdotfpb..c",  100},
    {pTYPE_Element_Reclaim,      "desert",      "........l..", 1000},
    {pBuffer_TYPE_Frost,         "frost",       "..........c", 1000},
    {pBuffer_TYPE_Freeze,        "sand",        "..dotfpb..c",  100},
    {pBuffer_TYPE_IceCube,       "rock",        "emdotfpbl..",  100},
    {pTYPE_JUMP_MONSTER,         "jumper",      ".m....pb.rc",  100},
    {pTYPE_JUMP_MONSTER2,        "bigJumper",   ".m....pb.rc",  100},
    {pTYPE_JUMP_MONSTER3,        "swallower",   ".m..tfpb.rc",  100},
    {pTYPE_Element_Poison,       "poison",      "emdo.fpb..c",  100},
    {pTYPE_Element_PosionFrog,   "frog",        "e.dotf....c",    0},
    {pTYPE_Element_Shell,        "shell",       "..dotfp..rc",    0},
    {pTYPE_Element_Shell2,       "flower",      "e.dotfp....",  100},
    {pTYPE_Element_Clouds,       "cloud",       "e.dotfpb..c",  100},
    {pTYPE_Element_ReScure,      "cage",        "emdotfpb..c",  100},
    {pTYPE_Element_IceStorm,     "iceStorm",    "emdotfpb..c",  100},
    {pTYPE_Element_FlipDoor,     "flipDoor",    "...........",    0},
    {pTYPE_ClosedDoor,           "closed",      "e.dotfp....",    0},
    {pTYPE_Element_UFO,          "ufo",         ".........r.",    0},
    {pTYPE_Element_SnowMan,      "snowman",     "emdotfpb..c",  100},
    {pTYPE_Element_Light,        "light",       "...........",    0},
    {pTYPE_Element_Turbo,        "groundhog",   "emdotfp...c",    0},
    {pTYPE_Element_ColorDoor,    "colourDoor",  "e.d.tfp....",    0},
    {pTYPE_Locked_Door,          "lockedDoor",  ".mdotfpb..c",  100},
    {pTYPE_WindBag,              "windBag",     "emdotfpb..c",  100},
    {pType_Barrier_CNFill,       "road",        "....tfp...c",    0},
};
// clang-format on
static_assert(std::ranges::all_of(KIND_FACTS, [](const KindFacts& row) { return bitOf(row.kind) != 0; }));

constexpr Kinds kindsThat(char fact) {
    Kinds set = 0;
    for (const KindFacts& row : KIND_FACTS)
        for (char letter : row.facts)
            if (letter == fact) set |= bitOf(row.kind);
    return set;
}
constexpr Kinds HOLDS_NO_PIECE = kindsThat('e'), BLOCKS_RUN = kindsThat('m'), BLOCKS_DROP = kindsThat('d'),
                BLOCKS_PORTAL = kindsThat('o'), BLOCKS_TAKE = kindsThat('t'), BLOCKS_FILL = kindsThat('f'),
                PINS = kindsThat('p'), HIT_BY_BLASTS = kindsThat('b'), LAYERED = kindsThat('l'), RIDES = kindsThat('r'),
                COVERS = kindsThat('c');
constexpr Kinds JUMPERS = kinds(pTYPE_JUMP_MONSTER, pTYPE_JUMP_MONSTER2),
                LEFT_FENCES = kinds(pTYPE_FENSE_Left, pTYPE_Element_Barrie_Left),
                DOWN_FENCES = kinds(pTYPE_FENSE_DOWN, pTYPE_Element_Barrier_DOWN);

// Returns what the table says about a kind of obstacle. The kind must be in the table.
constexpr const KindFacts& factsOf(int kind) { return *std::ranges::find(KIND_FACTS, kind, &KindFacts::kind); }

}  // namespace puzzle
