// The way back to the main thread for work that runs beside it. Handlers only ever run there, between two frames.
#pragma once

// Any thread. The call runs at the next `runPosted`.
void postToMain(std::function<void()> call);
// Main thread. Runs what has been posted so far, in its order. What one call throws goes to the error trap.
void runPosted();
// Main thread. Returns when something has been posted, or after so many seconds: for programs without frames.
void waitForPosts(double seconds);

// Held while work that will end in a post is under way. A game on a test's clock lets no frame pass until it has
// arrived, so nothing depends on how fast a thread was.
class BackgroundWork {
public:
    BackgroundWork();
    BackgroundWork(const BackgroundWork&) = delete;
    ~BackgroundWork();
};
// Main thread. Runs posts until no background work is left.
void finishBackgroundWork();

// Calls from one source outside. They keep their order, but sources take turns: next is always the one whose calls have
// used the least processor time, so that nobody waits for another who asks for much.
class Lane {
public:
    Lane();
    // Any thread.
    void post(std::function<void()> call);
    // Whether anybody waits for his turn.
    static bool busy();

private:
    struct State;
    static void takeTurns();
    std::shared_ptr<State> state;  // calls that were posted outlive the lane
};
