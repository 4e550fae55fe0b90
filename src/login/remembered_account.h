// Accounts that the device remembers. Passwords are encrypted like the local database, and never logged.
#pragma once

#include "runtime/user_default.h"

// The settings' keys for the name and password of an account.
struct AccountEntries {
    const char *account, *password;
};
constexpr AccountEntries REVIEW_ACCOUNT{"userAccount",
                                        "userPassword"};  // the account that last entered the game in the review build

AccountPassword readAccount(AccountEntries entries);  // the remembered name and password, or two empty texts
void keepAccount(AccountEntries entries, const AccountPassword& remembered);
