/*
 * Plays short effects from layouts, removes nodes after a time and hands out shared nodes.
 */
#include "ui/layout_effects.h"

void playAndRemove(Layout& effect, const std::string& timeline) {
    effect.play(timeline, [&effect] { effect.remove(); });
}

std::shared_ptr<Layout> addEffectANode(const NodePtr& parent, const std::string& layout, Vec2 place,
                                       const std::string& timeline) {
    // The effect joins its parent before it plays, as playAndRemove requires.
    auto effect = parent->add(at(loadLayout(layout), place, {0, 0}), 10);
    playAndRemove(*effect, timeline);
    return effect;
}

void removeNodeByActionTime(Node& node, double seconds) {
    node.after(seconds, [&node] { node.remove(); });
}

// Only the first node of a list is handed out, and an empty list counts as missing. Without
// `place` the node stays where it was.
NodePtr getGlobalPreloadingResources(const std::string& name, std::optional<Vec2> place) {
    auto found = PreLoadingGlobalResource.find(name);
    if (found == PreLoadingGlobalResource.end() || found->second.empty()) return nullptr;
    if (place) found->second.front()->position = *place;
    return found->second.front();
}
