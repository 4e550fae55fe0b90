// Long pieces of game logic that suspend themselves and are carried on by their owner, a slice at a time.
#pragma once

// What a task gives when its work has ended.
constexpr int64_t THREAD_END = 99999999;

class Task {
public:
    ~Task();  // a suspended task ends where it stands; what its functions hold is released
    Task(const Task&) = delete;

    const int64_t id;  // 2 for the first task of a run, then counting up

    // Runs until the work suspends or ends, and gives the value that it suspended with; `value` is what its suspension
    // returns. None once the work has raised an error, which is logged: the owner then drops the task.
    std::optional<int64_t> co_resume(int64_t value = 0);
    std::optional<int64_t> co_start() { return co_resume(); }

    struct State;

private:
    explicit Task(std::function<void()> work);
    friend std::unique_ptr<Task> co_create(std::function<void()> work);

    std::unique_ptr<State> state;
};

// The work doesn't run yet. It takes the stack of a task that has ended, where there is one.
std::unique_ptr<Task> co_create(std::function<void()> work);

// Inside a task: hands the value to the one who resumed it, and returns with what the next resume brings.
int64_t co_suspend(int64_t value);
// The id of the task that is running; none outside.
std::optional<int64_t> GetCurSeasion();
