#include "quests/older/lesson_scripts.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/older/older_rules.h"
#include "home/town/buildings.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "home/town/town_screen.h"
#include "items/older/older_pieces.h"
#include "items/older/piece_rules.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/chapter_map.h"
#include "modes/mission_types.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "quests/older/lesson_marks.h"
#include "quests/older/local_progress.h"
#include "ui/window_stack.h"

namespace lesson {

LessonControl building(Building which) {
    return {"QVMapbg", "building" + std::to_string(which), {}, [which] { showBuilding(which); }};
}

namespace {

// ---- Conditions that the lessons' steps check

constexpr int64_t CAVE = LESSON_CAVE, DEEP_CAVE = LESSON_DEEP_CAVE;
using Test = std::function<bool()>;

Test reached(LessonMark mark) {
    return [mark] { return GetBasicInfo().unit.RookieStepNew >= mark; };
}
Test either(Test one, Test other) {
    return [=] { return one() || other(); };
}
Test killing(int64_t dungeon) {
    return [=] { return GetDungeon()[dungeon].EnemyIndex != 0; };
}
Test idle(int64_t dungeon) {
    return [=] { return GetDungeon()[dungeon].EnemyIndex == 0; };
}
Test enemyIsDown(int64_t dungeon) {
    return either(idle(dungeon), [=] { return GetDungeon().isKillOver(dungeon); });
}
Test manned(int64_t dungeon, size_t slot) {
    return [=] { return GetDungeon()[dungeon].CardID[slot - 1] != 0; };
}

// ---- Reasons to skip a step: the player has already done it, or has spent what was meant for it

const CardRecord* firstHero() { return GetCardMgr().GetIsCardExist(LESSON_FIRST_HERO); }

template <class Price>
bool affords(const Price& price) {
    bool enough = GetBasicInfo().unit.Money >= price.Consumption;
    for (size_t i = 0; i < price.MaterialID.size(); ++i)
        enough = enough && heldGoods(price.MaterialID[i]) >= price.Number[i];
    return enough;
}

bool qualityStays() {
    const CardRecord* hero = firstHero();
    return !hero || hero->Quality != 1 || !affords(*upgradeRow(*hero));
}

bool starStays() {
    const CardRecord* hero = firstHero();
    return !hero || hero->DataID != LESSON_FIRST_HERO || !affords(*Repository.Star[hero->DataID + 100000]);
}

bool stuntStays() {
    const CardRecord* hero = firstHero();
    const BasicRecord& player = GetBasicInfo().unit;
    return !hero || hero->SkillLv[0] >= std::min(LESSON_SKILL_LEVEL, hero->Level) ||
           GetBasicInfo().getSkillExp().points <= 0 ||
           player.Money < Repository.Expend[std::max<int64_t>(hero->SkillLv[0], 1) + 1]->SkillExpend[0];
}

bool weaponIsAtCap() { return firstHero() && needsQuality(olderPiece(firstHero()->ItemID[0])); }
bool weaponStays() {
    if (!firstHero()) return true;
    const int64_t weapon = firstHero()->ItemID[0];
    return weaponIsAtCap() ? !getItemIsCanQualityUp(weapon) : !getItemIsCanLvUpToMax(weapon);
}

bool deepCaveStaysShut() {
    const DungeonRecord& cave = GetDungeon()[DEEP_CAVE];
    return cave.DungeonStatus == DUNGEON_LOCKED && GetBasicInfo().unit.Money < dataOf(cave)->OpenGold;
}
bool nobodyIsFree() {
    return std::ranges::none_of(GetCardMgr().GetAllCardsInfo({}).owned,
                                [](const CardInfo& hero) { return GetCardMgr().CheckIsCardInDungeon(hero.UUID) == 0; });
}

// Returns a hero who isn't in the formation: the wanted one if possible, else any other. Returns 0 if the formation
// contains all heroes.
int64_t benched(int64_t wanted) {
    auto staysBehind = [](int64_t hero) { return !std::ranges::count(heroesOfLineUp(ArmyType_Campaign), hero); };
    if (const CardRecord* hero = GetCardMgr().GetIsCardExist(wanted); hero && staysBehind(hero->UUID))
        return hero->UUID;
    for (const CardInfo& hero : GetCardMgr().GetAllCardsInfo({}).owned)
        if (staysBehind(hero.UUID)) return hero.UUID;
    return 0;
}

// Returns the first kind of experience item that the bag contains, counted from 1; the last kind if there is none.
int64_t experienceInStock() {
    constexpr int64_t KINDS = 6, BEFORE_FIRST = 500000;
    int64_t kind = 1;
    while (kind < KINDS && heldGoods(BEFORE_FIRST + kind) == 0) ++kind;
    return kind;
}

// ---- The controls that the lessons' finger points at

std::function<int64_t()> tagged(int64_t tag) {
    return [tag] { return tag; };
}

LessonControl frontierStage(MissionType mode) {
    return {"QVGui21", "fight",
            [mode] { return getDataIDWithKey(mode == MissionType_Elite ? eliteFrontier() : normalFrontier()); },
            [mode] { updatePage(mode); }};
}
LessonControl boxOf(int64_t mission) {
    return {"QVGui21", "box", tagged(mission), [mission] { updatePage(MissionType_Normal, mission); }};
}
LessonControl starChest(int chest) {
    return {"QVGui21", "chest" + std::to_string(chest), {}, [] { updatePage(MissionType_Normal); }};
}
LessonControl inCave(int64_t dungeon, const char* button) {
    return {"cave" + std::to_string(dungeon), button, {}, [dungeon] { quickMoveToDungeon(dungeon); }};
}

// clang-format off
const LessonControl
    STAGE = frontierStage(MissionType_Normal), ELITE_STAGE = frontierStage(MissionType_Elite),
    NORMAL_TAB{"QVGui21", "QVMenu21_01"},      ELITE_TAB{"QVGui21", "QVMenu21_02"},     BACK{"QVGui21", "back"},
    CLAIM{"QVGui21.31", "claim"},              CHALLENGE{"QVGui22", "challenge"},       FIGHT{"QVGui23", "start"},
    MENU{"TopBar", "toggle"},                  HEROES{"TopBar", "QVMenu01_08"},         TASKS{"TopBar", "QVMenu01_06___"},
    CHESTS{"TopBar", "chest"},                 SINGLE_DRAW{"QVGui34", "QVMenu34_05"},   SOUL_LEVEL{"QVGui50", "levelUp"},
    FIRST_HERO{"QVGui07", "hero1"},            DEVELOP{"QVGui06", "strengthen"},        WEAPON{"QVGui06", "slot1"},
    QUALITY_UP{"QVGui30", "raise"},            STAR_UP{"QVGui32", "raise"},             SKILL_UP{"QVGui33", "raise"},
    EXPERIENCE{"QVGui31", "QVMenu31_01", experienceInStock},                            DEVELOPED{"QVGui30.01", "close"},
    TO_CAP{"QVGui09", "toCap"},                PIECE_QUALITY{"QVGui09", "qualityUp"},   FORGED{"QVGui09", "close"},
    TASK_CLAIM{"QVGui15", "claim"},            TASK_GO{"QVGui15", "go"},                PAY{"QVTips02", "ok1"},
    FIRST_SLOT{"QVGui04_1", "slot1"},          SECOND_SLOT{"QVGui04_1", "slot2"},       ATTACK{"QVGui04_1", "attack"},
    FIRST_TO_SEND{"QVGui07.03", "dispatch"},   RIVAL{"opponent4", "challenge"},
    ARENA_PRIZES{"QVGui42", "QVMenu42_04"},    FIRST_PRIZE{"QVGui44", "claim"};
// clang-format on

// ---- The kinds of steps

LessonStep say(int64_t dialogue) { return {.dialogue = dialogue}; }
LessonStep tap(LessonControl control) { return {.finger = LessonFinger{std::move(control)}}; }
LessonStep show(LessonControl control) { return {.finger = LessonFinger{std::move(control), false}}; }

std::function<void()> closing(const char* window) {
    return [window] { mGuiMgr.popGuiByName(window); };
}
std::function<void()> saving(int64_t step) {
    return [step] { SaveRookieLocal(step); };
}

LessonStep unfoldMenu(int64_t next, std::vector<LessonStep::Detour> before = {}) {
    LessonStep step = tap(MENU).then(next);
    step.detours = std::move(before);
    return step.skipTo(next, [] { return isControlShown(HEROES); });
}
LessonStep enlist(int64_t hero, int64_t next) {
    return tap({"QVGui23", "choose", [hero] { return benched(hero); }}).choosing(hero).then(next).skipTo(next, [hero] {
        return benched(hero) == 0;
    });
}
// Leaves a screen that was opened from the hero list, and closes the list too.
LessonStep leaveBy(LessonControl control) { return tap(std::move(control)).last(closing("gui07Table.gamelayer")); }

bool showsNormalStages() { return isControlShown({STAGE.within, STAGE.button, STAGE.tag}); }

std::map<int64_t, LessonStep> scripts() {
    using enum LessonEvent;
    // clang-format off
    return {
        // 1. A fight of the campaign
        {9991000,  say(20002).then(9991001)},
        {9991001,  tap(STAGE).then(9991002)},
        {9991002,  tap(CHALLENGE).choosing(LESSON_FIRST_HERO).then(9991003)},
        {9991003,  enlist(LESSON_FIRST_HERO, 9991004)},
        {9991004,  tap(FIGHT).choosing(LESSON_FIRST_HERO).locked()},
        // 2. Drawing a new hero from a chest
        {9991005,  say(20004).then(9991006)},
        {9991006,  tap(BACK).inTown(9991007)},
        {9991007,  tap(building(Building_DJT)).then(9991008)},
        {9991008,  tap(SINGLE_DRAW).on(RewardsClosed, 9991009)},
        {9991009,  say(20006).last(closing("gui34Table.gamelayer")).then(9991010)},
        {9991010,  tap(campaignGate())},
        // 3. A fight with a second hero
        {9991011,  tap(STAGE).then(9991012)},
        {9991012,  tap(CHALLENGE).choosing(LESSON_DRAWN_HERO).then(9991013)},
        {9991013,  enlist(LESSON_DRAWN_HERO, 9991014)},
        {9991014,  tap(FIGHT).choosing(LESSON_DRAWN_HERO).locked()},
        // 4. A star chest, and a hero's quality
        {9991015,  tap(starChest(1)).then(99910151)},
        {99910151, tap(CLAIM).on(RewardsClosed, 99910152)},
        {99910152, say(20008).then(9991016).skipTo(9991023, qualityStays)},
        {9991016,  unfoldMenu(9991017)},
        {9991017,  tap(HEROES).then(9991018)},
        {9991018,  tap(FIRST_HERO).choosing(LESSON_FIRST_HERO).then(9991019)},
        {9991019,  tap(DEVELOP).then(9991020)},
        {9991020,  tap(QUALITY_UP).on(ComparisonClosed, 9991021)},
        {9991021,  say(20009).then(9991022)},
        {9991022,  leaveBy(DEVELOPED).then(9991023)},
        {9991023,  tap(STAGE).then(9991024)},
        {9991024,  tap(CHALLENGE).then(9991025)},
        {9991025,  tap(FIGHT).locked()},
        // 5. The dragon soul
        {9991026,  LessonStep().then(9991027)},
        {9991027,  tap(BACK).inTown(9991028)},
        {9991028,  tap(building(Building_LHQH)).then(9991029)},
        {9991029,  tap(SOUL_LEVEL).on(SoulSeen, 9991030)},
        {9991030,  say(20010).last([] { gui21Init(); })},
        {9991031,  tap(STAGE).then(9991033)},
        {9991033,  tap(CHALLENGE).then(9991034)},
        {9991034,  tap(FIGHT).locked()},
        // 6. The reward box of a stage
        {9991035,  tap(boxOf(100105)).then(99910351)},
        {99910351, tap(CLAIM).on(RewardsClosed, 9991036)},
        {9991036,  tap(STAGE).then(9991037)},
        {9991037,  tap(CHALLENGE).then(9991038)},
        {9991038,  tap(FIGHT).locked()},
        // 7. A fight with a third hero
        {9991039,  say(20013).then(9991040)},
        {9991040,  tap(STAGE).then(9991041)},
        {9991041,  tap(CHALLENGE).choosing(LESSON_THIRD_HERO).then(9991042)},
        {9991042,  enlist(LESSON_THIRD_HERO, 9991043)},
        {9991043,  tap(FIGHT).choosing(LESSON_THIRD_HERO)},
        // 8. Achievements
        {9991044,  unfoldMenu(9991045)},
        {9991045,  tap(TASKS).then(9991046)},
        {9991046,  tap(TASK_CLAIM).on(RewardsClosed, 99910461)},
        {99910461, tap(TASK_GO).then(9991047).skipTo(9991047, [] { return !isControlInSight(TASK_GO); })},
        {9991047,  tap(STAGE).first(closing("gui15Table.gamelayer")).then(9991048)},
        {9991048,  tap(CHALLENGE).then(9991049)},
        {9991049,  tap(FIGHT)},
        // 9. A hero's next star
        {9991050,  tap(boxOf(100204)).then(9991051)},
        {9991051,  tap(CLAIM).on(RewardsClosed, 9991052)},
        {9991052,  unfoldMenu(9991053, {{9991059, starStays}})},
        {9991053,  tap(HEROES).then(9991054)},
        {9991054,  tap(FIRST_HERO).choosing(LESSON_FIRST_HERO).then(9991055)},
        {9991055,  tap(DEVELOP).then(9991056)},
        {9991056,  tap(STAR_UP).on(ComparisonClosed, 9991057)},
        {9991057,  say(20016).then(9991058)},
        {9991058,  leaveBy(DEVELOPED).then(9991059)},
        {9991059,  tap(STAGE).then(9991060)},
        {9991060,  tap(CHALLENGE).then(9991061)},
        {9991061,  tap(FIGHT)},
        // 10. Experience. The player feeds the hero until the hero can't rise any further or the bag is empty.
        {9991062,  unfoldMenu(9991063)},
        {9991063,  tap(HEROES).then(9991064)},
        {9991064,  tap(FIRST_HERO).choosing(LESSON_FIRST_HERO).then(9991065)},
        {9991065,  tap(DEVELOP).then(9991066)},
        {9991066,  tap(EXPERIENCE).repeatedly(1).hinting("连续点击，提升等级").then(9991067)},
        {9991067,  say(20017).then(9991068)},
        {9991068,  leaveBy(DEVELOPED).then(9991069)},
        {9991069,  tap(STAGE).then(9991070)},
        {9991070,  tap(CHALLENGE).then(9991071)},
        {9991071,  tap(FIGHT)},
        // 11. Skills. The finger returns after each level that the player has bought. If a purchase is refused, it
        // stays away and the player is free.
        {9991072,  unfoldMenu(9991073, {{9991079, stuntStays}})},
        {9991073,  tap(HEROES).then(9991074)},
        {9991074,  tap(FIRST_HERO).choosing(LESSON_FIRST_HERO).then(9991075)},
        {9991075,  tap(DEVELOP).then(9991076)},
        {9991076,  tap(SKILL_UP).on(SkillRaised, 9991076).skipTo(9991077, stuntStays)},
        {9991077,  say(20018).then(9991078)},
        {9991078,  leaveBy(DEVELOPED).then(9991079)},
        {9991079,  tap(STAGE).then(9991080)},
        {9991080,  tap(CHALLENGE).then(9991081)},
        {9991081,  tap(FIGHT)},
        // 12. A dialogue before the end of the second chapter
        {9991082,  say(20019)},
        // 13. The town's first dungeon, to which the player sends heroes
        {9991083,  tap(BACK).inTown(9991084)},
        {9991084,  tap(dungeonGate()).then(9991085)},
        {9991085,  say(20020).holding(CAVE).then(9991086).skipTo(9991092, reached(MARK_FIRST_KILL_BEGUN))},
        {9991086,  tap(inCave(CAVE, "QVMenu02_05")).then(9991087).skipTo(9991092, killing(CAVE))},
        {9991087,  tap(FIRST_SLOT).then(9991088).skipTo(9991089, manned(CAVE, 1))},
        {9991088,  tap(FIRST_TO_SEND).choosing(LESSON_FIRST_HERO).then(9991089)},
        {9991089,  tap(SECOND_SLOT).then(9991090).skipTo(9991091, manned(CAVE, 2))},
        {9991090,  tap(FIRST_TO_SEND).choosing(LESSON_THIRD_HERO).then(9991091)},
        {9991091,  tap(ATTACK).on(DungeonAnswered, 9991092)},
        {9991092,  tap(inCave(CAVE, "target")).repeatedly(99).hinting("连续点击怪物，加速击杀").then(9991093)
                       .skipTo(9991093, enemyIsDown(CAVE)).asSoonAsSo()},
        {9991093,  tap(inCave(CAVE, "collect")).holding(CAVE).on(DungeonAnswered, 9991094)
                       .skipTo(9991094, either(reached(MARK_FIRST_KILL_COLLECTED), idle(CAVE)))},
        {9991094,  tap(inCave(CAVE, "attack1")).holding(CAVE).then(9991095)},
        {9991095,  say(20021).then(9991096)},
        {9991096,  tap(campaignGate())},
        {9991097,  tap(STAGE).then(9991098)},
        {9991098,  tap(CHALLENGE).then(9991099)},
        {9991099,  tap(FIGHT)},
        // 14. The stage that opens the second dungeon
        {99910991, tap(STAGE).then(99910992)},
        {99910992, tap(CHALLENGE).then(99910993)},
        {99910993, tap(FIGHT)},
        // 15. The town's second dungeon, and the dragon's strike against the enemy there
        {9991100,  tap(CHESTS).hinting("地城的宝箱可以领取了").inTown(9991101)},
        {9991101,  tap(inCave(CAVE, "collect")).holding(DEEP_CAVE).on(DungeonAnswered, 99911010)
                       .skipTo(99911010, either(reached(MARK_SECOND_KILL_COLLECTED), idle(CAVE)))},
        {99911010, tap(inCave(CAVE, "attack1")).holding(DEEP_CAVE).on(DungeonAnswered, 99911011)
                       .skipTo(99911011, either(reached(MARK_THIRD_KILL_BEGUN), killing(CAVE)))},
        {99911011, tap(inCave(DEEP_CAVE, "unlock")).confirming(PAY).holding(DEEP_CAVE).on(OpeningRewardClosed, 9991102)
                       .skipTo(9991102, reached(MARK_DEEP_CAVE_UNLOCKED)).skipTo(9991113, deepCaveStaysShut)},
        {9991102,  tap(inCave(DEEP_CAVE, "QVMenu02_05")).holding(DEEP_CAVE).then(9991103)
                       .skipTo(9991108, reached(MARK_DEEP_KILL_BEGUN))
                       .skipTo(9991113, [] { return heroCount(GetDungeon()[DEEP_CAVE]) == 0 && nobodyIsFree(); })},
        {9991103,  tap(FIRST_SLOT).then(9991104).skipTo(9991105, manned(DEEP_CAVE, 1))},
        {9991104,  tap(FIRST_TO_SEND).choosing(LESSON_FOURTH_HERO).then(9991105)},
        {9991105,  tap(SECOND_SLOT).then(9991106).skipTo(9991107, either(manned(DEEP_CAVE, 2), nobodyIsFree)).asSoonAsSo()},
        {9991106,  tap(FIRST_TO_SEND).choosing(LESSON_DRAWN_HERO).then(9991107)},
        {9991107,  tap(ATTACK).on(DungeonAnswered, 9991108)},
        {9991108,  say(20022).then(9991109).skipTo(9991110, either(reached(MARK_DRAGON_STRUCK), enemyIsDown(DEEP_CAVE)))},
        {9991109,  tap(inCave(DEEP_CAVE, "dragon")).on(DragonGone, 9991110)
                       .skipTo(9991110, enemyIsDown(DEEP_CAVE)).asSoonAsSo()},
        {9991110,  tap(inCave(DEEP_CAVE, "collect")).holding(DEEP_CAVE).on(DungeonAnswered, 9991111)
                       .skipTo(9991111, reached(MARK_DEEP_KILL_COLLECTED))},
        {9991111,  tap(inCave(DEEP_CAVE, "attack1")).holding(DEEP_CAVE).on(DungeonAnswered, 9991112)},
        {9991112,  say(20023).then(9991113)},
        {9991113,  tap(campaignGate())},
        {9991114,  tap(STAGE).then(9991115)},
        {9991115,  tap(CHALLENGE).then(9991116)},
        {9991116,  tap(FIGHT)},
        // 16. Elite stages, and the equipment that they bring
        {9991117,  say(20024).then(9991118)},
        {9991118,  tap(ELITE_TAB).then(9991119)},
        {9991119,  tap(ELITE_STAGE).then(9991120)},
        {9991120,  tap(CHALLENGE).then(9991121)},
        {9991121,  tap(FIGHT)},
        {9991122,  say(20025).then(9991123).skipTo(9991130, weaponStays)},
        {9991123,  unfoldMenu(9991124)},
        {9991124,  tap(HEROES).then(9991125)},
        {9991125,  tap(FIRST_HERO).choosing(LESSON_FIRST_HERO).then(9991126)},
        {9991126,  tap(WEAPON).then(9991127)},
        {9991127,  tap(TO_CAP).on(PieceRaised, 9991128).skipTo(9991128, weaponIsAtCap)},
        {9991128,  tap(PIECE_QUALITY).on(PieceRaised, 9991129)},
        {9991129,  say(20026).then(99911291)},
        {99911291, leaveBy(FORGED).then(9991130)},
        {9991130,  tap(NORMAL_TAB).then(9991131).skipTo(9991131, showsNormalStages)},
        {9991131,  tap(STAGE).then(9991132)},
        {9991132,  tap(CHALLENGE).then(9991133)},
        {9991133,  tap(FIGHT)},
        // 17. The arena. Its screen begins step 9991137 for a player without a rank.
        {9991134,  say(20027).then(9991135)},
        {9991135,  tap(BACK).inTown(9991136)},
        {9991136,  tap(building(Building_JJC))},
        {9991137,  tap(RIVAL).then(9991138)},
        {9991138,  tap(FIGHT).on(ArenaShown, 9991139)},
        {9991139,  say(20028).then(9991140)},
        {9991140,  tap(ARENA_PRIZES).then(9991141)},
        {9991141,  show(FIRST_PRIZE)},
        // 18. Daily tasks
        {9991142,  unfoldMenu(9991143)},
        {9991143,  tap(TASKS).then(9991144)},
        {9991144,  tap(TASK_GO)},
        // 19. A second star chest, and the dragon soul again
        {99911441, tap(starChest(2)).then(99911442)},
        {99911442, tap(CLAIM).on(RewardsClosed, 9991145)},
        {9991145,  say(20029).then(9991146)},
        {9991146,  tap(BACK).inTown(9991147)},
        {9991147,  show(building(Building_LHQH))},
        // 20. Trials
        {9991148,  say(20030).last(saving(9991148)).then(9991149)},
        {9991149,  tap(BACK).inTown(9991150)},
        {9991150,  show(building(Building_SLT))},
        // 21. Unions
        {9991151,  say(20031).last(saving(9991151)).then(9991152)},
        {9991152,  tap(BACK).inTown(9991153)},
        {9991153,  show(building(Building_JT))},
    };
    // clang-format on
}

}  // namespace
}  // namespace lesson

const std::map<int64_t, LessonStep>& RookieStepNew() {
    static const auto steps = lesson::scripts();
    return steps;
}

int64_t LessonStep::detour() const {
    const auto due = std::ranges::find_if(detours, [](auto& one) { return one.isDue(); });
    return due == detours.end() ? 0 : due->step;
}

LessonControl campaignGate() { return {"QVGui01", "QVMenu01_15", {}, quickBackToMainScene}; }
LessonControl dungeonGate() { return lesson::building(Building_DXC); }
