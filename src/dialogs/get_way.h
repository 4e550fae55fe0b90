// The window that shows where players get an item or a hero: stages, shops and modes, with buttons that lead there.
#pragma once

#include "engine/layout.h"
#include "runtime/declared.h"

// Opens the window for an item or a hero. `needed` is shown beside the number that the player has.
void ShowGetWay(int64_t id, std::optional<int64_t> needed = {});
inline Ref<Layout> GetWayTip;  // the window that shows where players get an item, while it is open
// Creates only the list of sources, for another screen. `place` is its lower left corner. Returns true if there is no
// source.
bool CreateTableViewGetWay(int64_t id, const NodePtr& parent, Size size, Vec2 place);

// The item that the window was last opened for. A stage that was opened from the window shows how many of it the player
// has now. A stage that is opened from the map resets this.
struct GetWayWish {
    int64_t GetWayGoodsID = 0;  // the item's id; 0 for none
    std::optional<int64_t> GetWayNeedCount;
};
inline Declared<GetWayWish> getWayWish;
