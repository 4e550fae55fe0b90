#include "runtime/device_id.h"

#include "engine/files.h"
#include "host/device.h"
#include "host/digest.h"
#include "host/log.h"
#include "host/server_key.h"
#include "host/settings.h"
#include "runtime/local_data.h"
#include "runtime/shown_id.h"

namespace {
constexpr const char* FIRST_ID = "UUID2FILE";
constexpr const char* BOUND_ID = "BindUUIDFILE";

UUIDChange change;
std::string elsewhere;  // the other player's server to which this game is connected; "" for the player's own

bool valid(const std::string& id) { return id.size() == 36; }
}  // namespace

std::string GetDeviceID2WithFile() {
    const std::string now = device().id;
    if (LocalReadData(FIRST_ID).empty()) {
        Lua_WriteData(FIRST_ID, now);
    } else if (std::string before = text(Lua_ReadData(FIRST_ID)); before != now && !change.changed) {
        change = {true, before, now};
        dlog("the device's identifier has changed");
    }
    std::string bound = GetBindUUIDWithFile();
    return bound.empty() ? shownId(now) : bound;
}

std::string GetDeviceID3WithFile() { return shownId(device().id); }

void showIdTo(const std::string& server) { elsewhere = server; }
const std::string& idIsShownTo() { return elsewhere; }
std::string serverPrefix() { return elsewhere.empty() ? "" : idAt(elsewhere, "") + "_"; }
std::string shownId(const std::string& device) { return elsewhere.empty() ? device : idAt(elsewhere, device); }

const UUIDChange& GetUUIDErrorInfo() { return change; }
void forgetUUIDChange() { change = {}; }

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

std::string GetOstrelUUID(int64_t accountId) {
    return getUUIDString(std::to_string(accountId) + text(settings().get("MakerName"), "Ostrel"));
}

std::string GetPkgName() { return device().package; }
std::string GetChannel() {
    return text(settings().get("Channel"), readFile(assetPath("ext_id")).value_or(Channel_Quessel));
}
