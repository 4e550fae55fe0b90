#include "server/answers/lessons.h"

#include "heroes/older/older_rules.h"
#include "home/town/dungeon_rules.h"
#include "items/older/piece_rules.h"
#include "modes/campaign/campaign_rewards.h"
#include "modes/campaign/campaign_rules.h"
#include "quests/older/lesson_marks.h"
#include "server/answers.h"
#include "server/line_ups.h"
#include "server/strength.h"
#include "server/timed_events.h"

namespace {

// Returns the player's copy of a hero, whatever its star; null if the player doesn't have the hero.
const CardRecord* lessonHero(const ServerPlayer& player, int64_t dataId) {
    for (const CardRecord* hero : heroesOf(player))
        if (hero->DataID % 100000 == dataId % 100000) return hero;
    return nullptr;
}

// ---- The player's progress in the town's lessons

enum KillMove { KILL_COLLECTED, KILL_BEGUN };

template <int64_t dungeon>
bool inDungeon(const Request& request) {
    return request.argument(1) == dungeon;
}
// True for a request that begins a kill in this dungeon or collects the kill's reward. A request with a fourth argument
// does neither: the player then pays to end the kill at once.
template <int64_t dungeon, KillMove move, int64_t killsBefore = 0>
bool movesKill(const Request& request) {
    return request.argument(1) == int(move) && request.argument(2) == dungeon && request.integer(4, 0) == 0 &&
           request.player.dungeons.read(dungeon)->EnemyKilled >= killsBefore;
}

void openWithoutWait(Request& request) { request.player.dungeons[LESSON_DEEP_CAVE].OpenTime = request.now; }

struct LessonDeed {
    LessonMark mark;
    // The operation counts for the lessons only when the player has reached this campaign stage.
    int64_t frontier;
    SystemId system;
    const char* operation;
    bool (*fits)(const Request&) = nullptr;
    void (*favour)(Request&) = nullptr;  // extra help for the player when they reach this mark
};

// Lists what the player has to do in the town's lessons, in this order. Each row begins with the mark, a number that
// tells how far the player has come.
// clang-format off
const LessonDeed LESSON_DEEDS[] = {
    {MARK_TASK_CLAIMED,          1008, SYS_TASK,    "getOneAchieveReward"},
    {MARK_TASK_CLAIMED,          1008, SYS_TASK,    "getAllAchieveReward"},
    {MARK_EXPERIENCE_USED,       1012, SYS_CARD,    "updateCardExp"},
    {MARK_FIRST_KILL_BEGUN,      1017, SYS_DUNGEON, "dungeonFight", movesKill<LESSON_CAVE, KILL_BEGUN>},
    {MARK_FIRST_KILL_COLLECTED,  1017, SYS_DUNGEON, "dungeonFight", movesKill<LESSON_CAVE, KILL_COLLECTED>},
    {MARK_SECOND_KILL_BEGUN,     1017, SYS_DUNGEON, "dungeonFight", movesKill<LESSON_CAVE, KILL_BEGUN, 1>},
    {MARK_SECOND_KILL_COLLECTED, 1019, SYS_DUNGEON, "dungeonFight", movesKill<LESSON_CAVE, KILL_COLLECTED>},
    {MARK_THIRD_KILL_BEGUN,      1019, SYS_DUNGEON, "dungeonFight", movesKill<LESSON_CAVE, KILL_BEGUN>},
    {MARK_DEEP_CAVE_UNLOCKED,    1019, SYS_DUNGEON, "setStatus",    inDungeon<LESSON_DEEP_CAVE>, openWithoutWait},
    {MARK_DEEP_KILL_BEGUN,       1019, SYS_DUNGEON, "dungeonFight", movesKill<LESSON_DEEP_CAVE, KILL_BEGUN>},
    {MARK_DRAGON_STRUCK,         1019, SYS_DUNGEON, "cutTime2",     inDungeon<LESSON_DEEP_CAVE>},
    {MARK_DEEP_KILL_COLLECTED,   1019, SYS_DUNGEON, "dungeonFight", movesKill<LESSON_DEEP_CAVE, KILL_COLLECTED>},
    {MARK_DUNGEONS_LEARNT,       1019, SYS_DUNGEON, "dungeonFight", movesKill<LESSON_DEEP_CAVE, KILL_BEGUN, 1>},
    {MARK_MONTH_CARD_SEEN,       1025, SYS_BASIC,   "Rookie",       [](const Request& r) { return r.argument(1) == int64_t(MARK_MONTH_CARD_SEEN); }},
};
// clang-format on

void noteLessonDeed(Request& request, int64_t frontier) {
    for (const LessonDeed& deed : LESSON_DEEDS) {
        if (deed.mark <= request.player.basic.read().RookieStepNew || frontier < deed.frontier) continue;
        if (deed.system != request.system || deed.operation != request.operation) continue;
        if (deed.fits && !deed.fits(request)) continue;
        request.player.basic->RookieStepNew = deed.mark;
        if (deed.favour) deed.favour(request);
    }
}

// ---- Supplies for the lessons. Only what is missing is added, once for each stage

void stockMoney(ServerPlayer& player, int64_t amount) { player.basic->Money = std::max(player.basic->Money, amount); }

void stockGoods(ServerPlayer& player, int64_t goods, int64_t count) {
    if (goods && player.goodsCount(goods) < count) player.addGoods(goods, count - player.goodsCount(goods));
}

template <class Step>
void stockFor(ServerPlayer& player, const Step& step) {
    for (size_t i = 0; i < step.MaterialID.size(); ++i) stockGoods(player, step.MaterialID[i], step.Number[i]);
    stockMoney(player, step.Consumption);
}

void stockStars(ServerPlayer& player, int64_t chapter, int chest) {
    constexpr int64_t NORMAL = 1, MOST = 3;
    const int64_t needed = MapStarRewardTab(NORMAL, chapter)[chest].needs();
    for (int64_t mission : missionsOfChapter(NORMAL, chapter)) {
        const int64_t missing = needed - starsOfChapter(player.maps.all(), NORMAL, chapter),
                      stars = starsOfStage(player.maps.all(), mission), added = std::min(missing, MOST - stars);
        if (stars == 0 || added <= 0) continue;
        player.maps[getKeyWithDataID(mission)].honorPve += added;
        player.basic->StarCount += added;
    }
}

void stockSkillLevels(ServerPlayer& player, CardRecord& hero) {
    hero.Level = std::max(hero.Level, LESSON_SKILL_LEVEL);
    int64_t price = 0;
    for (int64_t level = 2; level <= LESSON_SKILL_LEVEL; ++level) price += Repository.Expend[level]->SkillExpend[0];
    stockMoney(player, price);
    refillSkillPoints(*player.basic);
    player.basic->SkillPoint = std::max(player.basic->SkillPoint, LESSON_SKILL_LEVEL - 1);
}

void stockWeaponQuality(ServerPlayer& player) {
    ItemRecord weapon;
    weapon.DataID = firstOlderPiece(1);
    weapon.Level = 1;
    const ForgePrice quality = getItemQualityUpMaterrialAndMoney(weapon);
    for (auto [goods, count] : quality.materials) stockGoods(player, goods, count);
    stockMoney(player, levelPrice(weapon, getItemCurrQualityMaxLv(weapon)).money + quality.money);
}

// Gives the player the goods and the money that the lesson of their furthest stage uses up. The third and the fourth
// hero aren't given here, because first victories bring them.
void stockLesson(ServerPlayer& player, int64_t frontier) {
    constexpr int64_t EXPERIENCE_PILL = 500001, PILLS = 5;
    constexpr int64_t TWO_FIGHTS = 18;  // the stamina that an elite stage and a normal one cost
    const CardRecord* hero = lessonHero(player, LESSON_FIRST_HERO);
    player.basic->Stamina = std::max(player.basic->Stamina, TWO_FIGHTS);
    switch (frontier) {
        case 1004:
            if (hero && hero->Quality == 1) stockFor(player, *upgradeRow(*hero));
            return stockStars(player, 1, 1);
        case 1011:
            if (hero && hero->DataID == LESSON_FIRST_HERO) stockFor(player, *Repository.Star[hero->DataID + 100000]);
            return;
        case 1012:
            return stockGoods(player, EXPERIENCE_PILL, PILLS);
        case 1014:
            if (hero) stockSkillLevels(player, player.cards[hero->UUID]);
            return;
        case 1019:
            return stockMoney(player, dataOf(*player.dungeons.read(LESSON_DEEP_CAVE))->OpenGold);
        case 1021:
            return stockWeaponQuality(player);
        case 1028:
            return stockStars(player, 3, 2);
    }
}

// Raises the role level with the early stages, which bring hardly any experience. The heroes need this level to grow.
// Players who have left the lessons for the main screen get it, too.
void giveRoleLevel(ServerPlayer& player, int64_t frontier) {
    constexpr int64_t FIRST_ACHIEVED_LEVEL = 2, ROOM_TO_GROW = 5;
    const int64_t level = frontier >= 1012 ? ROOM_TO_GROW : frontier >= 1008 ? FIRST_ACHIEVED_LEVEL : 1;
    if (player.basic.read().RoleLV < level) raiseRoleLevel(*player.basic, level);
}

}  // namespace

void beginLessons(ServerPlayer& player) {
    player.basic->RookieStepNew = MARK_NAMED;
    player.dungeons[LESSON_CAVE].DungeonStatus = DUNGEON_OPEN;
    player.cards[ENSIGN_UUID].Level = 0;  // the dragon soul sleeps until a lesson wakes it
}

void leaveLessons(ServerPlayer& player) {
    player.cards[ENSIGN_UUID].Level = std::max<int64_t>(player.cards[ENSIGN_UUID].Level, 1);
    beginGuide(player);
}

namespace {
struct LessonNotes {
    int64_t stocked = 0;  // the last stage for which the player got supplies
    static void registerKeys(Keys<LessonNotes>& keys) { keys.registerKey("stockedLesson", &LessonNotes::stocked); }
};
}  // namespace

void followLessons(Request& request) {
    ServerPlayer& player = request.player;
    if (!growsInTown(player.basic.read())) return;
    const int64_t frontier = frontierOf(player.maps.all(), 1);
    giveRoleLevel(player, frontier);
    if (!takesLessons(player.basic.read())) return;
    noteLessonDeed(request, frontier);
    if (frontier > LAST_LESSON_STAGE || frontier <= player.notes.read<LessonNotes>().stocked) return;
    player.notes.of<LessonNotes>().stocked = frontier;
    stockLesson(player, frontier);
}

int64_t lessonDraw(const ServerPlayer& player, int64_t draws) {
    return draws == 1 && takesLessons(player.basic.read()) && !lessonHero(player, LESSON_DRAWN_HERO) ? LESSON_DRAWN_HERO
                                                                                                     : 0;
}

bool pupilHasHero(const ServerPlayer& player, int64_t dataId) {
    return takesLessons(player.basic.read()) && lessonHero(player, dataId);
}
