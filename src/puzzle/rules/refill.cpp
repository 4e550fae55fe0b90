// The refill: pieces fall straight, slide in diagonally under obstacles and pass portals; new ones enter from above.
#include "puzzle/rules/cells.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

namespace {

// The most cells that one refill of the board fills. Without a limit, portals that form a circle would pass pieces
// round for ever.
constexpr size_t MOST_FILLS = 5000;
constexpr double BOX_HEIGHT = 37;  // the height of a cell in points
// The speed of a fall in points a second, by the number of cells fallen.
constexpr std::array<double, 10> DROP_SPEEDS{185, 185, 205, 255, 265, 280, 320, 345, 365, 335};

bool canGenrateToy(pCombat& combat, Cell cell) {
    const Level::Toys& toys = combat.level->toys;
    if (combat.level->mode != PVEPlayModelToy || !std::ranges::count(toys.pointCols, cell.col)) return false;
    const int onBoard = combat.toys().count();
    const bool due = combat.toystep > 0 && combat.toystep % toys.toyStep == 0;
    if (due) combat.toystep = 0;
    return (due || !onBoard) && combat.pCRecords[0].missing() > onBoard;
}

bool canGenrateSwallowMonster(const pCombat& combat, Cell cell) {
    const Level::Swallowers& rule = combat.level->JumperMonster3Info;
    return rule.count && (!rule.range || combat.swallowStep >= rule.range) &&
           !std::ranges::count(rule.cols, cell.col) && combat.cellsWith(pTYPE_JUMP_MONSTER3).count() < rule.count;
}

int getGenerateValue(pCombat& combat, Cell cell) {
    const Level& level = *combat.level;
    const auto col = size_t(cell.col);
    if (combat.script && combat.step <= combat.script->moves &&
        combat.rookColSet[col] < combat.script->queues[col].size())
        return combat.script->queues[col][combat.rookColSet[col]++];
    if (const auto& channel = level.eliminatElements.channelElemets[col]; !channel.empty())
        return combat.dice.among(channel);
    if (combat.PassCondition) return combat.dice.among(combat.normalElimimateSets);
    if (cell.row == (level.VertexColMaxRow[col] ? level.VertexColMaxRow[col] : level.colMaxRow[col])) {
        if (canGenrateToy(combat, cell)) {
            combat.toystep = 0;
            return combat.pCRecords[0].type;
        }
        if (canGenrateSwallowMonster(combat, cell)) return pTYPE_JUMP_MONSTER3;
    }
    return combat.drawPiece();
}

class Refill {
public:
    Refill(pCombat& combat, std::vector<Drop>* drops)
        : combat(combat),
          level(*combat.level),
          drops(drops),
          tempColMaxRow(level.colMaxRow),
          SectionColMaxRow(level.VertexColMaxRow) {
        for (const Level::Portal& portal : level.portals) {
            portalsIn.add(portal.inPoint);
            portalsOut.add(portal.outPoint);
        }
    }

    bool run() {
        bool any = false;
        // A swallow monster or toy that has moved may have opened a way for pieces to cells that had none.
        do {
            moved = false;
            dry = {};
            sweep();
            any |= moved;
        } while (moved && dry && served < MOST_FILLS);
        if (drops) timeDrops();
        return any;
    }

private:
    struct Source {
        Cell cell;
        bool isCreate = false, IsUseSection = false;
    };
    using Found = std::optional<Source>;

    void sweep() {
        for (int col : {4, 3, 2, 1, 5, 6, 7, 8})
            for (Cell cell{1, col}; cell.row <= level.colMaxRow[size_t(col)]; ++cell.row) {
                if (!checkCanbeFilled(combat[cell]) && !CheckIsToyCanCollect(combat, cell)) continue;
                column = col;
                for (enqueue(cell); waiting && served < MOST_FILLS;) {
                    const Cell next = readyFillQueue[served++ % CELL_COUNT];
                    waiting.remove(next);
                    fill(next);
                }
            }
    }

    void enqueue(Cell cell) {
        if (waiting.has(cell) || dry.has(cell)) return;
        waiting.add(cell);
        readyFillQueue[queued++ % CELL_COUNT] = cell;
    }

    void fill(Cell target) {
        corners.clear();
        const Found source = CheckIsToyCanCollect(combat, target) ? Source{target} : findPathElementCanfill(target);
        if (!source) return;
        moved = true;
        if (source->isCreate) create(target);
        else if (source->cell != target) combat.movePiece(source->cell, target);

        const bool leaves = CheckIsToyCanCollect(combat, target);
        if (drops) recordPathMap(target, *source, leaves);
        if (!leaves) return;
        pveRecorElementZ(combat, combat.valueAt(target));
        addScore(combat, TOY_SCORE);
        combat.removePiece(target);
        enqueue(target);
    }

    void create(Cell cell) {
        const int value = getGenerateValue(combat, cell), rate = level.disguiseRate[size_t(cell.col)];
        Square& square = combat[cell];
        square.piece = pieceOf(value);
        if (bitOf(value) & RIDES) square.insert(value);
        square.piece.isDisguise = rate && isColour(value) && combat.dice.below(100) < rate;
    }

    Found findPathElementCanfill(Cell cell) {
        if (dry.has(cell) || searching.has(cell)) return {};
        searching.add(cell);
        const Found source = portalsOut.has(cell) ? throughPortal(cell) : fromAbove(cell);
        searching.remove(cell);
        if (!source) dry.add(cell);
        return source;
    }

    // Finds the piece to take from a cell: the one that stands there, or the one that would fill the cell.
    Found takeFrom(Cell cell) {
        Found source = Source{cell};
        if (!combat[cell].piece) source = checkCanbeFilled(combat[cell]) ? findPathElementCanfill(cell) : Found{};
        if (!source) return {};
        enqueue(cell);
        turnAt(cell);
        return source;
    }

    Found throughPortal(Cell exit) {
        const Cell entrance = std::ranges::find(level.portals, exit, &Level::Portal::outPoint)->inPoint;
        const Found source = combat[entrance].hasAny(BLOCKS_PORTAL) ? Found{} : takeFrom(entrance);
        if (source) turnAt({exit.row, exit.col, true});
        return source;
    }

    Found fromAbove(Cell target) {
        const auto col = size_t(target.col);
        for (Cell cell = shifted(target, 1, 0);; ++cell.row) {
            if (level.VertexColMaxRow[col] == cell.row - 1) return spawn({++SectionColMaxRow[col], cell.col}, true);
            if (cell.row > level.colMaxRow[col]) return spawn({++tempColMaxRow[col], cell.col}, false);
            const Square& square = combat[cell];
            if (square.hasAny(BLOCKS_DROP) || portalsIn.has(cell)) return findBackPath(cell, target.row);
            if (square.has(pType_Barrier_CNFill)) continue;  // road pieces stay, and others fall past them
            if (square.piece) return takeFrom(cell);
            if (!checkCanbeFilled(square)) continue;
            enqueue(cell);
            if (!portalsOut.has(cell)) continue;
            const Found source = findPathElementCanfill(cell);
            return source ? source : findBackPath(cell, target.row);
        }
    }

    // Finds a piece that can slide in diagonally from a neighbouring column, as high up as possible below the cell
    // that blocks the fall.
    Found findBackPath(Cell blocked, int targetRow) {
        const int firstSide = level.firstSearch[size_t(blocked.col)] ? -1 : 1;
        for (int row = blocked.row; row > targetRow; --row)
            for (int side : {firstSide, -firstSide}) {
                const Cell beside{row, blocked.col + side};
                if (!checkBound(beside) || combat[beside].hasAny(BLOCKS_TAKE) || portalsIn.has(beside) ||
                    !canSlide(combat, beside, {row - 1, blocked.col}))
                    continue;
                if (const Found source = takeFrom(beside)) return source;
            }
        return {};
    }

    Found spawn(Cell above, bool inSection) {
        turnAt(above);
        return Source{above, true, inSection};
    }

    void turnAt(Cell cell) {
        if (drops) corners.push_back(cell);
    }

    // Records a fall. If the piece has already fallen in this refill, both falls become one.
    void recordPathMap(Cell target, const Source& source, bool leaves) {
        Drop drop{.path = {.isCreate = source.isCreate, .IsUseSection = source.IsUseSection},
                  .piece = combat[target].piece,
                  .column = column,
                  .istoy = leaves};
        drop.path.addStep(target);
        for (auto corner = corners.rbegin(); corner != corners.rend(); ++corner) drop.path.addStep(*corner);
        // A newly created piece has no earlier fall to join, even if another piece's fall has ended in the cell where
        // the new piece appears.
        auto earlier = std::ranges::find_if(*drops, [&](const Drop& other) {
            return !source.isCreate && !other.istoy && other.path.pointAt(1) == source.cell;
        });
        if (earlier != drops->end()) {
            drop.path.Append(earlier->path);
            drops->erase(earlier);
        }
        drops->push_back(std::move(drop));
    }

    // Sets how long the drops take. None is quicker than an earlier drop of its column, so that none overtakes another.
    void timeDrops() {
        ByColumn<double> maxTime{};
        for (Drop& drop : *drops) {
            double cells = drop.istoy;
            const std::vector<Cell>& points = drop.path.points;
            for (size_t i = 1; i < points.size(); ++i) {
                const Cell lower = points[i - 1], upper = points[i];
                const double slant = lower.col != upper.col ? std::sqrt(2.) - 1 : 0;
                cells += lower.portal ? 2 : std::abs(upper.row - lower.row + slant);
            }
            const double length = cells * BOX_HEIGHT,
                         speed = DROP_SPEEDS[std::min(size_t(cells), DROP_SPEEDS.size() - 1)];
            double& longest = maxTime[size_t(drop.column)];
            drop.path.duringTime = longest = std::max(longest, length / speed);
            drop.speed = length / longest;
        }
    }

    pCombat& combat;
    const Level& level;
    std::vector<Drop>* drops;
    ByColumn<int> tempColMaxRow, SectionColMaxRow;  // the row in which each column's last new piece appeared
    Cells portalsIn, portalsOut;

    // A ring of cells to fill next, because a piece has left or passed them. No cell waits twice, so it can't overflow.
    std::array<Cell, CELL_COUNT> readyFillQueue;
    size_t queued = 0, served = 0;
    Cells waiting;
    Cells searching, dry;       // cells for which a piece is being looked for; cells for which there is none
    std::vector<Cell> corners;  // the corners of the path that is being searched, from its source down
    int column = 0;
    bool moved = false;
};

}  // namespace

bool CheckIsToyCanCollect(const pCombat& combat, Cell cell) {
    return CheckIsToy(combat.valueAt(cell)) && combat.level->toys.pointouts.has(cell);
}

bool FillElements(pCombat& combat, std::vector<Drop>* drops) { return Refill(combat, drops).run(); }

}  // namespace puzzle
