// The operations that the server hasn't answered yet. They decide how long the overlay of `ShowNetWorking` stays. The
// heroes' automatic fights from stage to stage send operations every few seconds, so the next answer may not be the one
// that the player is waiting for.
#pragma once

#include <deque>

class UnansweredOperations {
public:
    // Call this before sending an operation whose answer the player waits for.
    void awaitNext() { nextIsAwaited = true; }
    void sent(int64_t system, int64_t operation);
    // Notes that the server has answered an operation. Also removes all earlier operations: the server answers in
    // order, so they won't be answered any more.
    void answered(int64_t system, int64_t operation);
    // Forgets all operations. Called for a new connection, because the server may never have got the earlier ones.
    void clear() { operations.clear(); }
    bool areAwaited() const;
    bool include(int64_t system) const;  // true if an operation of this system hasn't been answered yet

    // The number of the last answer that has arrived. After a broken connection the server sends the later ones again.
    int64_t lastAnswer = 0;

private:
    struct Sent {
        int64_t system, operation;
        bool awaited;
    };
    std::deque<Sent> operations;  // the operations without an answer, the oldest first
    bool nextIsAwaited = false;
};

inline UnansweredOperations unanswered;

// Functions that run after each reconnection of a game in progress. They repeat the requests that stay on the device
// until the server has answered them. The player's records have arrived by then, and show what the server already
// knows. Requests whose order matters belong in one function.
inline std::vector<void (*)()> repeatedRequests;
