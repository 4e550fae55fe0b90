#include "quests/older/local_progress.h"

#include "net/own_settings.h"
#include "profile/basic_info.h"

namespace {

std::string trackKey(const std::string& name) { return CheckIsNewRookie() ? name + "_new" : name; }
std::string moduleKey(int module) { return "ModuleOpen" + std::to_string(module); }

void beginAnew(UserDefault& own) {
    constexpr int LAST_REPEATED_MODULE = 10;
    own.setIntegerForKey("missionDialog", 0);
    own.setBoolForKey("townOpeningSeen", false);
    for (int module = 1; module <= LAST_REPEATED_MODULE; ++module)
        if (hasSeenModuleOpen(module)) own.setIntegerForKey(moduleKey(module), 0);
    SaveRookieLocal(0);
}

}  // namespace

bool CheckIsNewRookie() { return GetBasicInfo().unit.RookieStep <= 0; }

void SaveRookieLocal(int64_t step) {
    UserDefault own = playersOwn();
    const bool sideline = !CheckIsNewRookie() && ((step >= 4001 && step <= 5999) || (step >= 11001 && step <= 11011));
    if (sideline || step == 0) own.setIntegerForKey(trackKey("localRookie2"), step);
    if (!sideline) {
        own.setIntegerForKey(trackKey("localRookie"), step);
        own.setIntegerForKey(trackKey("localRookieSub"), 1);
    }
    own.flush();
}

void SetRookieStep(int64_t step) {
    UserDefault own = playersOwn();
    const std::string begunKey = trackKey("serverRookieBegun");
    const bool hadBegun = own.getBoolForKey(begunKey, true);
    if (hadBegun != (step != 0)) own.setBoolForKey(begunKey, step != 0);
    if (step == 0 && hadBegun) beginAnew(own);
    else if (step > own.getIntegerForKey(trackKey("localRookie"))) SaveRookieLocal(step);
}

int64_t GetRookieLocal() {
    GetBasicInfo().InitRookie();
    return playersOwn().getIntegerForKey(trackKey("localRookie"));
}

bool hasSeenModuleOpen(int module) { return playersOwn().getIntegerForKey(moduleKey(module)) != 0; }

void noteModuleOpen(int module) {
    UserDefault own = playersOwn();
    own.setIntegerForKey(moduleKey(module), 1);
    own.flush();
}

bool hasSeenTownOpening() { return playersOwn().getBoolForKey("townOpeningSeen"); }
void noteTownOpening() { playersOwn().isFirstTime("townOpeningSeen"); }
