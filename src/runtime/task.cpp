#include "runtime/task.h"

#include <boost/context/fiber.hpp>

#include "runtime/log.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/common_interface_defs.h>
#endif

namespace context = boost::context;

namespace {
struct Stack {
    const void* bottom = nullptr;
    size_t size = 0;
};

// Stands while another stack runs, and tells AddressSanitizer so: it judges places by the stack that it knows.
class OtherStack {
public:
#ifdef __SANITIZE_ADDRESS__
    // `from`, if given, learns which stack has run meanwhile.
    OtherStack(Stack to, Stack* from = nullptr) : from(from) { __sanitizer_start_switch_fiber(&own, to.bottom, to.size); }
    ~OtherStack() { __sanitizer_finish_switch_fiber(own, from ? &from->bottom : nullptr, from ? &from->size : nullptr); }

private:
    void* own = nullptr;
    Stack* from;
#else
    OtherStack(Stack, Stack* = nullptr) {}
    ~OtherStack() {}
#endif
};

// Stands from a task's first step to its last.
class TaskStack {
public:
#ifdef __SANITIZE_ADDRESS__
    explicit TaskStack(Stack& owner) : owner(owner) { __sanitizer_finish_switch_fiber(nullptr, &owner.bottom, &owner.size); }
    ~TaskStack() { __sanitizer_start_switch_fiber(nullptr, owner.bottom, owner.size); }

private:
    Stack& owner;
#else
    explicit TaskStack(Stack&) {}
    ~TaskStack() {}
#endif
};
}  // namespace

struct Task::State {
    std::function<void()> work;
    context::fiber inside, outside;  // the side that isn't running waits here
    Stack own, owner;
    int64_t value = 0;
    bool failed = false;
};

static Task::State* running = nullptr;

Task::Task(std::function<void()> work) : state(std::make_unique<State>()) {
    state->work = std::move(work);
    context::fixedsize_stack stacks;
    context::stack_context stack = stacks.allocate();
    state->own = {static_cast<char*>(stack.sp) - stack.size, stack.size};
    context::preallocated place(stack.sp, stack.size, stack);
    state->inside = context::fiber(std::allocator_arg, place, stacks, [state = state.get()](context::fiber&& owner) {
        TaskStack stands(state->owner);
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

Task::~Task() {
    if (!state->inside) return;
    OtherStack other(state->own);
    state->inside = {};
}

std::optional<int64_t> Task::co_resume() {
    if (state->failed) return {};
    if (!state->inside) return THREAD_END;
    auto* before = std::exchange(running, state.get());
    {
        OtherStack other(state->own);
        state->inside = std::move(state->inside).resume();
    }
    running = before;
    if (state->failed) return {};
    return state->value;
}

void co_suspend(int64_t value) {
    auto* task = running;
    if (!task) throw std::logic_error("co_suspend outside a task");
    task->value = value;
    OtherStack other(task->owner, &task->owner);
    task->outside = std::move(task->outside).resume();
}
