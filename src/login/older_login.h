// The screens of the older login: its countdown, accounts, and quick registration. No button leads to them.
#pragma once

void win01a();
void win01c();
void win01d();

inline bool g_isLoginError = false;  // the account screen then opens with a complaint

void loadOlderLogin();
