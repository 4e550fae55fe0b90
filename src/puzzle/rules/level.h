// The levels of the match-3 mode, as `assets/data/puzzle/levels.txt` describes them.
#pragma once

#include "puzzle/rules/board.h"

namespace puzzle {

constexpr int64_t MIN_MAPID = 1001, MAX_MAPID = 1300;        // the levels on the map
constexpr int64_t ENERGY_LEVEL = 10001, ROAD_LEVEL = 10002;  // the levels of the two activities

enum PlayMode { PVEPlayModelScore = 1, PVEPlayModelToy = 3, PVEPlayModelLight, PVEPlayModelElimi };
enum GameType { pGAMETYPE_STEP = 1, pGAMETYPE_TIME };
// How special pieces go off by themselves, as at the end of a level: one by one with the default value, or all at once.
enum CalculateType { ElimCalculateDefalut, ElimCalculateType1, ElimCalculateType2 };

// A list with one entry for each column of the board, under the column's number. Entry 0 isn't used.
template <class T>
using ByColumn = std::array<T, pMaxCol + 1>;

struct Level {
    int64_t wayPoint = 0;
    std::string gateDesc;
    int gateStep = 0, gateTime = 0;  // the level's limit in moves or in seconds; the other one is 0
    int caculateType = ElimCalculateType1;
    std::array<int, 3> starCondition{};
    std::array<int, 3> usualScores{};  // the scores of a weak, an average and a very good win
    std::vector<int> items{110000003, 110000011, 110000005, 110000006, 110000002};

    PlayMode mode = PVEPlayModelElimi;
    std::vector<Target> passCondition;
    int passScore = 0;

    // The cells of the board, the top row first. More than eight rows make a cloud board. A cell that needs a piece but
    // has none gets a random one.
    std::vector<std::array<Square, pMaxCol>> rows;
    ByColumn<int> colMaxRow{};        // each column's highest row that isn't a gap
    ByColumn<int> VertexColMaxRow{};  // a lower row of the column above which new pieces appear, too; or 0
    ByColumn<bool> firstSearch{};     // true if pieces slide in from the left first; otherwise from the right first
    ByColumn<int> disguiseRate{};     // percentage of new pieces that come disguised

    struct Colours {
        int randomNum = 5;
        // The colours that the level always has, and those that it never has.
        std::vector<int> Inevitable, NotInevitable;
        std::vector<std::pair<int, int>> InevitableRate;  // a piece's value, and its share of the new pieces in tenths
        ByColumn<std::vector<int>> channelElemets;  // the values of a column's new pieces, if it has a list of its own
    } eliminatElements;

    struct Portal {
        Cell inPoint, outPoint;  // a piece that reaches `inPoint` goes on at `outPoint`
    };
    std::vector<Portal> portals;
    bool showPortals = true;

    struct Toys {
        int toyStep = 10;            // the moves between two toys, pieces that have to reach an exit
        std::vector<int> pointCols;  // the columns in which toys enter
        Cells pointouts;             // the cells in which toys leave the board
        int landingRow = pMaxRow;    // the row from which a UFO carries its cargo off
    } toys;
    struct Storm {
        int type = 0, step = 0, count = 0;  // every `step` moves `count` pieces get an obstacle of this type
    } randomStorm;
    struct Rabbits {
        Cells position;  // the holes out of which rabbits come
        int step = 0, count = 0;
        int exitRow = pMaxRow;  // rabbits escape from this row, or from the column's top if that is lower
    } randomPutIn;
    struct Swallowers {
        // The most swallow monsters on the board, and the moves until a missing one is replaced.
        int count = 0, range = 0;
        std::vector<int> cols;  // columns in which no swallow monster enters
    } JumperMonster3Info;
    std::vector<std::vector<Cell>> paths;  // the groundhogs' paths, each from the cell where a groundhog enters
    std::vector<Cell> snowmanPoints;       // the desert cells that a snowman clears first

    struct Rect {
        // A rectangle of the cloud board, whose rows count from the top.
        int minRow = 0, maxRow = 0, minCol = 0, maxCol = 0;
    };
    std::vector<Rect> validRects;  // the areas where eliminations hurt the cloud monster
    int blood = 0;

    struct RoadBoss {
        int type = 0, count = 0, cd = 0;  // every `cd` moves the boss attacks `count` cells; `type` says how
        int blood = 0, coin = 0;
        std::vector<int> RMCountLevel;  // the hits that new road pieces survive are drawn from these
    };
    struct Road {
        std::vector<Cell> roads;  // the road's cells, from the entrance to the heart
        Cell startKey;            // the cell just before the road's entrance
        // Monsters on the road at the start.
        int initCount = 0;
        std::vector<RoadBoss> monster;
        int totalCount() const { return int(roads.size()); }
    } roadInfo;

    GameType gameType() const { return gateStep ? pGAMETYPE_STEP : pGAMETYPE_TIME; }
    bool isActivity() const { return wayPoint >= ENERGY_LEVEL; }
    bool hasClouds() const { return rows.size() > pMaxRow; }
    // A cell as it is when the level begins.
    const Square& at(Cell cell) const { return rows[size_t(pMaxRow - cell.row)][size_t(cell.col - 1)]; }
    int honor(int64_t score) const;  // the stars for a score, 0 to 3
    std::string wayIcon() const;

    struct Award {
        int Money = 0, Power = 0;  // the coins and the energy that a win pays
    };
    Award awards(int stars) const;  // the rewards for 1 to 3 stars
};

// The level with this number, or null.
const Level* MapCondition(int64_t wayPoint);
const std::map<int64_t, Level>& puzzleLevels();
// The picture for a target of this type.
std::string targetIcon(int type);

}  // namespace puzzle
