// Invisible layers that catch touches.
#pragma once

#include "engine/node.h"

// Blocks all touches on what is behind the layer, until the caller removes it. The return key doesn't close it.
// `ended`, if given, receives each tap on the layer.
NodePtr showModulLayer(const NodePtr& parent, std::function<void(const Touch&)> ended = {});
// Blocks all touches on `parent` for `seconds`, while an effect plays, and then calls `then`. If the parent leaves the
// screen before, `then` isn't called.
void coverFor(Node& parent, double seconds, std::function<void()> then = {});
// Adds a layer that receives touches without keeping them from the nodes behind it.
NodePtr touchModulLayer(const NodePtr& parent, std::function<void(const Touch&)> ended = {});
