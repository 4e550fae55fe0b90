// Handles failures of logins and connections, and messages that end the game.
#pragma once

// Handles a failed login or connection. Returns to the login screen if the player isn't in the game yet; otherwise
// reconnects.
void OnLoginError(int64_t code);
// Closes the connection and logs in again.
void OnServerReturnErrorInGame(int64_t code);
// Called when a login attempt got no answer in time.
void LoginOutOfTimeCallBack();
void backToLoading();
// Returns the text that explains a login error to the player, or the error code if there is no text.
std::string loginErrorText(int64_t code);
// Shows why the game must end, after another device has logged in or a new version has appeared. Shows it again if
// another dialog or scene has replaced the notice.
void showWhyTheGameEnds();
