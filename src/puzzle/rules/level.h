// The levels of the match-3 mode, as `assets/data/puzzle/levels.txt` describes them.
#pragma once

#include "puzzle/rules/board.h"

namespace puzzle {

constexpr int64_t MIN_MAPID = 1001, MAX_MAPID = 1300;        // the levels on the map
constexpr int64_t ENERGY_LEVEL = 10001, ROAD_LEVEL = 10002;  // those of the two activities

enum PlayMode { PVEPlayModelScore = 1, PVEPlayModelToy = 3, PVEPlayModelLight, PVEPlayModelElimi };
enum GameType { pGAMETYPE_STEP = 1, pGAMETYPE_TIME };
// Specials that go off by themselves do so one by one in the default type, all at once in the others.
enum CalculateType { ElimCalculateDefalut, ElimCalculateType1, ElimCalculateType2 };

// One entry for each column, under its number; entry 0 isn't used.
template <class T>
using ByColumn = std::array<T, pMaxCol + 1>;

struct Level {
    int64_t wayPoint = 0;
    std::string gateDesc;
    int gateStep = 0, gateTime = 0;  // one of them
    int caculateType = ElimCalculateType1;
    std::array<int, 3> starCondition{};
    std::array<int, 3> usualScores{};  // what a weak, a middling and a very good win bring
    std::vector<int> items{110000003, 110000011, 110000005, 110000006, 110000002};

    PlayMode mode = PVEPlayModelElimi;
    std::vector<Target> passCondition;
    int passScore = 0;

    // The top row first. More than eight rows make a cloud board. Where a piece belongs and has no value, one is drawn.
    std::vector<std::array<Square, pMaxCol>> rows;
    ByColumn<int> colMaxRow{};        // the highest row below the gaps at a column's top
    ByColumn<int> VertexColMaxRow{};  // a lower row above which new pieces appear too, or 0
    ByColumn<bool> firstSearch{};     // pieces slide in from the left before they do from the right
    ByColumn<int> disguiseRate{};     // so many of 100 new pieces come disguised

    struct Colours {
        int randomNum = 5;
        std::vector<int> Inevitable, NotInevitable;
        std::vector<std::pair<int, int>> InevitableRate;  // a value, and its tenths of all draws
        ByColumn<std::vector<int>> channelElemets;        // a column that draws from a list of its own
    } eliminatElements;

    struct Portal {
        Cell inPoint, outPoint;  // a piece leaves the first and arrives in the second
    };
    std::vector<Portal> portals;
    bool showPortals = true;

    struct Toys {
        int toyStep = 10;            // moves between two toys
        std::vector<int> pointCols;  // where they enter
        Cells pointouts;             // where they leave
        int landingRow = pMaxRow;    // from here a UFO carries its cargo off
    } toys;
    struct Storm {
        int type = 0, step = 0, count = 0;  // every `step` moves it covers `count` pieces
    } randomStorm;
    struct Rabbits {
        Cells position;  // the holes
        int step = 0, count = 0;
        int exitRow = pMaxRow;  // or the top of the column, if that is lower
    } randomPutIn;
    struct Swallowers {
        int count = 0, range = 0;  // up to so many enter, so many moves after one was missing
        std::vector<int> cols;     // but not here
    } JumperMonster3Info;
    std::vector<std::vector<Cell>> paths;  // of the groundhogs; they enter at the first cell
    std::vector<Cell> snowmanPoints;       // the desert that a snowman clears first

    struct Rect {
        int minRow = 0, maxRow = 0, minCol = 0, maxCol = 0;  // rows of the cloud board, from the top
    };
    std::vector<Rect> validRects;  // where eliminations hurt the cloud monster
    int blood = 0;

    struct RoadBoss {
        int type = 0, count = 0, cd = 0;  // every `cd` moves it throws `count` times; the `type` says what, 1 to 7
        int blood = 0, coin = 0;
        std::vector<int> RMCountLevel;  // hits that new road pieces survive in its time
    };
    struct Road {
        std::vector<Cell> roads;  // from the entrance to the heart
        Cell startKey;            // just before the entrance
        int initCount = 0;
        std::vector<RoadBoss> monster;
        int totalCount() const { return int(roads.size()); }
    } roadInfo;

    GameType gameType() const { return gateStep ? pGAMETYPE_STEP : pGAMETYPE_TIME; }
    bool isActivity() const { return wayPoint >= ENERGY_LEVEL; }
    bool hasClouds() const { return rows.size() > pMaxRow; }
    // As the level begins.
    const Square& at(Cell cell) const { return rows[size_t(pMaxRow - cell.row)][size_t(cell.col - 1)]; }
    int honor(int64_t score) const;  // 0 to 3 stars
    std::string wayIcon() const;

    struct Award {
        int Money = 0, Power = 0;  // coins, energy
    };
    Award awards(int stars) const;  // 1 to 3
};

// None for a level that doesn't exist.
const Level* MapCondition(int64_t wayPoint);
const std::map<int64_t, Level>& puzzleLevels();
// The picture of something to collect.
std::string targetIcon(int type);

}  // namespace puzzle
