// What the chapter campaign gives besides the drops of its stages.
#pragma once

#include "runtime/reward_table.h"

// The star chests of chapter 1 to 4, normal (mode 1) or elite (2). Needs: the chapter's stars.
inline const RewardTable& MapStarRewardTab(int64_t mode, int64_t chapter) {
    static constexpr std::array CHESTS{RewardTable{"MapStarRewardnormal1"}, RewardTable{"MapStarRewardnormal2"},
                                       RewardTable{"MapStarRewardnormal3"}, RewardTable{"MapStarRewardnormal4"},
                                       RewardTable{"MapStarRewardElite1"},  RewardTable{"MapStarRewardElite2"},
                                       RewardTable{"MapStarRewardElite3"},  RewardTable{"MapStarRewardElite4"}};
    return CHESTS.at(size_t((mode - 1) * 4 + chapter - 1));
}
inline constexpr RewardTable MissionEliteBoxReward{"MissionEliteBoxReward"};  // needs: the stage that has the box
inline constexpr RewardTable MissionStarAchiTab{"MissionStarAchiTab"};        // needs: stars in all

// The one that follows so many claimed ones. Past the table each needs 15 stars more and pays the last reward again.
inline RewardTier starAchievement(int64_t claimed) {
    RewardTier tier = MissionStarAchiTab[std::min(claimed + 1, MissionStarAchiTab.size())];
    tier.need = {tier.needs() + 15 * std::max<int64_t>(claimed + 1 - MissionStarAchiTab.size(), 0)};
    return tier;
}
