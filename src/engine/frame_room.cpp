#include "engine/frame_room.h"

#include "engine/director.h"
#include "engine/widgets.h"

bool frameIsNotched() { return director().frameSize.h > 2 * director().frameSize.w; }

FrameRoom frameRoom() {
    constexpr double NOTCH = 38, CORNERS = 20;  // the height of the notch and of the rounded corners, in points
    const Size frame = director().frameSize;
    const double each = (frame.h / frame.w * Director::DESIGN.w - Director::DESIGN.h) / 2;
    if (each <= 0) return {};
    return frameIsNotched() ? FrameRoom{each - NOTCH, each - CORNERS} : FrameRoom{each, each};
}

namespace {

// On a taller screen, the nodes that a layout marks with `grow` become higher. This computes where the other nodes of
// the same parent go. Nodes below the growing ones move down, and nodes above them move up. Nodes beside or on the
// growing ones are spread, except near the edges, where they keep their distance.
struct Heights {
    double low = INFINITY, high = -INFINITY;
    FrameRoom room;
    bool drawn = false;  // the growing node is one picture, and the nodes on it keep their places on the picture

    void take(double from, double to) { low = std::min(low, from), high = std::max(high, to); }
    bool any() const { return low < high; }
    double part(double y) const { return (y - low) / (high - low); }
    double moved(double y, double part) const {
        return y + std::lerp(-room.below, room.above, std::clamp(part, 0., 1.));
    }
    double growth() const { return 1 + (room.below + room.above) / (high - low); }
    double edge(double y) const { return moved(y, part(y)); }
    double place(double y) const {
        const double edge = drawn ? 0 : .2;
        return moved(y, (part(y) - edge) / (1 - 2 * edge));
    }
};

// True for a node that only groups others: its children stand as if they belonged to its parent.
bool isGroup(const Node& node) {
    return typeid(node) == typeid(Node) && node.size == Size{} && node.position == Vec2{};
}

double footOf(const Node& node) { return node.position.y - node.size.h * node.anchor.y; }

bool isGroundOf(const Node& ground, const Node& node) {
    return node.size.h > 0 && ground.size.h > node.size.h && footOf(ground) <= footOf(node) &&
           footOf(ground) + ground.size.h >= footOf(node) + node.size.h;
}

// True for the paper background of a window, which lies behind everything else in the window.
bool isPaper(const Node& node) {
    auto* panel = dynamic_cast<const Panel*>(&node);
    return panel && panel->style == "paper" && panel->anchor == Vec2{};
}

class Growth {
public:
    explicit Growth(const Growing& growing) : growing(growing) {}

    void spread(const Node& parent, FrameRoom room) const {
        const Heights heights = heightsIn(parent, room);
        if (heights.any()) spread(parent, heights);
    }

private:
    bool grows(const Node& node) const { return growing.contains(&node); }

    // Returns the card on which a node stands: a panel with the style "card". A card that keeps its size takes its
    // nodes along.
    const Node* cardBelow(const Node& node) const {
        for (auto& other : node.parent()->children()) {
            auto* card = dynamic_cast<const Panel*>(other.get());
            if (!card || card->style != "card" || grows(*card) || card->size.h <= node.size.h) continue;
            const Rect box{card->position.x - card->size.w * card->anchor.x, footOf(*card), card->size.w, card->size.h};
            if (box.contains(node.position)) return card;
        }
        return nullptr;
    }

    // Returns the range of heights within a parent that is stretched on a taller screen. A node behind other growing
    // nodes doesn't count, because it grows with them. Groups count only if no node beside them grows, since each group
    // may be another page of the screen.
    Heights heightsIn(const Node& parent, FrameRoom room) const {
        Heights heights{.room = room};
        std::vector<const Node*> found;
        for (auto& child : parent.children())
            if (grows(*child) && child->size.h > 0) found.push_back(child.get());
        for (auto* node : found) {
            if (std::ranges::any_of(found, [&](auto* other) { return isGroundOf(*node, *other); })) continue;
            heights.take(footOf(*node), footOf(*node) + node->size.h);
            heights.drawn |= growing.at(node) == 0 && dynamic_cast<const Sprite*>(node);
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
        std::map<const Node*, double> carried;  // how far each node on a card moves together with the card
        for (auto& child : parent.children())
            if (auto* card = isGroup(*child) ? nullptr : cardBelow(*child))
                carried[child.get()] = heights.place(card->position.y) - card->position.y;
        for (auto& child : parent.children()) {
            double& y = child->position.y;
            if (grows(*child)) {
                const double foot = footOf(*child), newFoot = heights.edge(foot);
                const double height = heights.edge(foot + child->size.h) - newFoot, most = growing.at(child.get());
                if (child->size.h == 0) {  // figures have no size
                    child->scale = child->scale * std::min(most, heights.growth());
                    y = heights.place(y);
                    continue;
                }
                if (most > 0) enlarge(*child, std::min(most, height / child->size.h));
                else stretch(*child, height - child->size.h);
                const double shown = child->size.h * child->scale.y;
                y = newFoot + (height - shown) / 2 + shown * child->anchor.y;
            } else if (isGroup(*child)) {
                const Heights own = heightsIn(*child, heights.room);
                spread(*child, own.any() ? own : heights);
            } else if (auto found = carried.find(child.get()); found != carried.end()) {
                y += found->second;
            } else if (child->size.h < Director::DESIGN.h) {  // nodes that cover the whole screen stay where they are
                y = heights.place(y);
            }
        }
    }

    static void enlarge(Node& node, double factor) {
        if (auto* view = dynamic_cast<ScrollView*>(&node)) {
            view->size.h *= factor;
            view->minZoom = view->maxZoom = factor;
            return view->setZoom(factor, {});
        }
        node.scale = {factor, factor};
        node.position.x -= node.size.w * (factor - 1) * (.5 - node.anchor.x);
    }

    void stretch(Node& node, double more) const {
        const Heights inside = heightsIn(node, {.above = more});
        node.size.h += more;
        for (auto& child : node.children())
            if (isPaper(*child)) {
                child->size.h += more;
                for (auto& hills : child->children()) hills->size.h += more;
            }
        if (auto* list = dynamic_cast<ScrollView*>(&node)) list->setContentSize(list->content()->size);
        else if (inside.any()) spread(node, inside);
        else if (!dynamic_cast<Clip*>(&node))
            for (auto& child : node.children()) child->position.y += more / 2;
    }

    const Growing& growing;
};

}  // namespace

double roomLeft(double asked) { return std::min(asked, frameRoom().above * .6); }

void growToFrame(Node& layout, const Growing& growing, double left) {
    FrameRoom room = frameRoom();
    room.above -= roomLeft(left);
    if (room.above > 0) Growth(growing).spread(layout, room);
}
