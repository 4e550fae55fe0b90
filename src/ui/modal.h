// Layers that keep touches from what lies behind them.
#pragma once

#include "engine/node.h"

// Blocks everything behind it until its owner removes it; the return key can't. `ended`, if given, gets each tap on it.
NodePtr showModulLayer(const NodePtr& parent, std::function<void(const Touch&)> ended = {});
// The same for so many seconds, while an effect plays. `then` follows, unless the parent has left the screen before.
void coverFor(Node& parent, double seconds, std::function<void()> then = {});
// Sees touches and lets them through.
NodePtr touchModulLayer(const NodePtr& parent, std::function<void(const Touch&)> ended = {});
