#include "host/server_key.h"

#include <sodium.h>

#include "host/digest.h"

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

std::string idAt(const std::string& server, const std::string& device) {
    const std::string both = server + " " + device;
    Bytes digest(crypto_generichash_BYTES, '\0');
    crypto_generichash(data(digest), digest.size(), data(both), both.size(), nullptr, 0);
    return getUUIDString(digest);
}
