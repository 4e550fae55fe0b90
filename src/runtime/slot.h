// A named place in which whoever waits for an answer or for news leaves a function.
//
//   inline Slot<int64_t, Value> handleRefine;    // beside the request
//   handleRefine(error, extra);                  // where the answer arrives; nothing happens while it is empty
//   fill(handleRefine, &DestinyView::drawn);     // in a view: for as long as that is on the screen
//   goStoreCallback.fillOnce([] { … });          // what has no screen, or outlives it
//
// The last to fill wins, and when it leaves, the one before holds again. A new login empties all slots.
#pragma once

#include "runtime/declared.h"

class Node;

// Calls a function with as many of the first arguments as it takes: all, some or none.
template <class Call, class... Given>
void callWithFirst(Call& call, Given&... given) {
    if constexpr (std::is_invocable_v<Call&, Given&...>) {
        std::invoke(call, given...);
    } else if constexpr (sizeof...(Given) > 0) {
        [&call]<size_t... n>([[maybe_unused]] std::tuple<Given&...> all, std::index_sequence<n...>) {
            callWithFirst(call, std::get<n>(all)...);
        }
        ({given...}, std::make_index_sequence<sizeof...(Given) - 1>());
    } else {
        static_assert(std::is_invocable_v<Call&>,
                      "the function's parameters are not the first few of what it is given");
    }
}

// Who has filled a slot, whatever its arguments are.
class SlotFillings : DeclaredBase {
public:
    SlotFillings() = default;
    SlotFillings(const SlotFillings&) = delete;

    explicit operator bool() const { return current() != nullptr; }
    void clear();  // takes back what `fillOnce` has left

protected:
    struct Filling {
        Node* owner;  // none for one that serves once
        std::shared_ptr<void> function;
    };
    void put(Node* owner, std::shared_ptr<void> function);
    // The function whose turn it is, if any. Its owner lives for as long as the caller keeps it.
    std::shared_ptr<void> take();

private:
    void reset() override;
    std::shared_ptr<Filling> current() const;
    void putLast(const std::shared_ptr<Filling>& filling);

    std::vector<std::weak_ptr<Filling>> fillings;  // the latest last; each is kept by its owner
    std::shared_ptr<Filling> ownerless;
};

// Arguments are named as plain types, `Slot<int64_t, Value>`, and passed by reference. A function that fills the slot
// may take only the first few.
template <class... Arguments>
class Slot : public SlotFillings {
public:
    // Holds whenever the node is on the screen, and replaces what that node has filled in before.
    template <class Call>
    void fill(Node& owner, Call call) {
        put(&owner, wrap(std::move(call)));
    }
    // Holds until it has been called, or `clear`ed.
    template <class Call>
    void fillOnce(Call call) {
        put(nullptr, wrap(std::move(call)));
    }

    void operator()(const Arguments&... arguments) {
        if (auto function = take()) (*static_cast<Function*>(function.get()))(arguments...);
    }

private:
    using Function = std::function<void(const Arguments&...)>;
    template <class Call>
    static std::shared_ptr<void> wrap(Call call) {
        return std::make_shared<Function>(
            [call = std::move(call)](const Arguments&... arguments) mutable { callWithFirst(call, arguments...); });
    }
};
