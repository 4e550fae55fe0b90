// The screens of the older login: a countdown, accounts, and quick registration. No button opens them.
#pragma once

void win01a();
void win01c();
void win01d();

inline bool g_isLoginError = false;  // true if the account screen should show an error when it opens

void loadOlderLogin();
