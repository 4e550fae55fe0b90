// What the game may know about the device and about its own installation.
#pragma once

struct Device {
    std::string id;  // 36 characters, made on the first start and kept in the data folder
    std::string package = "com.inkheroes.desktop";
    int clientVersion = 100000001;  // major × 100000000 + minor × 1000000 + patch × 1000 + build
    bool ios = false;               // the rules of its stores hold; a desktop follows those of the others
    bool debug = false;             // logs and diagnostics are on; the setting "debug" of the data folder
    std::string system;             // "Linux 6.1"
    std::string network = "WIFI";   // "WIFI", or "NONE" without any connection
    bool airplaneMode = false;
    int simState = -1;  // a desktop has no SIM card
};

// Read anew when the data folder changes.
const Device& device();
// A player's game hangs on the id. Where its file is lost, damaged or another game's, the first id that the game was
// given takes its place, or that of the own world's only guest; `isKnown` says whom that world knows. True if it had
// to. Call it before the first `device()`.
bool recoverDeviceId(const std::function<bool(const std::string& id)>& isKnown,
                     const std::optional<std::string>& onlyGuest);
// The number of the platform, which goes with what is priced by it.
inline int TARGET_PLATFORM() { return device().ios ? 1 : 2; }
// For tests that play another device.
void setDevice(Device device);
// What advertisers may know the device by. A desktop tells them nothing.
inline std::string getIDFAstr() { return ""; }
// A new random identifier in the usual form of 36 characters.
std::string newUuid();
