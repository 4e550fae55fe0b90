// Tests connections: which messages they pass on, and what ends them. Also tests the queues of the main thread.
#include "host/transport.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "host/http.h"
#include "host/log.h"
#include "host/main_thread.h"
#include "host/message.h"

namespace {
class TransportTest : public testing::Test {
protected:
    TransportTest() {
        logSink = [this](const std::string& line) { log += line; };
    }
    ~TransportTest() override { logSink = nullptr; }

    void connectPeer(int peer) {
        const sockaddr_in address{AF_INET, htons(uint16_t(listener->port())), {htonl(INADDR_LOOPBACK)}, {}};
        EXPECT_EQ(connect(peer, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    }
    bool waitUntil(const std::function<bool()>& holds) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!holds() && std::chrono::steady_clock::now() < end) {
            waitForPosts(0.1);
            runPosted();
        }
        return holds();
    }
    // Connects as a client that sends these bytes and disconnects.
    void dial(const std::string& bytes) {
        const int peer = socket(AF_INET, SOCK_STREAM, 0);
        connectPeer(peer);
        ASSERT_EQ(write(peer, bytes.data(), bytes.size()), ssize_t(bytes.size()));
        close(peer);
    }
    // Connects as a client that sends these bytes and disconnects. Waits until this end knows that the connection has
    // closed.
    void receive(const std::string& bytes) {
        messages.clear();
        log.clear();
        closed = false;
        dial(bytes);
        EXPECT_TRUE(waitUntil([&] { return closed; }));
    }

    std::vector<Value> messages;
    std::string log;
    bool closed = false;
    std::shared_ptr<Connection> accepted;
    std::shared_ptr<Listener> listener = listenOn("127.0.0.1", 0, [this](std::shared_ptr<Connection> connection) {
        accepted = std::move(connection);
        accepted->onMessage = [this](const Value& message) { messages.push_back(message); };
        accepted->onClosed = [this] { closed = true; };
    });
};

std::string head(size_t size) { return {char(size >> 24), char(size >> 16), char(size >> 8), char(size)}; }
std::string framed(const std::string& body) { return head(body.size()) + body; }
// The bytes of `levels` lists, each within another.
std::string nested(size_t levels) { return std::string(levels, '\x91') + '\x01'; }
}  // namespace

TEST_F(TransportTest, ABadMessageIsDroppedAndEndsTheConnection) {
    const std::string good = framed(nested(DEEPEST_MESSAGE));
    const std::pair<std::string, const char*> cases[] = {
        {head(LONGEST_MESSAGE + 1) + good, "longer than 16384 KiB"},
        {framed(nested(DEEPEST_MESSAGE + 1)) + good, "nested too deep"},
        // A list that claims to have four thousand million values.
        {framed("\xdd\xff\xff\xff\xff\x01") + good, "cut off"},
        {framed("\x91\xc0") + good, "an empty value"},
        {good.substr(0, 2), "cut off"},
        {good.substr(0, 20), "cut off"},
    };
    for (auto& [bytes, fault] : cases) {
        receive(good + bytes);
        EXPECT_EQ(messages.size(), 1u) << fault;
        EXPECT_NE(log.find(fault), std::string::npos) << log;
    }
    std::string many;
    for (int n = 0; n < 200; ++n) many += good;
    receive(many);
    EXPECT_EQ(messages.size(), 200u);
    EXPECT_EQ(log, "");
}

TEST_F(TransportTest, MessagesArriveWholeAndInOrderEvenBeforeAClose) {
    const Value large{1, std::string(4 << 20, 'x')}, small{2, {{"set", 1.5}, {"unset", nullptr}}};
    auto attempt = connectTo("127.0.0.1", listener->port(), [&](std::shared_ptr<Connection> connection) {
        connection->send(large);
        connection->send(small);
        connection->close();
    });
    finishBackgroundWork();
    ASSERT_EQ(messages.size(), 2u);
    EXPECT_TRUE(messages[0] == large);
    EXPECT_EQ(messages[1], (Value{2, {{"set", 1.5}}}));
    EXPECT_TRUE(closed);
}

// The client takes the last free file descriptor. So the server can only accept the connection after the client has
// closed it.
TEST_F(TransportTest, MessagesReachAListenerThatAcceptsAfterTheClose) {
    rlimit usual;
    getrlimit(RLIMIT_NOFILE, &usual);
    const int next = dup(STDOUT_FILENO);
    close(next);
    const rlimit oneMore{rlim_t(next) + 1, usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &oneMore);
    auto attempt = connectTo("127.0.0.1", listener->port(), [&](std::shared_ptr<Connection> connection) {
        ASSERT_TRUE(connection);
        EXPECT_FALSE(accepted);
        connection->send(1);
        connection->close();
        setrlimit(RLIMIT_NOFILE, &usual);
    });
    finishBackgroundWork();
    EXPECT_EQ(messages, std::vector<Value>{1});
    EXPECT_TRUE(closed);
}

TEST_F(TransportTest, TheListenerContinuesWhenFileDescriptorsAreFreeAgain) {
    const int peer = socket(AF_INET, SOCK_STREAM, 0);
    rlimit usual;
    getrlimit(RLIMIT_NOFILE, &usual);
    const rlimit none{0, usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    connectPeer(peer);
    waitUntil([&] { return !log.empty(); });
    setrlimit(RLIMIT_NOFILE, &usual);
    EXPECT_NE(log.find("connections have to wait"), std::string::npos) << log;
    EXPECT_TRUE(waitUntil([&] { return bool(accepted); }));
    close(peer);
}

TEST_F(TransportTest, TheOtherEndCannotFillTheMemory) {
    const int peer = socket(AF_INET, SOCK_STREAM, 0);
    connectPeer(peer);
    auto held = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
    const size_t before = held();
    const std::string bytes = framed("\x01") + head(LONGEST_MESSAGE);
    ASSERT_EQ(write(peer, bytes.data(), bytes.size()), ssize_t(bytes.size()));
    ASSERT_TRUE(waitUntil([&] { return !messages.empty(); }));
    waitForPosts(0.05);
    EXPECT_LT(held(), before + (1 << 20)) << "a message's announced length alone must not allocate memory";

    for (int answer = 0; answer < 40; ++answer) accepted->send(std::string(1 << 20, 'x'));
    EXPECT_TRUE(waitUntil([&] { return closed; }));
    EXPECT_NE(log.find("answers are not read"), std::string::npos) << log;
    close(peer);
}

// The operating system accepts one connection for the stopped server. The other connections get no answer.
TEST(AServerThatNeverAnswers, DoesNotDelayCancelledRequests) {
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(server, 0), 0);
    getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);
    const int port = ntohs(address.sin_port);

    bool answered = false;
    for (int n = 0; n < 2; ++n) {
        httpSend({.url = "http://127.0.0.1:" + std::to_string(port)}, [&](auto&) { answered = true; });
        connectTo("127.0.0.1", port, [&](auto) { answered = true; });
    }
    const auto begun = std::chrono::steady_clock::now();
    httpCancelAll();
    finishBackgroundWork();
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(5));
    EXPECT_FALSE(answered);
    close(server);
}

TEST(Lane, ShortCallsDoNotWaitForLongOnesOfOthers) {
    Lane greedy, modest;
    std::string order;
    for (char letter : {'A', 'B'})
        greedy.post([&order, letter] {
            const clock_t end = clock() + CLOCKS_PER_SEC / 200;
            while (clock() < end) {
            }
            order += letter;
        });
    for (char letter : {'1', '2', '3'}) modest.post([&order, letter] { order += letter; });
    finishBackgroundWork();
    EXPECT_EQ(order, "A123B");
}

// One player sends a call now and then, while three others send calls all the time.
TEST(Lane, APauseMakesUpForALongCall) {
    Lane player, crowd[3];
    std::string order;
    player.post([] {
        const clock_t end = clock() + CLOCKS_PER_SEC / 200;
        while (clock() < end) {
        }
    });
    finishBackgroundWork();
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
    for (Lane& one : crowd) one.post([&order] { order += 'c'; });
    player.post([&order] { order += 'P'; });
    finishBackgroundWork();
    EXPECT_EQ(order, "Pccc");
}

TEST_F(TransportTest, ADroppedListenerPassesOnNoConnection) {
    dial("");
    waitForPosts(10);
    listener.reset();
    finishBackgroundWork();
    EXPECT_FALSE(accepted);
}
