// The table of named functions.
#include "engine/handlers.h"

namespace {
// Made when first needed, since modules may bind names before main().
std::unordered_map<std::string, Handler>& table() {
    static auto* handlers = new std::unordered_map<std::string, Handler>;
    return *handlers;
}
}  // namespace

std::function<void(const std::string&)> onUnknownHandler;

void bindHandler(const std::string& name, Handler handler) { table()[name] = std::move(handler); }

const Handler* handlerNamed(const std::string& name) {
    auto found = table().find(name);
    if (found != table().end()) return &found->second;
    if (onUnknownHandler) onUnknownHandler(name);
    return nullptr;
}

void callHandler(const std::string& name, Node& sender) {
    // A copy: a handler may bind its own name anew.
    if (auto bound = handlerNamed(name)) {
        auto handler = *bound;
        handler(sender);
    }
}
