#include "runtime/slot.h"

#include "engine/node.h"

void SlotFillings::put(Node* owner, std::shared_ptr<void> function) {
    std::shared_ptr<Filling> filling;
    for (auto& known : fillings)
        if (auto live = known.lock(); live && live->owner == owner) filling = live;
    if (!filling) {
        filling = std::make_shared<Filling>(Filling{owner});
        // The node owns the function that it has put into the slot, so both live equally long. When the node returns to
        // the screen, its function becomes the latest again.
        if (owner) owner->onEnter.insert(owner->onEnter.begin(), [this, filling] { putLast(filling); });
        else ownerless = filling;
    }
    filling->function = std::move(function);
    putLast(filling);
}

void SlotFillings::putLast(const std::shared_ptr<Filling>& filling) {
    std::erase_if(fillings, [&](auto& known) { return known.expired() || known.lock() == filling; });
    fillings.push_back(filling);
}

std::shared_ptr<SlotFillings::Filling> SlotFillings::current() const {
    for (auto known = fillings.rbegin(); known != fillings.rend(); ++known)
        if (auto filling = known->lock(); filling && (!filling->owner || filling->owner->onScreen())) return filling;
    return nullptr;
}

std::shared_ptr<void> SlotFillings::take() {
    auto filling = current();
    if (!filling) return nullptr;
    if (!filling->owner) return std::exchange(ownerless, nullptr)->function;
    // Keeps the owner and the function alive during the call, because the function may close its own screen or fill the
    // slot again.
    auto kept = std::make_shared<std::pair<NodePtr, std::shared_ptr<void>>>(filling->owner->shared_from_this(),
                                                                            filling->function);
    return {kept, kept->second.get()};
}

void SlotFillings::clear() { ownerless.reset(); }

void SlotFillings::reset() {
    fillings.clear();
    ownerless.reset();
}
