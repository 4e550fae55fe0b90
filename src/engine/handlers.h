// Functions that layouts and the host name: "SMGui20_06", "NetDataLoop". A screen binds its own; the global table is
// for the host and the main scene.
#pragma once

#include "engine/node.h"

using Handler = std::function<void(Node& sender)>;

void bindHandler(const std::string& name, Handler handler);
// None for a name that nobody bound.
const Handler* handlerNamed(const std::string& name);
// That of the innermost layout around the sender that has one, else the global one, else none.
const Handler* handlerFor(const std::string& name, const Node& sender);
// A name that nobody bound raises an error.
void callHandler(const std::string& name, Node& sender);
