// Handlers are functions that layouts call by name, such as "SMGui20_06", for example when a button is tapped. Each
// screen binds its own handlers. The global table holds the handlers that several screens share, and those of the main
// screen's menus.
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
