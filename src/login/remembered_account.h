// Accounts that the device remembers: a password is enciphered like the local database, and never logged.
#pragma once

#include "runtime/user_default.h"

// The keys of the settings under which one of them stands.
struct AccountEntries {
    const char *account, *password;
};
constexpr AccountEntries REVIEW_ACCOUNT{"userAccount",
                                        "userPassword"};  // the last one that has opened the review build

AccountPassword readAccount(AccountEntries entries);  // both "" for none
void keepAccount(AccountEntries entries, const AccountPassword& remembered);
