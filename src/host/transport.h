// TCP connections on a thread of their own that hand complete messages to the main thread.
//
// While both ends of a connection are in this process, everything that travels between them counts as background work:
// a game on a test's clock lets no frame pass before it has arrived.
#pragma once

#include "host/message.h"

// All functions belong to the main thread, where the callbacks run too, between two frames.
class Connection {
public:
    virtual ~Connection() = default;

    std::function<void(const Value& message)> onMessage;
    // The other end has gone, or has sent what is no message. Not called after `close`.
    std::function<void()> onClosed;

    virtual void send(const Value& message) = 0;
    // From the next message on, a longer one ends the connection.
    virtual void takeUpTo(size_t longest) = 0;
    // What was sent before still leaves. No callback runs any more.
    virtual void close() = 0;
};

// Tries to connect. `done` gets the connection, or null; a dropped handle stops the attempt.
std::shared_ptr<void> connectTo(const std::string& host, int port,
                                std::function<void(std::shared_ptr<Connection>)> done);

class Listener {
public:
    virtual ~Listener() = default;
    virtual int port() const = 0;
};

// Listens on an address of this machine while the handle is held; port 0 takes a free one. Null, with the reason in the
// log, if that fails. `accepted` is never called once the handle has been dropped. New connections begin with a limit
// of `longest` bytes a message.
std::shared_ptr<Listener> listenOn(const std::string& address, int port,
                                   std::function<void(std::shared_ptr<Connection>)> accepted,
                                   size_t longest = LONGEST_MESSAGE);
