// Small settings and markers of the player. Once he has entered the game each key is stored under his id, so that two
// accounts on one device keep apart; the two sound switches belong to the device.
#pragma once

class UserDefault {
public:
    // "" or the decimal player id and "_".
    std::string Path;

    void resetPath(int64_t playerId = 0);                // 0 is the device's own space
    std::string resetKey(const std::string& key) const;  // the key under which it is stored

    bool getBoolForKey(const std::string& key, bool otherwise = false) const;
    int64_t getIntegerForKey(const std::string& key, int64_t otherwise = 0) const;
    double getFloatForKey(const std::string& key, double otherwise = 0) const;
    std::string getStringForKey(const std::string& key, const std::string& otherwise = "") const;

    void setBoolForKey(const std::string& key, bool value);
    void setIntegerForKey(const std::string& key, int64_t value);
    void setFloatForKey(const std::string& key, double value);
    void setStringForKey(const std::string& key, const std::string& value);
    // Setters don't write to the disk; call this after what must survive a crash.
    void flush();

    bool isFirstTime(const std::string& key);  // true once for each key
    // For what happens once a day: true only the first time that a key sees this day.
    bool isFirstOnDay(const std::string& key, int64_t day);
};

extern UserDefault LuaUserDefault;

// Switches of the player, true while they were never set: music and effects belong to the device, the notice that
// stamina is full to each player.
bool GetIsMusicOn();
bool GetIsEffectOn();
bool GetIsEnergyOn();

// What the login screen tells of this device's player on each server: "RoleLV", "faceImage", "PlayerId". 0 where
// nothing is known. It belongs to the device, whoever plays.
int64_t serverRecord(const std::string& device, int64_t server, const std::string& what);
void setServerRecord(const std::string& device, int64_t server, const std::string& what, int64_t value);

// The account and password that the player asked to remember. The stored password is enciphered.
struct AccountPassword {
    std::string account, password;
};
AccountPassword getAccountPsw();
void setAccountPsw(const AccountPassword& remembered);
void resetAccountPsw();
