// The world boss. From 12:00 to 22:00 all players fight the boss together, and the next boss replaces a beaten one.
#include "items/goods_record.h"
#include "modes/challenges/world_boss_rules.h"
#include "modes/mode_rewards.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/chat.h"
#include "server/answers/mails.h"
#include "server/fights.h"
#include "server/fortunes.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "social/chat_constants.h"

namespace {

constexpr double DAMAGE_OF_A_DAY = 5.4e8;  // the damage that all simulated players together do in a day

int64_t noonOf(int64_t day) { return day * ONE_DAY_SEC + 4 * HOUR; }
int64_t hourOf(int64_t time) { return calendarOf(time).hour; }

// ---- How much damage each player has done to the world boss

int64_t simulatedDamage(Server& server, int place, int64_t now) {
    // Each simulated player's share of the damage. All shares add up to about 1. They rise steeply towards the
    // strongest players, whom a real player needs months to match.
    constexpr double STEEP = 16;
    const double weight = std::pow(double(place + 1) / SIMULATED_PLAYERS, STEEP) * (STEEP + 1) / SIMULATED_PLAYERS;
    const double passed = std::clamp(double(now - noonOf(bossDay(now))) / (10 * HOUR), 0., 1.);
    // Random values that change each day: when this simulated player fights the boss, and how well.
    const double begins = .6 * luckOf(server, place, LUCK_WITH_BOSS, 2 * bossDay(now));
    const double form = .5 + luckOf(server, place, LUCK_WITH_BOSS, 2 * bossDay(now) + 1);
    return int64_t(DAMAGE_OF_A_DAY * weight * form * std::clamp((passed - begins) / .4, 0., 1.));
}

struct DamageOfADay {
    int64_t day = 0;
    int64_t damage = 0;
    static void registerKeys(Keys<DamageOfADay>& keys) {
        keys.registerKey("day", &DamageOfADay::day);
        keys.registerKey("damage", &DamageOfADay::damage);
    }
};
struct WorldBossNotes {
    DamageOfADay own;
    static void registerKeys(Keys<WorldBossNotes>& keys) { keys.registerKey("bossDamage", &WorldBossNotes::own); }
};

int64_t ownDamage(const ServerPlayer& player, int64_t now) {
    const DamageOfADay& own = player.notes.read<WorldBossNotes>().own;
    return own.day == bossDay(now) ? own.damage : 0;
}

// The damage that real players have done to the world boss. The ranking of all players is computed from it. It is kept
// for a week, because prizes are only paid at a player's next login.
struct SharedBoss {
    ById<ById<int64_t>> damage;  // damage to the boss, by day and player
    int64_t levelTold = 0;
    static void registerKeys(Keys<SharedBoss>& keys) {
        keys.registerKey("bossDamage", &SharedBoss::damage);
        keys.registerKey("bossLevel", &SharedBoss::levelTold);
    }
};

void shareDamage(Server& server, int64_t playerId, int64_t day, int64_t damage) {
    auto& days = server.shared().of<SharedBoss>().damage;
    days[day][playerId] = damage;
    days.keepLatest(7, day);
}

struct BossRow {
    int64_t id, damage, strength, level, face;
    std::string name;
};

std::vector<BossRow> ranking(Server& server, const ServerPlayer& player, int64_t now) {
    std::vector<BossRow> rows;
    const auto real = server.shared().read<SharedBoss>().damage.get(bossDay(now));
    for (const ProfilePtr& one : server.population.ranking(&PlayerProfile::strength, player)) {
        const int64_t damage = one->id == player.id ? ownDamage(player, now)
                               : one->simulated()   ? simulatedDamage(server, one->place, now)
                                                    : real.get(one->id);
        if (damage) rows.push_back({one->id, damage, one->strength, one->level, one->face, one->name});
    }
    std::ranges::stable_sort(rows, std::greater(), &BossRow::damage);
    return rows;
}

int64_t rankOf(const std::vector<BossRow>& rows, int64_t id) {
    auto own = std::ranges::find(rows, id, &BossRow::id);
    return own == rows.end() ? 0 : own - rows.begin() + 1;
}

Value rowValue(const BossRow& row) {
    return {{"damage", row.damage},
            {"fightStrenth", row.strength},
            {"playerLv", row.level},
            {"avatarIndex", row.face},
            {"playerName", row.name}};
}

Value page(const std::vector<BossRow>& rows, int64_t first, int64_t last) {
    Value players = Value::object();
    for (int64_t rank = std::max<int64_t>(first, 1);
         rank <= std::min<int64_t>({last, first + BOSS_RANKS_A_PAGE - 1, int64_t(rows.size())}); ++rank)
        players[std::to_string(rows[size_t(rank - 1)].id)] = rowValue(rows[size_t(rank - 1)]);
    return players;
}

// Returns the simulated player with the highest level. The world boss's level depends on it.
ProfilePtr highestPlayer(Server& server) {
    ProfilePtr highest = server.population.simulated(SIMULATED_PLAYERS - 1);
    for (int place = SIMULATED_PLAYERS - 2; place >= 0; --place)
        if (const ProfilePtr one = server.population.simulated(place); one->level > highest->level) highest = one;
    return highest;
}

int64_t bossLevel(Server& server) { return WORLD_BOSS_LEVELS[size_t(worldBossStep(highestPlayer(server)->level) - 1)]; }

struct Boss {
    int64_t kills, hp;
};
Boss bossNow(const std::vector<BossRow>& rows) {
    int64_t sum = 0;
    for (auto& row : rows) sum += row.damage;
    return {sum / WorldBossHPTab, WorldBossHPTab - sum % WorldBossHPTab};
}

Value info(Request& request) {
    const auto rows = ranking(request.server, request.player, request.now);
    const Boss boss = bossNow(rows);
    const int64_t rank = rankOf(rows, request.player.id);
    Value players{{"playerData", page(rows, 1, BOSS_RANKS_A_PAGE)}, {"selfRank", rank}};
    players["selfData"] = rank ? rowValue(rows[size_t(rank - 1)]) : Value{{"damage", 0}};
    return Value::array({BOSS_OPEN,
                         {{"index", boss.kills + 1},
                          {"bossData", {{"WorldBossLv", bossLevel(request.server)}, {"WorldBossHP", boss.hp}}},
                          {"playerData", players}}});
}

// ---- News about the world boss

constexpr int BOSS_KILLED = NoticeID(24), BOSS_HAS_GROWN = NoticeID(26), BOSS_AT_HALF = NoticeID(27),
              BOSS_AT_A_TENTH = NoticeID(28), BOSSES_OF_THE_DAY = NoticeID(29), BOSS_SURVIVED = NoticeID(30);

// Tells all players if the world boss was beaten, or has fallen to half or to a tenth of its health. `before` and
// `after` are the boss's states at two moments.
void tellBlows(Server& server, const Boss& before, const Boss& after, const std::string& striker) {
    auto passed = [&](int64_t mark) { return before.hp > mark && after.hp <= mark; };
    if (after.kills > before.kills) tellNews(server, BOSS_KILLED, Value::array({striker}));
    else if (passed(WorldBossHPTab / 10)) tellNews(server, BOSS_AT_A_TENTH, Value::array());
    else if (passed(WorldBossHPTab / 2)) tellNews(server, BOSS_AT_HALF, Value::array());
}

void tellBossDay(Server& server, const std::vector<BossRow>& rows) {
    const int64_t kills = bossNow(rows).kills;
    Value data = kills ? Value::array({kills}) : Value::array();
    for (size_t rank = 0; rank < std::min<size_t>(rows.size(), 3); ++rank) data.push_back(rows[rank].name);
    tellNews(server, kills ? BOSSES_OF_THE_DAY : BOSS_SURVIVED, data);
}

// Runs once a second, but acts only at each full minute. Tells all players how much the simulated players have hurt the
// world boss in the last minute, and names the best of them. At 22:00 it announces the day's result.
void watchBoss(Server& server) {
    constexpr int64_t MINUTE = 60;
    const int64_t now = serverNow();
    if (now % MINUTE != 0 || !bossCanBeFought(hourOf(now - MINUTE)) || server.playing().empty()) return;
    const ServerPlayer& anybody = *server.playing().front();
    const auto rows = ranking(server, anybody, now);
    if (!bossCanBeFought(hourOf(now))) return tellBossDay(server, rows);
    const auto best =
        std::ranges::find_if(rows, [&](auto& row) { return server.population.profile(row.id)->simulated(); });
    if (best != rows.end())
        tellBlows(server, bossNow(ranking(server, anybody, now - MINUTE)), bossNow(rows), best->name);

    const int64_t level = bossLevel(server), told = server.shared().read<SharedBoss>().levelTold;
    if (level == told) return;
    server.shared().of<SharedBoss>().levelTold = level;
    if (told != 0 && level > told) tellNews(server, BOSS_HAS_GROWN, Value::array({highestPlayer(server)->name, level}));
}

// ---- Fights against the world boss

void getWorldBossInfo(Request& request) { request.extra = info(request); }

void moreWorldBossRecord(Request& request) {
    const auto rows = ranking(request.server, request.player, request.now);
    request.extra["playerData"] = {{"playerData", page(rows, request.integer(1), request.integer(2))}};
}

void worldBossReadyGo(Request& request) {
    request.need(CheckOpenWorldBoss(request.player.basic.read()) && bossCanBeFought(hourOf(request.now)));
    int64_t& fights = request.player.today(COOL_WORLD_BOSS).value();
    request.need(fights < BOSS_FIGHTS_A_DAY);
    const CooldownRecord* pass = request.player.event(COOL_WORLD_BOSS_TIME);
    if (!pass || pass->value() <= 0) {
        const Reward entry =
            bossEntry(request.player.goodsCount(BOSS_ENTRY_STONE), request.player.goodsCount(STONE_SHARD));
        request.payGoods(entry.id, entry.count);
    }
    ++fights;
    openFight(request, "worldBoss", ArmyType_WorldBoss, {{"since", request.now}});
}

void worldBossUpload(Request& request) {
    constexpr int64_t TRIAL_COINS = 5, GOLD_COINS = 100;
    const Value& result = request.table(1);
    closeFight(request, "worldBoss", 2, [&](const Value&, bool honest) {
        const int64_t sent = integer(field(result, "damage"));  // the client sends the boss's damage as damage × 3 + 7
        const int64_t damage = honest && sent > 7 && (sent - 7) % 3 == 0 ? std::min((sent - 7) / 3, WorldBossHPTab) : 0;
        auto boss = [&] { return bossNow(ranking(request.server, request.player, request.now)); };
        const Boss met = boss();
        const int64_t before = ownDamage(request.player, request.now);
        if (before == 0 && damage > 0)
            request.server.later(request.player, noonOf(bossDay(request.now)) + 10 * HOUR - request.now, "bossPrizes");
        request.player.notes.of<WorldBossNotes>().own = {bossDay(request.now), before + damage};
        request.player.today(COOL_WORLD_BOSS).Flag[BOSS_DAMAGE] = before + damage;
        shareDamage(request.server, request.player.id, bossDay(request.now), before + damage);
        tellBlows(request.server, met, boss(), request.player.base.read().playerName);
        if (damage > 0) {
            request.reward({MONEY, GOLD_COINS});
            request.reward({CoinGoodsID.instanceCoin, TRIAL_COINS});
        }
        request.extra = {{"finish", damage > 0}, {"rewardsTab", rewardTriples(field(request.extra, "rewardTab"))}};
        request.extra["data"] = info(request);
    });
}

// Pays the prize for the player's rank among all who have fought the world boss today. This happens at 22:00, or at the
// player's next login after that. A fight that began in time still counts, so the prize waits for its result, but only
// for some minutes: if the player has closed the game, the result never comes.
void payRanking(Server& server, ServerPlayer& player, const Value&) {
    constexpr int64_t LONGEST_FIGHT = 300, PAUSE = 5;
    const KeptFight fight = lastFight(player, "worldBoss");
    if (fight.open && serverNow() - integer(field(fight.about, "since")) < LONGEST_FIGHT)
        return server.later(player, PAUSE, "bossPrizes");
    const int64_t day = player.notes.read<WorldBossNotes>().own.day, evening = noonOf(day) + 10 * HOUR;
    const int64_t rank = rankOf(ranking(server, player, evening), player.id);
    if (rank == 0) return;
    sendRewards(player, "世界首领排名奖励",
                "讨伐首领的战斗已结束，主公伤害排名第" + std::to_string(rank) + "，特发奖励，请查收。",
                WorldBossRankTab.forRank(rank).rewards);
}

// ---- Rewards for damage to the world boss and for taking part

bool claimDamage(Request& request, int64_t row, const Boss& boss) {
    const RewardTier& tier = WorldBossDamageRewardTab[row];
    if (tier.rewards.empty() || !bossCanBeVisited(hourOf(request.now)) ||
        ownDamage(request.player, request.now) < tier.needs())
        return false;
    int64_t& claimed = request.player.today(joinedId(COOL_WORLD_BOSS_REWARD, row)).value();
    if (claimed) return false;
    claimed = 1;
    const int64_t percent = std::llround(100 * bossKillGoal(bossLevel(request.server), boss.kills).factor);
    for (Reward reward : tier.rewards) {
        reward.count = (reward.count * percent + 99) / 100;  // rounded up, so that the bonus also raises small rewards
        request.reward(reward);
    }
    return true;
}

void worldBossReward(Request& request) {
    request.need(
        claimDamage(request, request.integer(1), bossNow(ranking(request.server, request.player, request.now))));
}

void worldBossRewardDir(Request& request) {
    const Boss boss = bossNow(ranking(request.server, request.player, request.now));
    bool any = false;
    for (int64_t row = 1; row <= WorldBossDamageRewardTab.size(); ++row) any |= claimDamage(request, row, boss);
    request.need(any);
    request.sumUpRewards();
}

void sevenDaySign(Request& request) {
    CooldownRecord* sign = request.player.event(COOL_WORLD_BOSS_SIGN);
    request.need(sign && sign->Flag[BOSS_DAYS_CLAIMED] < sign->Flag[BOSS_DAYS_SIGNED]);
    request.reward(WorldBossSignSevenDayRewardTab[++sign->Flag[BOSS_DAYS_CLAIMED]].rewards);
}

void countSignDay(Server&, ServerPlayer& player) {
    if (CooldownRecord* sign = player.event(COOL_WORLD_BOSS_SIGN))
        sign->Flag[BOSS_DAYS_SIGNED] = std::min<int64_t>(sign->Flag[BOSS_DAYS_SIGNED] + 1, 7);
}

void worldBossDailySign(Request& request) {
    const int64_t row = request.integer(1), id = joinedId(COOL_WORLD_BOSS_DAILY_SIGN, row);
    const RewardTier& tier = WorldBossSignDailyRewardTab[row];
    const CooldownRecord* fights = request.player.event(COOL_WORLD_BOSS);
    request.need(!tier.rewards.empty() && fights && fights->value() >= tier.needs() && !request.player.event(id));
    request.player.today(id);
    request.reward(tier.rewards);
}

}  // namespace

void loadWorldBossAnswers() {
    answer(SYS_INSTANCE, "getWorldBossInfo", getWorldBossInfo);
    answer(SYS_INSTANCE, "moreWorldBossRecord", moreWorldBossRecord);
    answer(SYS_INSTANCE, "WorldBossReadyGo", worldBossReadyGo);
    answer(SYS_INSTANCE, "WorldBossUpload", worldBossUpload);
    answer(SYS_INSTANCE, "inspire", acknowledge);
    answer(SYS_INSTANCE, "worldBossReward", worldBossReward);
    answer(SYS_INSTANCE, "worldBossRewardDir", worldBossRewardDir);
    answer(SYS_INSTANCE, "worldBossSevenDaySign", sevenDaySign);
    answer(SYS_INSTANCE, "worldBossDailySign", worldBossDailySign);
    onTime("bossPrizes", payRanking);
    everyDay(countSignDay);
    whilePlayed(watchBoss);
}
