// TCP connections. They run on a separate thread and pass complete messages to the main thread.
//
// If both ends of a connection are in this process, messages on their way count as background work: tests set the
// clock, and their game waits for these messages before each frame.
#pragma once

#include "host/message.h"

// A connection. Call its functions on the main thread. Its callbacks run there, too, between two frames.
class Connection {
public:
    virtual ~Connection() = default;

    std::function<void(const Value& message)> onMessage;
    // Called when the other end has closed the connection or has sent invalid data. Not called after `close`.
    std::function<void()> onClosed;

    virtual void send(const Value& message) = 0;
    // Sets the longest message that is accepted. A longer one ends the connection.
    virtual void takeUpTo(size_t longest) = 0;
    // Closes the connection. Messages that were sent before still leave. No callback runs any more.
    virtual void close() = 0;
};

// Connects to a server. `done` gets the connection, or null if that failed. Dropping the returned handle stops the
// attempt.
std::shared_ptr<void> connectTo(const std::string& host, int port,
                                std::function<void(std::shared_ptr<Connection>)> done);

class Listener {
public:
    virtual ~Listener() = default;
    virtual int port() const = 0;
};

// Accepts connections at an address of this machine for as long as the returned handle is held. Port 0 chooses a free
// port. Returns null if that fails, and logs the reason. `accepted` is never called after the handle was dropped.
// Messages of new connections may be up to `longest` bytes long.
std::shared_ptr<Listener> listenOn(const std::string& address, int port,
                                   std::function<void(std::shared_ptr<Connection>)> accepted,
                                   size_t longest = LONGEST_MESSAGE);
