// The 36 characters by which the servers know this device, and those of a chat-service account that stand in for them.
#pragma once

// The bound account's identifier if there is one, else the device's. Remembers the first one that the device gave, and
// notes once a run when it has changed since.
std::string GetDeviceID2WithFile();
std::string GetDeviceID3WithFile();  // always the device's

struct UUIDChange {
    bool changed = false;
    std::string before, now;
};
const UUIDChange& GetUUIDErrorInfo();
void forgetUUIDChange();  // it belongs to one run of the game

// The identifier of the chat-service account that was logged in with; "" when there is none.
std::string GetBindUUIDWithFile();
// Gives the one before. One that isn't 36 characters long is refused and changes nothing.
std::string SetBindUUIDWithFile(const std::string& id);
void removeBindUUID();

// The identifier of an account of the maker's own platform.
std::string GetOstrelUUID(int64_t accountId);

std::string GetPkgName();
// The carriers through which this package bills: what its file `ext_id` says, unless the setting "Channel" plays
// another.
std::string GetChannel();
constexpr const char *Channel_Quessel = "", *Channel_Unicom3Net = "Unicom3Net", *Channel_Single3Net = "Single3Net",
                     *Channel_Single2Net = "Single2Net";
