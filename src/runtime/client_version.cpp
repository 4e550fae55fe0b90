#include "runtime/client_version.h"

#include "engine/files.h"
#include "host/device.h"
#include "host/log.h"
#include "runtime/text.h"

int64_t SERVER_VERSION = 0;
bool DebugMode = false;
std::string PatchCurrExeVersion = "1.1.1.1";
std::string PatchCurrResVersion = "1.1.1.1";
bool PatchNeedVersionTip = false;
bool PatchVersionTipLogin = true;

namespace {
struct Patch {
    const char* exeVersion;
    bool mayLogin;
};
constexpr std::array PATCHES{Patch{"6.1.1.1", true}};

bool isOldProgram() { return PatchCurrExeVersion == "6.1.1.1"; }
}  // namespace

void GetClientVersionAndDebugFlag() {
    SERVER_VERSION = GetClientVersion().packed;
    DebugMode = logDebug = device().debug;
}

static std::string versionIn(const std::string& name) {
    std::string file = readFile(assetPath(name)).value_or("");
    size_t from = file.find('['), to = file.find(']');
    return from == std::string::npos || to == std::string::npos || to < from ? ""
                                                                             : file.substr(from + 1, to - from - 1);
}

ClientVersion GetClientVersion() {
    std::string text = versionIn("data/VersionDoc");
    if (text.empty()) text = versionIn("data/Version");
    return {getNumVersionByStrVersion(text), text};
}

int64_t getNumVersionByStrVersion(const std::string& version) {
    int64_t packed = 0;
    auto parts = Split(version, ".");
    if (parts.size() != 4) return 0;
    for (size_t i = 0; i < 4; ++i) {
        if (parts[i].empty() || parts[i].size() > 6 || parts[i].find_first_not_of("0123456789") != std::string::npos)
            return 0;
        packed = packed * (i == 1 ? 100 : 1000) + std::stoll(parts[i]);
    }
    return packed;
}

void loadPatch() {
    const std::string version = versionIn("data/Version");
    if (version.empty()) throw std::runtime_error("data/Version holds no version in brackets");
    PatchCurrExeVersion = version;
    PatchCurrResVersion = getTotalDotNumberString(SERVER_VERSION);
    PatchNeedVersionTip = false;
    PatchVersionTipLogin = true;
    for (auto& patch : PATCHES)
        if (patch.exeVersion == PatchCurrExeVersion) {
            PatchNeedVersionTip = true;
            PatchVersionTipLogin = patch.mayLogin;
        }
    dlog("[Patch] PatchCurrExeVersion:%s PatchCurrResVersion:%s PatchNeedVersionTip:%d PatchVersionTipLogin:%d",
         PatchCurrExeVersion.c_str(), PatchCurrResVersion.c_str(), PatchNeedVersionTip, PatchVersionTipLogin);
}

bool PatchIsGotoDownLoadAnnouncement() { return !isOldProgram(); }
bool PatchIsSendPacketBackground() { return !isOldProgram(); }
