#include "modes/campaign/campaign_keys.h"

#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/map_mgr.h"
#include "profile/basic_info.h"
#include "runtime/repository.h"

int64_t normalFrontier() { return frontierOf(GetMapMgr().units, 1); }
int64_t eliteFrontier() { return frontierOf(GetMapMgr().units, 2); }

std::vector<int64_t> missionsOf(int64_t type) {
    std::vector<int64_t> all;
    for (int64_t chapter = 1; Repository.Mission[type * 100000 + chapter * 100 + 1]; ++chapter)
        for (int64_t index = 1; Repository.Mission[type * 100000 + chapter * 100 + index]; ++index)
            all.push_back(type * 100000 + chapter * 100 + index);
    return all;
}

int64_t getDataIDWithKey(int64_t key) {
    const auto all = missionsOf(key / 1000);
    return all.empty() ? 0 : all[size_t(std::clamp<int64_t>(key % 1000, 1, std::ssize(all)) - 1)];
}

std::string whyStageIsShut(int64_t mission) {
    const ReachedStages& stages = GetMapMgr().units;
    const int64_t mode = modeOfMission(mission), level = Repository.Mission[mission]->MinLv;
    if (mode == 2 && normalFrontier() < ELITE_OPENS) return "通关普通关3-5开启精英关";
    if (getKeyWithDataID(mission) > frontierOf(stages, mode) ||
        chapterOfMission(mission) > lastOpenChapter(stages, mode))
        return "您似乎之前还有关卡没有完成!";
    return GetRoleLV() < level ? "主公，需要达到" + std::to_string(level) + "级才能继续征战！" : "";
}
