// The key pair by which a game recognises a server. Its address can't be used for that: through an SSH tunnel every
// server has the address of this machine.
#pragma once

#include "host/value.h"

class ServerKeys {
public:
    static std::string newSecret();
    explicit ServerKeys(const std::string& secret);

    std::string open() const;  // the public key, as 64 hex digits
    std::string sign(const std::string& text) const;
    // Decrypts a text that a game has encrypted for this server; none if that fails.
    std::optional<std::string> unseal(const std::string& sealed) const;

private:
    std::string secret;  // the secret key's bytes
};

// ---- Used by the game. `key` is a server's public key
bool isServerKey(const std::string& key);
bool hasSigned(const std::string& key, const std::string& text, const std::string& signature);
// Encrypts a text so that only this server can read it.
std::string sealFor(const std::string& key, const std::string& text);
// Returns the id that a device uses at one server. Neither the device's own id nor its ids at other servers can be
// derived from it.
std::string idAt(const std::string& server, const std::string& device);

// ---- Used by the game and the server

// Proves the messages of one login. Only the game and its server know the login's secret. So a server that passes the
// login on to another one can neither send messages of its own there nor change the answers that the game gets.
class Proofs {
public:
    enum End { GAME, SERVER };
    Proofs() = default;  // without a secret, messages neither get nor need a proof
    Proofs(End own, const std::string& secret);

    // Appends a number and the proof to a message that this end is about to send.
    void sign(Value& message);
    // Returns true if the other end has made this message, and after all messages that were accepted before.
    bool accept(const Value& message);

private:
    std::string proofOf(const Value& message, size_t parts, End from) const;

    End own = GAME;
    std::string key;
    int64_t sent = 0, accepted = 0;  // the numbers of the latest messages
};
