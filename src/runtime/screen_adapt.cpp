#include "runtime/screen_adapt.h"

#include "engine/director.h"
#include "engine/frame_room.h"
#include "engine/sideways.h"
#include "engine/sprite.h"

ScreenAdapt ScreenAdaptTable;
bool iphone5 = false;
bool iphoneX = false;

namespace {
constexpr int FILLER_LEFT = 64, FILLER_RIGHT = 63;  // tags of the pictures that fill the sides
// The strips at the sides of a narrow scene are drawn over everything else, so that they hide whatever leaves the
// scene.
constexpr int OVER_ALL = INT_MAX;

// Adds a strip at each side of a scene that is narrower than the window. The strips show a landscape that begins at the
// scene's edge; a wider window shows more of it.
void addFillers(Node& scene, Rect game, double width) {
    const double free = (width - game.w) / 2;
    for (bool left : {true, false}) {
        auto strip = make<Fill>(colourOf("ink"), Size{free + 1, game.h});
        strip->position = {left ? game.x - free - 1 : game.x + game.w, game.y};
        strip->tag = left ? FILLER_LEFT : FILLER_RIGHT;
        auto view = strip->add(make<Sprite>(left ? "surround.left" : "surround.right"));
        at(view, {left ? free + 1 : 0, 0}, {left ? 1. : 0., 0});
        view->scale = view->scale * (game.h / ScreenAdapt::TH);
        scene.add(strip, OVER_ALL);
    }
}
}  // namespace

void computeScreenAdapt() {
    Vec2 view = director().viewScale();
    Size frame = director().frameSize;
    // The frame's size is in whole pixels, so a window with the design's proportions may differ by one pixel.
    bool alike = std::abs(frame.w - frame.h * ScreenAdapt::TW / ScreenAdapt::TH) <= 1;
    iphone5 = !alike && view.x < view.y;
    iphoneX = frameIsNotched();
    ScreenAdaptTable.SNB = alike;
    ScreenAdaptTable.SVB = iphone5;
    ScreenAdaptTable.SAS = alike ? 1 : iphone5 ? view.x / view.y : view.y / view.x;
}

void sceneNewReplaceAdpat(Node& scene) {
    if (scene.children().empty()) return;
    NodePtr root = scene.children().front();
    if (root->size == SIDEWAYS) {
        layOnSide(scene, *root);
        if (ScreenAdaptTable.SNB) return;
        // The scene lies on its side. A phone is turned with it, but a wide window isn't. So the longer side of the
        // frame always belongs to the scene's length.
        const Size frame = director().frameSize;
        const double length = std::max(frame.w, frame.h), breadth = std::min(frame.w, frame.h);
        const double along = length / SIDEWAYS.w, across = breadth / SIDEWAYS.h;
        (across < along ? scene.scale.x : scene.scale.y) = std::min(along, across) / std::max(along, across);
        const Vec2 middle = root->position;
        if (across < along)
            addFillers(scene, {middle.x - SIDEWAYS.w / 2, middle.y - SIDEWAYS.h / 2, SIDEWAYS.w, SIDEWAYS.h},
                       length / across);
        return;
    }
    if (ScreenAdaptTable.SNB) return;
    scene.size = Director::DESIGN;  // the size is needed to scale the scene around its middle
    scene.anchor = {.5, .5};
    scene.position = {ScreenAdapt::TW / 2, ScreenAdapt::TH / 2};
    if (ScreenAdaptTable.SVB) {
        scene.scale.y = ScreenAdaptTable.SAS;
        AdaptGameLayer(*root);
    } else {
        scene.scale.x = ScreenAdaptTable.SAS;
        addFillers(scene, {0, 0, ScreenAdapt::TW, ScreenAdapt::TH}, director().frameSize.w / director().viewScale().y);
    }
}

void AdaptGameLayer(Node& layer, double factor) {
    const FrameRoom room = frameRoom();
    if (auto up = layer.find("UpLayer")) up->position.y += room.above * factor;
    if (auto down = layer.find("DownLayer")) down->position.y = -room.below * factor;
}

Rect getScreenBox(const Node& node, const Node& ancestor) {
    Transform box;
    for (const Node* above = &node; above && above != &ancestor; above = above->parent())
        box = box.within(above->toParent());
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (Vec2 corner : {Vec2{0, 0}, Vec2{node.size.w, 0}, Vec2{0, node.size.h}, Vec2{node.size.w, node.size.h}}) {
        Vec2 at = box.apply(corner);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
