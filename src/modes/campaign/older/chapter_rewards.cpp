#include "modes/campaign/older/chapter_rewards.h"

#include "dialogs/chest_tip.h"
#include "modes/campaign/campaign_rewards.h"
#include "modes/campaign/map_mgr.h"
#include "runtime/repository.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

void claimStarChest(int64_t mode, int64_t chapter, int chest) {
    const StageBoxState state = starChestState(mode, chapter, chest);
    if (state == BOX_CLAIMABLE) return GetMapMgr().GetStarReward(mode, chapter, chest);
    showTip(state == BOX_CLAIMED ? "主公，您已领取过该奖励" : "星星数量不够");
}

}  // namespace

std::string starChestPicture(int chest) {
    return std::array{"chest.bronze", "chest.silver", "chest.gold"}.at(size_t(chest - 1));
}

StageBoxState starChestState(int64_t mode, int64_t chapter, int chest) {
    const ReachedStages& stages = GetMapMgr().units;
    if (starChestTaken(stages, mode, chapter, chest)) return BOX_CLAIMED;
    return starsOfChapter(stages, mode, chapter) >= MapStarRewardTab(mode, chapter)[chest].needs() ? BOX_CLAIMABLE
                                                                                                   : BOX_SHUT;
}

std::vector<Reward> stageBoxRewards(int64_t mission) {
    auto box = std::ranges::find(MissionEliteBoxReward, mission, &RewardTier::needs);
    return box == MissionEliteBoxReward.end() ? std::vector<Reward>() : box->rewards;
}

StageBoxState stageBoxState(int64_t mission) {
    const MapRecord* record = GetMapMgr().getUnit(getKeyWithDataID(mission));
    return record && !stageBoxRewards(mission).empty() ? StageBoxState(record->IsGetPve) : BOX_SHUT;
}

bool hasRewardToClaim(int64_t mode, int64_t firstChapter, int64_t lastChapter) {
    for (int64_t chapter = firstChapter; chapter <= lastChapter; ++chapter) {
        for (int64_t mission : missionsOfChapter(mode, chapter))
            if (stageBoxState(mission) == BOX_CLAIMABLE) return true;
        for (int chest = 1; chest <= 3; ++chest)
            if (starChestState(mode, chapter, chest) == BOX_CLAIMABLE) return true;
    }
    return false;
}

void showStarChestTip(int64_t mode, int64_t chapter, int chest) {
    const RewardTier& tier = MapStarRewardTab(mode, chapter)[chest];
    const int64_t stars = starsOfChapter(GetMapMgr().units, mode, chapter);
    const std::string progress = "本章星数 " + goalText(stars, tier.needs());
    auto claim = [=] { claimStarChest(mode, chapter, chest); };
    const ChestOffer offer{
        "星级宝箱", progress, starChestPicture(chest), tier.rewards, starChestState(mode, chapter, chest), claim};
    showChestTip("gui21Table.starTip", offer, GetStarRewardCallBack);
    RunRookieAtferMn();
}

void showStageBoxTip(int64_t mission) {
    constexpr int64_t BOXES_OPEN = 1006;
    if (normalFrontier() < BOXES_OPEN || stageBoxRewards(mission).empty()) return;
    RunRookieAtferMn();
    const ChestOffer offer{"关卡宝箱",
                           "通关" + stageNumberText(mission) + Repository.Mission[mission]->MuName,
                           "chest.red",
                           stageBoxRewards(mission),
                           stageBoxState(mission),
                           [=] { GetMapMgr().GetBoxReward(mission); }};
    showChestTip("QVGui21.36", offer, GetBoxRewardCallBack);
}
