// The trials: attempts, fights, and the reward multiplier that the player draws for each family of trials.
#include "battle/rules/damage_trial.h"
#include "heroes/card_record.h"
#include "items/drops.h"
#include "modes/challenges/mirror_trial.h"
#include "modes/challenges/trial_rules.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/campaign.h"
#include "server/fights.h"
#include "server/player_profile.h"
#include "server/server.h"

namespace {

// Returns the family of a trial on the main screen, 1 to 3; 0 for a trial that only the town offers.
int64_t familyOf(int64_t id) { return trialBaseOf(id) == trialId(int(id / 100000), 1) ? id / 100000 : 0; }

std::vector<Reward> dropsOf(int64_t id, int64_t seed) {
    std::mt19937 luck{uint32_t(seed)};
    std::vector<Reward> drops;
    for (int drop : Repository.Instance[id]->DropID) std::ranges::copy(rollDrop(drop, luck), std::back_inserter(drops));
    return drops;
}

// The reward multiplier, in percent, that the player has drawn today for this trial's family.
int64_t drawnPercent(ServerPlayer& player, int64_t id) {
    const int64_t family = familyOf(id);
    const CooldownRecord* drawn = family ? player.event(COOL_FB1_REWARD_LV + family - 1) : nullptr;
    return drawn ? drawn->value() : 100;
}

// Returns which two enemy line-ups were drawn for today's mirror trial, as rows of `InstanceConfig`. The list is empty
// before they are drawn.
Value mirrorRows(ServerPlayer& player) {
    const CooldownRecord* drawn = player.event(COOL_INSTANCE_4_INDEX);
    return drawn ? Value{drawn->Flag[MIRROR_FIRST_ROW], drawn->Flag[MIRROR_SECOND_ROW]} : Value::array();
}

void trialReadyGo(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t id = request.integer(1);
    auto row = Repository.Instance[id];
    request.need(row && player.instances.has(id), NO_SUCH_TRIAL);
    request.need(getFBTodayIsOpen(request.now, trialOpenDays(id)), TRIAL_CLOSED_TODAY);
    request.need(player.basic.read().RoleLV >= row->UnlockLevel && player.basic.read().MaxMap > row->UnlockNumber);
    if (const int64_t family = familyOf(id)) request.need(CheckOpenTrial(player.basic.read(), family));
    else needBuilding(request, Building_SLT);
    // A trial's next level opens when the player has won the level before it.
    request.need(id % 10 == 1 || player.instances[id - 1].Level > 0);
    InstanceRecord& base = player.instances[trialBaseOf(id)];
    base.Count = trialTriesLeft(base, request.now);
    if (player.instances[id].Level > 0 || base.Count > 0) {
        request.need(base.Count > 0, NO_TRIAL_TRIES);
        --base.Count;
    }
    base.Time = request.now;
    // The heroes who march also fight in the trial, unless the player has set a line-up for it.
    if (player.armies.read(id)->ChangedFlag == 0)
        player.armies[id].CardID = player.armies.read(ArmyType_Normal)->CardID;
    request.own = trialBaseOf(id);
    const uint32_t seed = request.server.random();
    // Stores today's reward multiplier and the line-ups of today's mirror trial with the fight. The fight may end after
    // 05:00, when the next day's values apply.
    openFight(request, "trial", id,
              {{"id", id}, {"luck", seed}, {"percent", drawnPercent(player, id)}, {"rows", mirrorRows(player)}});
    request.extra["instanceID"] = id;
    request.extra["dropTable"] = dropTable(isDamageTrial(id) ? std::vector<Reward>() : dropsOf(id, seed));
}

// Draws the two enemy line-ups of today's mirror trial. They are different, and stay the same all day.
void drawMirrorRows(Request& request) {
    constexpr int64_t ROWS = std::ssize(InstanceConfig);
    auto& rows = request.player.today(COOL_INSTANCE_4_INDEX).Flag;
    if (rows[MIRROR_FIRST_ROW] != 0) return;
    rows[MIRROR_FIRST_ROW] = request.server.roll(1, ROWS);
    rows[MIRROR_SECOND_ROW] = (rows[MIRROR_FIRST_ROW] + request.server.roll(0, ROWS - 2)) % ROWS + 1;
}

void addMirrorChips(ServerPlayer& player, int64_t id, const Value& rows, std::vector<Reward>& rewards) {
    const MirrorWaves waves = mirrorWaves(integer(at(rows, 1)), integer(at(rows, 2)));
    for (const CardRecord& hero : profileOf(player, id).heroes)
        for (const MirrorCatch& caught : mirrorCatches(waves, hero.DataID)) rewards.push_back({caught.chip, 1});
}

void trialUpload(Request& request) {
    const Value& result = request.table(2);
    closeFight(request, "trial", 3, [&](const Value& about, bool honest) {
        const int64_t id = integer(field(about, "id"));
        const bool won = honest && flag(field(result, "finish")) && request.integer(1) == id;
        InstanceRecord& record = request.player.instances[id];
        request.own = id;
        const int64_t score = std::max<int64_t>(int64_t(number(field(result, "score"))), 0);
        if (won) {
            const bool byDamage = isDamageTrial(id);
            if (record.Score == 0 || (byDamage ? score > record.Score : score < record.Score))
                record.Score = std::max<int64_t>(score, 1);
            record.Level = 1;
            const int64_t percent = integer(field(about, "percent"), 100);
            std::vector<Reward> rewards;
            if (byDamage) {
                rewards = damageTrialRewards(id, 1 - number(field(result, "bossHPPct"), 1));
                std::erase_if(rewards, [](const Reward& reward) { return reward.count == 0; });
            } else {
                rewards = dropsOf(id, integer(field(about, "luck")));
                for (Reward& reward : rewards) reward.count = (reward.count * percent + 99) / 100;
            }
            if (isMirrorTrial(id)) addMirrorChips(request.player, id, field(about, "rows"), rewards);
            if (GetInstanceOpenDouble(request.player.basic.read()))
                for (Reward& reward : rewards) reward.count *= 2;
            request.reward(rewards);
        }
        request.extra = {{"finish", won},
                         {"rewardsTab", rewardTriples(field(request.extra, "rewardTab"))},
                         {"instanceID", id},
                         {"currScore", score},
                         {"bestScore", record.Score}};
    });
}

void drawMultiple(Request& request) {
    constexpr std::array<int, 6> CHANCES{40, 30, 15, 10, 4, 1};
    ServerPlayer& player = request.player;
    const int64_t family = request.integer(1), draws = request.integer(2, 1);
    request.need(family >= 1 && family <= TRIAL_FAMILIES && (draws == 1 || draws == 10), ERROR_INDEX);
    int64_t& drawn = player.today(COOL_FB1_REFRESH + family - 1).value();
    int64_t& best = player.today(COOL_FB1_REWARD_LV + family - 1).value();
    best = std::max<int64_t>(best, 100);
    request.pay(&BasicRecord::Money, trialDrawsPrice(draws, drawn), NO_MONEY_TO_DRAW);
    Value last = Value::array(), now = Value::array(), isFree = Value::array();
    double highest = 0;
    for (int64_t n = 0; n < draws; ++n) {
        size_t face = 0;
        for (int64_t roll = request.server.roll(1, 100); roll > CHANCES[face]; ++face) roll -= CHANCES[face];
        if (player.basic.read().RookieStep == STEP_TRIAL_DRAW) face = 3;
        last.push_back(double(best) / 100);
        now.push_back(TRIAL_MULTIPLES[face]);
        isFree.push_back(drawn++ == 0);
        best = std::max<int64_t>(best, std::llround(TRIAL_MULTIPLES[face] * 100));
        highest = std::max(highest, TRIAL_MULTIPLES[face]);
    }
    request.extra = {
        {"tag", draws}, {"lastMultiple", last}, {"nowMultiple", now}, {"isFree", isFree}, {"maxMultiple", highest}};
}

}  // namespace

void loadTrialAnswers() {
    answer(SYS_INSTANCE, "FBreadyGo", trialReadyGo);
    answer(SYS_INSTANCE, "FBUpload", trialUpload);
    answer(SYS_INSTANCE, "GetFB4Index", drawMirrorRows);
    answer(SYS_INSTANCE, "FBRefresh", drawMultiple);
}
