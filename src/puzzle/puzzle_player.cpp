#include "puzzle/puzzle_player.h"

#include "shop/mall.h"

namespace puzzle {

std::vector<Reward> giftContents(int64_t gift) {
    auto contents = rewardsFor(GiftPackage, gift);
    if (gift == SUPER_GIFT || gift == ONE_YUAN_GIFT) contents.push_back({MONEY, 28888});
    if (gift == ONE_YUAN_GIFT) contents.push_back({GOLD, 30});
    return contents;
}

std::vector<Reward> rescueRewards(const RescueMission& mission) {
    auto rewards = rewardsFor(RescueRewards, mission.id);
    rewards.insert(rewards.begin(), {GOLD, mission.rewardGold});
    return rewards;
}

}  // namespace puzzle
