// A weak reference for screens, timers and answers that can outlive the node they speak of.
#pragma once

// Stand-ins live until the frame ends, so that a reference to one holds as long as a reference to a node does.
void keepStandIn(std::shared_ptr<void> standIn);
void dropStandIns();

template <class T>
std::shared_ptr<T> makeStandIn() {
    auto standIn = std::make_shared<T>();
    keepStandIn(standIn);
    return standIn;
}

// Reads as empty once the node has gone. Following an empty one gives a detached stand-in, so that a late answer
// changes nothing instead of crashing; test it with `if (ref)` where the difference matters.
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
        if (auto live = node.lock()) return live.get();  // its parent holds it while the caller's statement runs
        if constexpr (requires { T::WITHOUT_STAND_IN; }) throw std::logic_error("a screen is used after it has closed");
        else return makeStandIn<T>().get();
    }
    std::weak_ptr<T> node;
};
