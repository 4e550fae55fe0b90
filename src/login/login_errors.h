// Where failures of logins and connections lead, and what ends the game for good.
#pragma once

// Back to the login screen before the game, back to the server within it.
void OnLoginError(int64_t code);
// Drops the connection and logs in anew.
void OnServerReturnErrorInGame(int64_t code);
// A login attempt that nobody answered.
void LoginOutOfTimeCallBack();
void backToLoading();
// What a player is told of a refusal: its text, or else its code.
std::string loginErrorText(int64_t code);
// After a kick or a new version: brings the notice back when another dialog or scene has taken its place.
void showWhyTheGameEnds();
