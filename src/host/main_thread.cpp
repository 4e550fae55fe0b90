#include "host/main_thread.h"

#include <condition_variable>
#include <ctime>
#include <mutex>

#include "engine/fault.h"

namespace {
// The queue of posted calls and its lock are never destroyed, because a thread may still post a call while the program
// ends.
auto& guard = *new std::mutex;
auto& changed = *new std::condition_variable;
auto& posted = *new std::vector<std::function<void()>>;
int underWay = 0;
}  // namespace

void postToMain(std::function<void()> call) {
    std::lock_guard lock(guard);
    posted.push_back(std::move(call));
    changed.notify_all();
}

void runPosted() {
    std::vector<std::function<void()>> calls;
    {
        std::lock_guard lock(guard);
        calls.swap(posted);
    }
    for (auto& call : calls) trapped(call);
}

void waitForPosts(double seconds) {
    std::unique_lock lock(guard);
    changed.wait_for(lock, std::chrono::duration<double>(seconds), [] { return !posted.empty(); });
}

BackgroundWork::BackgroundWork() {
    std::lock_guard lock(guard);
    ++underWay;
}

BackgroundWork::~BackgroundWork() {
    std::lock_guard lock(guard);
    --underWay;
    changed.notify_all();
}

void finishBackgroundWork() {
    for (;;) {
        {
            std::unique_lock lock(guard);
            changed.wait(lock, [] { return !posted.empty() || underWay == 0; });
            if (posted.empty()) return;
        }
        runPosted();
    }
}

// ---- Lanes: each is a queue of calls from one source

struct Lane::State {
    std::deque<std::function<void()>> calls;
    // The processor time that the lane's calls have used, in seconds. A new lane starts with the highest value, behind
    // lanes that have used little.
    double used = INFINITY;
    double silentSince = 0;
    // The lanes with waiting calls, sorted by the processor time that they have used.
    static inline std::multimap<double, std::shared_ptr<State>> waiting;
    // The processor time that the latest lane had used when its turn came. No lane's time ever falls below this, so a
    // lane can't save up time while it has no calls. A lane's time above `pace` falls while it has no calls. So players
    // with an occasional expensive call aren't put behind players who send calls all the time.
    static inline double pace = 0;
    static constexpr double MOST_DEBT = 0.001;
    static inline bool running = false;  // true while calls of lanes run or wait for their turn
};

Lane::Lane() : state(std::make_shared<State>()) {}

bool Lane::busy() {
    std::lock_guard lock(guard);
    return !State::waiting.empty();
}

static double secondsOf(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

void Lane::post(std::function<void()> call) {
    std::lock_guard lock(guard);
    state->calls.push_back(std::move(call));
    if (state->calls.size() > 1) return;
    const double silence = secondsOf(CLOCK_MONOTONIC) - state->silentSince;
    state->used = std::clamp(state->used - silence, State::pace, State::pace + State::MOST_DEBT);
    State::waiting.emplace(state->used, state);
    if (std::exchange(State::running, true)) return;
    posted.push_back(takeTurns);
    changed.notify_all();
}

void Lane::takeTurns() {
    constexpr double AT_ONCE = 0.01;  // how long the lanes' calls run before other posted calls, in seconds
    double now = secondsOf(CLOCK_THREAD_CPUTIME_ID);
    const double end = now + AT_ONCE;
    std::unique_lock lock(guard);
    while (!State::waiting.empty() && now < end) {
        auto next = State::waiting.extract(State::waiting.begin());
        State& lane = *next.mapped();
        State::pace = next.key();
        {
            const auto call = std::move(lane.calls.front());
            lock.unlock();
            trapped(call);
        }
        lane.used -= now;
        lane.used += now = secondsOf(CLOCK_THREAD_CPUTIME_ID);
        lock.lock();
        lane.calls.pop_front();
        if (lane.calls.empty()) {
            lane.silentSince = secondsOf(CLOCK_MONOTONIC);
            continue;
        }
        next.key() = lane.used;
        State::waiting.insert(std::move(next));
    }
    State::running = !State::waiting.empty();
    if (State::running) posted.push_back(takeTurns);
}
