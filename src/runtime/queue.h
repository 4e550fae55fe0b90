// A queue of things to do, used by fights and by the match-3 board. Its next item is at the back.
#pragma once

template <class T>
class Queue {
public:
    bool executing = false;  // true while an item is being handled. The owner may set it to pause the queue.

    void pushQueue(T item) { items.push_front(std::move(item)); }
    void pushQueueF(T item) { items.push_back(std::move(item)); }  // puts the item first, so that it comes next
    std::optional<T> popQueue() {
        if (items.empty()) return {};
        T item = std::move(items.back());
        items.pop_back();
        return item;
    }
    const T* topQueue() const { return items.empty() ? nullptr : &items.back(); }
    int count() const { return int(items.size()); }
    void popAllQueue() { items.clear(); }
    const std::deque<T>& allItems() const { return items; }

    // Passes the items to `runner` one after another; the next one follows when the runner calls `done`. An item leaves
    // the queue before it runs. The queue must exist until the last call of `done`.
    using Runner = std::function<void(T item, std::function<void()> done)>;
    void executeQueue(const Runner& runner) {
        if (executing) return;
        auto item = popQueue();
        if (!item) return;
        executing = true;
        runner(std::move(*item), [this, runner] {
            executing = false;
            executeQueue(runner);
        });
    }

private:
    std::deque<T> items;
};
