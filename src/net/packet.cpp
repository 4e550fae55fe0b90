#include "net/packet.h"

#include "engine/fault.h"
#include "host/log.h"
#include "net/connection.h"
#include "net/network_wait.h"
#include "net/record.h"
#include "net/unanswered.h"

void Packet::add(Value value) {
    if (value.is_null()) logerror("Write Packet is a nil pos: %zu...", values.size() + 1);
    else values.push_back(std::move(value));
}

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
bool Packet::readFlag() { return readAs<bool>(*this, "a flag"); }
std::string Packet::readString() { return readAs<std::string>(*this, "a text"); }

const Value& Packet::readTable() {
    const Value& value = read();
    if (!value.is_structured()) throw PacketFault("expected a table");
    return value;
}

int64_t Packet::readCount(int width) {
    int64_t count = readInt();
    if (count < 0 || count > int64_t(values.size() - place) / width)
        throw PacketFault("a count beyond the packet's end");
    return count;
}

void Packet::expectEnd() const {
    if (!atEnd()) throw PacketFault("values left over");
}

// ---- Sending and handling messages in the client

namespace {
std::map<int64_t, MessageHandler> registry;

// Records that an operation was answered. The last entry of a message is the answer; entries before it only report
// other changes. `number` is 0 for changes that the server sends without being asked.
void noteAnswer(int64_t number, const Value& entry) {
    unanswered.answered(integer(at(entry, 1)), integer(at(entry, 2)));
    if (number != 0) unanswered.lastAnswer = number;
}

// Passes a packet to its handler. The packet begins with the message's number.
void dispatch(int64_t header, const Value& values) {
    Packet packet(values);
    int64_t code = 0;
    try {
        code = packet.readInt();
        auto found = registry.find(code);
        if (found == registry.end() || !found->second)
            return logerror("net message[%s] callback is nil", messageName(code).c_str());
        if (code == cGetMessageCode("P_C_HandlePlayerInfoEventResp")) noteAnswer(header, values.back());
        // After a reconnection, the handler of the gate server's answer closes the waiting overlay itself, and only if
        // the game continues.
        if (code != cGetMessageCode("G_C_HandleClientReconnectGateResp") && !unanswered.areAwaited()) CloseNetWorking();
        network_log("call message -> %s ", messageName(code).c_str());
        found->second(header, packet);
    } catch (const PacketFault& fault) {
        logerror("net message[%s] can't be read: %s", messageName(code).c_str(), fault.what());
    }
}
}  // namespace

void NET_REGIST(const std::string& name, MessageHandler handler) {
    int code = cGetMessageCode(name);
    if (registry.contains(code)) logwarn("net regist [%s] callback Conflict ...", name.c_str());
    registry[code] = std::move(handler);
}

void PrintMessageAndCorrespondingCode() {
    for (auto& [code, handler] : registry) dlog("%s %lld", messageName(code).c_str(), (long long)code);
}

void SendServer(const std::string& name, int64_t target, const Packet& packet, Service service) {
    int code = cGetMessageCode(name);
    if (!registry.contains(code)) return network_log("[%s] In Send Func has no code...", name.c_str());
    // The values aren't logged, because some are passwords, verification codes or receipts.
    network_log("send %s", name.c_str());
    Value values = packet.list();
    values.insert(values.begin(), code);
    cClientSend(service, target, values);
}

void Lua_dispatch_message(const Value& message) {
    int64_t header = 0;
    if (readValue(at(message, 1), header)) DISPATCH_NET(header, at(message, 2));
    else logerror("Lua_dispatch_message msg is nil and size is 0");
}

void DISPATCH_NET(int64_t header, const Value& values) {
    if (!values.is_array() || values.empty()) return logerror("Lua_dispatch_message msg is nil and size is 0");
    if (!values[0].is_array()) return trapped([&] { dispatch(header, values); });
    for (const Value& packet : values) {
        if (packet.is_array()) trapped([&] { dispatch(header, packet); });
        else logerror("DISPATCH_NET sub Packet Data is nil...");
    }
}
