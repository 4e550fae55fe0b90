// Which layout a number takes, and where it finds room among the others.
#include "battle/view/card_numbers.h"

#include "engine/label.h"
#include "runtime/coin.h"

namespace {

constexpr double TIP_Y = 30;
constexpr Size ROOM{38, 16};  // that a number keeps to itself
constexpr double LIFT = 86;   // of its top above its node, at the end of the timeline
constexpr int ROWS[] = {0, 1, -2, -1, -3}, COLUMNS[] = {0, 1, -1};  // in the order in which places are tried

const char* layoutOf(double change, int style) {
    return change > 0 ? "SMCommon01" : style == 1 ? "SMCommon01.01" : style == 2 ? "SMCommon01.03" : "SMCommon01.02";
}

}  // namespace

void FloatingNumbers::showTip(Vec2 feet, double change, int style, Rect seen) {
    auto number = popCacheNode(layoutOf(change, style));
    number->position = freePlace(feet, seen);
    const coin amount = coin::create(int64_t(std::min(std::abs(change), 1e18)));
    // Two labels on top of each other make the thin lettering bold.
    for (const char* label : {"edge", "amount"})
        number->child<Label>(label)->set((change > 0 ? "+" : "-") + amount.getcoinstring());
    add(number)->play("Timeline1", [this, shown = std::weak_ptr(number)] {
        auto number = shown.lock();
        cache[number->file].push_back(number);
        number->remove();
    });
}

std::shared_ptr<Layout> FloatingNumbers::popCacheNode(const std::string& layout) {
    auto& spare = cache[layout];
    if (spare.empty()) return loadLayout(layout);
    auto node = std::move(spare.front());
    spare.pop_front();
    return node;
}

// The nearest place that no other number has, or where there is none the one with the fewest. Numbers of those who can
// be seen stay inside the view.
Vec2 FloatingNumbers::freePlace(Vec2 feet, Rect seen) const {
    const double highest = seen.y + seen.h - LIFT;
    const Vec2 first{feet.x, std::min(feet.y + TIP_Y, highest)};
    Vec2 best = first;
    ptrdiff_t fewest = PTRDIFF_MAX;
    for (int column : COLUMNS)
        for (int row : ROWS) {
            Vec2 at = first + Vec2{column * ROOM.w, row * ROOM.h};
            if (at.y > highest) continue;
            if (feet.x >= seen.x && feet.x <= seen.x + seen.w)
                at.x = std::max(std::min(at.x, seen.x + seen.w - ROOM.w / 2), seen.x + ROOM.w / 2);
            const ptrdiff_t others = std::ranges::count_if(children(), [&](const NodePtr& other) {
                return std::abs(other->position.x - at.x) < ROOM.w - 1 &&
                       std::abs(other->position.y - at.y) < ROOM.h - 1;
            });
            if (others == 0) return at;
            if (others < fewest) best = at, fewest = others;
        }
    return best;
}
