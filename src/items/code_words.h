// Gift codes in items. Players read them in the bag and redeem them. Some codes have a condition.
#pragma once

#include "modes/campaign/conquest_rules.h"
#include "profile/basic_record.h"
#include "runtime/reward_table.h"

constexpr int FIRST_CODE_GOODS = 530101;

// The gift codes. Code n belongs to goods 530100 + n. From the sixth code on, each has its own condition.
inline constexpr std::array<const char*, 20> CODE_WORDS{
    "天下太平盛世", "三军听我号令", "桃园花开满枝", "千里走单骑",   "草船借箭成功", "火烧连营百里", "虎牢关前点兵",
    "卧龙凤雏齐聚", "望梅止渴有方", "长坂坡上风起", "铜雀春深锁梦", "赤壁东风正好", "七擒七纵孟获", "单刀赴会江东",
    "空城琴声悠扬", "煮酒论尽英雄", "百步穿杨神箭", "破釜沉舟决战", "四面楚歌声起", "龙魂长啸九天"};

struct CodeCondition {
    std::string_view kind;
    int64_t threshold;
    const char* text;

    bool isMet(const BasicRecord& player, int64_t armyStrength, int64_t ensignLevel, int64_t towerFloor) const {
        if (kind == "fight") return armyStrength >= threshold;
        if (kind == "dekaron") return GetMaxDeKaronID(player) >= threshold;
        if (kind == "revive") return player.ReviveCount >= threshold;
        if (kind == "tower") return towerFloor >= threshold;
        return ensignLevel >= threshold;
    }
};
// clang-format off
inline constexpr std::array<CodeCondition, 15> CODE_CONDITIONS{{
    {"fight", 10000, "战力达到10000才能兑换"}, {"dekaron", 4, "击败第200关守将"},     {"revive", 2, "回城2次以上"},
    {"tower", 5, "挑战塔通关5层"},             {"ensign", 5, "龙魂等级5级"},          {"fight", 30000, "战力达到30000才能兑换"},
    {"dekaron", 5, "击败第300关守将"},         {"revive", 3, "回城3次以上"},          {"tower", 10, "挑战塔通关10层"},
    {"ensign", 10, "龙魂等级10级"},            {"fight", 50000, "战力达到50000才能兑换"}, {"dekaron", 6, "击败第400关守将"},
    {"revive", 5, "回城5次以上"},              {"tower", 20, "挑战塔通关20层"},       {"ensign", 20, "龙魂等级20级"},
}};
// clang-format on
// Returns the condition of code n, from 1 to 20; null if it has none.
constexpr const CodeCondition* codeCondition(int64_t n) {
    return n >= 6 && n <= 20 ? &CODE_CONDITIONS[size_t(n - 6)] : nullptr;
}

inline constexpr RewardTable CodeWordRewards{"CodeWordRewards"};  // rewards by the number of the gift code
