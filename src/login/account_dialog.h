// The dialog for accounts with a password. The login calls these functions.
#pragma once

enum AccountDialogMode { ACCOUNT_CHOOSE = 1, ACCOUNT_LOGIN, ACCOUNT_REGISTER };
void login0103Init(AccountDialogMode mode = ACCOUNT_LOGIN);
void login0103Close();

void Login0103_LoginSuccess();
void Login0103_LoginFailed(int64_t code);
void Login0103_RegisterSuccess();
void Login0103_RegisterFailed(int64_t code);
