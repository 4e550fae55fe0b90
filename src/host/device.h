// Information about the device and this copy of the game.
#pragma once

struct Device {
    std::string id;  // the device's id: 36 characters, created at the first start and kept in the data folder
    std::string package = "com.inkheroes.desktop";
    int clientVersion = 100000001;  // the game's version: major × 100000000 + minor × 1000000 + patch × 1000 + build
    // True on iOS, where some prices and ways to pay are different. False on a desktop.
    bool ios = false;
    bool debug = false;            // true if logs and diagnostics are on (the setting "debug")
    std::string system;            // the operating system, such as "Linux 6.1"
    std::string network = "WIFI";  // the kind of network: "WIFI", or "NONE" if there is no connection
    bool airplaneMode = false;
    int simState = -1;  // the state of the SIM card; -1 because a desktop has none
};

// Returns the device's information. It is read again when the data folder changes.
const Device& device();
// Restores the device id, which identifies the player. If its file is missing, damaged or from another copy of the
// game, the first id that this device had is used. Without that, the id of the world's only guest (`onlyGuest`) is
// used. `isKnown` tells whether the world has a player with an id. Returns true if the id was restored. Call this
// before the first `device()`.
bool recoverDeviceId(const std::function<bool(const std::string& id)>& isKnown,
                     const std::optional<std::string>& onlyGuest);
// Returns the platform's number, which is sent where prices depend on the platform.
inline int TARGET_PLATFORM() { return device().ios ? 1 : 2; }
// Sets the device's information, so that tests can simulate other devices.
void setDevice(Device device);
// Returns the device's id for advertisers, which is always empty on a desktop.
inline std::string getIDFAstr() { return ""; }
// Returns a new random identifier of 36 characters.
std::string newUuid();
