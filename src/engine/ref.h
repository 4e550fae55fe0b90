// A weak reference for screens, timers and answers that can outlive the node they speak of.
#pragma once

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
        static thread_local std::shared_ptr<T> standIn;
        standIn = std::make_shared<T>();
        return standIn.get();
    }
    std::weak_ptr<T> node;
};
