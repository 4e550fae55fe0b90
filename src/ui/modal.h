// Layers that keep touches from what lies behind them.
#pragma once

#include "engine/node.h"

// Blocks everything behind it until its owner removes it; the return key can't. `ended`, if given, gets each tap on it.
NodePtr showModulLayer(const NodePtr& parent, std::function<void(const Touch&)> ended = {});
// Sees touches and lets them through.
NodePtr touchModulLayer(const NodePtr& parent, std::function<void(const Touch&)> ended = {});
