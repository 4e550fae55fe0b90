// A taller device: the nodes that a layout marks with `grow` take the extra height, and what stands above and below them
// moves to the edges.
#include "engine/director.h"
#include "engine/layout_element.h"
#include "engine/widgets.h"

namespace {

// The heights within a parent, and where they go: what lies below the growing nodes goes down, and what lies above them
// up. Of what lies over them the middle is spread, and the edges keep their distance.
struct Heights {
    double low = INFINITY, high = -INFINITY;
    Director::Room room;

    void take(double from, double to) { low = std::min(low, from), high = std::max(high, to); }
    bool any() const { return low < high; }
    double part(double y) const { return (y - low) / (high - low); }
    double moved(double y, double part) const {
        return y + std::lerp(-room.below, room.above, std::clamp(part, 0., 1.));
    }
    double edge(double y) const { return moved(y, part(y)); }
    double place(double y) const {
        constexpr double EDGE = .2;
        return moved(y, (part(y) - EDGE) / (1 - 2 * EDGE));
    }
};

// A node without a place of its own: its children stand where they would without it.
bool isGroup(const Node& node) {
    return typeid(node) == typeid(Node) && node.size == Size{} && node.position == Vec2{} && !node.children().empty();
}

class Growth {
public:
    explicit Growth(const std::map<const Node*, double>& growing) : growing(growing) {}

    void spread(const Node& parent, Director::Room room) const {
        const Heights heights = heightsIn(parent, room);
        if (heights.any()) spread(parent, heights);
    }

private:
    bool grows(const Node& node) const { return growing.contains(&node); }

    // Groups count only where no node beside them grows: each of them may be another page of the screen.
    Heights heightsIn(const Node& parent, Director::Room room) const {
        Heights heights{.room = room};
        for (auto& child : parent.children()) {
            const double foot = child->position.y - child->size.h * child->anchor.y;
            if (grows(*child)) heights.take(foot, foot + child->size.h);
        }
        if (heights.any()) return heights;
        for (auto& child : parent.children()) {
            if (!isGroup(*child)) continue;
            const Heights inner = heightsIn(*child, room);
            if (inner.any()) heights.take(inner.low, inner.high);
        }
        return heights;
    }

    void spread(const Node& parent, const Heights& heights) const {
        for (auto& child : parent.children()) {
            double& y = child->position.y;
            if (grows(*child)) {
                const double foot = y - child->size.h * child->anchor.y, top = foot + child->size.h;
                const double newFoot = heights.edge(foot), height = heights.edge(top) - newFoot;
                if (const double most = growing.at(child.get())) enlarge(*child, std::min(most, height / child->size.h));
                else stretch(*child, height - child->size.h);
                const double shown = child->size.h * child->scale.y;
                y = newFoot + (height - shown) / 2 + shown * child->anchor.y;
            } else if (isGroup(*child)) {
                const Heights own = heightsIn(*child, heights.room);
                spread(*child, own.any() ? own : heights);
            } else if (child->size.h < Director::DESIGN.h) {  // what covers the whole screen goes on doing so
                y = heights.place(y);
            }
        }
    }

    static void enlarge(Node& node, double factor) {
        node.scale = {factor, factor};
        node.position.x -= node.size.w * (factor - 1) * (.5 - node.anchor.x);
    }

    void stretch(Node& node, double more) const {
        const Heights inside = heightsIn(node, {.above = more});
        if (dynamic_cast<Window*>(&node)) stretchWindow(node, INFINITY, more);
        else node.size.h += more;
        if (auto* list = dynamic_cast<ScrollView*>(&node)) list->setContentSize(list->content()->size);
        else if (inside.any()) spread(node, inside);
        else
            for (auto& child : node.children()) child->position.y += more / 2;
    }

    const std::map<const Node*, double>& growing;
};

}  // namespace

void growToFrame(Layout& layout, const std::map<const Node*, double>& growing) {
    const Director::Room room = director().room();
    if (room.above > 0) Growth(growing).spread(layout, room);
}

void stretchWindow(Node& window, double height, double by) {
    window.size.h += by;
    for (auto& member : window.children()) {
        auto* panel = dynamic_cast<Panel*>(member.get());
        const bool paper = panel && panel->style == "paper" && panel->anchor == Vec2{};
        if (paper) {
            for (auto& hills : member->children()) hills->size.h *= 1 + by / member->size.h;
            member->size.h += by;
        } else if (member->position.y > height) {
            member->position.y += by;
        }
    }
}
