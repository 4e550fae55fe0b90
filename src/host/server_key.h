// The key pair by which a game knows a server outside. Its address says nothing: through a tunnel each is this machine.
#pragma once

#include "host/value.h"

class ServerKeys {
public:
    static std::string newSecret();
    explicit ServerKeys(const std::string& secret);

    std::string open() const;  // what everybody may know, as 64 hex digits
    std::string sign(const std::string& text) const;
    // What a game has sealed for this server; none for anything else.
    std::optional<std::string> unseal(const std::string& sealed) const;

private:
    std::string secret;  // bytes
};

// ---- The game's side. `key` is a server's open one.
bool isServerKey(const std::string& key);
bool hasSigned(const std::string& key, const std::string& text, const std::string& signature);
// Only the server can read it.
std::string sealFor(const std::string& key, const std::string& text);
// The id that a device shows to one server alone. Nobody can work out another server's from it, nor the device's own.
std::string idAt(const std::string& server, const std::string& device);
