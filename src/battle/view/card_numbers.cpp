// Chooses the layout of each number, and a free place for it.
#include "battle/view/card_numbers.h"

#include "engine/label.h"
#include "runtime/coin.h"

namespace {

constexpr double TOGETHER = 0.4;  // changes of hit points within this many seconds are added up in one number
constexpr Size ROOM{50, 17};      // space that each number needs
constexpr double HEADING = 47;    // height at the top of the view where the fight's name is shown
constexpr double OVER_HEAD = 9;   // distance between a fighter's head and a new number
constexpr double LIFT = 21;       // how far a number rises during its animation

const char* layoutOf(double change, int style) {
    return change > 0 ? "SMCommon01" : style == 1 ? "SMCommon01.01" : style == 2 ? "SMCommon01.03" : "SMCommon01.02";
}

}  // namespace

void FloatingNumbers::showTip(Vec2 head, double change, int style, Rect seen, const void* fighter) {
    std::optional<Vec2> place;
    if (fighter) {
        Sum& sum = sums[{fighter, change > 0}];
        const std::vector<NodePtr> shown = children();
        auto last = std::ranges::find(shown, sum.number, &NodePtr::get);
        if (last != shown.end() && now - sum.since < TOGETHER) {
            place = (*last)->position;
            putAway(**last);
            change += sum.change;
            style = sum.style == 1 ? 1 : style;
        } else {
            sum.since = now;
        }
        sum.change = change;
        sum.style = style;
    }
    auto number = popCacheNode(layoutOf(change, style));
    number->position = place ? *place : makeRoom(head, seen);
    if (fighter) sums[{fighter, change > 0}].number = number.get();
    const coin amount = coin::create(int64_t(std::min(std::abs(change), 1e18)));
    number->child<Label>("amount")->set((change > 0 ? "+" : "-") + amount.getcoinstring());
    add(number)->play("Timeline1", [this, shown = number.get()] { putAway(*shown); });
}

void FloatingNumbers::clear() {
    sums.clear();
    for (const NodePtr& number : std::vector(children())) putAway(*number);
}

std::shared_ptr<Layout> FloatingNumbers::popCacheNode(const std::string& layout) {
    auto& spare = cache[layout];
    if (spare.empty()) return loadLayout(layout);
    auto node = std::move(spare.front());
    spare.pop_front();
    return node;
}

void FloatingNumbers::putAway(Node& number) {
    auto layout = std::static_pointer_cast<Layout>(number.shared_from_this());
    layout->stop();
    layout->remove();
    cache[layout->file].push_back(layout);
}

// Returns a free place above a fighter for a new number. If all places are taken, the oldest numbers are removed, so
// that numbers never overlap. Numbers of visible fighters stay inside the view.
Vec2 FloatingNumbers::makeRoom(Vec2 head, Rect seen) {
    const double top = seen.y + seen.h - HEADING - LIFT;
    Vec2 first{head.x, std::min(head.y + OVER_HEAD, top)};
    if (head.x >= seen.x && head.x <= seen.x + seen.w)
        first.x = std::max(std::min(first.x, seen.x + seen.w - ROOM.w / 2), seen.x + ROOM.w / 2);
    auto isInTheWay = [](const NodePtr& other, Vec2 at) {
        const double above = other->position.y - at.y, risen = other->child("body")->position.y;
        return std::abs(other->position.x - at.x) < ROOM.w - 1 && above > 1 - ROOM.h - risen && above < ROOM.h - 1;
    };
    const std::vector<NodePtr> others = children();  // the numbers that are shown already, the oldest first
    auto newest = [&](Vec2 at) {
        size_t count = others.size();
        while (count > 0 && !isInTheWay(others[count - 1], at)) --count;
        return count;
    };
    const Vec2 step{0, ROOM.h}, second = first.y + step.y > top ? first - step * 2 : first + step;
    const Vec2 best = std::ranges::min({first, second, first - step}, {}, newest);
    for (auto& other : others)
        if (isInTheWay(other, best)) putAway(*other);
    return best;
}
