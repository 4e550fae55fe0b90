// Small settings of a player. After login each key is stored with the player's id, so that two accounts on one device
// have separate settings. The two sound switches belong to the device.
#pragma once

class UserDefault {
public:
    // The prefix of all keys: "" before login, then `serverPrefix()`, the player's id and "_".
    std::string Path;

    void resetPath(int64_t playerId = 0);                // 0 selects the settings of the device
    std::string resetKey(const std::string& key) const;  // returns the key with its prefix

    bool getBoolForKey(const std::string& key, bool otherwise = false) const;
    int64_t getIntegerForKey(const std::string& key, int64_t otherwise = 0) const;
    double getFloatForKey(const std::string& key, double otherwise = 0) const;
    std::string getStringForKey(const std::string& key, const std::string& otherwise = "") const;

    void setBoolForKey(const std::string& key, bool value);
    void setIntegerForKey(const std::string& key, int64_t value);
    void setFloatForKey(const std::string& key, double value);
    void setStringForKey(const std::string& key, const std::string& value);
    // Writes the settings to the disk. Setters don't do that, so call this after changes that must survive a crash.
    void flush();

    bool isFirstTime(const std::string& key);  // returns true only once for each key
    // Returns true only on the first call for this key and day. Used for things that happen once a day.
    bool isFirstOnDay(const std::string& key, int64_t day);
};

extern UserDefault LuaUserDefault;

// The player's switches, on by default. Music and effects belong to the device; the notification about full stamina
// belongs to the player.
bool GetIsMusicOn();
bool GetIsEffectOn();
bool GetIsEnergyOn();

// Values that the login screen shows about this device's player on each server: "RoleLV", "faceImage", "PlayerId". 0 if
// unknown. These values belong to the device, not to a player.
int64_t serverRecord(const std::string& device, int64_t server, const std::string& what);
void setServerRecord(const std::string& device, int64_t server, const std::string& what, int64_t value);

// The account and password that the player has asked to remember. The password is stored encrypted.
struct AccountPassword {
    std::string account, password;
};
AccountPassword getAccountPsw();
void setAccountPsw(const AccountPassword& remembered);
void resetAccountPsw();
