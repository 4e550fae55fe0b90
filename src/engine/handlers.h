// Handlers are functions that layouts and the host call by name, such as "SMGui20_06" or "NetDataLoop". Each screen
// binds its own handlers; the global table is for the host and the main scene.
#pragma once

#include "engine/node.h"

using Handler = std::function<void(Node& sender)>;

void bindHandler(const std::string& name, Handler handler);
// Returns a handler of the global table; null if the name isn't bound.
const Handler* handlerNamed(const std::string& name);
// Returns the handler for a node: that of the innermost layout around the node that has one, else the global one, else
// null.
const Handler* handlerFor(const std::string& name, const Node& sender);
// Calls a node's handler. Throws if the name isn't bound.
void callHandler(const std::string& name, Node& sender);
