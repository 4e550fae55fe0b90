#include "net/packet.h"

#include "net/record.h"
#include "runtime/log.h"

const Value& Packet::read() {
    if (atEnd()) throw PacketFault("the packet ends too early");
    return values[place++];
}

template <class T>
static T readAs(Packet& packet, const char* kind) {
    T value{};
    if (!readValue(packet.read(), value)) throw PacketFault(std::string("expected ") + kind);
    return value;
}

int64_t Packet::readInt() { return readAs<int64_t>(*this, "a whole number"); }
double Packet::readDouble() { return readAs<double>(*this, "a number"); }
bool Packet::readFlag() { return readAs<bool>(*this, "a flag"); }
std::string Packet::readString() { return readAs<std::string>(*this, "a text"); }

const Value& Packet::readTable() {
    const Value& value = read();
    if (!value.is_structured()) throw PacketFault("expected a table");
    return value;
}

int64_t Packet::readCount(int width) {
    int64_t count = readInt();
    if (count < 0 || count > int64_t(values.size() - place) / width) throw PacketFault("a count beyond the packet's end");
    return count;
}

void Packet::expectEnd() const {
    if (!atEnd()) throw PacketFault("values left over");
}
