// The town's expedition: fifteen stages a day. Heroes keep their health and anger from one fight to the next.
#include "battle/rules/world.h"
#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "items/drops.h"
#include "modes/challenges/march_record.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/vip_privileges.h"
#include "server/answers.h"
#include "server/answers/campaign.h"
#include "server/answers/festival.h"
#include "server/fights.h"
#include "server/line_ups.h"
#include "server/server.h"

namespace {

enum { OPEN, BEATEN, CLAIMED };  // the states of an expedition stage, stored in `IsGet`
constexpr int64_t ROWS = 100000 - 1000;

MarchRecord& nextStage(Request& request) {
    needBuilding(request, Building_YZ);
    MarchRecord& stage = request.player.march[request.integer(1)];
    request.need(stage.IsGet == OPEN && (stage.ID == FIRST_CAMP || request.player.march[stage.ID - 1].IsGet != OPEN),
                 ERROR_INDEX);
    return stage;
}

void expeditionReadyGo(Request& request) {
    const int64_t stage = nextStage(request).ID;
    openFight(request, "expedition", ArmyType_March, stage);
    request.player.event(COOL_MARCH_FOR_ROOKIE, COOLDOWN_INFI).Flag[MODE_FOUGHT] = 1;
    request.extra["ID"] = stage;
}

int64_t percent(const Value& survivor, const char* key) {
    return std::clamp<int64_t>(integer(field(survivor, key)), 0, 100);
}

// Stores the health and anger that the heroes have left, in percent. Fallen heroes stay fallen. The dragon soul's anger
// is stored as it is, not in percent.
void keepSurvivors(ServerPlayer& player, const Value& left, double ensignAnger) {
    const ArmyRecord* army = lineUpInUse(player, ArmyType_March);
    int64_t n = 0;
    for (size_t slot = 0; slot < ArmyCardMaxNum; ++slot) {
        CardRecord* hero = army->CardID[slot] ? player.cards.find(army->CardID[slot]) : nullptr;
        if (!hero) continue;
        const Value& survivor = at(left, ++n);
        if (hero->HP > 0) hero->HP = percent(survivor, "HP"), hero->Anger = percent(survivor, "Anger");
    }
    for (auto& [uuid, card] : player.cards.all())
        if (isEnsign(card.DataID)) player.cards[uuid].Anger = int64_t(std::clamp(ensignAnger, 0., maxEnsignAnger));
}

// Stores the health and anger that the stage's defenders have left. Unless the player has won, at least one defender
// survives, or no later fight could be won.
void keepDefenders(MarchRecord& stage, const Value& left, bool won) {
    size_t lastStanding = 0;
    for (size_t slot = 0; slot < stage.EnemyId.size(); ++slot) {
        const Value& enemy = at(left, int64_t(slot) + 1);
        if (stage.EnemyId[slot] && stage.EnemyHP[slot] > 0) lastStanding = slot;
        stage.EnemyHP[slot] = won ? 0 : percent(enemy, "HP");
        stage.EnemyAnger[slot] = percent(enemy, "Anger");
    }
    if (!won && std::ranges::max(stage.EnemyHP) == 0) stage.EnemyHP[lastStanding] = 1;
}

void expeditionUpload(Request& request) {
    closeFight(request, "expedition", 6, [&](const Value& about, bool honest) {
        ServerPlayer& player = request.player;
        MarchRecord& stage = player.march[integer(about)];
        const bool won = honest && flag(request.argument(2)) && request.integer(1) == stage.ID && stage.IsGet == OPEN;
        request.own = stage.ID;
        keepSurvivors(player, field(request.argument(3), "self"), number(request.argument(5)));
        keepDefenders(stage, field(request.argument(3), "enemy"), won);
        ++stage.PlayCount;
        if (won) {
            stage.IsGet = BEATEN;
            player.basic->HistoryMarch = std::max(player.basic.read().HistoryMarch, stage.ID);
        }
        request.extra["finished"] = won;
    });
}

void claim(Request& request, MarchRecord& stage) {
    request.need(stage.IsGet == BEATEN);
    stage.IsGet = CLAIMED;
    std::vector<Reward> rewards = rollDrop(Repository.March[ROWS + stage.ID]->Drop1, request.server.random);
    if (GetMarchOpenDouble(request.player.basic.read(), activitySwitches(request.now), request.now))
        for (Reward& reward : rewards) reward.count *= 2;
    request.reward(rewards);
    request.player.event(COOL_MARCH_FOR_ROOKIE, COOLDOWN_INFI).Flag[MODE_REWARDED] = 1;
}
void reward(Request& request) { claim(request, request.player.march[request.integer(1)]); }

void jump(Request& request) {
    MarchRecord& stage = nextStage(request);
    request.need(stage.ID <= request.player.basic.read().HistoryMarch);
    request.payDiamonds(Repository.March[ROWS + stage.ID]->Consume);
    stage.IsGet = BEATEN;
}

// Sweeps today's remaining stages, up to the furthest one that the player has ever beaten. `rewardTab` lists the
// rewards stage by stage.
void expeditionClean(Request& request) {
    ServerPlayer& player = request.player;
    needBuilding(request, Building_YZ);
    request.need(GetMarchOpenSweep(player.basic.read()));
    Value stages = Value::array();
    for (int64_t id = FIRST_CAMP; id <= std::min(player.basic.read().HistoryMarch, LAST_CAMP); ++id) {
        MarchRecord& stage = player.march[id];
        if (stage.IsGet != OPEN) continue;
        stage.IsGet = BEATEN;
        claim(request, stage);
        stages.push_back(std::exchange(request.extra["rewardTab"], Value::object()));
    }
    request.need(!stages.empty());
    request.extra["rewardTab"] = stages;
}

void reset(Request& request) {
    ServerPlayer& player = request.player;
    request.need(!player.event(COOL_FB45_RESET_COUNT));
    player.today(COOL_FB45_RESET_COUNT);  // marks today's reset of the expedition as used
    for (int64_t id = FIRST_CAMP; id <= LAST_CAMP; ++id) {
        if (player.march[id].IsGet == BEATEN) claim(request, player.march[id]);
        MarchRecord fresh{id};
        std::ranges::copy(Repository.March[ROWS + id]->EnemyId, fresh.EnemyId.begin());
        player.march.add(fresh);
    }
    for (auto& [uuid, card] : player.cards.all())
        if (card.HP != 100 || card.Anger != 0) player.cards[uuid].HP = 100, player.cards[uuid].Anger = 0;
    // Drops an open expedition fight, because it belongs to the stages before the reset.
    player.notes.of<FightNotes>().byMode.erase("expedition");
}

}  // namespace

void loadExpeditionAnswers() {
    answer(SYS_MARCH, "readyGo", expeditionReadyGo);
    answer(SYS_MARCH, "upload", expeditionUpload);
    answer(SYS_MARCH, "reward", reward);
    answer(SYS_MARCH, "jump", jump);
    answer(SYS_MARCH, "clean", expeditionClean);
    answer(SYS_MARCH, "reset", reset);
}
