#include "battle/view/challenge_host.h"

#include "battle/result_upload.h"
#include "battle/view/battle_host.h"
#include "battle/view/challenge_result.h"
#include "battle/view/way_home.h"
#include "modes/challenges/instance_mgr.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_steps.h"

namespace {

class ChallengePause : public FightPause {
public:
    explicit ChallengePause(std::function<void()> leave) : FightPause("SMGui14.06", "SMGui14.06") {
        on("SMGui1406_01", &View::close);
        on("SMGui1406_02", std::move(leave));
    }
};

class ChallengeHost : public BattleHost {
public:
    ChallengeHost(int64_t mission, MissionType mode, CombatData data, int combatType)
        : BattleHost("SMGui14", mission, mode, std::move(data), combatType) {
        on("SMGui14_01", &ChallengeHost::pause);
        fill(FBUploadCallback, [this](const Value& answer) { showResult(answer, "finish", "rewardsTab"); });
        fill(TowerUploadCallBack, [this](const Value& answer) { showResult(answer, "finished", "rewardsTab"); });
        fill(ArenaUploadCallback, [this](const Value& answer) { showResult(answer, "finish", "rewardTab", answer); });
        fill(WorldBossUploadCallback,
             [this](const Value& answer) { showResult(answer, "finish", "rewardsTab", field(answer, "data")); });
    }

private:
    void begin() override {
        heroes = child("damage")->add(make<HeroDamage>(mode, 312, 55));
        child("total")->visible = mode == MissionType_WorldBoss || isDamageTrial(world->combatData.instanceID);
        repeatEvery(0, &ChallengeHost::countDamage);
    }
    void leave() override { goHome(); }

    void countDamage() {
        for (const Card* card : world->currentCards[CardGroupFriend]) dealt[card->No] = card->getTotalDamage();
        heroes->show(dealt);
        child<Label>("total")->set("累积伤害:" + damageText(sumOf(dealt)));
    }

    // Opens the pause window, from which the player can leave the fight. Three fights of the tutorial can't be left,
    // because the tutorial waits for their end.
    void pause() {
        constexpr int64_t GUIDED_FIGHTS[] = {STEP_ARENA, STEP_TRIAL_FIGHT, STEP_TOWER_FIGHT};
        if (!world->isOver && std::ranges::count(GUIDED_FIGHTS, GetBasicInfo().unit.RookieStep)) return;
        if (!world->isPause) openView<ChallengePause>(whileOpen(&ChallengeHost::leave));
    }

    void showResult(const Value& answer, const char* won, const char* rewards, const Value& otherData = {}) {
        if (hasReported())
            BattleResultLayer_init(flag(field(answer, won)), mode, dealt, field(answer, rewards), otherData);
    }

    std::shared_ptr<HeroDamage> heroes;
    DamageByHero dealt;
};

}  // namespace

void BattleInfoLayer_init(int64_t mission, MissionType mode, CombatData data, int combatType) {
    make<ChallengeHost>(mission, mode, std::move(data), combatType)->start("combatInsance");
}
