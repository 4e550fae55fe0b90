// Effects that are layouts: they play once and are gone.
#pragma once

#include "engine/layout.h"

std::shared_ptr<Layout> addEffectANode(const NodePtr& parent, const std::string& layout, Vec2 place, const std::string& timeline);
