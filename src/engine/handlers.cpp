// Finds and calls handlers, the functions that layouts call by name.
#include "engine/handlers.h"

#include "engine/layout.h"

namespace {
// Returns the table of handlers by name. It is created at the first use, because modules may bind handlers before
// main() runs.
std::unordered_map<std::string, Handler>& handlerTable() {
    static auto* handlers = new std::unordered_map<std::string, Handler>;
    return *handlers;
}
}  // namespace

void bindHandler(const std::string& name, Handler handler) { handlerTable()[name] = std::move(handler); }

const Handler* handlerNamed(const std::string& name) {
    auto found = handlerTable().find(name);
    return found == handlerTable().end() ? nullptr : &found->second;
}

const Handler* handlerFor(const std::string& name, const Node& sender) {
    for (const Node* node = &sender; node; node = node->parent())
        if (auto* layout = dynamic_cast<const Layout*>(node))
            if (auto own = layout->handlers.find(name); own != layout->handlers.end()) return &own->second;
    return handlerNamed(name);
}

void callHandler(const std::string& name, Node& sender) {
    NodeGuard guard;  // keeps the sender alive, because the handler may close its own screen
    auto bound = handlerFor(name, sender);
    if (!bound) throw std::logic_error("变量没有定义不能赋值" + name + "  type=string");
    auto handler = *bound;  // the handler is copied, because it may bind another function to its name
    handler(sender);
}
