#include "runtime/task.h"

#include <boost/context/fiber.hpp>
#include <span>

#include "host/log.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/asan_interface.h>
#include <sanitizer/common_interface_defs.h>
#endif

namespace context = boost::context;

namespace {
struct Stack {
    const void* bottom = nullptr;
    size_t size = 0;
};

// Exists while another stack runs, and tells AddressSanitizer about the switch. AddressSanitizer judges addresses by
// the current stack.
class OtherStack {
public:
#ifdef __SANITIZE_ADDRESS__
    // `from`, if given, receives the stack that was left for this one.
    OtherStack(Stack to, Stack* from = nullptr) : from(from) {
        __sanitizer_start_switch_fiber(&own, to.bottom, to.size);
    }
    ~OtherStack() {
        __sanitizer_finish_switch_fiber(own, from ? &from->bottom : nullptr, from ? &from->size : nullptr);
    }

private:
    void* own = nullptr;
    Stack* from;
#else
    OtherStack(Stack, Stack* = nullptr) {}
    ~OtherStack() {}
#endif
};

// Tells AddressSanitizer when a task's own stack begins and ends to run.
class TaskStack {
public:
#ifdef __SANITIZE_ADDRESS__
    explicit TaskStack(Stack& owner) : owner(owner) {
        __sanitizer_finish_switch_fiber(nullptr, &owner.bottom, &owner.size);
    }
    ~TaskStack() { __sanitizer_start_switch_fiber(nullptr, owner.bottom, owner.size); }

private:
    Stack& owner;
#else
    explicit TaskStack(Stack&) {}
    ~TaskStack() {}
#endif
};

// Keeps the stacks of finished tasks for new ones. The pool never shrinks.
class StackPool {
public:
    context::stack_context allocate() {
        if (idle().empty()) return context::fixedsize_stack().allocate();
        context::stack_context stack;
        stack.size = idle().back().size();
        stack.sp = idle().back().data() + stack.size;
        idle().pop_back();
        return stack;
    }
    void deallocate(context::stack_context& stack) {
#ifdef __SANITIZE_ADDRESS__
        // The last functions of a task never return, so AddressSanitizer's marks in their memory must be removed here.
        __asan_unpoison_memory_region(static_cast<char*>(stack.sp) - stack.size, stack.size);
#endif
        idle().emplace_back(static_cast<char*>(stack.sp) - stack.size, stack.size);
    }

private:
    // Never destroyed, because a task in a global variable may end later. A stack is stored by its first byte: the
    // pointer that the library uses lies behind the stack's memory, and the leak check would report it as lost.
    static std::vector<std::span<char>>& idle() {
        static auto* stacks = new std::vector<std::span<char>>;
        return *stacks;
    }
};

int64_t lastId = 1;
}  // namespace

struct Task::State {
    std::function<void()> work;
    context::fiber inside, outside;  // contexts of the task and its owner; the one that is suspended is stored
    Stack own, owner;
    int64_t id = 0;
    int64_t value = 0;  // the value that is passed to or from the task
    bool failed = false;
};

static Task::State* running = nullptr;

std::unique_ptr<Task> co_create(std::function<void()> work) { return std::unique_ptr<Task>(new Task(std::move(work))); }

Task::Task(std::function<void()> work) : id(++lastId), state(std::make_unique<State>()) {
    state->id = id;
    state->work = std::move(work);
    StackPool stacks;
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

std::optional<int64_t> Task::co_resume(int64_t value) {
    if (state->failed) return {};
    if (!state->inside) return THREAD_END;
    state->value = value;
    auto* before = std::exchange(running, state.get());
    {
        OtherStack other(state->own);
        state->inside = std::move(state->inside).resume();
    }
    running = before;
    if (state->failed) return {};
    return state->value;
}

int64_t co_suspend(int64_t value) {
    auto* task = running;
    if (!task) throw std::logic_error("co_suspend outside a task");
    task->value = value;
    OtherStack other(task->owner, &task->owner);
    task->outside = std::move(task->outside).resume();
    return task->value;
}

std::optional<int64_t> GetCurSeasion() { return running ? std::optional(running->id) : std::nullopt; }
