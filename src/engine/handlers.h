// The one table of functions that layouts and the host name: "SMGui20_06", "NetDataLoop".
#pragma once

#include "engine/node.h"

using Handler = std::function<void(Node& sender)>;

void bindHandler(const std::string& name, Handler handler);
// None for a name that nobody bound; `onUnknownHandler` has then been called with it.
const Handler* handlerNamed(const std::string& name);
void callHandler(const std::string& name, Node& sender);
extern std::function<void(const std::string& name)> onUnknownHandler;
