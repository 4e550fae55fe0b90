#include "modes/campaign/campaign_rules.h"

#include "quests/older/lesson_marks.h"

std::string stageNumberText(int64_t mission) {
    return std::to_string(chapterOfMission(mission)) + "-" + std::to_string(mission % 100);
}

int64_t getKeyWithDataID(int64_t mission) {
    const int64_t mode = modeOfMission(mission);
    if (mode != 1 && mode != 2) return 0;
    const auto all = missionsOf(mode);
    auto found = std::ranges::find(all, mission);
    return found == all.end() ? 0 : mode * 1000 + (found - all.begin()) + 1;
}

int64_t missionOfKey(int64_t key) {
    if (key <= 1000 || key >= 3000) return 0;
    const int64_t mission = getDataIDWithKey(key);
    return getKeyWithDataID(mission) == key ? mission : 0;
}

std::vector<int64_t> missionsOfChapter(int64_t mode, int64_t chapter) {
    auto missions = missionsOf(mode);
    std::erase_if(missions, [&](int64_t mission) { return chapterOfMission(mission) != chapter; });
    return missions;
}

int64_t starsOfStage(const ReachedStages& stages, int64_t mission) {
    auto found = stages.find(getKeyWithDataID(mission));
    return found == stages.end() ? 0 : std::max<int64_t>(found->second.honorPve, 0);
}

int64_t starsOfChapter(const ReachedStages& stages, int64_t mode, int64_t chapter) {
    int64_t stars = 0;
    for (int64_t mission : missionsOfChapter(mode, chapter)) stars += starsOfStage(stages, mission);
    return stars;
}

bool starChestTaken(const ReachedStages& stages, int64_t mode, int64_t chapter, int64_t chest) {
    auto first = stages.find(getKeyWithDataID(missionId(mode, chapter, 1)));
    return first != stages.end() && std::ssize(first->second.GetFlag) >= chest &&
           first->second.GetFlag[size_t(chest - 1)] == '1';
}

int64_t lastOpenChapter(const ReachedStages& stages, int64_t mode) {
    const int64_t frontier = frontierOf(stages, 1), chapter = chapterOfMission(getDataIDWithKey(frontier));
    if (mode == 1) return chapter;
    if (frontier < ELITE_OPENS) return 0;
    return missionOfKey(frontier) ? chapter - 1 : chapter;
}

bool lessonsLeadTo(const BasicRecord& player, const ReachedStages& stages, int64_t key) {
    return takesLessons(player) && frontierOf(stages, 1) <= LAST_LESSON_STAGE && key == frontierOf(stages, key / 1000);
}
