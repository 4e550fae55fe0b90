// Long pieces of game logic that suspend themselves and are carried on by their owner, a slice at a time.
#pragma once

// What a task gives when its work has ended.
constexpr int64_t THREAD_END = 99999999;

class Task {
public:
    explicit Task(std::function<void()> work);
    ~Task();  // a suspended task ends where it stands; what its functions hold is released
    Task(const Task&) = delete;

    // Runs until the work suspends or ends, and gives the value that it suspended with. None once the work has raised an
    // error, which is logged: the owner then drops the task.
    std::optional<int64_t> co_resume();

    struct State;

private:
    std::unique_ptr<State> state;
};

// Inside a task: hands the value to the one who resumed it, and returns at the next resume.
void co_suspend(int64_t value);
