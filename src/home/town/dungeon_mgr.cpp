#include "home/town/dungeon_mgr.h"

#include "battle/result_upload.h"
#include "battle/rules/battle_random.h"
#include "heroes/card_mgr.h"
#include "home/town/dungeon_rules.h"
#include "home/town/town.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/older/lesson_state.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"

namespace {

constexpr const char* DUNGEON_ERROR = "错误代码：";

const CardRecord* ownHero(int64_t uuid) { return GetCardMgr().getUnit(uuid); }
bool isRookieTime() { return GetCooldownMgr().GetCoolDownInfoByID(COOL_ROOKIE_TIME); }
std::string criticalKey(int64_t dungeon) { return "criticalTime" + std::to_string(dungeon); }

}  // namespace

const DungeonRecord& dungeonMgr::operator[](int64_t dungeon) const {
    static const DungeonRecord NONE{.DungeonIndex = FIRST_DUNGEON};
    const auto found = units.find(dungeon);
    return found == units.end() ? NONE : found->second;
}

// ---- Requests to the server about dungeons

void dungeonMgr::sendSetCard(int64_t dungeon, int64_t hero, int64_t slot, int64_t instead) {
    changeHeroes(units.at(dungeon), hero, slot, instead, ownHero, gameTime());
    ++changes();
    instead ? sendServer("setCard", dungeon, hero, slot, instead) : sendServer("setCard", dungeon, hero, slot);
}

void dungeonMgr::ResetDungeonCard(int64_t from, int64_t to, int64_t hero, int64_t fromSlot, int64_t toSlot,
                                  int64_t instead) {
    placeHero(units.at(from), 0, fromSlot, 0);
    changeHeroes(units.at(to), hero, toSlot, instead, ownHero, gameTime());
    ++changes();
    instead ? sendServer("resetCard", from, to, hero, fromSlot, toSlot, instead)
            : sendServer("resetCard", from, to, hero, fromSlot, toSlot);
}

void dungeonMgr::killAtOnce(int64_t dungeon, int64_t price) const {
    ask("dungeonFight", 0, dungeon, (*this)[dungeon].EnemyIndex, price);
}

void dungeonMgr::sendWithTaps(const Value& mode, int64_t dungeon, const Value& move) const {
    const Taps pending = tapsOn(dungeon);
    ask("dungeonFight", mode, dungeon, (*this)[dungeon].EnemyIndex, false, encodeCut(int64_t(pending.seconds)),
        pending.gold, false, move, int64_t(AllCilckNum()));
}

void dungeonMgr::AllocSpeedTime(int64_t dungeon, int option) {
    ask("speed", dungeon, option, int64_t(tapsOn(dungeon).seconds), tapsOn(dungeon).gold);
}

void dungeonMgr::setDungeonStatus(int64_t dungeon, bool atOnce) const {
    atOnce ? ask("setStatus", dungeon, true) : ask("setStatus", dungeon);
}

void dungeonMgr::openThird() const {
    const bool due =
        (*this)[1002].DungeonStatus != DUNGEON_LOCKED && normalFrontier() >= gateOf((*this)[1003]).frontier;
    if (due && isThirdLocked()) setDungeonStatus(1003);
}

// ---- The player's taps on enemies in the dungeons

dungeonMgr::Taps dungeonMgr::tapsOn(int64_t dungeon) const {
    return taps.contains(dungeon) ? taps.at(dungeon) : Taps{};
}

double dungeonMgr::AllCilckNum() const {
    double sum = 0;
    for (auto& [dungeon, pending] : taps) sum += pending.seconds;
    return sum;
}

// Counts a tap on an enemy. Each further tap within a second counts less.
dungeonMgr::Tapped dungeonMgr::tapEnemy(int64_t index) {
    constexpr std::array FACTORS{1.5, .5, .2, .1};
    constexpr double PAUSE = .1, ROOKIE_FACTOR = 3, TAPS_IN_LESSON = 8;
    const DungeonRecord& dungeon = (*this)[index];
    const double now = preciseGameTime();
    if (now >= _ControlTime && now - _ControlTime < PAUSE) return TAP_IGNORED;
    if (int64_t(now) != int64_t(std::exchange(_ControlTime, now))) _ClickNumPerSecond.clear();
    if (dungeon.EnemyIndex == 0 || gameTime() <= dungeon.SpeedUpEndTime || isKillOver(index)) return TAP_IGNORED;

    const double allowed = double(ClickNumLimit - valueOfEvent(COOL_DUNGEON_CLICK_LIMIT)) - AllCilckNum();
    if (allowed <= 0) return TAP_EXHAUSTED;
    const double factor = FACTORS[std::min(_ClickNumPerSecond[index]++, FACTORS.size() - 1)];
    const double weight = lessonIsAt(LESSON_TAP_ENEMY)
                              ? double(lengthOfKill(dungeon)) / TAPS_IN_LESSON
                              : double(dungeon.EnemyIndex) * factor * (isRookieTime() ? ROOKIE_FACTOR : 1);
    const double seconds = std::min(weight, allowed);
    const double gold = double(goldWith(0, dungeon, dungeon.EnemyIndex));
    taps[index].seconds += seconds;
    taps[index].gold += int64_t(gold / double(lengthOfKill(dungeon)) * seconds);
    return TAP_COUNTED;
}

// Removes the taps that the server has accepted. Their gold is reset in any case: gold that wasn't accepted comes with
// the reward for the enemy.
void dungeonMgr::takeOffAccepted(const Value& extra) {
    Taps& pending = taps[integer(field(extra, "DungeonIndex"))];
    pending = {std::max(pending.seconds - number(field(extra, "clickingTime")), 0.), 0};
}

// ---- Values that are computed from the dungeons' records

int64_t dungeonMgr::GetDungeonEnemyEndTime(int64_t index) const {
    constexpr int64_t MARGIN = 2;
    DungeonRecord dungeon = (*this)[index];
    if (localEndTime.contains(index)) dungeon.EnemyEndTime = localEndTime.at(index);
    const int64_t critical = std::min(LuaUserDefault.getIntegerForKey(criticalKey(index)), dungeon.Critical);
    return endOfKill(dungeon, critical + int64_t(tapsOn(index).seconds)) + MARGIN;
}

bool dungeonMgr::isKillOver(int64_t dungeon) const {
    return (*this)[dungeon].EnemyIndex != 0 && GetDungeonEnemyEndTime(dungeon) <= gameTime();
}

bool dungeonMgr::isThirdLocked() const { return (*this)[1003].DungeonStatus == DUNGEON_LOCKED; }
int64_t dungeonMgr::damageIn(int64_t dungeon) const { return dungeonDamage((*this)[dungeon], ownHero); }

double dungeonMgr::enemyHP(int64_t dungeon, int64_t enemy) const {
    return dungeonEnemyHP((*this)[dungeon], enemy, isThirdLocked(), isRookieTime());
}

int64_t dungeonMgr::goldWith(int64_t bonus, const DungeonRecord& dungeon, int64_t enemy) const {
    return killGold(dungeon, enemy, GetBasicInfo().unit, isThirdLocked(),
                    flagOfEvent(COOL_DUNGEON_FALLEN, flagOf(dungeon)), bonus);
}
int64_t dungeonMgr::goldFor(int64_t index, int64_t enemy) const {
    const DungeonRecord& dungeon = (*this)[index];
    const int64_t promised = dungeon.EnemyIndex == enemy ? flagOfEvent(COOL_DUNGEON_PROMISED, flagOf(dungeon)) : 0,
                  bonus = elementBonus(dungeon, ownHero) + monthCardBonus(GetBasicInfo().unit, gameTime());
    return std::max(promised, goldWith(bonus, dungeon, enemy));
}

dungeonMgr::Rewards dungeonMgr::GetNumOfDungeonRewardCanGet() const {
    Rewards rewards;
    for (auto& [index, dungeon] : units) {
        if (dungeon.EnemyIndex == 0) continue;
        if (!isKillOver(index)) rewards.lastEnd = std::max(rewards.lastEnd, GetDungeonEnemyEndTime(index));
        else if (rewards.ready++ == 0) rewards.firstReady = index;
    }
    rewards.allDone = rewards.ready > 0 && rewards.lastEnd == 0;
    return rewards;
}

int dungeonMgr::GetNumOfDungeonFighting() const {
    return int(std::ranges::count_if(units, [this](auto& entry) {
        return isDungeonOpen(entry.second, gameTime()) && (entry.second.BossID || isKillOver(entry.first));
    }));
}

int64_t dungeonMgr::GetDungeonNeedSetCard() const {
    if (isThirdLocked() || GetAllCardCount() <= std::ssize(GetAllCardsInAllDungeons())) return 0;
    for (auto& [index, dungeon] : units)
        if (isDungeonOpen(dungeon, gameTime()) && heroCount(dungeon) < 4) return index;
    return 0;
}

bool dungeonMgr::CheckShowAttackHelpTip(int64_t asked) const {
    if (gui01_Table->dungeonSetCardFlag != HINT_ATTACK) return false;
    for (auto& [index, dungeon] : units)
        if (heroCount(dungeon) > 0 && dungeon.EnemyIndex == 0) return index == asked;
    return false;
}

void ResetCriticalRate() {
    for (auto& [index, dungeon] : GetDungeon().units) {
        gui01_Table->dungeonCritical[index] = 0;
        if (dungeon.EnemyIndex == 0) continue;
        const int64_t length = std::max<int64_t>(dungeon.EnemyEndTime - dungeon.EnemyStartTime, 1);
        gui01_Table->dungeonCritical[index] = 2 * double(dungeon.Critical) / double(length);
        const int64_t due = std::min(gameTime() - dungeon.EnemyStartTime, length) * dungeon.Critical / length;
        if (due > LuaUserDefault.getIntegerForKey(criticalKey(index)))
            LuaUserDefault.setIntegerForKey(criticalKey(index), due);
    }
}

bool rollCriticalTap(int64_t dungeon) {
    const auto chance = gui01_Table->dungeonCritical.find(dungeon);
    const DungeonRecord* record = GetDungeon().getUnit(dungeon);
    if (chance == gui01_Table->dungeonCritical.end() || !record) return false;
    const int64_t used = LuaUserDefault.getIntegerForKey(criticalKey(dungeon));
    if (used >= record->Critical || MathRandom(1, 10000) > chance->second * 10000) return false;
    LuaUserDefault.setIntegerForKey(criticalKey(dungeon), used + 1);
    return true;
}

// ---- The server's answers about dungeons

void dungeonMgr::onFight(int64_t error, const Value& extra) {
    if (refused(error)) return handleDungeonFight2.clear();
    const int64_t index = integer(field(extra, "DungeonIndex"));
    const bool started = field(extra, "startOrEnd") == 1;
    if (started && gui01_Table->dungeonSetCardFlag == HINT_ATTACK) gui01_Table->dungeonSetCardFlag = 0;
    if (started || (*this)[index].EnemyIndex == 0) {
        taps.erase(index);
        LuaUserDefault.setIntegerForKey(criticalKey(index), 0);
        ResetCriticalRate();
    } else {
        takeOffAccepted(extra);
    }
    handleDungeonFight1(extra);
    handleDungeonFight(extra);
    handleDungeonFight2(extra);
    tellLesson(LessonEvent::DungeonAnswered);
}

void dungeonMgr::onSpeed(int64_t error, const Value& extra) {
    if (refused(error, {}, DUNGEON_ERROR)) return;
    takeOffAccepted(extra);
    AllocSpeedTimeCallBack(extra);
}

void loadDungeonMgr() {
    dungeonMgr::construct();
    dungeonMgr::registerNotify("init");
    dungeonMgr::registerNotify("dungeonFight", &dungeonMgr::onFight);
    dungeonMgr::registerNotify("speed", &dungeonMgr::onSpeed);
    registerReplies<dungeonMgr>({
        {"setCard", nullptr, {}, DUNGEON_ERROR},
        {"resetCard", nullptr, {}, DUNGEON_ERROR},
        {"setStatus", &DungeonSetStatusCallback, {}, DUNGEON_ERROR},
        {"cutTime2", &DungeonCutTimeCallBack, {}, DUNGEON_ERROR},
        {"summon", &SummonBossCallBack, {}, DUNGEON_ERROR},
        {"readyGo", &DugeonReadyGoCallBack, {}, DUNGEON_ERROR},
        {"clean", &DungeonCleanCallBack, {}, DUNGEON_ERROR},
        resultReply("upload", DugeonUploadCallBack),
    });
}
