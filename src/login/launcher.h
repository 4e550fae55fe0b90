// The first screen: it checks network and version, fetches updates, and stays while the game loads.
#pragma once

#include "engine/layout.h"
#include "login/notice.h"
#include "login/server_entry.h"

struct LoginData {
    int status = 1;
    bool isNoNet = true, isNeedUpdate = true;
    std::string newVersion = "0", oldVersion;  // "0" for none
    int64_t needSize = 0, haveSize = 0;        // bytes of the offered update
    std::string updateContent;
    int64_t versionWarn = 0;  // 1: an update starts unasked; 5: a new app is needed
};
inline LoginData loginData;

// What the launcher and the version check know; the login scene reads it.
struct LoginTable {
    Ref<Layout> gamelayer;  // the screen; empty once the login scene has replaced it
    Ref<Layout> SuggestLayer;
    std::vector<ServerEntry> ServerInfor, ServerInfor1;  // all servers, and the recommended ones
    struct Slot {
        std::optional<NoticePage> notice;
        std::string strTitle;
        std::vector<int64_t> showNoticeUUID;  // the servers that it speaks of; all if empty
    };
    std::array<Slot, 3> notices;
    Value openTime;
    std::string updateContent, strMaintaining;
};
inline LoginTable loginTable;

inline bool isAuditVersion = false;    // the stores examine this version
inline std::string AppStoreID;         // page of the game in the device's store
inline bool isCanDirectLogin = false;  // no checks: the game loads at once

// Shows the first scene and runs the launcher behind it.
void login_EnterGame();

// The device's own identifier. The first one that it ever gave stays in a file.
std::string login_GetDeviceID3WithFile();

enum LauncherStatus {
    CHECK_NETWORK = 1,
    NETWORK_CHECKED,
    CHECK_VERSION,
    OFFER_UPDATE,
    DOWNLOAD_UPDATE,
    UPDATE_DONE,
    VERSION_FAILED = -1,
    NEW_APP_NEEDED = -2,
    MAINTENANCE = -3,
    WAIT_FOR_NETWORK = -4,
};
// Enters a status and does its work.
void loginSetp(int status);
// Ends in a status without any work.
void stopLauncher(LauncherStatus status);
// What the update check has found; the game loads if it offers nothing.
void showUpdateInfo(bool offered, const std::string& newVersion = "0", int64_t size = 0);
void updateProgress();

// The line below the title.
void showLauncherText(const std::string& text);
