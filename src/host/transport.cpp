#include "host/transport.h"

#include <boost/asio.hpp>
#include <future>
#include <mutex>
#include <thread>

#include "host/log.h"
#include "host/main_thread.h"
#include "host/message.h"

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;

namespace {
// Returns the context of the thread that handles all sockets. The thread stops when the program ends; later calls are
// never run.
asio::io_context& network() {
    struct Thread {
        asio::io_context& context;
        asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(context);
        std::thread thread{[this] {
            // If a connection runs out of memory, only that connection ends.
            while (!context.stopped()) try {
                    context.run();
                } catch (const std::exception&) {
                }
        }};
        ~Thread() {
            context.stop();
            thread.join();
        }
    };
    static auto* context = new asio::io_context;
    static Thread thread{*context};
    return *context;
}

// Counts the messages on their way between two ends of a connection that are both in this process. A connection is
// identified by the ports of its connecting and its accepting end.
class Links {
public:
    enum End { CONNECTING, ACCEPTING };
    using Ports = std::pair<int, int>;

    void listening(int port, bool on) {
        std::lock_guard lock(guard);
        if (on) listeners.insert(port);
        else listeners.erase(port);
    }
    void opened(Ports ports, End end) {
        std::lock_guard lock(guard);
        // Connections to servers in other processes aren't counted, because this process never learns when their
        // messages arrive.
        if (end == CONNECTING && !listeners.contains(ports.second)) return;
        links[ports].open[end] = true;
        renew(links[ports]);
    }
    void sent(Ports ports, End from) { count(ports, from, +1); }
    void arrived(Ports ports, End at) { count(ports, End(1 - at), -1); }
    // Called when one end of a connection closes. Unless that end is `gone`, its last messages still arrive.
    void closed(Ports ports, End end, bool gone) {
        std::lock_guard lock(guard);
        auto found = links.find(ports);
        if (found == links.end()) return;
        Link& link = found->second;
        // True if this end has connected, but the listener hasn't accepted the connection yet.
        const bool unaccepted = link.open[CONNECTING] && !link.open[ACCEPTING];
        link.open[end] = false;
        link.closing = link.open[1 - end] || (unaccepted && !gone);
        if (link.closing) renew(link);
        else links.erase(found);
    }

private:
    struct Link {
        std::array<bool, 2> open{};
        std::array<int, 2> travelling{};  // for each end, how many of its messages haven't arrived yet
        bool closing = false;             // one end of the connection has closed, but the other doesn't know it yet
        std::unique_ptr<BackgroundWork> work;
    };
    void count(Ports ports, End from, int change) {
        std::lock_guard lock(guard);
        auto found = links.find(ports);
        if (found == links.end()) return;
        found->second.travelling[from] += change;
        renew(found->second);
    }
    static void renew(Link& link) {
        bool bothHere = link.open[CONNECTING] || link.closing;
        bool waiting = bothHere && (link.closing || !link.open[ACCEPTING] || link.travelling != std::array{0, 0});
        if (waiting != bool(link.work)) link.work = waiting ? std::make_unique<BackgroundWork>() : nullptr;
    }

    std::mutex guard;
    std::set<int> listeners;
    std::map<Ports, Link> links;
};

Links& links() {
    static auto* links = new Links;
    return *links;
}

class TcpConnection;

// Limits for one connection, which prevent the other end from filling this machine's memory. MOST_UNREAD: bytes that
// wait to be sent, without the message that is being sent. MOST_UNHANDLED: messages that wait for the main thread, as a
// number and in bytes.
constexpr size_t MOST_UNREAD = 4 << 20, MOST_UNHANDLED = 64, MOST_UNHANDLED_BYTES = 1 << 20;
// Decides how many messages of a connection may wait for the main thread: the longest message that it may send, divided
// by this. That is one message for a client that isn't logged in.
constexpr size_t BYTES_A_TURN = 4 << 10;
// Limits the number of values in a message, because an empty list takes one byte in a message but about a hundred in
// memory.
constexpr size_t BYTES_A_VALUE = 10;
// How long a closed connection may take: LAST_WORDS to send its remaining messages, FAREWELL until the other end closes
// as well.
constexpr std::chrono::seconds LAST_WORDS{10}, FAREWELL{2};

// One end of a connection, as the network thread uses it.
class Socket : public std::enable_shared_from_this<Socket> {
public:
    Socket(tcp::socket opened, Links::End end, size_t longest) : longest(longest), socket(std::move(opened)), end(end) {
        error_code error;
        auto local = socket.local_endpoint(error), remote = socket.remote_endpoint(error);
        ports = {local.port(), remote.port()};
        if (end == Links::ACCEPTING) std::swap(ports.first, ports.second);
        socket.set_option(tcp::no_delay(true), error);
        if (remote.address().is_loopback()) links().opened(ports, end);
    }

    // Reads messages until the connection ends.
    void read() {
        auto self = shared_from_this();
        asio::async_read(socket, asio::buffer(size), [self](error_code error, size_t got) {
            if (error) return self->ended(got ? "cut off" : "");
            size_t length = 0;
            for (unsigned char byte : self->size) length = length << 8 | byte;
            if (length > self->longest)
                return self->ended("longer than " + std::to_string(self->longest >> 10) + " KiB");
            // Memory is allocated while the message arrives, because the announced length may be false.
            asio::async_read(self->socket, asio::dynamic_buffer(self->body), asio::transfer_exactly(length),
                             [self](error_code error, size_t) { error ? self->ended("cut off") : self->take(); });
        });
    }

    void write(std::string bytes) {
        if (!socket.is_open()) return;
        if (!outgoing.empty() && unread - outgoing.front().size() > MOST_UNREAD) return ended("answers are not read");
        hasWritten = true;
        unread += bytes.size();
        outgoing.push_back(std::move(bytes));
        if (outgoing.size() == 1) writeNext();
    }

    // Closes the connection after the other end has read everything that was written and has closed, too.
    void finish() {
        error_code error;
        if (!socket.is_open()) return;
        // Closes the connection at once if nothing was written to it. This frees the connections of many strangers
        // quickly.
        if (!hasWritten) return ended("");
        finishing = true;
        farewell.expires_after(outgoing.empty() ? FAREWELL : LAST_WORDS);
        farewell.async_wait([self = shared_from_this()](error_code stopped) {
            if (!stopped) self->ended("");
        });
        if (outgoing.empty()) socket.shutdown(tcp::socket::shutdown_send, error);
    }

    std::weak_ptr<TcpConnection> owner;
    Lane lane;  // all calls of this connection to the main thread
    Links::Ports ports;
    std::atomic<size_t> longest;  // the longest message that is accepted

private:
    void take() {
        std::string fault;
        unhandledBytes += body.size();
        std::optional<Value> message;
        try {
            message = unpackMessage(std::exchange(body, {}), fault, longest / BYTES_A_VALUE);
        } catch (const std::bad_alloc&) {
            fault = "no memory is left for it";
        }
        if (!message) return ended(fault);
        const size_t most = std::min(longest / BYTES_A_TURN, MOST_UNHANDLED);
        const bool enough = ++unhandled >= most || unhandledBytes >= MOST_UNHANDLED_BYTES;
        if (enough) unhandled = unhandledBytes = 0;
        deliver(std::move(*message), enough);
        if (!enough) read();
    }
    void writeNext() {
        asio::async_write(socket, asio::buffer(outgoing.front()),
                          [self = shared_from_this()](error_code error, size_t) {
                              if (error) return;  // the read operation reports that the connection is broken
                              self->unread -= self->outgoing.front().size();
                              self->outgoing.pop_front();
                              if (!self->outgoing.empty()) self->writeNext();
                              else if (self->finishing) self->finish();
                          });
    }
    // Passes a message to the main thread. `thenReads` starts reading the next message when this one is handled, which
    // avoids waiting for a separate turn.
    void deliver(Value message, bool thenReads);
    void ended(const std::string& fault);

    tcp::socket socket;
    asio::steady_timer farewell{network()};
    const Links::End end;
    std::array<unsigned char, 4> size{};
    std::string body;
    std::deque<std::string> outgoing;
    size_t unread = 0, unhandled = 0, unhandledBytes = 0;
    bool finishing = false, hasWritten = false;
};

// One end of a connection, as the main thread uses it.
class TcpConnection : public Connection {
public:
    TcpConnection(std::shared_ptr<Socket> socket, Links::End end) : socket(std::move(socket)), end(end) {}
    ~TcpConnection() override { close(); }

    void send(const Value& message) override {
        if (!open) return;
        std::string bytes = packMessage(withoutEmptyFields(message));
        size_t size = bytes.size();
        if (size > LONGEST_MESSAGE) return force_print("a message of %zu bytes is too long to send", size);
        bytes.insert(0, {char(size >> 24), char(size >> 16), char(size >> 8), char(size)});
        links().sent(socket->ports, end);
        asio::post(network(),
                   [socket = socket, bytes = std::move(bytes)]() mutable { socket->write(std::move(bytes)); });
    }

    void takeUpTo(size_t longest) override { socket->longest = longest; }

    void close() override {
        if (!open) return;
        open = false;
        links().closed(socket->ports, end, false);
        asio::post(network(), [socket = socket] { socket->finish(); });
    }

    void receive(const Value& message) {
        if (open && onMessage) onMessage(message);
    }
    void lost() {
        if (!open) return;
        open = false;
        if (onClosed) onClosed();
    }

private:
    std::shared_ptr<Socket> socket;
    const Links::End end;
    bool open = true;
};

void Socket::deliver(Value message, bool thenReads) {
    lane.post([owner = owner, message = std::move(message), reader = thenReads ? shared_from_this() : nullptr] {
        if (reader) asio::post(network(), [reader] { reader->read(); });
        if (auto connection = owner.lock()) connection->receive(message);
    });
    links().arrived(ports, end);
}

void Socket::ended(const std::string& fault) {
    if (!socket.is_open()) return;
    error_code error;
    socket.close(error);
    farewell.cancel();
    lane.post([owner = owner, fault] {
        auto connection = owner.lock();
        if (connection && !fault.empty()) force_print("connection closed over a message: %s", fault.c_str());
        if (connection) connection->lost();
    });
    links().closed(ports, end, true);
}

// Passes a new connection to the main thread and starts reading. The main thread gets the connection before its first
// message.
void open(tcp::socket opened, Links::End end, size_t longest,
          const std::function<void(std::shared_ptr<Connection>)>& taken) {
    auto socket = std::make_shared<Socket>(std::move(opened), end, longest);
    auto connection = std::make_shared<TcpConnection>(socket, end);
    socket->owner = connection;
    socket->lane.post([taken, connection] { taken(connection); });
    socket->read();
}

class TcpListener : public Listener, public std::enable_shared_from_this<TcpListener> {
public:
    TcpListener(const tcp::endpoint& place, std::function<void(std::shared_ptr<Connection>)> accepted, size_t longest)
        : acceptor(network(), place),
          accepted(std::move(accepted)),
          longest(longest),
          number(acceptor.local_endpoint().port()) {
        links().listening(number, true);
    }
    int port() const override { return number; }

    void accept() {
        acceptor.async_accept([self = shared_from_this()](error_code error, tcp::socket socket) {
            if (!self->acceptor.is_open()) return;
            if (error) return self->acceptLater(error);
            self->failing = false;
            // The listener may have been dropped before the main thread handles this connection.
            open(std::move(socket), Links::ACCEPTING, self->longest, [self](std::shared_ptr<Connection> connection) {
                if (!self->stopped) self->accepted(std::move(connection));
            });
            self->accept();
        });
    }
    // Stops listening. Returns when the port is free again.
    void stop() {
        stopped = true;
        links().listening(number, false);
        std::promise<void> closed;
        asio::post(network(), [&] {
            error_code error;
            acceptor.close(error);
            closed.set_value();
        });
        closed.get_future().wait();
    }

private:
    // Accepts new connections again after a pause. The usual reason for a failure is that there are no free file
    // descriptors, and closed connections release theirs.
    void acceptLater(error_code error) {
        if (!std::exchange(failing, true))
            postToMain([error] { force_print("connections have to wait: %s", error.message().c_str()); });
        pause.expires_after(std::chrono::milliseconds(100));
        pause.async_wait([self = shared_from_this()](error_code) { self->accept(); });
    }

    tcp::acceptor acceptor;
    asio::steady_timer pause{network()};
    bool failing = false;
    std::function<void(std::shared_ptr<Connection>)> accepted;
    const size_t longest;
    const int number;
    bool stopped = false;  // true after the listener was stopped; used only on the main thread
};
}  // namespace

std::shared_ptr<void> connectTo(const std::string& host, int port,
                                std::function<void(std::shared_ptr<Connection>)> done) {
    struct Attempt {
        tcp::resolver resolver{network()};
        tcp::socket socket{network()};
        std::unique_ptr<BackgroundWork> work = std::make_unique<BackgroundWork>();
        void stop() {
            error_code error;
            resolver.cancel();
            socket.close(error);
            // Tests needn't wait for this attempt any more; a name server that doesn't answer may take much longer.
            work.reset();
        }
    };
    auto attempt = std::make_shared<Attempt>();
    const std::shared_ptr<void> wanted(attempt.get(), [underWay = std::weak_ptr(attempt)](void*) {
        asio::post(network(), [underWay] {
            if (auto attempt = underWay.lock()) attempt->stop();
        });
    });
    auto finished = [stillWanted = std::weak_ptr(wanted), done](std::shared_ptr<Connection> connection) {
        if (!stillWanted.expired()) done(std::move(connection));
    };
    attempt->resolver.async_resolve(host, std::to_string(port), [attempt, finished](error_code error, auto places) {
        if (error) return postToMain([finished] { finished(nullptr); });
        asio::async_connect(attempt->socket, places, [attempt, finished](error_code error, const tcp::endpoint&) {
            if (error) return postToMain([finished] { finished(nullptr); });
            open(std::move(attempt->socket), Links::CONNECTING, LONGEST_MESSAGE, finished);
        });
    });
    return wanted;
}

std::shared_ptr<Listener> listenOn(const std::string& address, int port,
                                   std::function<void(std::shared_ptr<Connection>)> accepted, size_t longest) {
    try {
        auto listener = std::make_shared<TcpListener>(tcp::endpoint(asio::ip::make_address(address), uint16_t(port)),
                                                      std::move(accepted), longest);
        listener->accept();
        return {listener.get(), [listener](Listener*) { listener->stop(); }};
    } catch (const boost::system::system_error& error) {
        force_print("can't listen on %s:%d: %s", address.c_str(), port, error.what());
        return nullptr;
    }
}
