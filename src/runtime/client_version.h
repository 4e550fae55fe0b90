// Which version of the game this is, and what that means for the player.
#pragma once

extern int64_t SERVER_VERSION;  // of the resources, packed
extern bool DebugMode;

extern std::string PatchCurrExeVersion;  // of the installed program, "6.1.1.1"
extern std::string PatchCurrResVersion;
extern bool PatchNeedVersionTip;   // an installed program that should be renewed
extern bool PatchVersionTipLogin;  // it may still log in

// Reads the version of the files, with what an update has brought, and the device's debug switch, which the log
// follows.
void GetClientVersionAndDebugFlag();
// Reads the installed program's version from the file `Version`: what stands between its first brackets.
void loadPatch();

// The version of the game's files: packed, and as it stands in the file `VersionDoc` of an update, else in `Version`.
struct ClientVersion {
    int64_t packed = 0;
    std::string text;
};
ClientVersion GetClientVersion();
// "2.3.4.5" packed; 0 for any other text.
int64_t getNumVersionByStrVersion(const std::string& version);

// False only for the one old program that can't do it.
bool PatchIsGotoDownLoadAnnouncement();
bool PatchIsSendPacketBackground();
