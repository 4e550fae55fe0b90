// The client's connection to a server, and how it is restored after a loss.
#pragma once

#include "net/packet.h"
#include "runtime/slot.h"

// "http://host:port" of the version service; if it answers, the network works and only the game server is missing.
inline std::string versionService;

// ---- The connection

// Starts to connect. Ends an earlier attempt or connection without any callback.
void ConnectServer(const std::string& host, int port);
void DisconnectServer();
bool clua_checkConnectted();
bool clua_checkConnectting();
// Sets how many seconds later attempts wait before they start.
void LuaSetConnectSleepTime(double seconds);
constexpr double RETRY_SECONDS = 15;  // the wait after a failed login step
// Sends a message to the server. Does nothing without a connection.
void cClientSend(Service service, int64_t target, const Value& values);

// Connects to a server. `connected` runs at the next successful connection, even if this attempt fails.
void ConnectRemoteServer(const std::string& host, int port, std::function<void()> connected);

// ---- What screens use

// Returns true if there is a connection. Otherwise, if `show` is set, shows the reconnection overlay and reconnects.
// Set it when the player has asked for something that needs the server.
bool CheckNetConnected(bool show = false);

// What a screen does once the connection is restored. Only one such action waits at a time; a new one replaces it.
struct Replay {
    std::function<void()> connected;
    std::function<void()> withoutServer;  // called if only the game server is missing; may be empty
};
void replayWhenConnected(double seconds, Replay action);
// True while such an action runs.
extern bool isCheckNetAgainAndNetConnected;

// Called once after the next successful login or reconnection. It sends the result of the last fight again.
inline Slot<> ReConnectToCheckViewCallBack;
void runReConnectCallBack();

inline bool IsInBackground = false;  // true while the game is in the background
