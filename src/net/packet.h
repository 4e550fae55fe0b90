// Packets between client and servers: flat lists of values with a cursor, and the registry of the 29 messages.
#pragma once

#include <stdexcept>

#include "host/value.h"
#include "net/codes.h"

// What a packet says is not what its reader expects. The dispatcher logs it and drops the packet.
struct PacketFault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Either filled and sent, or read after it was received.
class Packet {
public:
    Packet() = default;
    // Anything but a list gives an empty packet.
    explicit Packet(Value values) : values(values.is_array() ? std::move(values) : Value::array()) {}

    // Adds values at the end. There is no empty value: a null is logged and left out.
    template <class... Values>
    Packet& write(Values&&... added) {
        (add(Value(std::forward<Values>(added))), ...);
        return *this;
    }

    // The next value. Raises a PacketFault at the end of the packet or for a value of another kind.
    const Value& read();
    int64_t readInt();
    bool readFlag();
    std::string readString();
    const Value& readTable();
    // A count of things that follow, each at least `width` values long: never more than the packet can hold.
    int64_t readCount(int width = 1);

    bool atEnd() const { return place >= values.size(); }
    // Raises a PacketFault if more follows.
    void expectEnd() const;
    const Value& list() const { return values; }

private:
    void add(Value value);

    Value values = Value::array();
    size_t place = 0;
};

// ---- Client side

using MessageHandler = std::function<void(int64_t header, Packet& packet)>;
// Registers a message of the client; those that it only sends have no handler.
void NET_REGIST(const std::string& name, MessageHandler handler = nullptr);

void PrintMessageAndCorrespondingCode();

// Sends a packet as the message of that name. The target is the account id, 0 before there is one.
void SendServer(const std::string& name, int64_t target, const Packet& packet, Service service = SERVICE_NONE);

// Takes what the transport received: a header value and a value list.
void Lua_dispatch_message(const Value& message);
// The list is one packet or a batch of them. A handler that fails leaves the other packets whole.
void DISPATCH_NET(int64_t header, const Value& values);
