#include "ui/layout_effects.h"

std::shared_ptr<Layout> addEffectANode(const NodePtr& parent, const std::string& layout, Vec2 place, const std::string& timeline) {
    auto effect = parent->add(at(loadLayout(layout), place, {0, 0}), 10);
    effect->play(timeline, [effect = effect.get()] { effect->remove(); });
    return effect;
}
