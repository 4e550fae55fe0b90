// The version of the game's program and files, and whether the player has to update.
#pragma once

extern int64_t SERVER_VERSION;  // version of the game's files, as one packed number
extern bool DebugMode;

extern std::string PatchCurrExeVersion;  // version of the installed program, "6.1.1.1"
extern std::string PatchCurrResVersion;
extern bool PatchNeedVersionTip;   // true if the installed program should be updated
extern bool PatchVersionTipLogin;  // true if the installed program may still log in

// Reads the version of the game's files, including those of an update, and the device's debug switch, which also turns
// on the log.
void GetClientVersionAndDebugFlag();
// Reads the version of the installed program from the file `Version`, where it stands in the first brackets.
void loadPatch();

// The version of the game's files, packed and as text. It comes from the update's file `VersionDoc`, or from `Version`
// if there is no update.
struct ClientVersion {
    int64_t packed = 0;
    std::string text;
};
ClientVersion GetClientVersion();
// Packs a version such as "2.3.4.5" into one number. Returns 0 for any other text.
int64_t getNumVersionByStrVersion(const std::string& version);

// The following functions return false for version 6.1.1.1 of the program, which can neither download release notes nor
// send packets in the background.
bool PatchIsGotoDownLoadAnnouncement();
bool PatchIsSendPacketBackground();
