#include "login/version_check.h"

#include "host/desktop.h"
#include "host/device.h"
#include "host/http.h"
#include "host/log.h"
#include "host/server_key.h"
#include "host/settings.h"
#include "host/updater.h"
#include "login/launcher.h"
#include "login/resource_update.h"
#include "login/update_tip.h"
#include "login/wire_form.h"
#include "net/channels.h"
#include "net/player.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"
#include "runtime/shown_id.h"

// Returns the port with the signs around it, ":42001/" for "http://127.0.0.1:42001/updates/". Returns "" for an address
// without a path, because a file name after it could add digits to its port.
static std::string portOf(const std::string& url) {
    const std::string server = url.substr(0, url.find('/', std::strlen("https://")) + 1);
    return server.substr(std::min(server.rfind(':'), server.size()));
}

// Removes the addresses of other programs on this machine. A friend's server may name its own address, which leads here
// through SSH, but it must not make the game send requests to the player's other programs.
static Value withoutLocalAddresses(Value answer, const std::string& service) {
    for (const char* name : {"/downloadURL", "/tip/urlPath"}) {
        const Value::json_pointer place(name);
        if (!answer.contains(place)) continue;
        const std::string url = text(answer[place]);
        if (!url.starts_with("https://") && portOf(url) != portOf(service)) answer[place] = "";
    }
    return answer;
}

// Downloads the version check's answer. Returns false if the address isn't trusted: the answer names the servers that
// get the player's login, so it must be genuine.
static bool LuaDownloadVerionInfo(const std::string& address, std::function<void(const Value&)> answered) {
    if (!trustedAddress(address)) return false;
    httpSend({.url = address, .most = 1 << 20, .trusted = true}, [answered, address](const HttpAnswer& answer) {
        if (!answer.ok()) logwarn("version check: %d %s", answer.status, answer.error.c_str());
        answered(answer.ok() ? withoutLocalAddresses(Value::parse(answer.body, nullptr, false), address) : Value());
    });
    return true;
}

void askVersionService(const std::function<void(const Value&)>& answered) {
    const std::string service =
        DebugMode ? text(settings().get("DebugVersionService"), versionService) : versionService;
    const std::string address =
        service + "/p/newcorvanth/versioncheck?client_version=" + std::to_string(GetClientVersion().packed) +
        "&os_type=" + std::to_string(TARGET_PLATFORM()) + "&uuid=&DebugMode=" + (DebugMode ? "true" : "false") +
        "&package_id=" + GetPkgName();
    if (LuaDownloadVerionInfo(address, answered)) return;
    logwarn("登录之前的版本检查出错");
    answered({});
}

void checkVersion() {
    versionAnswer = nullptr;
    askVersionService(LuaDownloadVerionInfoResp);
}

std::string updateAddressIn(const Value& answer) {
    const int64_t packed = getNumVersionByStrVersion(text(field(answer, "newVersion"), "0"));
    if (packed <= GetClientVersion().packed) return "";
    return text(field(answer, "downloadURL")) + "v" + std::to_string(packed) + "/";
}

void openStorePage() {
    if (device().ios) open_App_Store(AppStoreID);
    else openPage(versionService + "/store.html?id=" + GetPkgName());
}

static void keepLists(const Value& answer) {
    if (auto servers = readServerList(field(answer, "serverList"))) loginTable.ServerInfor = *servers;
    if (auto servers = readServerList(field(answer, "recommendServerList"))) loginTable.ServerInfor1 = *servers;
    if (auto notice = readNotice(field(answer, "notice"))) loginTable.notices[0].notice = *notice;
    loginTable.openTime = field(answer, "openTime");
    loginTable.updateContent = text(field(answer, "newVersionMsg"), loginTable.updateContent);
    const Value& store = field(answer, "appStoreID");
    if (!store.is_null()) AppStoreID = store.is_string() ? text(store) : store.dump();
    channelPackageID = integer(field(answer, "channelPackageID"), channelPackageID);
}

static void joinServer(const std::string& key) {
    // Older servers have no key, so the device id that they get is made with their address.
    showIdTo(isServerKey(key) ? key : versionService);
    // A late answer may name another key. The id must change with it, or this server could read another one's id.
    g_client.status.deviceUUIDNew = GetDeviceID3WithFile();
    useUpdatesOf(isServerKey(key) ? key : "");
    GetClientVersionAndDebugFlag();
}

bool playsOtherMode(const Value& answer) {
    const Value& mode = field(answer, "puzzle");
    return !worldIsOurs && !mode.is_null() && flag(mode) != savesPuzzle;
}

void LuaDownloadVerionInfoResp(const Value& answer) {
    if (!answer.is_object() || playsOtherMode(answer)) return stopLauncher(VERSION_FAILED);
    if (playsElsewhere) joinServer(text(field(answer, "serverKey")));
    versionAnswer = answer;
    loginData.versionWarn = integer(field(answer, "versionWarn"));
    NEW_SERVER_VERSION = std::to_string(integer(field(answer, "ServerVersion")));
    UpDateUrl = text(field(answer, "downloadURL"));
    const int64_t audit = integer(field(answer, "audit"));
    isAuditVersion = audit == 1;
    if (audit == 3) {
        loginTable.strMaintaining = text(field(answer, "strMaintaining"), loginTable.strMaintaining);
        return stopLauncher(MAINTENANCE);
    }
    keepLists(answer);
    if (const Value& tip = field(answer, "tip"); tip.is_object()) VersionCheckCallback(tip);

    const std::string newVersion = text(field(answer, "newVersion"), "0");
    if (loginData.versionWarn == 5) {
        loginData.newVersion = newVersion;
        loginData.updateContent = loginTable.updateContent;
        return stopLauncher(NEW_APP_NEEDED);
    }
    if (const std::string misfit = misfitWith(answer); !misfit.empty()) {
        loginTable.strMaintaining = misfit;
        return stopLauncher(MAINTENANCE);
    }
    const std::string address = updateAddressIn(answer);
    if (address.empty()) return showUpdateInfo(false);
    loginData.newVersion = newVersion;
    Function_CheckUpdate(address);
}
