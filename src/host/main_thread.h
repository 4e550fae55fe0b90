// Passes calls from other threads to the main thread. They run there between two frames.
#pragma once

// Runs a call on the main thread, at the next `runPosted`. May be called from any thread.
void postToMain(std::function<void()> call);
// Runs all calls that have been posted, in their order. Exceptions go to the error handler. Call it on the main thread.
void runPosted();
// Waits until a call is posted, at most for so many seconds. Programs without frames use it on the main thread.
void waitForPosts(double seconds);

// Exists while other threads do work that ends with a posted call. Tests set the clock, and their game waits for this
// work before each frame. So their results don't depend on the speed of threads.
class BackgroundWork {
public:
    BackgroundWork();
    BackgroundWork(const BackgroundWork&) = delete;
    ~BackgroundWork();
};
// Runs posted calls until no background work is left. Call it on the main thread.
void finishBackgroundWork();

// A queue of calls from one source, such as a connection. Each lane's calls keep their order. The next call always
// comes from the lane that has used the least processor time, so one busy player doesn't delay the others.
class Lane {
public:
    Lane();
    // Adds a call. May be called from any thread.
    void post(std::function<void()> call);
    // True if any lane has waiting calls.
    static bool busy();

private:
    struct State;
    static void takeTurns();
    std::shared_ptr<State> state;  // shared, because posted calls may outlive the lane
};
