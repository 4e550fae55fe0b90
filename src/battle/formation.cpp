// Points of the rows in which the sides stand.
#include "battle/formation.h"

#include "battle/card.h"

// Rows count from 1: row 3 gives y 377.5 for the front type and 300 for others.
Vec2 GetCardInitPos(bool isBaseCamp, int posType, int group, int initrow) {
    const int row = isBaseCamp ? 6 : initrow;
    return {group == CardGroupFriend ? 70. : 402., posType == CardPosTypeFront ? 362.5 + (row - 1) * 7.5 : 290. + (row - 1) * 5};
}

// The front rows spread wider here: row 3 gives y 426.
Vec2 GetPosTemp(int posType, int group, int initrow) {
    return {group == CardGroupFriend ? 70. : 402.,
            posType == CardPosTypeFront ? 352. + 37 * (initrow - 1) : 270. + (initrow - 1) * 15};
}
