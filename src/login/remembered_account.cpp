#include "login/remembered_account.h"

#include <sodium.h>

#include "net/local_db.h"

AccountPassword readAccount(AccountEntries entries) {
    std::string hex = LuaUserDefault.getStringForKey(entries.password), bytes(hex.size() / 2, '\0');
    size_t length = 0;
    if (sodium_hex2bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), hex.data(), hex.size(), nullptr,
                       &length, nullptr) != 0)
        length = 0;
    auto password = autoUnpackDecry({bytes.data(), length});
    return {LuaUserDefault.getStringForKey(entries.account), password ? text(*password) : ""};
}

void keepAccount(AccountEntries entries, const AccountPassword& remembered) {
    std::string hex;
    if (!remembered.password.empty()) {
        std::string bytes = autoPackEncry(remembered.password);
        hex.resize(bytes.size() * 2 + 1);
        sodium_bin2hex(hex.data(), hex.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
        hex.pop_back();
    }
    LuaUserDefault.setStringForKey(entries.account, remembered.account);
    LuaUserDefault.setStringForKey(entries.password, hex);
    LuaUserDefault.flush();
}

// The settings' keys of the account that the player has asked to remember.
static constexpr AccountEntries ASKED_FOR{"AccountName", "Password"};
AccountPassword getAccountPsw() { return readAccount(ASKED_FOR); }
void setAccountPsw(const AccountPassword& remembered) { keepAccount(ASKED_FOR, remembered); }
void resetAccountPsw() { setAccountPsw({}); }
