#include "host/digest.h"

#include <openssl/evp.h>

std::string GetMD5(std::string_view text) {
    std::array<unsigned char, 16> digest;
    EVP_Digest(text.data(), text.size(), digest.data(), nullptr, EVP_md5(), nullptr);
    std::string hex;
    for (unsigned char byte : digest) {
        hex += "0123456789abcdef"[byte >> 4];
        hex += "0123456789abcdef"[byte & 15];
    }
    return hex;
}

std::string getUUIDString(std::string_view text) {
    std::string id = GetMD5(text);
    return id.substr(0, 8) + "-" + id.substr(8, 4) + "-" + id.substr(12, 4) + "-" + id.substr(16, 4) + "-" +
           id.substr(20);
}
