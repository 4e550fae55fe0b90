#include "home/town/star_box.h"

#include "dialogs/currencies.h"
#include "dialogs/reward.h"
#include "engine/label.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/campaign_rewards.h"
#include "modes/campaign/map_mgr.h"
#include "net/network_wait.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "ui/display.h"

namespace {

// The number of stars in the campaign: three for each stage.
int64_t starsInAll() { return 3 * std::ssize(missionsOf(1)) + 3 * std::ssize(missionsOf(2)); }

RewardTier nextStarTier() { return starAchievement(valueOfEvent(COOL_MISSION_STAR)); }

}  // namespace

StarBox::StarBox(std::function<void()> earnMore) : View("QVGui01.21") {
    on("QVMenu0121_01", [earnMore] {
        if (GetBasicInfo().unit.StarCount < nextStarTier().needs()) return earnMore();
        ShowNetWorking();
        GetMapMgr().sendServer("starAchi");
    });
    fill(GetStarAchiRewardCallBack, [](const Value& extra) { ShowRewardTip(field(extra, "rewardTab")); });
    watch(GetBasicInfo());
    watch(GetCooldownMgr());
}

void StarBox::refresh() {
    const RewardTier tier = nextStarTier();
    visible = tier.needs() <= starsInAll();
    const int64_t stars = GetBasicInfo().unit.StarCount;
    const Reward& reward = tier.rewards.at(0);
    child<Label>("stars")->set(goalText(stars, tier.needs()));
    child<Progress>("progress")->part = std::min(double(stars) / double(tier.needs()), 1.);
    child<Label>("reward")->set("[pic:" + CoinPic2(wordOf(reward.kind)) + "]" + shortCount(reward.count));
    child("due")->visible = stars >= tier.needs();
}

void loadStarBox() { registerReplies<mapMgr>({{"starAchi", &GetStarAchiRewardCallBack}}); }
