// The simulated player in the older town: its campaign, caves, trials, tower, expedition, forge and arena, and the
// rewards of its events.
#include "battle/fight_setups.h"
#include "battle/result_upload.h"
#include "guild/union/union_rules.h"
#include "heroes/card_mgr.h"
#include "heroes/older/older_rules.h"
#include "heroes/raise_prices.h"
#include "home/town/dungeon_rules.h"
#include "items/older/piece_rules.h"
#include "modes/arena/arena_requests.h"
#include "modes/arena/older/ladder_rules.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/march_mgr.h"
#include "modes/challenges/older/climb_rules.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "runtime/game_clock.h"
#include "server/line_ups.h"
#include "shop/activities/activity_rewards.h"
#include "shop/older/lucky_draw.h"
#include "shop/prices.h"
#include "tools/balance/habits.h"

namespace {

// True on Monday and Tuesday once the welfare event is open. It then counts stages of both kinds, kills in the caves
// and expeditions.
bool isWelfareDay(const Player& player) {
    return player.basic().RoleLV >= OpenLv_Welfare && weekdayOf(serverNow()) >= 1 && weekdayOf(serverNow()) <= 2;
}

// ---- The campaign. The stamina that new stages leave is spent on won ones, for their materials

void sweepCampaign(Player& player, int64_t mode) {
    player.errand = "campaign";
    auto missions = missionsOf(mode);
    for (int64_t mission : std::views::reverse(missions))
        while (player.tries(SYS_MAP, "clean", mission, 1)) {
        }
}

// ---- The caves

void manCaves(Player& player) {
    const auto& caves = player.records().dungeons.all();
    for (const CardRecord* hero : heroesOf(player.records())) {
        if (std::ranges::any_of(caves, [&](auto& one) { return std::ranges::count(one.second.CardID, hero->UUID); }))
            continue;
        int64_t emptiest = 0, fewest = 4;
        for (auto& [index, cave] : caves)
            if (isDungeonOpen(cave, serverNow()) && heroCount(cave) < fewest)
                emptiest = index, fewest = heroCount(cave);
        if (emptiest) player.ask(SYS_DUNGEON, "setCard", emptiest, hero->UUID, fewest + 1);
    }
}

// Fights a cave's boss. The player summons only a boss that they can beat, since it keeps the cave from being raised.
void fightMirrorBoss(Player& player, const DungeonRecord& cave) {
    const auto mirror = mirrorOf(cave);
    if (player.strength() >= mirror->Fighting) player.tries(SYS_DUNGEON, "summon", cave.DungeonIndex);
    lineUpFor(player, ArmyType_DungeonBoss);
    if (cave.BossID == 0 || !player.tries(SYS_DUNGEON, "readyGo", cave.DungeonIndex)) return;
    CombatData lair{.armyIndex = ArmyType_DungeonBoss,
                    .Chart = dataOf(cave)->Chart,
                    .PlusStatsID = mirror->PlusStatsID,
                    .dungeonIndex = cave.DungeonIndex};
    setEnemies(lair, mirror->CardID, int(cave.BossID));
    fightAndReport(player, CombatTypeMirror, std::move(lair), SYS_DUNGEON, "upload");
}

// Sends heroes into the caves, which are the town's dungeons, and starts to kill an enemy in each. Taps shorten this,
// as long as the day's taps last.
void tendCaves(Player& player) {
    player.errand = "caves";
    manCaves(player);
    // True while the welfare event counts kills. The player then chooses the first enemy, who dies fastest.
    const bool quick = isWelfareDay(player);
    for (auto& [index, cave] : player.records().dungeons.all()) {
        if (cave.EnemyIndex)
            player.tries(SYS_DUNGEON, "dungeonFight", 0, index, cave.EnemyIndex, 0, encodeCut(ClickNumLimit));
        if (cave.EnemyIndex) continue;
        // A cleared cave can be raised, which makes its boss stronger, too.
        const auto nextBoss = Repository.Mirror[mirrorOf(cave)->ID + 1];
        if (cave.DungeonStatus == DUNGEON_LOCKED || (nextBoss && player.strength() >= nextBoss->Fighting))
            player.tries(SYS_DUNGEON, "setStatus", index);
        fightMirrorBoss(player, cave);
        for (int64_t enemy = quick ? 1 : 3; enemy > 0; --enemy)
            if (player.tries(SYS_DUNGEON, "dungeonFight", 1, index, enemy)) break;
    }
}

// ---- The town's trials: first new levels, then all remaining tries on the best level that is won

void visitTownTrials(Player& player) {
    player.errand = "town's trials";
    constexpr int LEVELS = 6;
    for (int64_t first : {100011, 100021}) {
        auto fights = [&](int64_t id) {
            lineUpFor(player, id);
            if (!player.tries(SYS_INSTANCE, "FBreadyGo", id, id % 10)) return false;
            CombatData data = trialCombatData(int(id));
            data.isOlderMode = true;
            return fightAndReport(player, CombatTypeInstance, std::move(data), SYS_INSTANCE, "FBUpload");
        };
        auto isWon = [&](int64_t id) { return player.records().instances.read(id)->Level > 0; };
        int64_t next = first;
        while (next < first + LEVELS && isWon(next)) ++next;
        while (next < first + LEVELS && fights(next)) ++next;
        while (next > first && fights(next - 1)) {
        }
    }
}

// ---- The town's endless tower

void climbEndlessTower(Player& player) {
    player.errand = "endless tower";
    lineUpFor(player, ArmyType_Tower);
    for (;;) {
        const int64_t floor = std::max<int64_t>(player.flags(COOL_ENDLESSTOWER_CLIMB)[CLIMB_FLOOR], 1);
        if (!player.tries(SYS_BASIC, "towerReadyGo", floor, InvalidStatsID, InvalidStatsID)) return;
        if (!fightAndReport(player, CombatTypeTower, towerCombatData(int(floor)), SYS_BASIC, "towerUpload")) return;
        player.ask(SYS_BASIC, "towerReward");
    }
}

// ---- The expedition, until the first defeat

void goOnExpedition(Player& player) {
    player.errand = "expedition";
    if (!player.tries(SYS_MARCH, "reset")) return;
    lineUpFor(player, ArmyType_March);
    for (auto& [id, camp] : player.records().march.all()) {
        if (!player.tries(SYS_MARCH, "readyGo", id)) return;
        CombatData data{.armyIndex = ArmyType_March, .marchID = id};
        setEnemies(data, std::vector<int>(camp.EnemyId.begin(), camp.EnemyId.end()), 0,
                   getMarchEnemyLv(id, player.basic().RoleLV));
        if (!fightAndReport(player, CombatTypeMarch, std::move(data), SYS_MARCH, "upload")) return;
        player.ask(SYS_MARCH, "reward", id);
    }
}

// ---- The forge, and the chest that gives most of its materials

void drawSilver(Player& player) {
    constexpr int64_t KEPT = 30000;
    player.errand = "silver chest";
    auto isFree = [&] {
        const auto day = player.flags(COOL_LUCKY_MONEY_TIMES);
        return day[FREE_DRAWS_USED] < FREE_SILVER_DRAWS && day[NEXT_FREE_DRAW] <= serverNow();
    };
    while ((isFree() || (player.inTown && player.basic().Money > KEPT)) &&
           player.tries(SYS_PACKAGE, "lucky", "money", 1)) {
    }
}

// Raises heroes or pieces of equipment step by step, always the lowest one that can be raised. `height` says how far
// one is raised.
template <class Record>
void raiseLeast(std::vector<const Record*> all, auto height, const std::function<bool(const Record&)>& raise) {
    do std::ranges::stable_sort(all, {}, [&](const Record* one) { return std::invoke(height, *one); });
    while (std::ranges::any_of(all, [&](const Record* one) { return raise(*one); }));
}

// ---- The town's arena, where the player attacks the best of the rivals who don't look stronger

void climbLadder(Player& player) {
    player.errand = "arena of ranks";
    for (int64_t army : {ArmyType_PVP, ArmyType_PVPDefence}) lineUpFor(player, army);
    if (!player.tries(SYS_BASIC, "pvpRecommend", true)) return;
    const int64_t length = integer(field(player.answer, "RankCount"));
    // Chooses the arena's ranks that the player may attack: the best rank of a range, and the next one if the same
    // range is asked for again.
    std::map<int64_t, int64_t> chosen;
    const ArenaRanks rivals = chooseOpponents(
        player.basic().rank, length, [&](int64_t from, int64_t to) { return from + chosen[from]++ % (to - from + 1); });
    const Value known = player.ask(SYS_BASIC, "pvpInfo", rivals[0], rivals[1], rivals[2], rivals[3]);
    auto isStronger = [&](size_t rival) {
        const Value& summary = at(at(known, TOP_TEN + 1 + int64_t(rival)), ENTRY_SUMMARY);
        return integer(at(summary, SUMMARY_STRENGTH)) > player.strength();
    };
    size_t rival = 0;
    while (rival + 1 < rivals.size() && isStronger(rival)) ++rival;
    if (!player.tries(SYS_BASIC, "PVPReadyGo", rivals[rival], int(ARENA_CHALLENGE))) return;
    CombatData duel{.rankInfo = field(player.answer, "rankInfo"),
                    .seqData = number(field(player.answer, "currTime")),
                    .armyIndex = ArmyType_PVP,
                    .isOlderMode = true};
    GameScene world(CombatTypeArena);
    world.combatData = std::move(duel);
    const bool won = player.fight(world);
    CheckCardsBeforeFighting(ArmyType_PVP);
    Value report = reportOf(world, 0, won, 0);
    report.push_back(fightCheck.CheckErrorCardStats);
    report.push_back(fightCheck.CheckFightStrength);
    player.askWith(SYS_BASIC, "PVPUpload", report);
}

void claimLadderRewards(Player& player) {
    player.errand = "arena's rewards";
    player.tries(SYS_BASIC, "PVPReadyGo", 1, int(ARENA_WORSHIP_ALL));
    player.tries(SYS_BASIC, "pvpScore", -1);
    for (int64_t best = 1; best <= PVPTable_Reward.size(); ++best) player.tries(SYS_BASIC, "pvpReward", best);
}

// ---- The union (a players' guild): joining the best one, red packets, dice, and free training places

void visitUnion(Player& player) {
    constexpr int64_t BEGIN = 1, COLLECT = 0;
    player.errand = "union";
    if (player.basic().unionID == 0) {
        const Value unions = player.ask(SYS_BASIC, "unionInfo", 0, 1, UNION_PAGE);
        for (const Value& row : field(field(unions, "unionData"), "4"))
            if (integer(field(row, "9")) == UNION_OPEN) player.tries(SYS_BASIC, "joinUnion", field(row, "1"));
    }
    for (int kind = 1; kind <= PACKET_KINDS; ++kind) player.tries(SYS_BASIC, "getUnionRed", kind);
    while (player.tries(SYS_BASIC, "unionLucky", int(DICE_ROLL)))
        player.ask(SYS_BASIC, "unionLucky", int(DICE_COLLECT));
    for (const CardRecord* hero : heroesOf(player.records()))
        if (hero->Practicing) player.tries(SYS_CARD, "practicing", hero->UUID, COLLECT, hero->PracticingIndex);
    for (int place = 1; PRACTISING_PLACES[size_t(place - 1)].price == 0; ++place)
        for (const CardRecord* hero : player.march())
            if (player.tries(SYS_CARD, "practicing", hero->UUID, BEGIN, place)) break;
}

// ---- Buying gold coins for diamonds, as long as they cost more in the main screen's shops

void buyCoins(Player& player) {
    constexpr int64_t COINS_A_DIAMOND = 35;
    player.errand = "bought coins";
    for (;;) {
        const int64_t cost = DianJinCostData[player.flags(COOL_BUY_MONEY)[0] + 1],
                      get = moneyForGold(player.basic().RoleLV);
        const Value purchase = Value::array({Value{{"cost", cost}, {"get", get}}});
        if (get < cost * COINS_A_DIAMOND || spareDiamonds(player) < cost ||
            !player.tries(SYS_BASIC, "buyMoney", purchase))
            return;
    }
}

// ---- Raising skills from level 40 on, which costs less in the town than on the main screen

void raiseSkills(Player& player) {
    constexpr int64_t COINS_A_BOOK = 75, LAST_CHEAP_LEVEL = 40;
    player.errand = "skill levels";
    for (const CardRecord* hero : player.march())
        for (;;) {
            const int64_t level = hero->SkillLv[0], price = Repository.Expend[level + 1]->SkillExpend[0],
                          saved = skillBooks(level) * COINS_A_BOOK - price;
            if (level < LAST_CHEAP_LEVEL || saved <= 0 || !player.tries(SYS_CARD, "upSkill", hero->UUID, 1)) break;
            player.ledger.of("gold coins").gained[player.errand] += double(saved);
        }
}

// ---- The town's free gifts

void takeGifts(Player& player) {
    player.errand = "town's gifts";
    player.tries(SYS_BASIC, "DailySign");
    player.tries(SYS_BASIC, "GetShareReward");
    player.tries(SYS_BASIC, "wheelOfFortune", 1);
    for (int meal = 1; meal <= int(MEAL_HOURS.size()); ++meal) player.tries(SYS_BASIC, "getDailyStamina", meal);
}

}  // namespace

bool fightNextStage(Player& player, int64_t mode) {
    player.errand = "campaign";
    const int64_t mission = missionOfKey(frontierOf(player.records().maps.all(), mode));
    if (mission == 0 || !player.tries(SYS_MAP, "readyGo", mission)) return false;
    CombatData stage = campaignCombatData(mission, player.answer);
    const int64_t key = STAGE_KEY + stage.wayPoint;
    if (!fightAndReport(player, CombatTypeMap, std::move(stage), SYS_MAP, "upload", key)) return false;
    player.tries(SYS_MAP, "getBoxReward", mission);
    for (int chest = 1; chest <= 3; ++chest)
        player.tries(SYS_MAP, "getStarReward", mode, chapterOfMission(mission), chest);
    return true;
}

void raiseQualities(Player& player) {
    player.errand = "forge";
    raiseLeast<CardRecord>(player.march(), &CardRecord::Quality, [&](const CardRecord& hero) {
        return player.tries(SYS_CARD, "updateCardQuality", hero.UUID);
    });
    std::vector<const ItemRecord*> pieces;
    for (const CardRecord* hero : player.march())
        for (int64_t uuid : hero->ItemID)
            if (const ItemRecord* piece = player.records().items.read(uuid)) pieces.push_back(piece);
    raiseLeast<ItemRecord>(pieces, &ItemRecord::Level, [&](const ItemRecord& piece) {
        return player.tries(SYS_ITEM, "LvUpToMax", piece.UUID) || player.tries(SYS_ITEM, "QualityUp", piece.UUID);
    });
    // Goals ask for stars on twelve pieces at most, so the pieces of two heroes come first.
    const size_t first = std::min<size_t>(pieces.size(), 12);
    for (const auto& some : {std::vector(pieces.begin(), pieces.begin() + std::ptrdiff_t(first)), pieces})
        raiseLeast<ItemRecord>(some, starOfPiece,
                               [&](const ItemRecord& piece) { return player.tries(SYS_ITEM, "StarUp", piece.UUID); });
}

// Plays in the older town until the time `until`. Only players who use its forge (`inTown`) pay for draws from the
// silver chest, which gives materials for the forge.
void visitTown(Player& player, double until) {
    constexpr double LOOK = 20;
    takeGifts(player);
    buyCoins(player);
    if (!player.inTown) raiseSkills(player);
    for (int64_t mode : {2, 1})
        while (fightNextStage(player, mode)) {
        }
    // The welfare event counts both kinds of stages, so the player sweeps normal stages first on Monday and elite ones
    // on Tuesday. On other days, elite stages are worth more and come first.
    const int64_t first = weekdayOf(serverNow()) == 1 ? 1 : 2;
    for (int64_t mode : {first, 3 - first}) sweepCampaign(player, mode);
    // During the welfare event, a player who lives in the town first uses their time for the kills that the event
    // counts. So trials and the endless tower are left out.
    if (!player.inTown || !isWelfareDay(player)) visitTownTrials(player), climbEndlessTower(player);
    goOnExpedition(player);
    visitUnion(player);
    while (serverNow() < until) {
        climbLadder(player);
        tendCaves(player);
        drawSilver(player);
        player.pass(LOOK);
    }
    claimLadderRewards(player);
}
