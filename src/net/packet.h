// Packets are the messages between client and servers: flat lists of values that are read one by one. Also the client's
// registry of message handlers.
#pragma once

#include <stdexcept>

#include "host/value.h"
#include "net/codes.h"

// Thrown when a packet's content isn't what its reader expects. The dispatcher logs the error and drops the packet.
struct PacketFault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A list of values. A packet is either filled and sent, or received and read.
class Packet {
public:
    Packet() = default;
    // Makes a packet from a list of values. Any other value gives an empty packet.
    explicit Packet(Value values) : values(values.is_array() ? std::move(values) : Value::array()) {}

    // Adds values at the end of the packet. Null values aren't allowed; they are logged and left out.
    template <class... Values>
    Packet& write(Values&&... added) {
        (add(Value(std::forward<Values>(added))), ...);
        return *this;
    }

    // Returns the packet's next value. Throws a PacketFault at the end of the packet, or if the value has another type.
    const Value& read();
    int64_t readInt();
    bool readFlag();
    std::string readString();
    const Value& readTable();
    // Reads the number of entries that follow, each at least `width` values long. Throws a PacketFault if the packet is
    // too short for that many.
    int64_t readCount(int width = 1);

    bool atEnd() const { return place >= values.size(); }
    // Throws a PacketFault if the packet has values that weren't read.
    void expectEnd() const;
    const Value& list() const { return values; }

private:
    void add(Value value);

    Value values = Value::array();
    size_t place = 0;
};

// ---- Sending and handling messages in the client

using MessageHandler = std::function<void(int64_t header, Packet& packet)>;
// Registers a message and its handler. Messages that the client only sends have no handler.
void NET_REGIST(const std::string& name, MessageHandler handler = nullptr);

void PrintMessageAndCorrespondingCode();

// Sends a packet as the message of this name. `target` is the account's id, or 0 before the login.
void SendServer(const std::string& name, int64_t target, const Packet& packet, Service service = SERVICE_NONE);

// Handles a message from the connection: a header value and a list of values.
void Lua_dispatch_message(const Value& message);
// Handles one packet or a list of packets. If the handler of one packet fails, the others are still handled.
void DISPATCH_NET(int64_t header, const Value& values);
