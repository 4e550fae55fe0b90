#include "puzzle/puzzle_player.h"

#include "shop/mall.h"

namespace puzzle {

std::vector<Reward> giftContents(int64_t gift) {
    auto contents = rewardsFor(GiftPackage, gift);
    if (gift == SUPER_GIFT || gift == ONE_YUAN_GIFT) contents.push_back({"money", 0, 28888});
    if (gift == ONE_YUAN_GIFT) contents.push_back({"gold", 0, 30});
    return contents;
}

std::vector<Reward> rescueRewards(const RescueMission& mission) {
    auto rewards = rewardsFor(RescueRewards, mission.id);
    rewards.insert(rewards.begin(), {"gold", 0, mission.rewardGold});
    return rewards;
}

}  // namespace puzzle
