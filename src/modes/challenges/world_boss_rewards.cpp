// The rewards for a player's damage to the world boss today.
#include "dialogs/reward.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/world_boss_screen.h"
#include "modes/challenges/world_boss_standing.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown.h"
#include "runtime/game_clock.h"
#include "runtime/text.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

class DamageRewardView : public View {
public:
    DamageRewardView() : View("SMGui05.17", "SMGui0515Table.DamageRewardLayer") {
        on("SMGui0517_01", &View::close);
        on("SMGui0517_02", &DamageRewardView::claimAll);
        onRow("claimDamage", &DamageRewardView::claim);
        fill(GetWorldBossRewardCallBack, &DamageRewardView::paid);
        fill(GetWorldBossRewardDirectlyCallBack, &DamageRewardView::paid);
        watch(GetCooldownMgr());
    }

    void refresh() override {
        const int64_t kills = standing.worldBossEnemyIndex - 1;
        const BossKillGoal goal = bossKillGoal(standing.WorldBossLv, kills);
        showWorldBossHead(*this);
        child<Label>("kills")->set(std::to_string(standing.WorldBossLv) + "级击杀次数：" + goalText(kills, goal.kills));
        child<Label>("bonus")->set("奖励加成:" + plainNumber(goal.factor) + "倍");
        child<Label>("ownDamage")->set(standing.damageAndShare(standing.selfData.damage));
        showRows("tiers", size_t(WorldBossDamageRewardTab.size()), &DamageRewardView::fillTier);
    }

private:
    bool isReached(int tier) const { return standing.selfData.damage >= WorldBossDamageRewardTab[tier].needs(); }
    bool isDue(int tier) const { return damageTierIsDue(tier, standing.selfData.damage); }

    void fillTier(Node& row, int tier) {
        row.child<Label>("needs")->set(WorldBossDamageRewardTab[tier].needs());
        fillPrizes(row, WorldBossDamageRewardTab[tier].rewards, timesText);
        row.child("claim")->visible = isDue(tier);
        row.child("claimed")->visible = isReached(tier) && !isDue(tier);
    }

    static bool mayClaimNow() {
        if (bossCanBeVisited(calendarOf(gameTime()).hour)) return true;
        showTip("世界首领已经关闭，5点至12点之间不可领取奖励");
        return false;
    }

    void claim(int tier) {
        if (mayClaimNow()) GetInstanceMgr().GetWorldBossReward(tier);
    }

    void claimAll() {
        if (!mayClaimNow()) return;
        for (int tier = 1; tier <= WorldBossDamageRewardTab.size(); ++tier)
            if (isDue(tier)) return GetInstanceMgr().GetWorldBossRewardDirectly();
        showTip("当前没有可领取的奖励");
    }

    void paid(const Value& answer) {
        refresh();
        ShowRewardTip(field(answer, "rewardTab"));
    }

    const WorldBossStanding& standing = *SMGui0515Table;
};

}  // namespace

void SMGui0515_05() { openView<DamageRewardView>(); }
