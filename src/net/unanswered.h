// The operations that the server hasn't answered yet. They decide how long the overlay of `ShowNetWorking` stays: the
// stage run sends operations every few seconds, so the next answer needn't be the one that the player waits for.
#pragma once

#include <deque>

class UnansweredOperations {
public:
    // The player waits for the answer to the operation that is sent next.
    void awaitNext() { nextIsAwaited = true; }
    void sent(int64_t system, int64_t operation);
    // The server answers in the order of the requests. So whatever was sent before this operation gets no answer any
    // more.
    void answered(int64_t system, int64_t operation);
    // Called for a new connection, which brings no answers to what was sent before.
    void clear() { operations.clear(); }
    bool areAwaited() const;

private:
    struct Sent {
        int64_t system, operation;
        bool awaited;
    };
    std::deque<Sent> operations;  // the oldest first
    bool nextIsAwaited = false;
};

inline UnansweredOperations unanswered;
