// The dungeons beneath the town. Heroes kill enemies there in real time; taps and speed-ups shorten a kill. Each kill
// brings goods, for which the dungeon's mirror summons a boss.
#include "heroes/hero_constants.h"
#include "home/town/dungeon_rules.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/army_record.h"
#include "profile/vip_privileges.h"
#include "server/answers.h"
#include "server/answers/lessons.h"
#include "server/answers/welfare.h"
#include "server/fights.h"
#include "server/line_ups.h"
#include "server/server.h"

namespace {

bool thirdLocked(const ServerPlayer& player) { return player.dungeons.read(1003)->DungeonStatus == DUNGEON_LOCKED; }
bool isKilling(const DungeonRecord& dungeon) { return dungeon.EnemyIndex != 0; }
HeroLookup heroLookup(const ServerPlayer& player) {
    return [&player](int64_t uuid) { return player.cards.read(uuid); };
}

// ---- Heroes in dungeons. The client moves them without waiting, so each answer brings their complete records

void moveHero(Request& request, int64_t index, int64_t hero, int64_t slot, int64_t instead) {
    changeHeroes(request.player.dungeons[index], hero, slot, instead, heroLookup(request.player), request.now);
}

// True if a hero can join a dungeon, or take another hero's place if `instead` is given. During a kill heroes can join,
// but not leave.
bool takesHero(const Request& request, const DungeonRecord& dungeon, int64_t instead) {
    return isDungeonOpen(dungeon, request.now) && (instead ? !isKilling(dungeon) : heroCount(dungeon) < 4);
}

// Takes a hero out of a dungeon. Returns the slot that is now free.
int64_t withdrawHero(Request& request, const DungeonRecord& from, int64_t hero) {
    const int64_t slot = std::ranges::find(from.CardID, hero) - from.CardID.begin() + 1;
    moveHero(request, from.DungeonIndex, 0, slot, 0);
    return slot;
}

bool isFree(const ServerPlayer& player, int64_t hero) {
    const CardRecord* card = player.cards.read(hero);
    return card && !isEnsign(card->DataID) && std::ranges::none_of(player.dungeons.all(), [&](auto& one) {
               return std::ranges::count(one.second.CardID, hero) > 0;
           });
}

void dungeonSetCard(Request& request) {
    const int64_t index = request.integer(1), hero = request.integer(2), slot = request.integer(3, 0),
                  instead = request.integer(4, 0);
    request.player.dungeons.resend(index);
    const DungeonRecord& dungeon = request.player.dungeons[index];
    if (instead && !std::ranges::count(dungeon.CardID, hero)) return;
    const bool allowed = hero == 0
                             ? !isKilling(dungeon)
                             : isFree(request.player, instead ? instead : hero) && takesHero(request, dungeon, instead);
    if (allowed) moveHero(request, index, hero, slot, instead);
}

void resetCard(Request& request) {
    const int64_t from = request.integer(1), to = request.integer(2), instead = request.integer(6, 0);
    request.player.dungeons.resend(from), request.player.dungeons.resend(to);
    const DungeonRecord &left = request.player.dungeons[from], &joined = request.player.dungeons[to];
    const int64_t hero = request.integer(3), mover = instead ? instead : hero;
    if (from == to || hero == 0 || isKilling(left) || !std::ranges::count(left.CardID, mover)) return;
    if (!takesHero(request, joined, instead) || (instead && !std::ranges::count(joined.CardID, hero))) return;
    withdrawHero(request, left, mover);
    moveHero(request, to, hero, 0, instead);
}

// ---- Opening and upgrading dungeons

void beginCountdown(Request& request, DungeonRecord& dungeon, DungeonStatus status, int seconds) {
    dungeon.OpenTime = request.now + int64_t(seconds * DungeonTimeMultipleTab[request.player.vipLevel()]);
    dungeon.DungeonStatus = status;
}

void unlockDungeon(Request& request, DungeonRecord& dungeon) {
    ServerPlayer& player = request.player;
    const DungeonRecord* above = player.dungeons.read(dungeon.DungeonIndex - 1);
    request.need(!above || above->DungeonStatus != DUNGEON_LOCKED);
    request.need(frontierOf(player.maps.all(), 1) >= gateOf(dungeon).frontier);
    request.need(std::ssize(heroesOf(player)) >= gateOf(dungeon).heroes);
    request.payMoney(dataOf(dungeon)->OpenGold);
    beginCountdown(request, dungeon, DUNGEON_OPENING, dataOf(dungeon)->OpenTime);
    request.reward(openingReward(dungeon.DungeonIndex - 1000));
}

void upgradeDungeon(Request& request, DungeonRecord& dungeon) {
    request.need(dungeonLevel(dungeon) < TOP_DUNGEON_LEVEL && isClearedForUpgrade(dungeon));
    request.need(othersKeepUp(dungeon, request.player.dungeons.all(), request.now));
    request.payMoney(dataOf(dungeon)->UpgradeGold);
    beginCountdown(request, dungeon, DUNGEON_UPGRADING, dataOf(dungeon)->UpgradeTime);
    dungeon.DungeonID += 10000;
}

void setStatus(Request& request) {
    DungeonRecord& dungeon = request.player.dungeons[request.integer(1)];
    const bool atOnce = flag(request.argument(2));
    request.need(atOnce == isCountingDown(dungeon, request.now));
    if (atOnce) {
        request.payDiamonds(finishNowPrice(dungeon));
        dungeon.OpenTime = request.now;
        dungeon.DungeonStatus = DUNGEON_OPEN;
    } else if (dungeon.DungeonStatus == DUNGEON_LOCKED) {
        unlockDungeon(request, dungeon);
    } else {
        upgradeDungeon(request, dungeon);
    }
    request.extra = Value::array({dungeon.DungeonIndex});
}

// ---- Killing a dungeon's enemies

// Returns the gold that a running kill pays, and notes it. From then on, the kill pays at least that much.
int64_t& promisedGold(ServerPlayer& player, const DungeonRecord& dungeon) {
    const BasicRecord& basic = player.basic.read();
    const CooldownRecord* fallen = player.events.read(COOL_DUNGEON_FALLEN);
    const int64_t gold =
        killGold(dungeon, dungeon.EnemyIndex, basic, thirdLocked(player), fallen ? fallen->Flag[flagOf(dungeon)] : 0,
                 elementBonus(dungeon, heroLookup(player)) + monthCardBonus(basic, serverNow()));
    int64_t& promised = player.event(COOL_DUNGEON_PROMISED, COOLDOWN_INFI).Flag[flagOf(dungeon)];
    return promised = std::max(promised, gold);
}

int64_t& waitingSpeedUp(ServerPlayer& player, const DungeonRecord& dungeon) {
    return player.event(COOL_DUNGEON_SPEED_TIME, COOLDOWN_INFI).Flag[flagOf(dungeon)];
}

// Ends a dungeon's speed-up when its enemy falls. The rest of its time is kept for the next kill.
void endSpeedUp(ServerPlayer& player, DungeonRecord& dungeon, int64_t fallen) {
    if (const int64_t left = speedUpLeft(dungeon, fallen)) waitingSpeedUp(player, dungeon) += left;
    dungeon.SpeedUpStartTime = dungeon.SpeedUpEndTime = 0;
}

struct DungeonNotes {
    ById<int64_t> tapsReported;  // when the client last reported taps, by dungeon
    static void registerKeys(Keys<DungeonNotes>& keys) {
        keys.registerKey("tapsReported", &DungeonNotes::tapsReported);
    }
};

// Returns how many seconds the taps since the client's last report can have taken off a kill. In a dungeon's first
// kill, which may belong to a lesson, each tap counts far more, so only the daily limit holds.
int64_t mostTapped(const Request& request, const DungeonRecord& dungeon) {
    // The most seconds that taps can take off a kill in one second. This is twice what the fastest finger manages.
    constexpr int64_t MOST_A_SECOND = 60;
    if (dungeon.EnemyKilled == 0) return ClickNumLimit;
    const int64_t reported = request.player.notes.read<DungeonNotes>().tapsReported.get(dungeon.DungeonIndex);
    return MOST_A_SECOND * (request.now - std::max(reported, dungeon.EnemyStartTime - 1));
}

// Shortens a kill by the seconds that the client reports for taps, up to two hours a day. Taps also pay a part of the
// kill's gold in advance.
void takeTaps(Request& request, DungeonRecord& dungeon, int64_t seconds, int64_t claimed) {
    if (dungeon.EnemyEndTime == 1) return;
    int64_t& used = request.player.today(COOL_DUNGEON_CLICK_LIMIT).value();
    const int64_t most =
        std::min({mostTapped(request, dungeon), ClickNumLimit - used, dungeon.EnemyEndTime - dungeon.EnemyStartTime});
    const int64_t cut = std::max<int64_t>(std::min(seconds, most), 0);
    if (cut > 0) request.player.notes.of<DungeonNotes>().tapsReported[dungeon.DungeonIndex] = request.now;
    used += cut;
    dungeon.EnemyEndTime -= cut;
    // The client rounds down the seconds that taps have saved. So the gold that it claims for them may be worth one
    // second more.
    const int64_t whole = promisedGold(request.player, dungeon),
                  earned = cut ? whole * (cut + 1) / lengthOfKill(dungeon) : 0;
    const int64_t gold = std::max<int64_t>(std::min({claimed, earned, whole - dungeon.ClickMoney}), 0);
    request.player.basic->Money += gold;
    dungeon.ClickMoney += gold;
    request.extra["clickingTime"] = cut;
    request.extra["clickingMoney"] = gold;
}

void startKill(Request& request, DungeonRecord& dungeon, int64_t enemy) {
    ServerPlayer& player = request.player;
    request.need(isDungeonOpen(dungeon, request.now) && !isKilling(dungeon), ERROR_INDEX);
    request.need(enemy >= 1 && enemy <= unlockedEnemies(dungeon.EnemyKilled), ERROR_INDEX);
    request.need(heroCount(dungeon) >= heroesNeeded(enemy));
    request.payMoney(attackPrice(dungeon, enemy));
    const double hp = dungeonEnemyHP(dungeon, enemy, thirdLocked(player), player.event(COOL_ROOKIE_TIME));
    int64_t seconds = killSeconds(hp, dungeonDamage(dungeon, heroLookup(player)));
    if (takesLessons(player.basic.read()))
        seconds = std::max(seconds, lessonKillSeconds(player.basic.read().RookieStepNew, dungeon));
    dungeon.DungeonStatus = DUNGEON_OPEN;
    dungeon.EnemyIndex = enemy;
    // An older build pays a kill without removing its promise, which isn't meant for the next one.
    player.event(COOL_DUNGEON_PROMISED, COOLDOWN_INFI).Flag[flagOf(dungeon)] = 0;
    promisedGold(player, dungeon);
    dungeon.EnemyStartTime = request.now;
    dungeon.EnemyEndTime = dungeon.OriginalEndTime = request.now + seconds;
    dungeon.Critical = std::min<int64_t>(dataOf(dungeon)->Critical, seconds / 5);
    // The player may have used a speed-up while no kill was running. Its time begins now, together with the kill.
    if (const int64_t fast = std::exchange(waitingSpeedUp(player, dungeon), 0)) {
        dungeon.SpeedUpStartTime = request.now;
        dungeon.SpeedUpEndTime = request.now + fast;
    }
}

void collect(Request& request, DungeonRecord& dungeon) {
    // The client's clock may be ahead. So the reward of a kill can be collected up to three seconds early. For a short
    // kill it is less, or the player could collect the reward at once.
    const int64_t tolerance = std::min<int64_t>(3, lengthOfKill(dungeon) / 5);
    const int64_t fallen = endOfKill(dungeon, dungeon.Critical);
    request.need(fallen <= request.now + tolerance);
    const int64_t gold = std::exchange(promisedGold(request.player, dungeon), 0);
    request.reward({MONEY, std::max<int64_t>(gold - dungeon.ClickMoney, 0)});
    request.reward({mirrorOf(dungeon)->GoodsID, dataOf(dungeon)->Number[size_t(dungeon.EnemyIndex - 1)]});
    ++dungeon.EnemyKilled;
    if (dungeon.EnemyIndex > 1 && thirdLocked(request.player) && takesLessons(request.player.basic.read()))
        request.player.event(COOL_DUNGEON_FALLEN, COOLDOWN_INFI).Flag[flagOf(dungeon)] |= 1 << dungeon.EnemyIndex;
    countWelfare(request.player, WELFARE_DUNGEON_KILLS);
    endSpeedUp(request.player, dungeon, fallen);
    dungeon.EnemyIndex = dungeon.EnemyEndTime = dungeon.EnemyStartTime = dungeon.OriginalEndTime = 0;
    dungeon.ClickMoney = dungeon.Critical = 0;
    const DungeonRecord* next = request.player.dungeons.read(dungeon.DungeonIndex + 1);
    if (dungeon.EnemyKilled == KILLS_FOR_KEYS && next && next->DungeonStatus == DUNGEON_LOCKED)
        request.extra["unlockFlag"] = true;
}

// Moves a hero to another dungeon after a kill was collected. If another hero holds the slot there, they are replaced.
void sendOn(Request& request, const DungeonRecord& from, const Value& move) {
    const int64_t hero = integer(field(move, "cardUUID")), slot = integer(field(move, "cardIndex"));
    const DungeonRecord* to = request.player.dungeons.read(integer(field(move, "desDungeon")));
    if (!to || to == &from || hero == 0 || !std::ranges::count(from.CardID, hero) || slot < 1 || slot > 4) return;
    const int64_t holder = to->CardID[size_t(slot - 1)];
    if (!takesHero(request, *to, holder)) return;
    const int64_t left = withdrawHero(request, from, hero);
    moveHero(request, to->DungeonIndex, holder ? holder : hero, slot, holder ? hero : 0);
    request.extra["resetCardInfo"] = {{"cardOrigDungeon", from.DungeonIndex},
                                      {"cardOrigIndex", left},
                                      {"cardDesDungeon", to->DungeonIndex},
                                      {"cardID", hero},
                                      {"cardIndex", slot},
                                      {"changeCardID", holder}};
}

void dungeonFight(Request& request) {
    const Value& mode = request.argument(1);
    DungeonRecord& dungeon = request.player.dungeons[request.integer(2)];
    const int64_t enemy = request.integer(3);
    request.own = dungeon.DungeonIndex;
    request.extra = {{"startOrEnd", mode}, {"DungeonIndex", dungeon.DungeonIndex}, {"EnemyIndex", enemy}};
    request.need(mode == 1 || (isKilling(dungeon) && dungeon.EnemyIndex == enemy), ERROR_INDEX);
    if (mode == 1) {
        startKill(request, dungeon, enemy);
    } else if (request.integer(4, 0) > 0) {  // ends the kill at once; its reward is collected later
        request.need(endOfKill(dungeon) > request.now);
        request.payDiamonds(instantKillPrice(dungeon, promisedGold(request.player, dungeon), request.now));
        endSpeedUp(request.player, dungeon, request.now);
        dungeon.EnemyEndTime = 1;
    } else {
        takeTaps(request, dungeon, decodeCut(request.integer(5, 0)), request.integer(6, 0));
        if (mode == 0) collect(request, dungeon), sendOn(request, dungeon, request.argument(8));
    }
    request.extra["EnemyEndTime"] = dungeon.EnemyEndTime;
}

void cutTime(Request& request) {
    DungeonRecord& dungeon = request.player.dungeons[request.integer(1)];
    request.need(isKilling(dungeon) && endOfKill(dungeon) > request.now);
    request.need(std::exchange(request.player.today(COOL_DUNGEON_CUT_TIME).Flag[flagOf(dungeon)], 1) == 0);
    if (const int64_t price = dragonStrikePrice(dungeon.DungeonIndex, request.player.basic.read()))
        request.payDiamonds(price);
    const int64_t before = endOfKill(dungeon);
    endSpeedUp(request.player, dungeon, request.now);
    dungeon.EnemyEndTime = request.now;
    request.extra = {{"dungeonIndex", dungeon.DungeonIndex},
                     {"localEndTime" + std::to_string(dungeon.DungeonIndex), before}};
}

void speed(Request& request) {
    ServerPlayer& player = request.player;
    DungeonRecord& dungeon = player.dungeons[request.integer(1)];
    const int64_t option = request.integer(2);
    request.need(option >= 1 && option <= 3 && dungeon.DungeonStatus != DUNGEON_LOCKED, ERROR_INDEX);
    const bool fresh = !player.event(COOL_DUNGEON_SPEED_ALL);
    int64_t& left = player.today(COOL_DUNGEON_SPEED_ALL).value();
    if (fresh) left = speedUpMinutes(player.vipLevel()) * 60;
    const int64_t seconds = SPEED_UP_SECONDS[size_t(option - 1)];
    request.need(left >= seconds);
    left -= seconds;
    request.extra["DungeonIndex"] = dungeon.DungeonIndex;
    if (isKilling(dungeon)) takeTaps(request, dungeon, request.integer(3, 0), request.integer(4, 0));
    if (!isKilling(dungeon) || endOfKill(dungeon) <= request.now) {
        waitingSpeedUp(player, dungeon) += seconds;
    } else if (dungeon.SpeedUpEndTime > request.now) {
        dungeon.SpeedUpEndTime += seconds;
    } else {
        // A dungeon's record holds only one speed-up. Before the new one replaces an earlier one, the time that the
        // earlier one has saved is subtracted from the end of the kill.
        dungeon.EnemyEndTime = endOfKill(dungeon);
        dungeon.SpeedUpStartTime = request.now, dungeon.SpeedUpEndTime = request.now + seconds;
    }
}

// Refuses to open a treasure box, because no dungeon ever holds one.
void randomReward(Request& request) { request.refuse(); }

// ---- Mirror bosses, which the mirror in a dungeon summons

void summon(Request& request) {
    DungeonRecord& dungeon =
        request.player.dungeons[request.integer(1) < FIRST_DUNGEON ? request.integer(1) + 1000 : request.integer(1)];
    auto mirror = mirrorOf(dungeon);
    request.need(isDungeonOpen(dungeon, request.now) && dungeon.BossID == 0);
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
    constexpr int64_t MOST_STARS = 7;
    request.rewardDrop(mirrorOf(dungeon)->Drop);
    dungeon.MirrorStar = std::min(dungeon.MirrorStar + 1, MOST_STARS);
    dungeon.BossID = 0;
    ++dungeon.BossKilledSum;
}

void dungeonUpload(Request& request) {
    closeFight(request, "mirrorBoss", 4, [&](const Value& about, bool honest) {
        DungeonRecord& dungeon = request.player.dungeons[integer(about)];
        // The player may have beaten the mirror boss by a sweep since this fight began.
        const bool won = honest && flag(request.argument(2)) && dungeon.BossID != 0;
        if (won) beatBoss(request, dungeon);
        request.extra = {{"finished", won}, {"rewardsTab", rewardTriples(field(request.extra, "rewardTab"))}};
    });
}

void dungeonClean(Request& request) {
    DungeonRecord& dungeon = request.player.dungeons[request.integer(1)];
    request.need(GetMirrorOpenSweep(request.player.basic.read()) && dungeon.BossKilledSum > 0 && dungeon.BossID != 0);
    beatBoss(request, dungeon);
    Value pass = Value::array();
    for (auto& [kind, entries] : field(request.extra, "rewardTab").items())
        for (const Value& entry : entries)
            pass.push_back({integer(at(entry, 1)) ? at(entry, 1) : Value(kind), at(entry, 2)});
    request.extra["reward"] = Value::array({pass});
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
    answer(SYS_DUNGEON, "cutEnemyTime", acknowledge);  // taps on enemies count only when `dungeonFight` reports them
    answer(SYS_DUNGEON, "randomReward", randomReward);
    answer(SYS_DUNGEON, "summon", summon);
    answer(SYS_DUNGEON, "readyGo", dungeonReadyGo);
    answer(SYS_DUNGEON, "upload", dungeonUpload);
    answer(SYS_DUNGEON, "clean", dungeonClean);
    everyLoad([](ServerPlayer& player) {
        // Older builds noted no promise when a kill began.
        for (auto& [index, dungeon] : player.dungeons.all())
            if (isKilling(dungeon)) promisedGold(player, dungeon);
    });
}
