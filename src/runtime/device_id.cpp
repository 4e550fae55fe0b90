#include "runtime/device_id.h"

#include "host/device.h"
#include "runtime/local_data.h"
#include "runtime/log.h"

namespace {
constexpr const char* FIRST_ID = "UUID2FILE";
constexpr const char* BOUND_ID = "BindUUIDFILE";

UUIDChange change;

bool valid(const std::string& id) { return id.size() == 36; }
}  // namespace

std::string GetDeviceID2WithFile() {
    const std::string now = device().id;
    Value stored = Lua_ReadData(FIRST_ID);
    if (stored.is_null()) {
        Lua_WriteData(FIRST_ID, now);
    } else if (std::string before = text(stored); before != now && !change.changed) {
        change = {true, before, now};
        dlog("the device's identifier has changed");
    }
    std::string bound = GetBindUUIDWithFile();
    return bound.empty() ? now : bound;
}

std::string GetDeviceID3WithFile() { return device().id; }

const UUIDChange& GetUUIDErrorInfo() { return change; }

std::string GetBindUUIDWithFile() {
    std::string id = text(Lua_ReadData(BOUND_ID));
    return valid(id) ? id : "";
}

std::string SetBindUUIDWithFile(const std::string& id) {
    if (!valid(id)) {
        dlog("================ wrong coming bindId");
        return "";
    }
    std::string before = GetBindUUIDWithFile();
    Lua_WriteData(BOUND_ID, id);
    return before;
}

void removeBindUUID() { removeLocalData(BOUND_ID); }

std::string GetPkgName() { return device().package; }
std::string GetChannel() { return device().channel; }
