#include "puzzle/tutorial/overlay.h"

#include "runtime/user_default.h"

namespace puzzle {

namespace {

constexpr std::array<double, 6> tipPlaces{387, 240, 36, 330, 146, 270};

class Lifted : public Node {
public:
    explicit Lifted(const NodePtr& original) : original(original) {}
    void draw(Painter& painter) override {
        if (const NodePtr node = original.lock()) node->drawTree(painter);
    }

private:
    const Ref<Node> original;
};

}  // namespace

bool hasRookieFlag(const std::string& word, int64_t wayPoint) {
    return LuaUserDefault.getBoolForKey(word + std::to_string(wayPoint));
}

void setRookieFlag(const std::string& word, int64_t wayPoint) {
    LuaUserDefault.setBoolForKey(word + std::to_string(wayPoint), true);
    LuaUserDefault.flush();
}

RookieLayer::RookieLayer() : View("PuzzleHelp"), stage(add(make<Node>())) {
    const auto ending = [this](auto course) {
        return [this, course](const Touch& touch) {
            if (const auto receiver = std::exchange(forwarded, nullptr)) (*receiver.*course)(touch);
        };
    };
    stayOffStack();
    priority = MENU_PRIORITY;
    onTouch({.began = [this](const Touch& touch) { return onRookieLayerTouch(touch); },
             .moved =
                 [this](const Touch& touch) {
                     if (forwarded && touchRect.contains(toLocal(touch.at))) forwarded->moved(touch);
                 },
             .ended = ending(&TouchHandler::ended),
             .cancelled = ending(&TouchHandler::cancelled),
             .everywhere = true});
}

bool RookieLayer::onRookieLayerTouch(const Touch& touch) {
    if (const NodePtr button = openButton.lock(); button && button->boundsInScene().contains(touch.at)) return false;
    if (const auto next = std::exchange(touchNext, nullptr)) next();
    if (const NodePtr receiver = touchReceiver.lock(); receiver && touchRect.contains(toLocal(touch.at)))
        forwarded = receiver->touch->began(touch) ? receiver->touch : nullptr;
    return true;
}

void RookieLayer::tick(double seconds) {
    constexpr double FADE_SECONDS = .2;
    View::tick(seconds);
    double& shade = child("dim")->opacity;
    shade = visible ? std::clamp(shade + (dimmed ? seconds : -seconds) / FADE_SECONDS, 0., 1.) : 0;
}

std::optional<Gesture> RookieLayer::awaited() const {
    if (!gesture) return {};
    return Gesture{toScene().apply(gesture->from), toScene().apply(gesture->to)};
}

void RookieLayer::clearRookieView() {
    stage->remove();
    stage = add(make<Node>());
    dimmed = false;
    spokenOf.clear();
    gesture.reset();
    touchNext = nullptr;
    touchRect = {};
    touchReceiver = openButton = {};
}

Rect RookieLayer::boxOf(const Node& node) const {
    const Rect box = node.boundsInScene();
    const Vec2 low = toLocal({box.x, box.y}), high = toLocal({box.x + box.w, box.y + box.h});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Draws a copy of a node above the dim sheet. The copy gets the node's place on the screen, but not the scale and
// rotation of the node's parents. So no parent may be scaled or turned.
void RookieLayer::moveOutNode(const NodePtr& node, int z) {
    stage->add(make<Lifted>(node), z)->position = toLocal(node->parent()->toScene().apply({}));
}

std::shared_ptr<Layout> RookieLayer::put(const std::string& layout, Vec2 place, const std::string& timeline, int z) {
    const auto node = stage->add(at(loadLayout(layout), place), z);
    if (!timeline.empty()) node->play(timeline);
    return node;
}

void RookieLayer::showTextTip(const TextTip& tip) {
    constexpr double LOWEST = 32, HIGHEST = 400, NUDGE = 4;
    const auto node = put(tip.alone ? "PuzzleHelp03" : "PuzzleHelp02", {160, 0}, "open", TIPS);
    node->child<Label>("text")->set(tip.text);
    node->child<Label>("caption")->set(tip.caption);
    const NodePtr paper = node->child("paper"), guide = node->find("guide");
    if (guide && tip.mirrored) {
        paper->position.x *= -1;
        guide->position.x *= -1;
        guide->scale.x *= -1;
    }
    const auto fitsAt = [&](double y) {
        const auto covers = [&](const Node& part, Rect area) {
            return area.overlaps({160 + part.position.x - part.size.w * part.anchor.x,
                                  y + part.position.y - part.size.h * part.anchor.y, part.size.w, part.size.h});
        };
        return y >= LOWEST && y <= HIGHEST && std::ranges::none_of(spokenOf, [&](Rect area) {
                   return covers(*paper, area) || (guide && covers(*guide, area));
               });
    };
    double& y = node->position.y = tipPlaces[size_t(tip.place - 1)];
    for (double away = 0; away < HIGHEST; away += NUDGE)
        for (double tried : {y - away, y + away})
            if (fitsAt(tried)) return void(y = tried);
}

void RookieLayer::showClickFinger(Vec2 point) {
    put("Help06", point, "Timeline2", FINGERS);
    keepClear({point.x, point.y - 36, 30, 36});
    gesture = {point, point};
}

void RookieLayer::showRookieFinger(Vec2 from, Vec2 to) {
    const int way = to.y > from.y ? 1 : to.x > from.x ? 2 : to.y < from.y ? 3 : 4;
    put("Help07", from, "Timeline" + std::to_string(way), FINGERS);
    keepClear({from.x, std::min(from.y, to.y) - 32, 30, 32});
    gesture = {from, to};
}

void RookieLayer::enableTouchNext(std::function<void()> next, double seconds) {
    const NodePtr caption = stage->child("caption");
    caption->visible = false;
    later(seconds, [=, this] {
        caption->visible = true;
        touchNext = next;
        if (!gesture) gesture = {boxOf(*caption).centre(), boxOf(*caption).centre()};
    });
}

void RookieLayer::setTouchRect(Rect area, const NodePtr& receiver) {
    touchRect = area;
    touchReceiver = receiver;
}

void RookieLayer::moveOutMenuItem(const NodePtr& button) {
    moveOutNode(button);
    keepClear(boxOf(*button));
    openButton = button;
}

void RookieLayer::expectTap(const Node& button) { gesture = {boxOf(button).centre(), boxOf(button).centre()}; }

}  // namespace puzzle
