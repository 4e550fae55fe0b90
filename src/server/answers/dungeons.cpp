// The older town's home dungeons: heroes kill in real time, taps and speed-ups shorten it, bosses are summoned.
#include "home/town/dungeon_rules.h"
#include "server/answers.h"
#include "server/fights.h"
#include "server/line_ups.h"
#include "server/server.h"

namespace {

Row<DungeonRow> rowOf(const DungeonRecord& dungeon) { return Repository.Dungeon[dungeon.DungeonID]; }
bool thirdLocked(const ServerPlayer& player) { return player.dungeons.read(1003)->DungeonStatus == DUNGEON_LOCKED; }

int64_t damageOf(const ServerPlayer& player, const DungeonRecord& dungeon) {
    return dungeonDamage(dungeon, [&](int64_t uuid) { return player.cards.read(uuid); });
}
double hpOf(ServerPlayer& player, const DungeonRecord& dungeon, int64_t enemy) {
    return dungeonEnemyHP(dungeon, enemy, thirdLocked(player), player.event(COOL_ROOKIE_TIME));
}

// Speed-up time counts threefold.
int64_t killEnds(const DungeonRecord& dungeon, int64_t now) {
    return dungeon.EnemyEndTime -
           2 * std::max<int64_t>(std::min(now, dungeon.SpeedUpEndTime) - dungeon.SpeedUpStartTime, 0);
}
bool isKilling(const DungeonRecord& dungeon) { return dungeon.EnemyIndex != 0; }

// ---- Heroes. The client has moved them already and waits for nothing: each answer carries the true records.

void changeHeroes(Request& request, int64_t index, int64_t hero, int64_t slot, int64_t instead) {
    ServerPlayer& player = request.player;
    DungeonRecord& dungeon = player.dungeons[index];
    const int64_t before = damageOf(player, dungeon);
    placeHero(dungeon, hero, slot, instead);
    if (isKilling(dungeon) && request.now < dungeon.EnemyEndTime)
        dungeon.EnemyEndTime = endOfKill(hpOf(player, dungeon, dungeon.EnemyIndex), dungeon.EnemyStartTime, request.now,
                                         before, damageOf(player, dungeon));
}

bool isFree(const ServerPlayer& player, int64_t hero) {
    return player.cards.has(hero) && std::ranges::none_of(player.dungeons.all(), [&](auto& one) {
               return std::ranges::count(one.second.CardID, hero) > 0;
           });
}

void dungeonSetCard(Request& request) {
    const int64_t index = request.integer(1), hero = request.integer(2), slot = request.integer(3, 0),
                  instead = request.integer(4, 0);
    request.player.dungeons.resend(index);
    const int64_t comes = instead ? instead : hero;
    if (comes == 0 || isFree(request.player, comes)) changeHeroes(request, index, hero, slot, instead);
}

void resetCard(Request& request) {
    const int64_t from = request.integer(1), to = request.integer(2), instead = request.integer(6, 0);
    request.player.dungeons.resend(from), request.player.dungeons.resend(to);
    const DungeonRecord& left = request.player.dungeons[from];
    const int64_t mover = instead ? instead : request.integer(3);
    if (isKilling(left) || isKilling(request.player.dungeons[to]) || !std::ranges::count(left.CardID, mover)) return;
    changeHeroes(request, from, 0, std::ranges::find(left.CardID, mover) - left.CardID.begin() + 1, 0);
    changeHeroes(request, to, request.integer(3), request.integer(5, 0), instead);
}

// ---- Opening and upgrading

void setStatus(Request& request) {
    constexpr int64_t KILLS = 100, LEVELS = 6;
    constexpr std::array<int64_t, 7> STAGES{0, 0, 1019, 1031, 0, 0, 0}, HEROES{0, 0, 0, 0, 6, 8, 12};
    ServerPlayer& player = request.player;
    DungeonRecord& dungeon = player.dungeons[request.integer(1)];
    const size_t n = size_t(dungeon.DungeonIndex - 1000);
    const double factor = DungeonTimeMultipleTab[player.vipLevel()];
    const bool counting = (dungeon.DungeonStatus == DUNGEON_OPENING || dungeon.DungeonStatus == DUNGEON_UPGRADING) &&
                          dungeon.OpenTime > request.now;
    request.extra = Value::array({dungeon.DungeonIndex});
    if (flag(request.argument(2))) {
        request.need(counting);
        request.payDiamonds(dungeon.DungeonStatus == DUNGEON_OPENING ? rowOf(dungeon)->OpenDiamond
                                                                     : rowOf(dungeon)->UpgradeDiamond);
        dungeon.OpenTime = request.now;
        dungeon.DungeonStatus = DUNGEON_OPEN;
        return;
    }
    request.need(!counting);
    if (dungeon.DungeonStatus == DUNGEON_LOCKED) {
        const int64_t stage = player.basic.read().HistoryMaxMap - 100000 + 1000;
        request.need(n == 1 || player.dungeons.read(dungeon.DungeonIndex - 1)->DungeonStatus != DUNGEON_LOCKED);
        request.need(stage >= STAGES[n] && int64_t(heroesOf(player).size()) >= HEROES[n]);
        request.payMoney(rowOf(dungeon)->OpenGold);
        dungeon.OpenTime = request.now + int64_t(rowOf(dungeon)->OpenTime * factor);
        dungeon.DungeonStatus = DUNGEON_OPENING;
        return;
    }
    const int64_t level = dungeon.DungeonID / 10000;
    request.need(level < LEVELS && dungeon.EnemyKilled > KILLS && dungeon.BossID == 0 && !isKilling(dungeon));
    for (auto& [index, other] : player.dungeons.all())
        request.need(other.DungeonStatus == DUNGEON_LOCKED || other.DungeonID / 10000 >= level);
    request.payMoney(rowOf(dungeon)->UpgradeGold);
    dungeon.OpenTime = request.now + int64_t(rowOf(dungeon)->UpgradeTime * factor);
    dungeon.DungeonStatus = DUNGEON_UPGRADING;
    dungeon.DungeonID += 10000;
}

// ---- Kills

int64_t goldOf(const ServerPlayer& player, const DungeonRecord& dungeon) {
    auto row = rowOf(dungeon);
    int64_t gold = thirdLocked(player) ? std::array{2000, 10000, 30000}[size_t(dungeon.EnemyIndex - 1)]
                                       : row->GoldReward[size_t(dungeon.EnemyIndex - 1)];
    int64_t matching = 0;
    for (int64_t uuid : dungeon.CardID)
        if (const CardRecord* hero = uuid ? player.cards.read(uuid) : nullptr)
            matching += std::ranges::max_element(hero->ChartValue) - hero->ChartValue.begin() + 1 == row->Chart;
    return gold * (100 + 5 * matching) / 100;
}

// Taps count up to two hours a day. The cut travels as (seconds + 1) × 2.
void takeTaps(Request& request, DungeonRecord& dungeon) {
    int64_t& used = request.player.today(COOL_DUNGEON_CLICK_LIMIT).Flag[0];
    const int64_t cut = std::clamp<int64_t>(request.integer(5, 2) / 2 - 1, 0, ClickNumLimit - used);
    used += cut;
    dungeon.EnemyEndTime -= cut;
    const int64_t length = std::max<int64_t>(dungeon.OriginalEndTime - dungeon.EnemyStartTime, 1);
    const int64_t gold = std::clamp<int64_t>(request.integer(6, 0), 0, goldOf(request.player, dungeon) * cut / length);
    request.player.basic->Money += gold;
    dungeon.ClickMoney += gold;
    request.extra["clickingTime"] = cut;
    request.extra["clickingMoney"] = gold;
}

void startKill(Request& request, DungeonRecord& dungeon, int64_t enemy) {
    ServerPlayer& player = request.player;
    auto row = rowOf(dungeon);
    const bool open = dungeon.DungeonStatus != DUNGEON_LOCKED && dungeon.OpenTime <= request.now;
    request.need(open && !isKilling(dungeon) && enemy >= 1 && enemy <= unlockedEnemies(dungeon.EnemyKilled),
                 ERROR_INDEX);
    const int64_t heroes = std::ranges::count_if(dungeon.CardID, [](int64_t hero) { return hero != 0; });
    request.need(heroes >= (enemy == 3 ? 2 : 1));
    request.payMoney(enemy == 2 ? row->Gold2 : enemy == 3 ? row->Gold3 : 0);
    dungeon.DungeonStatus = DUNGEON_OPEN;
    dungeon.EnemyIndex = enemy;
    dungeon.EnemyStartTime = request.now;
    dungeon.EnemyEndTime = dungeon.OriginalEndTime =
        endOfKill(hpOf(player, dungeon, enemy), request.now, request.now, 0, damageOf(player, dungeon));
    dungeon.ClickMoney = 0;
    dungeon.Critical = std::min<int64_t>(row->Critical, (dungeon.EnemyEndTime - request.now) / 5);
    dungeon.SpeedUpStartTime = dungeon.SpeedUpEndTime = 0;
    // Speed-up time that was given before begins now.
    int64_t& waiting =
        player.event(COOL_DUNGEON_SPEED_TIME, COOLDOWN_INFI).Flag[size_t(dungeon.DungeonIndex - FIRST_DUNGEON)];
    if (const int64_t seconds = std::exchange(waiting, 0)) {
        dungeon.SpeedUpStartTime = request.now;
        dungeon.SpeedUpEndTime = request.now + seconds;
    }
}

void collect(Request& request, DungeonRecord& dungeon) {
    constexpr int64_t TOLERANCE = 3;
    const int64_t critical = dungeon.Critical;
    request.need(dungeon.EnemyEndTime == 1 || killEnds(dungeon, request.now) - critical <= request.now + TOLERANCE);
    request.reward("money", 0, goldOf(request.player, dungeon));
    request.reward("goods", Repository.Mirror[rowOf(dungeon)->MirrorID]->GoodsID,
                   rowOf(dungeon)->Number[size_t(dungeon.EnemyIndex - 1)]);
    ++dungeon.EnemyKilled;
    dungeon.EnemyIndex = dungeon.EnemyEndTime = dungeon.EnemyStartTime = dungeon.OriginalEndTime = dungeon.ClickMoney =
        dungeon.Critical = 0;
    dungeon.SpeedUpStartTime = dungeon.SpeedUpEndTime = 0;
    const DungeonRecord* next = request.player.dungeons.read(dungeon.DungeonIndex + 1);
    if (dungeon.EnemyKilled == 3 && next && next->DungeonStatus == DUNGEON_LOCKED) request.extra["unlockFlag"] = true;
}

void dungeonFight(Request& request) {
    constexpr int64_t LEAST = 10;
    const Value& mode = request.argument(1);
    DungeonRecord& dungeon = request.player.dungeons[request.integer(2)];
    const int64_t enemy = request.integer(3), price = request.integer(4, 0);
    request.own = dungeon.DungeonIndex;
    request.extra = {{"startOrEnd", mode}, {"DungeonIndex", dungeon.DungeonIndex}, {"EnemyIndex", enemy}};
    if (mode == 1) {
        startKill(request, dungeon, enemy);
    } else {
        request.need(isKilling(dungeon) && dungeon.EnemyIndex == enemy, ERROR_INDEX);
        if (price > 0) {
            // Ends it at once; the reward waits.
            const int64_t left = std::max<int64_t>(killEnds(dungeon, request.now) - request.now, 0);
            const int64_t length = std::max<int64_t>(dungeon.OriginalEndTime - dungeon.EnemyStartTime, 1);
            request.payDiamonds(std::max(goldOf(request.player, dungeon) * left / length / 500, LEAST));
            dungeon.EnemyEndTime = 1;
        } else {
            if (dungeon.EnemyEndTime != 1) takeTaps(request, dungeon);
            if (mode == 0) collect(request, dungeon);
        }
        const Value& move = request.argument(8);
        if (mode == 0 && move.is_object()) {
            const int64_t hero = integer(field(move, "cardUUID")), to = integer(field(move, "desDungeon"));
            auto place = std::ranges::find(dungeon.CardID, hero);
            if (place != dungeon.CardID.end() && request.player.dungeons.has(to)) {
                changeHeroes(request, dungeon.DungeonIndex, 0, place - dungeon.CardID.begin() + 1, 0);
                changeHeroes(request, to, hero, 0, 0);
                request.extra["resetCardInfo"] = {{"cardOrigDungeon", dungeon.DungeonIndex},
                                                  {"cardDesDungeon", to},
                                                  {"cardID", hero},
                                                  {"cardIndex", integer(field(move, "cardIndex"))},
                                                  {"changeCardID", 0}};
            }
        }
    }
    request.extra["EnemyEndTime"] = dungeon.EnemyEndTime;
}

void cutTime(Request& request) {
    constexpr int64_t LESSON_ENDS = 9991109;
    DungeonRecord& dungeon = request.player.dungeons[request.integer(1)];
    request.need(isKilling(dungeon) && dungeon.EnemyEndTime > request.now);
    int64_t& used = request.player.today(COOL_DUNGEON_CUT_TIME).Flag[size_t(dungeon.DungeonIndex - FIRST_DUNGEON)];
    request.need(used == 0);
    used = 1;
    if (request.player.basic.read().RookieStepNew >= LESSON_ENDS)
        request.payDiamonds(dungeon.DungeonIndex >= 1004 ? 100 : 50);
    const int64_t before = dungeon.EnemyEndTime;
    dungeon.EnemyEndTime = request.now;
    request.extra = {{"dungeonIndex", dungeon.DungeonIndex},
                     {"localEndTime" + std::to_string(dungeon.DungeonIndex), before}};
}

void speed(Request& request) {
    constexpr std::array<int64_t, 3> SECONDS{1800, 3600, 7200};
    constexpr std::array<int64_t, 14> MINUTES{0,    60,   120,  240,  360,  720,  1080,
                                              1440, 1800, 2160, 2520, 2880, 3600, 4320};  // a day, by VIP level
    ServerPlayer& player = request.player;
    DungeonRecord& dungeon = player.dungeons[request.integer(1)];
    const int64_t option = request.integer(2);
    request.need(option >= 1 && option <= 3, ERROR_INDEX);
    const bool fresh = !player.event(COOL_DUNGEON_SPEED_ALL);
    int64_t& left = player.today(COOL_DUNGEON_SPEED_ALL).Flag[0];
    if (fresh) left = MINUTES[size_t(std::min(player.vipLevel(), 13))] * 60;
    const int64_t seconds = SECONDS[size_t(option - 1)];
    request.need(left >= seconds);
    left -= seconds;
    if (isKilling(dungeon)) {
        if (dungeon.SpeedUpEndTime > request.now) dungeon.SpeedUpEndTime += seconds;
        else dungeon.SpeedUpStartTime = request.now, dungeon.SpeedUpEndTime = request.now + seconds;
    } else {
        player.event(COOL_DUNGEON_SPEED_TIME, COOLDOWN_INFI).Flag[size_t(dungeon.DungeonIndex - FIRST_DUNGEON)] +=
            seconds;
    }
}

void randomReward(Request& request) {
    constexpr int64_t PAUSE = 1800;
    const DungeonRecord& dungeon = request.player.dungeons[request.integer(1)];
    request.need(dungeon.DungeonStatus != DUNGEON_LOCKED);
    Value& last = request.player.notes["dungeonBox"][std::to_string(dungeon.DungeonIndex)];
    request.need(request.now - integer(last) >= PAUSE);
    last = request.now;
    request.reward("money", 0, rowOf(dungeon)->GoldReward[0] / 2);
    request.extra["dungeonIndex"] = dungeon.DungeonIndex;
}

// ---- Mirror bosses

void summon(Request& request) {
    DungeonRecord& dungeon =
        request.player.dungeons[request.integer(1) < FIRST_DUNGEON ? request.integer(1) + 1000 : request.integer(1)];
    auto mirror = Repository.Mirror[rowOf(dungeon)->MirrorID];
    request.need(dungeon.DungeonStatus != DUNGEON_LOCKED && dungeon.BossID == 0);
    request.payGoods(mirror->GoodsID, mirror->GoodsNumber);
    dungeon.BossID = mirror->CardID[0];
    request.own = dungeon.DungeonIndex;
    request.extra = Value::array({dungeon.DungeonIndex});
}

void dungeonReadyGo(Request& request) {
    const DungeonRecord& dungeon = request.player.dungeons[request.integer(1)];
    request.need(dungeon.BossID != 0);
    openFight(request, "mirrorBoss", ArmyType_DungeonBoss, dungeon.DungeonIndex);
    request.extra["DungeonIndex"] = dungeon.DungeonIndex;
}

void beatBoss(Request& request, DungeonRecord& dungeon) {
    request.rewardDrop(Repository.Mirror[rowOf(dungeon)->MirrorID]->Drop);
    dungeon.BossID = 0;
    ++dungeon.BossKilledSum;
}

void dungeonUpload(Request& request) {
    closeFight(request, "mirrorBoss", 4, [&](const Value& about, bool honest) {
        DungeonRecord& dungeon = request.player.dungeons[integer(about)];
        const bool won = honest && flag(request.argument(2));
        if (won) beatBoss(request, dungeon);
        request.extra = {{"finished", won}, {"rewardsTab", rewardTriples(field(request.extra, "rewardTab"))}};
    });
}

void dungeonClean(Request& request) {
    constexpr int VIP = 4;
    DungeonRecord& dungeon = request.player.dungeons[request.integer(1)];
    request.need(request.player.vipLevel() >= VIP && dungeon.BossKilledSum > 0 && dungeon.BossID != 0);
    beatBoss(request, dungeon);
    request.extra["DungeonIndex"] = dungeon.DungeonIndex;
}

}  // namespace

void loadDungeonAnswers() {
    answer(SYS_DUNGEON, "setCard", dungeonSetCard);
    answer(SYS_DUNGEON, "resetCard", resetCard);
    answer(SYS_DUNGEON, "setStatus", setStatus);
    answer(SYS_DUNGEON, "dungeonFight", dungeonFight);
    answer(SYS_DUNGEON, "cutTime2", cutTime);
    answer(SYS_DUNGEON, "speed", speed);
    answer(SYS_DUNGEON, "randomReward", randomReward);
    answer(SYS_DUNGEON, "summon", summon);
    answer(SYS_DUNGEON, "readyGo", dungeonReadyGo);
    answer(SYS_DUNGEON, "upload", dungeonUpload);
    answer(SYS_DUNGEON, "clean", dungeonClean);
}
