#include "puzzle/rules/subsets.h"

namespace puzzle {

void Detection::InsertSubsetListInfo(Subset& subset, Cell cell, BoardOperation operation, int value) {
    if (claimed.has(cell) && !subset.list.has(cell)) {
        Subset& owner = *std::ranges::find_if(cacheTable, [&](const Subset& other) { return other.list.has(cell); });
        // The blast of a special piece that another elimination set off only takes over cells in which a special piece
        // was to be made.
        const bool takesOver = subset.isTrigger ? owner[cell].operation > PVEANIMATE_ELIMINATE
                                                : owner[cell].operation < operation || subset.eoeType > owner.eoeType;
        if (!takesOver) {
            if (!subset.isTrigger) subset.orignlist.add(cell);
            return;
        }
        owner.list.remove(cell);
    }
    claimed.add(cell);
    subset.list.add(cell);
    subset.orignlist.add(cell);
    subset.set(cell, operation, value);
}

void Detection::add(const Subset& subset) {
    if (subset.eoeType >= EOEliminatType_4_USEROW && checkBound(subset.anchor)) specialElement.add(subset.anchor);
    if (subset.eoeType >= EOEliminatType4T4 && checkBound(subset.next)) specialElement.add(subset.next);
    if (cacheTable.empty()) cacheTable.reserve(3);
    cacheTable.push_back(subset);
}

}  // namespace puzzle
