// A weak reference to a node, for screens, timers and answers that may outlive the node.
#pragma once

// Stand-ins replace missing nodes. They are kept until the frame ends, so that references to them stay valid that long.
void keepStandIn(std::shared_ptr<void> standIn);
void dropStandIns();

template <class T>
std::shared_ptr<T> makeStandIn() {
    auto standIn = std::make_shared<T>();
    keepStandIn(standIn);
    return standIn;
}

// A reference that becomes empty when its node is destroyed. Using an empty Ref gives a detached stand-in, so a late
// answer of the server changes nothing instead of crashing the game. Check `if (ref)` where the difference matters.
template <class T>
class Ref {
public:
    Ref() = default;
    template <class U>
    Ref(const std::shared_ptr<U>& node) : node(node) {}

    std::shared_ptr<T> lock() const { return node.lock(); }
    explicit operator bool() const { return !node.expired(); }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }

private:
    T* get() const {
        // The node's parent keeps it alive while the caller's statement runs.
        if (auto live = node.lock()) return live.get();
        if constexpr (requires { T::WITHOUT_STAND_IN; }) throw std::logic_error("a screen is used after it has closed");
        else return makeStandIn<T>().get();
    }
    std::weak_ptr<T> node;
};
