#include "profile/role_level.h"

#include "runtime/repository.h"
#include "runtime/reward_table.h"

int64_t SuggestSword(int64_t level) {
    static constexpr PriceList STRENGTHS{"SuggestSword"};
    return level >= 1 && level <= ROLE_LEVEL_MAX ? STRENGTHS[level] : 999999;
}

void loadLevels() {
    if (Repository.Exp.has(1)) return;
    std::string rows = "Level\tLevelupExp\tFightupExp\n";
    for (int64_t level = 1; level < ROLE_LEVEL_MAX; ++level)
        rows += std::to_string(level) + "\t" + std::to_string(RoleLvUpExpend(level + 1).experience) + "\t" +
                std::to_string(level > 1 ? SuggestSword(level) : 0) + "\n";
    Repository.Exp.read(rows, "levels");
}
