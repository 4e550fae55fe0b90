/*
 * Makes invisible layers over the whole design area that catch touches. showModulLayer and
 * touchModulLayer differ in whether the touch is swallowed, and coverFor puts a blocking layer up
 * for a limited time.
 */
#include "ui/modal.h"

#include "engine/director.h"
#include "ui/window_stack.h"

namespace {
constexpr int MODAL_LAYER = 2014;  // tag of the layer that blocks touches

NodePtr touchLayer(std::function<void(const Touch&)> ended, bool swallow) {
    auto layer = make<Node>();
    layer->size = Director::DESIGN;
    layer->tag = MODAL_LAYER;
    layer->priority = MENU_PRIORITY;
    // `began` accepts each touch, so that `ended` is told about it; `swallow` alone decides
    // whether nodes behind get it too.
    layer->onTouch({.began = [](const Touch&) { return true; },
                    .ended = std::move(ended),
                    .swallow = swallow,
                    .everywhere = true});
    return layer;
}
}  // namespace

NodePtr showModulLayer(const NodePtr& parent, std::function<void(const Touch&)> ended) {
    auto layer = touchLayer(std::move(ended), true);
    // The layer is on the window stack only between entering and leaving the screen.
    layer->onEnter.push_back([layer = layer.get()] { mGuiMgr.push("ModulLayer", layer->shared_from_this()); });
    layer->onExit.push_back([layer = layer.get()] { mGuiMgr.pop("ModulLayer", layer); });
    return parent->add(layer, WINDOWS);
}

void coverFor(Node& parent, double seconds, std::function<void()> then) {
    parent.after(seconds, [cover = showModulLayer(parent.shared_from_this()), then = std::move(then)] {
        // The cover goes first, so `then` starts with the parent free for touches.
        cover->remove();
        if (then) then();
    });
}

NodePtr touchModulLayer(const NodePtr& parent, std::function<void(const Touch&)> ended) {
    return parent->add(touchLayer(std::move(ended), false), WINDOWS);
}
