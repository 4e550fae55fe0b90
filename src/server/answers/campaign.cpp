#include "server/answers/campaign.h"

#include "heroes/card_record.h"
#include "items/drops.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/campaign_rewards.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/stage_run.h"
#include "modes/mission_types.h"
#include "server/answers.h"
#include "server/answers/lessons.h"
#include "server/answers/older_heroes.h"
#include "server/answers/older_shops.h"
#include "server/answers/puzzle.h"
#include "server/answers/welfare.h"
#include "server/fights.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace {

// ---- Stages of the campaign

void takeStamina(Request& request, int64_t amount, bool noMoreThanHeld = false) {
    addStamina(*request.player.basic, 0);  // adds the stamina that has grown back until now
    const int64_t held = request.player.basic.read().Stamina;
    request.pay(&BasicRecord::Stamina, noMoreThanHeld ? std::min(amount, held) : amount);
}

int64_t& playsToday(ServerPlayer& player, int64_t mission) {
    return player.today(joinedId(COOL_NORMAL_MAP, mission)).value();
}

std::vector<Reward> dropsOf(const MissionRow& mission, bool first, std::mt19937& luck) {
    std::vector<Reward> drops;
    for (int drop : {mission.SpecialID, mission.Reward1, mission.Reward, first ? mission.FirstKill : 0})
        std::ranges::copy(rollDrop(drop, luck), std::back_inserter(drops));
    return drops;
}

// Pays the coins and the experience that every victory on a stage brings. The screens show these in their heading, so
// they aren't in the list of rewards.
void payStage(Request& request, const MissionRow& mission) {
    request.reward({{MONEY, mission.Money}, {EXP, mission.Exp}});
    countWelfare(request.player,
                 modeOfMission(mission.ID) == MissionType_Normal ? WELFARE_STAGES : WELFARE_ELITE_STAGES);
}

// Pays the rewards that a campaign stage drops. Returns them as a list, which the client shows after a sweep (victories
// without a fight). With doubled rewards, the stage's coins are paid a second time.
Value payDrops(Request& request, const MissionRow& mission, bool first, std::mt19937& luck) {
    std::vector<Reward> rewards = dropsOf(mission, first, luck);
    if (dropsAreDoubled(request.player.basic.read(), modeOfMission(mission.ID))) {
        for (Reward& reward : rewards) reward.count *= 2;
        rewards.push_back({MONEY, mission.Money});
    }
    request.reward(rewards);
    Value list = Value::array();
    for (const Reward& reward : rewards)
        if (reward.count > 0) list.push_back({idOrWord(reward), reward.count});
    return list;
}

// Pays what only a fight brings, not a sweep: experience for the heroes who took part, and a new hero for the first
// victory on three of the stages.
void payHeroes(Request& request, const MissionRow& mission, bool first) {
    static const std::map<int64_t, int64_t> GIFTS{{100101, 50200024}, {100106, 50200020}, {100203, 50100011}};
    ServerPlayer& player = request.player;
    for (const CardRecord& hero : profileOf(player, ArmyType_Campaign).heroes)
        gainHeroExperience(player, player.cards[hero.UUID], mission.CardExp);
    if (first && GIFTS.contains(mission.ID) && !pupilHasHero(player, GIFTS.at(mission.ID)))
        request.reward({GIFTS.at(mission.ID), 1});
}

void campaignReadyGo(Request& request) {
    if (puzzle::levelReadyGo(request)) return;
    ServerPlayer& player = request.player;
    const int64_t mission = request.integer(1), key = getKeyWithDataID(mission);
    request.need(key && key <= frontierOf(player.maps.all(), key / 1000), ERROR_INDEX);
    request.need(chapterOfMission(mission) <= lastOpenChapter(player.maps.all(), key / 1000), ERROR_INDEX);
    if (!player.maps.has(key)) player.maps.add({key});
    auto row = Repository.Mission[mission];
    request.need(player.basic.read().RoleLV >= row->MinLv);
    request.need(row->Frequency == 0 || playsToday(player, mission) < row->Frequency);
    takeStamina(request, row->Consume, lessonsLeadTo(player.basic.read(), player.maps.all(), key));
    const uint32_t seed = request.server.random();
    openFight(request, "campaign", 0,
              {{"key", key}, {"since", request.now}, {"day", player.gameDay()}, {"luck", seed}});
    request.own = key;
    request.extra["key"] = key;
    std::mt19937 luck(seed);
    request.extra["dropTable"] = dropTable(dropsOf(*row, player.maps[key].honorPve <= 0, luck));
}

void campaignClean(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t mission = request.integer(1), times = request.integer(2), key = getKeyWithDataID(mission);
    request.need(key && player.maps[key].honorPve > 0 && times >= 1 && times <= 50, ERROR_INDEX);
    auto row = Repository.Mission[mission];
    const BasicRecord& basic = player.basic.read();
    request.need(sweepIsOpen(player.maps.all(), basic) && player.maps[key].honorPve >= starsForSweep(basic));
    request.need(times == 1 || GetBatchSweep(basic));
    int64_t& plays = playsToday(player, mission);
    request.need(row->Frequency == 0 || plays + times <= row->Frequency);
    takeStamina(request, row->Consume * times);
    plays += times;
    Value passes = Value::array(), more = Value::array();
    const int64_t level = basic.RoleLV;
    for (int64_t n = 0; n < times; ++n) {
        payStage(request, *row);
        passes.push_back(payDrops(request, *row, false, request.server.random));
        more.push_back(Value::array());
    }
    request.extra = {{"wayPoint", mission},
                     {"count", times},
                     {"reward", passes},
                     {"exReward", more},
                     {"lvUpFlag", player.basic.read().RoleLV > level}};
}

void resetPlayCount(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t mission = missionOfKey(request.integer(1));
    request.need(modeOfMission(mission) == MissionType_Elite, ERROR_INDEX);
    int64_t& resets = player.today(joinedId(COOL_MAP_RESET, mission)).value();
    int64_t& plays = playsToday(player, mission);
    request.need(plays >= Repository.Mission[mission]->Frequency && resets < PVEResetTab[player.vipLevel()]);
    request.payDiamonds(stageResetPrice(mission, resets++));
    plays = 0;
}

// ---- Rewards for the stars that the player has earned on campaign stages

void getStarReward(Request& request) {
    const int64_t type = request.integer(1), chapter = request.integer(2), chest = request.integer(3);
    request.need((type == 1 || type == 2) && chapter >= 1 && chapter <= 4 && chest >= 1 && chest <= 3, ERROR_INDEX);
    const int64_t stars = starsOfChapter(request.player.maps.all(), type, chapter);
    const int64_t first = getKeyWithDataID(missionId(type, chapter, 1));
    const RewardTier& tier = MapStarRewardTab(type, chapter)[chest];
    std::string& taken = request.player.maps[first].GetFlag;
    taken.resize(3, '0');
    request.need(stars >= tier.needs() && taken[size_t(chest - 1)] == '0');
    taken[size_t(chest - 1)] = '1';
    request.reward(tier.rewards);
}

void getBoxReward(Request& request) {
    const int64_t mission = request.integer(1);
    MapRecord& record = request.player.maps[getKeyWithDataID(mission)];
    request.need(record.IsGetPve == BOX_CLAIMABLE);
    record.IsGetPve = BOX_CLAIMED;
    for (const RewardTier& box : MissionEliteBoxReward)
        if (box.needs() == mission) request.reward(box.rewards);
}

void starAchi(Request& request) {
    int64_t& claimed = request.player.event(COOL_MISSION_STAR, COOLDOWN_INFI).value();
    const RewardTier tier = starAchievement(claimed);
    request.need(request.player.basic.read().StarCount >= tier.needs());
    ++claimed;
    request.reward(tier.rewards);
}

}  // namespace

bool hasBeatenCampaign(const ServerPlayer& player, int64_t mission) {
    const MapRecord* record = player.maps.read(getKeyWithDataID(mission));
    return record && record->honorPve > 0;
}

void needBuilding(Request& request, Building building) {
    request.need(isBuildingOpen(building, request.player.basic.read().RoleLV, request.player.maps.all()));
}

bool campaignUpload(Request& request) {
    ServerPlayer& player = request.player;
    const KeptFight fight = lastFight(player, "campaign");
    const int64_t key = integer(field(fight.about, "key"));
    // If the client sends the result of a campaign fight twice, the second one finds no open fight. It must not be
    // taken for the result of a fight on the main screen, which uses the same operation.
    const bool isOpen = fight.open && integer(field(request.argument(1), "wayPoint")) == STAGE_KEY + key;
    if (!isOpen && field(request.argument(1), "MissionID").is_null()) return false;
    closeFight(request, "campaign", 0, [&](const Value& about, bool) {
        const bool won = isOpen && flag(field(request.argument(1), "finish"));
        request.extra["finished"] = won;
        if (!won) return;
        MapRecord& record = player.maps[key];
        const int64_t mission = missionOfKey(key), passed = request.now - integer(field(about, "since"));
        const bool first = record.honorPve <= 0;
        // A quick victory on a campaign stage earns more stars. The client reports how long the player has fought,
        // because pauses and a lost connection don't count.
        const int64_t seconds = std::min(integer(field(request.argument(1), "seconds"), passed), passed);
        const int64_t stars = seconds <= 60 ? 3 : seconds <= 90 ? 2 : 1;
        player.basic->StarCount += std::max<int64_t>(stars - std::max<int64_t>(record.honorPve, 0), 0);
        record.honorPve = std::max(record.honorPve, stars);
        ++record.playCountPve;
        // A fight uses a play of the day on which it began.
        if (integer(field(about, "day"), player.gameDay()) == player.gameDay()) ++playsToday(player, mission);
        if (first) record.IsGetPve = BOX_CLAIMABLE;
        if (missionOfKey(key + 1) && !player.maps.has(key + 1)) player.maps.add({key + 1});
        std::mt19937 luck(uint32_t(integer(field(about, "luck"))));
        payDrops(request, *Repository.Mission[mission], first, luck);
        request.extra["rewardsTab"] = rewardTriples(field(request.extra, "rewardTab"));
        payStage(request, *Repository.Mission[mission]);
        payHeroes(request, *Repository.Mission[mission], first);
        request.extra["honor"] = stars;
        const bool chapterPassed = first && !Repository.Mission[mission + 1];
        request.extra["passed"] = chapterPassed;
        if (chapterPassed) openMysteryChest(request);
    });
    return true;
}

void loadCampaignAnswers() {
    answer(SYS_MAP, "readyGo", campaignReadyGo, BOTH_GAMES);
    answer(SYS_MAP, "clean", campaignClean);
    answer(SYS_MAP, "resetPlayCount", resetPlayCount);
    answer(SYS_MAP, "getStarReward", getStarReward);
    answer(SYS_MAP, "getBoxReward", getBoxReward);
    answer(SYS_MAP, "starAchi", starAchi);
}
