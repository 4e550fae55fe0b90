#include "host/server_key.h"

#include <sodium.h>

#include "host/digest.h"
#include "host/message.h"

namespace {
using Bytes = std::string;

unsigned char* data(Bytes& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }
const unsigned char* data(const Bytes& bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }

std::string asHex(const Bytes& bytes) {
    std::string hex(bytes.size() * 2 + 1, '\0');
    sodium_bin2hex(hex.data(), hex.size(), data(bytes), bytes.size());
    hex.pop_back();
    return hex;
}

// Converts hex digits to bytes. Returns "" if the text contains anything else.
Bytes fromHex(const std::string& hex) {
    Bytes bytes(hex.size() / 2, '\0');
    size_t size = 0;
    const bool read = sodium_hex2bin(data(bytes), bytes.size(), hex.data(), hex.size(), nullptr, &size, nullptr) == 0;
    return read && size * 2 == hex.size() ? bytes : "";
}
}  // namespace

std::string ServerKeys::newSecret() {
    Bytes open(crypto_sign_PUBLICKEYBYTES, '\0'), secret(crypto_sign_SECRETKEYBYTES, '\0');
    crypto_sign_keypair(data(open), data(secret));
    return asHex(secret);
}

ServerKeys::ServerKeys(const std::string& text) : secret(fromHex(text)) {
    if (secret.size() != crypto_sign_SECRETKEYBYTES) throw std::runtime_error("the server's key is damaged");
}

std::string ServerKeys::open() const { return asHex(secret.substr(crypto_sign_SEEDBYTES)); }

std::string ServerKeys::sign(const std::string& text) const {
    Bytes signature(crypto_sign_BYTES, '\0');
    crypto_sign_detached(data(signature), nullptr, data(text), text.size(), data(secret));
    return asHex(signature);
}

std::optional<std::string> ServerKeys::unseal(const std::string& sealed) const {
    const Bytes closed = fromHex(sealed);
    if (closed.size() < crypto_box_SEALBYTES) return {};
    Bytes openKey(crypto_box_PUBLICKEYBYTES, '\0'), secretKey(crypto_box_SECRETKEYBYTES, '\0');
    const Bytes signer = secret.substr(crypto_sign_SEEDBYTES);
    if (crypto_sign_ed25519_pk_to_curve25519(data(openKey), data(signer)) != 0) return {};
    crypto_sign_ed25519_sk_to_curve25519(data(secretKey), data(secret));
    std::string text(closed.size() - crypto_box_SEALBYTES, '\0');
    if (crypto_box_seal_open(data(text), data(closed), closed.size(), data(openKey), data(secretKey)) != 0) return {};
    return text;
}

bool isServerKey(const std::string& key) { return fromHex(key).size() == crypto_sign_PUBLICKEYBYTES; }

bool hasSigned(const std::string& key, const std::string& text, const std::string& signature) {
    const Bytes given = fromHex(signature);
    return isServerKey(key) && given.size() == crypto_sign_BYTES &&
           crypto_sign_verify_detached(data(given), data(text), text.size(), data(fromHex(key))) == 0;
}

std::string sealFor(const std::string& key, const std::string& text) {
    Bytes openKey(crypto_box_PUBLICKEYBYTES, '\0'), closed(text.size() + crypto_box_SEALBYTES, '\0');
    if (crypto_sign_ed25519_pk_to_curve25519(data(openKey), data(fromHex(key))) != 0) return "";
    crypto_box_seal(data(closed), data(text), text.size(), data(openKey));
    return asHex(closed);
}

// Returns a keyed hash of the text if there is a key, and a plain one otherwise.
static Bytes hashOf(const std::string& text, const Bytes& key = "") {
    Bytes hash(crypto_generichash_BYTES, '\0');
    crypto_generichash(data(hash), hash.size(), data(text), text.size(), data(key), key.size());
    return hash;
}

std::string idAt(const std::string& server, const std::string& device) {
    return getUUIDString(hashOf(server + " " + device));
}

Proofs::Proofs(End own, const std::string& secret) : own(own), key(secret.empty() ? "" : hashOf(secret)) {}

std::string Proofs::proofOf(const Value& message, size_t parts, End from) const {
    Bytes bytes = from == GAME ? "game" : "server";
    for (size_t n = 0; n < parts; ++n) bytes += packMessage(message[n]);
    return asHex(hashOf(bytes, key));
}

void Proofs::sign(Value& message) {
    if (key.empty()) return;
    message = withoutEmptyFields(std::move(message));
    message.push_back(++sent);
    message.push_back(proofOf(message, message.size(), own));
}

bool Proofs::accept(const Value& message) {
    if (key.empty()) return true;
    if (!message.is_array() || message.size() < 2) return false;
    const size_t parts = message.size() - 1;
    const int64_t number = integer(message[parts - 1]);
    const std::string given = text(message[parts]), made = proofOf(message, parts, own == GAME ? SERVER : GAME);
    if (number <= accepted || given.size() != made.size() || sodium_memcmp(data(given), data(made), made.size()) != 0)
        return false;
    accepted = number;
    return true;
}
