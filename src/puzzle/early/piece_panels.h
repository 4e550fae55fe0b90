// The windows over the screen of the player's equipment.
#pragma once

#include "puzzle/early/early_rules.h"
#include "runtime/declared.h"

class Node;

namespace puzzle {

inline Declared<std::set<int64_t>> newItemUIds;  // drawn pieces of equipment that the player hasn't looked at yet

// Shows a piece of equipment in the node's `icon`, `grade` and `name`.
void showPiece(Node& node, const ItemRow& piece);

// Open the details of a piece of equipment, and the question whether to draw a new piece. `changed` is called after
// each success, before the result is shown. After a draw it gets whether the piece is new.
void openPieceDetail(int64_t UId, std::function<void()> changed);
void askToDraw(DrawKind kind, std::function<void(bool isNew)> changed);

}  // namespace puzzle
