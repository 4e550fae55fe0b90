// A snowman whose four quarters are hit crashes, and deals its hits: to desert, then to rocks, then to pieces.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

class Crash {
public:
    Crash(pCombat& combat, Cell cell, bool first) : combat(combat), crash{cell, first} {}

    void deal(int hits) {
        for (bool any = true; any;) {
            any = false;
            for (Cell point : combat.level->snowmanPoints)
                if (hits > 0 && combat[point].has(pTYPE_Element_Reclaim)) hitDesert(point), --hits, any = true;
        }
        for (std::optional<Cell> cell; hits > 0 && (cell = drawLayer(pTYPE_Element_Reclaim)); --hits) hitDesert(*cell);
        for (std::optional<Cell> cell; hits > 0 && (cell = drawLayer(pBuffer_TYPE_IceCube)); --hits)
            hit(*cell, pBuffer_TYPE_IceCube);
        Cells plain = combat.where(isPlainColour);
        for (; hits > 0 && plain; --hits) {
            const Cell cell = combat.dice.take(plain);
            pveRecorElementZ(combat, combat.valueAt(cell));
            combat.removePiece(cell);
            crash.taken.add(cell);
        }
        for (const Hit& each : crash.hits) addScore(combat, each.score);
        combat.tell(std::move(crash));
    }

private:
    // Draws a cell with this kind of obstacle. Each layer has the same chance, so thick obstacles are drawn more often.
    std::optional<Cell> drawLayer(int kind) {
        std::vector<Cell> layers;
        for (Cell cell : combat.cellsWith(kind) - combat.cellsWith(pTYPE_Element_SnowMan))
            layers.insert(layers.end(), size_t(combat[cell].find(kind)->layersLeft()), cell);
        return layers.empty() ? std::nullopt : std::optional(combat.dice.among(layers));
    }

    void hitDesert(Cell cell) {
        hit(cell, pTYPE_Element_Reclaim);
        if (combat[cell].has(pBuffer_TYPE_IceCube)) hit(cell, pBuffer_TYPE_IceCube);
    }

    void hit(Cell cell, int kind) {
        Hit now{.cell = cell, .barrier = *combat[cell].find(kind), .score = factsOf(kind).points};
        now.gone = ++now.barrier.eliminateIndex >= now.barrier.eliminateNum;
        combat[cell].put(now.barrier);
        if (now.gone) {
            combat[cell].erase(kind);
            processElementNone(combat, cell);
        }
        if (now.gone || kind == pTYPE_Element_Reclaim) now.target = pveRecorElementZ(combat, kind);
        std::erase_if(crash.hits,
                      [&](const Hit& earlier) { return earlier.cell == cell && earlier.barrier.value == kind; });
        crash.hits.push_back(now);
    }

    pCombat& combat;
    SnowmanCrashed crash;
};

}  // namespace

Next processElementSnowMan(pCombat& combat) {
    const Cells broken = combat.where([](const Square& at) { return at.find(pTYPE_Element_SnowMan)->state; },
                                      combat.cellsWith(pTYPE_Element_SnowMan));
    bool first = true;
    for (Cell cell : broken) {
        const Overlay* body = combat[cell].find(pTYPE_Element_SnowMan);
        const Cells quarters = area(cell, shifted(cell, 1, 1));
        if (!body || body->subType != 1 || quarters - broken) continue;
        const int hits = body->count;
        for (Cell quarter : quarters) combat[quarter].erase(pTYPE_Element_SnowMan);
        Crash(combat, cell, std::exchange(first, false)).deal(hits);
    }
    return settle(combat);
}

}  // namespace puzzle
