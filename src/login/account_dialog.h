// The dialog for accounts with a password, and the question about a guest's record, as the login chain calls them.
#pragma once

enum AccountDialogMode { ACCOUNT_CHOOSE = 1, ACCOUNT_LOGIN, ACCOUNT_REGISTER };
void login0103Init(AccountDialogMode mode = ACCOUNT_LOGIN);
void login0103Close();
void loadAccountDialog();

void Login0103_LoginSuccess();
void Login0103_LoginFailed();
void Login0103_RegisterSuccess();
void Login0103_RegisterFailed();

// The account server has found a guest record of this device: does it move to the player's account?
void showWeChatTips();
