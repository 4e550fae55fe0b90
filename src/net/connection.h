// The client's one connection to a server, and what brings it back when it is lost.
#pragma once

#include "net/packet.h"
#include "runtime/slot.h"

inline std::string versionService;  // "http://host:port"; its answer tells a missing server from a missing network

// ---- The connection

// Starts an attempt. An earlier attempt or connection ends without a word.
void ConnectServer(const std::string& host, int port);
void DisconnectServer();
bool clua_checkConnectted();
bool clua_checkConnectting();
// Seconds that the next attempts wait before they begin.
void LuaSetConnectSleepTime(double seconds);
constexpr double RETRY_SECONDS = 15;  // after a step that has failed
// Sends a packed value list, if there is a connection.
void cClientSend(Service service, int64_t target, const Value& values);

// Marks the client as connecting and runs `connected` at the next successful connection, even if this attempt fails.
void ConnectRemoteServer(const std::string& host, int port, std::function<void()> connected);

// ---- What screens use

// Whether there is a connection. With `show` the relogin overlay and a reconnection start where there is none: for what
// the player has asked for.
bool CheckNetConnected(bool show = false);

// What a screen does once the connection is back. One action waits at a time; a new one takes its place.
struct Replay {
    std::function<void()> connected;
    std::function<void()> withoutServer;  // may be empty: the network is there, the server isn't
};
void replayWhenConnected(double seconds, Replay action);
// True only while such an action runs.
extern bool isCheckNetAgainAndNetConnected;

// Runs once after the next successful world login or gate reconnect: the last result of a fight is sent again.
inline Slot<> ReConnectToCheckViewCallBack;
void runReConnectCallBack();

inline bool IsInBackground = false;  // the app
