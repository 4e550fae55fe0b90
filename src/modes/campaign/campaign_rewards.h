// The rewards of the campaign besides the drops of its stages.
#pragma once

#include "runtime/reward_table.h"

// The star chests of chapter 1 to 4; `mode` is 1 for normal or 2 for elite. The goal is the number of stars in the
// chapter.
inline const RewardTable& MapStarRewardTab(int64_t mode, int64_t chapter) {
    static constexpr std::array CHESTS{RewardTable{"MapStarRewardnormal1"}, RewardTable{"MapStarRewardnormal2"},
                                       RewardTable{"MapStarRewardnormal3"}, RewardTable{"MapStarRewardnormal4"},
                                       RewardTable{"MapStarRewardElite1"},  RewardTable{"MapStarRewardElite2"},
                                       RewardTable{"MapStarRewardElite3"},  RewardTable{"MapStarRewardElite4"}};
    return CHESTS.at(size_t((mode - 1) * 4 + chapter - 1));
}
inline constexpr RewardTable MissionEliteBoxReward{"MissionEliteBoxReward"};  // rewards in stages' boxes, by stage
inline constexpr RewardTable MissionStarAchiTab{"MissionStarAchiTab"};        // rewards by the total number of stars

// Returns the next reward for stars after `claimed` claimed ones. After the end of the table, each reward needs 15 more
// stars and is the same as the last one.
inline RewardTier starAchievement(int64_t claimed) {
    RewardTier tier = MissionStarAchiTab[std::min(claimed + 1, MissionStarAchiTab.size())];
    tier.need = {tier.needs() + 15 * std::max<int64_t>(claimed + 1 - MissionStarAchiTab.size(), 0)};
    return tier;
}
