// The one table of functions that layouts and the host name: "SMGui20_06", "NetDataLoop".
#pragma once

#include "engine/node.h"

using Handler = std::function<void(Node& sender)>;

void bindHandler(const std::string& name, Handler handler);
// None for a name that nobody bound.
const Handler* handlerNamed(const std::string& name);
// A name that nobody bound raises an error.
void callHandler(const std::string& name, Node& sender);
