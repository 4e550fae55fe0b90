// The identifiers by which servers know this device: 36 characters each. A linked chat-service account replaces the
// device's own identifier.
#pragma once

// Returns the identifier of the linked account, or the device's if no account is linked. Also remembers the first
// identifier that the device had, and notes once in each run if it has changed.
std::string GetDeviceID2WithFile();
std::string GetDeviceID3WithFile();  // always the device's identifier

struct UUIDChange {
    bool changed = false;
    std::string before, now;
};
const UUIDChange& GetUUIDErrorInfo();
void forgetUUIDChange();  // forgets that the identifier has changed, which is only noted for one run of the game

// Returns the identifier of the linked chat-service account, "" if there is none.
std::string GetBindUUIDWithFile();
// Links an account and returns the identifier that was linked before. An identifier that isn't 36 characters long is
// refused.
std::string SetBindUUIDWithFile(const std::string& id);
void removeBindUUID();

// Returns an identifier, in the form of a device's, for an account on the platform of the game's maker.
std::string GetOstrelUUID(int64_t accountId);

std::string GetPkgName();
// Returns the phone carrier that bills purchases. It comes from the file `ext_id`, unless the setting "Channel" names
// another one.
std::string GetChannel();
constexpr const char *Channel_Quessel = "", *Channel_Unicom3Net = "Unicom3Net", *Channel_Single3Net = "Single3Net",
                     *Channel_Single2Net = "Single2Net";
