// A line of things to do, served from the back: what stands for a while in the fight and on the puzzle board.
#pragma once

template <class T>
class Queue {
public:
    bool executing = false;  // a runner is busy; its owner may set it to hold the line

    void pushQueue(T item) { items.push_front(std::move(item)); }
    void pushQueueF(T item) { items.push_back(std::move(item)); }  // goes to the head of the line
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

    // Hands one item after the other to the runner, the next one when it calls `done`. The item has left the queue
    // before it runs, so what is put at the head meanwhile comes next. The queue must outlive the last call of `done`.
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
