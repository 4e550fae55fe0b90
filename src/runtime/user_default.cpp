#include "runtime/user_default.h"

#include "host/value.h"
#include "runtime/settings_files.h"
#include "runtime/shown_id.h"

UserDefault LuaUserDefault;

static const nlohmann::json& storedAt(const std::string& key) { return settingsWith(key).get(key); }
static void storeAt(const std::string& key, const nlohmann::json& value) { settingsWith(key).set(key, value); }

void UserDefault::resetPath(int64_t playerId) {
    Path = playerId ? serverPrefix() + std::to_string(playerId) + "_" : "";
}

std::string UserDefault::resetKey(const std::string& key) const {
    return key == "isEffectOn" || key == "isMusicOn" ? key : Path + key;
}

bool UserDefault::getBoolForKey(const std::string& key, bool otherwise) const {
    return flag(storedAt(resetKey(key)), otherwise);
}
int64_t UserDefault::getIntegerForKey(const std::string& key, int64_t otherwise) const {
    return integer(storedAt(resetKey(key)), otherwise);
}
double UserDefault::getFloatForKey(const std::string& key, double otherwise) const {
    return number(storedAt(resetKey(key)), otherwise);
}
std::string UserDefault::getStringForKey(const std::string& key, const std::string& otherwise) const {
    return text(storedAt(resetKey(key)), otherwise);
}

void UserDefault::setBoolForKey(const std::string& key, bool value) { storeAt(resetKey(key), value); }
void UserDefault::setIntegerForKey(const std::string& key, int64_t value) { storeAt(resetKey(key), value); }
void UserDefault::setFloatForKey(const std::string& key, double value) { storeAt(resetKey(key), value); }
void UserDefault::setStringForKey(const std::string& key, const std::string& value) { storeAt(resetKey(key), value); }

bool UserDefault::isFirstTime(const std::string& key) {
    if (getBoolForKey(key)) return false;
    setBoolForKey(key, true);
    flush();
    return true;
}

bool UserDefault::isFirstOnDay(const std::string& key, int64_t day) {
    if (getIntegerForKey(key) == day) return false;
    setIntegerForKey(key, day);
    flush();
    return true;
}

void UserDefault::flush() { flushSettings(); }

bool GetIsMusicOn() { return LuaUserDefault.getBoolForKey("isMusicOn", true); }
bool GetIsEffectOn() { return LuaUserDefault.getBoolForKey("isEffectOn", true); }
bool GetIsEnergyOn() { return LuaUserDefault.getBoolForKey("isEnergyOn", true); }

static std::string recordKey(const std::string& device, int64_t server, const std::string& what) {
    return "<" + device + "><" + std::to_string(server) + "><" + what + ">";
}
int64_t serverRecord(const std::string& device, int64_t server, const std::string& what) {
    return integer(settings().get(recordKey(device, server, what)));
}
void setServerRecord(const std::string& device, int64_t server, const std::string& what, int64_t value) {
    settings().set(recordKey(device, server, what), value);
}
