// The first screen. It checks the network and the version, downloads updates, and stays open while the game loads.
#pragma once

#include "engine/layout.h"
#include "login/notice.h"
#include "login/server_entry.h"

struct LoginData {
    int status = 1;
    bool isNoNet = true, isNeedUpdate = true;
    std::string newVersion = "0", oldVersion;  // `newVersion` is "0" if there is no newer version
    int64_t needSize = 0, haveSize = 0;        // the size of the update and the downloaded part, in bytes
    std::string updateContent;
    int64_t versionWarn = 0;  // how to update the game: 1 starts the update automatically, 5 asks for a new app
};
inline LoginData loginData;

// The results of the version check, which the login scene reads.
struct LoginTable {
    Ref<Layout> gamelayer;  // the launcher's screen; empty after the login scene has replaced it
    Ref<Layout> SuggestLayer;
    std::vector<ServerEntry> ServerInfor, ServerInfor1;  // all servers, and the recommended ones
    struct Slot {
        std::optional<NoticePage> notice;
        std::string strTitle;
        std::vector<int64_t> showNoticeUUID;  // the ids of the servers that the notice is for; empty for all
    };
    std::array<Slot, 3> notices;
    Value openTime;
    std::string updateContent, strMaintaining;
};
inline LoginTable loginTable;

inline bool isAuditVersion = false;       // true while the app stores review this version
inline std::string AppStoreID;            // the game's id in the App Store
constexpr bool isCanDirectLogin = false;  // if true, the game loads at once, without any checks

// Starts the game: shows the opening scene and then the launcher.
void login_EnterGame();

// Returns the device's identifier. The first one that was ever created is stored in a file.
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
// Sets the launcher's status and starts its work.
void loginSetp(int status);
// Sets the launcher's status without starting any work.
void stopLauncher(LauncherStatus status);
// Shows the result of the check for updates. If no update is offered, the game loads.
void showUpdateInfo(bool offered, const std::string& newVersion = "0", int64_t size = 0);
void updateProgress();

// Shows a text below the title.
void showLauncherText(const std::string& text);
