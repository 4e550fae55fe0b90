// The client's connection to a server, and how it is restored after a loss.
#pragma once

#include "net/packet.h"
#include "runtime/slot.h"

// "http://host:port" of the version service; if it answers, the network works and only the game server is missing.
inline std::string versionService;

// ---- Connecting to a server

// Starts to connect. Ends an earlier attempt or connection without any callback.
void ConnectServer(const std::string& host, int port);
void DisconnectServer();
bool clua_checkConnectted();
bool clua_checkConnectting();
// Sets the pause before each further attempt to connect to a server.
void LuaSetConnectSleepTime(double seconds);
constexpr double RETRY_SECONDS = 15;  // how long the client waits after a failed login step before it connects again
// Sets the secret of a new login, which proves all further messages of the game and its server. "" means that there is
// none, as in the player's own world.
void proveMessagesWith(const std::string& secret);
// Sends a message to the server. Does nothing without a connection.
void cClientSend(Service service, int64_t target, const Value& values);

// Connects to a server. `connected` runs at the next successful connection, even if this attempt fails.
void ConnectRemoteServer(const std::string& host, int port, std::function<void()> connected);

// ---- Functions for screens that need the server

// Returns true if there is a connection. Otherwise, if `show` is set, shows the reconnection overlay and reconnects.
// Set it when the player has asked for something that needs the server.
bool CheckNetConnected(bool show = false);

// The functions that a screen asks to run once the connection to the server is restored. Only one `Replay` waits at a
// time; a new one replaces it.
struct Replay {
    std::function<void()> connected;
    // Called if the network works but the game server doesn't answer; may be empty.
    std::function<void()> withoutServer;
};
void replayWhenConnected(double seconds, Replay action);
// True while a screen's `Replay` runs, because the connection was restored.
extern bool isCheckNetAgainAndNetConnected;

// Called once after the next successful login or reconnection. It sends the result of the last fight again.
inline Slot<> ReConnectToCheckViewCallBack;
// Calls the `repeatedRequests`, once the player's records have arrived.
void repeatRequests();

inline bool IsInBackground = false;  // true while the game is in the background
