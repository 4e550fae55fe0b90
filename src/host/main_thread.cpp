#include "host/main_thread.h"

#include <condition_variable>
#include <mutex>

#include "engine/fault.h"

namespace {
std::mutex guard;
std::condition_variable changed;
std::vector<std::function<void()>> posted;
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
