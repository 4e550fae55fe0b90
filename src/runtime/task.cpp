#include "runtime/task.h"

#include <boost/context/fiber.hpp>

#include "runtime/log.h"

namespace context = boost::context;

struct Task::State {
    std::function<void()> work;
    context::fiber inside, outside;  // the side that isn't running waits here
    int64_t value = 0;
    bool failed = false;
};

namespace {
Task::State* running = nullptr;
}

Task::Task(std::function<void()> work) : state(std::make_unique<State>()) {
    state->work = std::move(work);
    state->inside = context::fiber([state = state.get()](context::fiber&& owner) {
        state->outside = std::move(owner);
        try {
            state->work();
            state->value = THREAD_END;
        } catch (const std::exception& error) {
            state->failed = true;
            logerror("a task failed: %s", error.what());
        }
        return std::move(state->outside);
    });
}

Task::~Task() = default;

std::optional<int64_t> Task::co_resume() {
    if (state->failed) return {};
    if (!state->inside) return THREAD_END;
    auto* before = std::exchange(running, state.get());
    state->inside = std::move(state->inside).resume();
    running = before;
    if (state->failed) return {};
    return state->value;
}

void co_suspend(int64_t value) {
    auto* task = running;
    if (!task) throw std::logic_error("co_suspend outside a task");
    task->value = value;
    task->outside = std::move(task->outside).resume();
}
