// Where a thing or a hero can be got: stages, shops and modes that give it, with the way there.
#pragma once

#include "engine/layout.h"
#include "runtime/declared.h"

// `needed` stands beside the count that the player has.
void ShowGetWay(int64_t id, std::optional<int64_t> needed = {});
inline Ref<Layout> GetWayTip;  // while it is open
// The list alone, for a panel of another screen; its place is the lower left corner. True if nothing gives the thing.
bool CreateTableViewGetWay(int64_t id, const NodePtr& parent, Size size, Vec2 place);

// The last thing asked for: the stage screen that was opened from here tells how many there are now, and forgets it.
struct GetWayWish {
    int64_t GetWayGoodsID = 0;  // 0 for none
    std::optional<int64_t> GetWayNeedCount;
};
inline Declared<GetWayWish> getWayWish;
