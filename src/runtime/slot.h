// A slot holds the function that is called when a certain answer or piece of news arrives.
//
//   inline Slot<int64_t, Value> handleRefine;    // beside the request
//   handleRefine(error, extra);                  // where the answer arrives; nothing happens while it is empty
//   fill(handleRefine, &DestinyView::drawn);     // in a view: for as long as that is on the screen
//   goStoreCallback.fillOnce([] { … });          // what has no screen, or outlives it
//
// If several nodes have filled a slot, the latest one is called. When it leaves the screen, the one before is called
// again. A new login empties all slots.
#pragma once

#include "runtime/declared.h"

class Node;

// Calls a function with as many of the arguments as it takes: all, the first few, or none.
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

// The functions that fill a slot, independent of the types of its arguments.
class SlotFillings : DeclaredBase {
public:
    SlotFillings() = default;
    SlotFillings(const SlotFillings&) = delete;

    explicit operator bool() const { return current() != nullptr; }
    void clear();  // removes the function that `fillOnce` has left

protected:
    struct Filling {
        Node* owner;  // the node that filled the slot; null for a function that is called only once
        std::shared_ptr<void> function;
    };
    void put(Node* owner, std::shared_ptr<void> function);
    // Returns the function to call, if there is one. Its owner stays alive as long as the caller keeps the result.
    std::shared_ptr<void> take();

private:
    void reset() override;
    std::shared_ptr<Filling> current() const;
    void putLast(const std::shared_ptr<Filling>& filling);

    std::vector<std::weak_ptr<Filling>> fillings;  // functions in the slot, the latest last; their nodes own them
    std::shared_ptr<Filling> ownerless;
};

// A slot whose function takes `Arguments`. They are written as plain types, `Slot<int64_t, Value>`, and passed by
// reference. The function may take only the first few.
template <class... Arguments>
class Slot : public SlotFillings {
public:
    // Puts a function into the slot for the time that `owner` is on the screen. Replaces an earlier function of that
    // owner.
    template <class Call>
    void fill(Node& owner, Call call) {
        put(&owner, wrap(std::move(call)));
    }
    // Puts a function into the slot until it has been called once, or until `clear` is called.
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
