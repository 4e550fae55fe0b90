// Visual effects made from layouts. An effect plays once and is then removed.
#pragma once

#include "engine/layout.h"

// Plays a visual effect whose node already has a parent, and then removes the node.
void playAndRemove(Layout& effect, const std::string& timeline = "Timeline1");
std::shared_ptr<Layout> addEffectANode(const NodePtr& parent, const std::string& layout, Vec2 place,
                                       const std::string& timeline);
// Removes the node after `seconds`. If the node has left the screen before, nothing happens.
void removeNodeByActionTime(Node& node, double seconds);

// Nodes that exist only once in the game. Screens move them from parent to parent.
inline std::map<std::string, std::vector<NodePtr>> PreLoadingGlobalResource;
// Returns the shared node of that name, moved to `place`; nothing if there is no such node.
NodePtr getGlobalPreloadingResources(const std::string& name, std::optional<Vec2> place = {});
