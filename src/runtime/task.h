// Tasks: long computations that suspend themselves and are continued by their owner, one slice at a time.
#pragma once

// The value that a task returns when its work has ended.
constexpr int64_t THREAD_END = 99999999;

class Task {
public:
    ~Task();  // a suspended task is stopped, and the objects in its functions are destroyed
    Task(const Task&) = delete;

    const int64_t id;  // the task's number: 2 for the program's first task, 3 for the next, and so on

    // Runs the task until it suspends itself or ends. Returns the value that it passed to `co_suspend`. Inside the
    // task, `co_suspend` returns `value`. Returns nothing if the work has thrown an error, which is logged; the owner
    // then drops the task.
    std::optional<int64_t> co_resume(int64_t value = 0);
    std::optional<int64_t> co_start() { return co_resume(); }

    struct State;

private:
    explicit Task(std::function<void()> work);
    friend std::unique_ptr<Task> co_create(std::function<void()> work);

    std::unique_ptr<State> state;
};

// Creates a task without running it. It reuses the stack of a finished task if there is one.
std::unique_ptr<Task> co_create(std::function<void()> work);

// Suspends the current task. `value` is returned by `co_resume`; the result is the value that the next `co_resume`
// passes in.
int64_t co_suspend(int64_t value);
// Returns the id of the running task; nothing outside of a task.
std::optional<int64_t> GetCurSeasion();
