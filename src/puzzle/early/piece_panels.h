// The panels over the screen of pieces.
#pragma once

#include "puzzle/early/early_rules.h"
#include "runtime/declared.h"

class Node;

namespace puzzle {

inline Declared<std::set<int64_t>> newItemUIds;  // drawn pieces that the player hasn't looked at yet

void showPiece(Node& node, const ItemRow& piece);  // fills the members `icon`, `grade` and `name`

// `changed` is called after each success, before the result is shown. After a draw it gets whether the piece is new.
void openPieceDetail(int64_t UId, std::function<void()> changed);
void askToDraw(DrawKind kind, std::function<void(bool isNew)> changed);

}  // namespace puzzle
