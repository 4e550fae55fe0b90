// The account that the player asked to remember: its password is enciphered like the local database, and never logged.
#include <sodium.h>

#include "net/local_db.h"
#include "runtime/user_default.h"

AccountPassword getAccountPsw() {
    std::string hex = LuaUserDefault.getStringForKey("Password"), bytes(hex.size() / 2, '\0');
    size_t length = 0;
    // Returns an error for an odd number of digits or any character that isn't hexadecimal. The
    // length is then set to 0, so that no half-read bytes reach the decryption.
    if (sodium_hex2bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), hex.data(), hex.size(), nullptr, &length,
                       nullptr) != 0)
        length = 0;
    auto password = autoUnpackDecry({bytes.data(), length});
    return {LuaUserDefault.getStringForKey("AccountName"), password ? text(*password) : ""};
}

void setAccountPsw(const AccountPassword& remembered) {
    std::string hex;
    // An empty password is stored as empty text and not as the cipher of nothing. resetAccountPsw
    // relies on this to clear both entries.
    if (!remembered.password.empty()) {
        std::string bytes = autoPackEncry(remembered.password);
        // sodium_bin2hex also writes a closing zero byte, hence the extra character, which
        // pop_back removes again.
        hex.resize(bytes.size() * 2 + 1);
        sodium_bin2hex(hex.data(), hex.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
        hex.pop_back();
    }
    LuaUserDefault.setStringForKey("AccountName", remembered.account);
    LuaUserDefault.setStringForKey("Password", hex);
    LuaUserDefault.flush();
}

void resetAccountPsw() { setAccountPsw({}); }
