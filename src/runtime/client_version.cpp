#include "runtime/client_version.h"

#include "engine/files.h"
#include "host/device.h"
#include "runtime/log.h"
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
    SERVER_VERSION = device().clientVersion;
    DebugMode = logDebug = device().debug;
}

void loadPatch() {
    std::string file = readFile(assetPath("data/Version")).value_or("");
    size_t from = file.find('['), to = file.find(']');
    if (from == std::string::npos || to == std::string::npos || to < from)
        throw std::runtime_error("data/Version holds no version in brackets");
    PatchCurrExeVersion = file.substr(from + 1, to - from - 1);
    PatchCurrResVersion = getTotalDotNumberString(SERVER_VERSION);
    PatchNeedVersionTip = false;
    PatchVersionTipLogin = true;
    for (auto& patch : PATCHES)
        if (patch.exeVersion == PatchCurrExeVersion) {
            PatchNeedVersionTip = true;
            PatchVersionTipLogin = patch.mayLogin;
        }
}

bool PatchIsGotoDownLoadAnnouncement() { return !isOldProgram(); }
bool PatchIsSendPacketBackground() { return !isOldProgram(); }
