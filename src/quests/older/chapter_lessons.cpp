#include "quests/older/chapter_lessons.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "items/older/older_pieces.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/map_mgr.h"
#include "modes/campaign/older/chapter_rewards.h"
#include "modes/mission_types.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "quests/older/chapter_news.h"
#include "quests/older/lesson_marks.h"
#include "quests/older/lesson_scripts.h"
#include "quests/older/lessons.h"
#include "quests/older/local_progress.h"
#include "runtime/user_default.h"
#include "ui/modal.h"

namespace {

// ---- The formation

// Takes a hero out of the formation, so that the lesson can let the player put one there. `slot` counts from 1.
void vacateSlot(size_t slot) {
    if (const auto heroes = heroesOfLineUp(ArmyType_Campaign); slot <= heroes.size())
        GetArmyMgr().sendSetArmyRequest("delete", ArmyType_Campaign, heroes[slot - 1], armyMgr::BY_GAME);
}

void emptyFormation() {
    for (size_t slot = heroesOfLineUp(ArmyType_Campaign).size(); slot > 0; --slot) vacateSlot(slot);
}

void lineUpThreeHeroes() {
    constexpr std::array THREE{LESSON_FIRST_HERO, LESSON_DRAWN_HERO, LESSON_THIRD_HERO};
    auto owned = [](int64_t hero) { return GetCardMgr().GetIsCardExist(hero); };
    if (heroesOfLineUp(ArmyType_Campaign).size() >= THREE.size() || !std::ranges::all_of(THREE, owned)) return;
    emptyFormation();
    for (int64_t hero : THREE)
        GetArmyMgr().sendSetArmyRequest("add", ArmyType_Campaign, owned(hero)->UUID, armyMgr::BY_GAME);
}

// Fills an empty formation, because an army without heroes can't set out.
void lineUpAnybody() {
    constexpr size_t ENOUGH = 3;
    if (!heroesOfLineUp(ArmyType_Campaign).empty()) return;
    const auto owned = GetCardMgr().GetAllCardsInfo({}).owned;
    for (size_t n = 0; n < std::min(owned.size(), ENOUGH); ++n)
        GetArmyMgr().sendSetArmyRequest("add", ArmyType_Campaign, owned[n].UUID, armyMgr::BY_GAME);
}

// Switches automatic fighting off for the very first fight, so that beginners release their first stunts by hand. At
// stage 1004, where the switch becomes visible, it is turned on again. Players who never found the switch would
// otherwise lose to armies that they can beat.
void presetFights() {
    const bool first = CheckIsNewRookie() && normalFrontier() == 1001;
    if (!first && normalFrontier() != 1004) return;
    LuaUserDefault.setBoolForKey("isAutoCombat", !first);
    LuaUserDefault.setIntegerForKey("speedUp", first ? 1 : 2);
    LuaUserDefault.flush();
}

// ---- The choice of the lesson that starts

struct LessonStart {
    int64_t step = 0;
    int module = 0;  // number of a new feature that is announced before the lesson; 0 for none
    bool onlyIfNew = false;
};

int64_t stepByBox(int64_t mission, int64_t toClaim, int64_t claimed) {
    const StageBoxState box = stageBoxState(mission);
    return box == BOX_CLAIMABLE ? toClaim : box == BOX_CLAIMED ? claimed : 0;
}

bool anyWeaponHasQuality() {
    return std::ranges::any_of(GetCardMgr().units, [](auto& entry) {
        return CheckIsCard(entry.second.DataID) && olderPiece(entry.second.ItemID[0]).Quality > 0;
    });
}

// Prepares the formation for the lesson that `findLesson` returns.
void prepareFormation() {
    lineUpAnybody();
    switch (frontierMission()) {
        case 100102:
            return emptyFormation();
        case 100103:
            if (GetCardMgr().GetIsCardExist(LESSON_DRAWN_HERO)) vacateSlot(2);
            return;
        case 100201:
            return vacateSlot(3);
        case 100203:
            return lineUpThreeHeroes();
    }
}

// Finds the lesson for the player's progress. A lesson that needs a missing hero isn't started.
LessonStart findLesson() {
    const BasicRecord& player = GetBasicInfo().unit;
    const ReachedStages& stages = GetMapMgr().units;
    const CardRecord *hero = GetCardMgr().GetIsCardExist(LESSON_FIRST_HERO), *soul = GetCardMgr().GetFlag();
    auto before = [&](LessonMark mark) { return player.RookieStepNew < mark; };
    auto chestTaken = [&](int chapter, int chest) {
        return starChestTaken(stages, MissionType_Normal, chapter, chest);
    };
    switch (frontierMission()) {
        case 100101:  // the player has left the first fight
            return {9991001};
        case 100102:
            return {9991000};
        case 100103:
            return {GetCardMgr().GetIsCardExist(LESSON_DRAWN_HERO) ? 9991011 : 9991005};
        case 100104:
            if (!chestTaken(1, 1) && !chestTaken(1, 2) && !chestTaken(1, 3)) return {9991015};
            return {hero ? 99910152 : 0};
        case 100105:
            if (soul && soul->Level == 0) return {9991026, MODULE_DRAGON_SOUL};
            return {9991031};
        case 100106:
            return {stepByBox(100105, 9991035, 9991036)};
        case 100201:
            return {9991039};
        case 100202:
            if (before(MARK_TASK_CLAIMED)) return {9991044, MODULE_ACHIEVEMENTS};
            return {9991047};
        case 100205:
            return {!hero ? 0 : hero->DataID == LESSON_FIRST_HERO ? stepByBox(100204, 9991050, 9991052) : 9991059};
        case 100206:
            return {before(MARK_EXPERIENCE_USED) ? 9991062 : 9991069};
        case 100208:
            return {hero ? 9991072 : 0};
        case 100209:
            return {9991082};
        case 100302:
            if (before(MARK_SECOND_KILL_BEGUN)) return {9991083, MODULE_DUNGEONS};
            return {9991097};
        case 100303:
            return {99910991};
        case 100304:
            // If a player was just sent back from the dungeons, because coins or heroes were missing, the lesson
            // continues with a fight of the campaign.
            return {before(MARK_DUNGEONS_LEARNT) && !lessonIsAt(LESSON_BACK_TO_FRONT) ? 9991100 : 9991114};
        case 100306:
            return {eliteFrontier() == 2001 ? 9991117 : anyWeaponHasQuality() ? 9991130 : 9991122};
        case 100307:
            return player.rank == 0 ? LessonStart{9991134, MODULE_ARENA} : LessonStart{};
        case 100309:
            return {0, MODULE_SWEEP};
        case 100310:
            return before(MARK_MONTH_CARD_SEEN) ? LessonStart{9991142, MODULE_DAILY_TASKS} : LessonStart{};
        case 100313:
            return {.step = chestTaken(3, 2) ? 0 : 99911441, .onlyIfNew = true};
        case 100401:
            return {.step = 9991148, .onlyIfNew = true};
        case 100404:
            return {.step = 9991151, .onlyIfNew = true};
    }
    return {};
}

// ---- The way back after a login

// The lessons that take place in the town, although the chapter map starts them.
struct TownLesson {
    int64_t start;  // the step that the chapter map runs
    Building building;
    int64_t inside;  // the step that follows in the building; 0 if the building runs it by itself
};
constexpr std::array TOWN_LESSONS{
    TownLesson{9991005, Building_DJT, 9991008}, TownLesson{9991026, Building_LHQH, 9991029},
    TownLesson{9991083, Building_DXC, 9991085}, TownLesson{9991100, Building_DXC, 9991101},
    TownLesson{9991134, Building_JJC, 0},
};

}  // namespace

void runChapterMapGuide(Node& map, bool passed) {
    constexpr double SETTLES = .1;
    presetFights();
    if (passed || !CheckIsNewRookie()) return;
    coverFor(map, SETTLES, [&map] {
        prepareFormation();
        const LessonStart lesson = findLesson();
        auto begin = [lesson] { RunGuideStep(lesson.step, lesson.onlyIfNew); };
        if (lesson.module) ShowModuleOpenLayer(map, begin, lesson.module);
        else begin();
    });
}

bool runAfterChapterGuide() {
    if (!CheckIsNewRookie() || (frontierMission() != 100201 && frontierMission() != 100401)) return false;
    prepareFormation();
    const LessonStart lesson = findLesson();
    RunGuideStep(lesson.step, lesson.onlyIfNew);
    return true;
}

void showWayToLessons() {
    if (!CheckIsNewRookie() || normalFrontier() > LAST_LESSON_STAGE) return;
    const LessonStart lesson = findLesson();
    const auto inTown = std::ranges::find(TOWN_LESSONS, lesson.step, &TownLesson::start);
    const bool isAnnounced = !lesson.module || hasSeenModuleOpen(lesson.module);
    if (inTown == TOWN_LESSONS.end() || !isAnnounced)
        return ShowFingerTips({.control = campaignGate(), .shields = false}, {});
    ShowFingerTips({.control = lesson::building(inTown->building), .shields = false},
                   [step = inTown->inside] { RunGuideStep(step); });
}
