// Effects that are layouts: they play once and are gone.
#pragma once

#include "engine/layout.h"

// For one that stands in its parent already.
void playAndRemove(Layout& effect, const std::string& timeline = "Timeline1");
std::shared_ptr<Layout> addEffectANode(const NodePtr& parent, const std::string& layout, Vec2 place,
                                       const std::string& timeline);
// The time belongs to the node: if it leaves with its screen before, nothing more happens.
void removeNodeByActionTime(Node& node, double seconds);

// Single nodes that the whole game shares: screens pass them from parent to parent.
inline std::map<std::string, std::vector<NodePtr>> PreLoadingGlobalResource;
// None for a name that nobody has loaded.
NodePtr getGlobalPreloadingResources(const std::string& name, std::optional<Vec2> place = {});
