// The panels over the screen of pieces.
#pragma once

#include "puzzle/early/early_rules.h"
#include "runtime/declared.h"

class Node;

namespace puzzle {

inline Declared<std::set<int64_t>> newItemUIds;  // drawn, and not looked at since

void showPiece(Node& node, const ItemRow& piece);  // into the members `icon`, `grade` and `name`

// The screen's `changed` follows each success, before its result is shown. A draw tells it of a piece that is new.
void openPieceDetail(int64_t UId, std::function<void()> changed);
void askToDraw(DrawKind kind, std::function<void(bool isNew)> changed);

}  // namespace puzzle
