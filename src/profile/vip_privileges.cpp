#include "profile/vip_privileges.h"

#include "profile/feature_gates.h"
#include "runtime/game_clock.h"

namespace {
constexpr Colour PLAIN{149, 105, 55}, VALUE{4, 121, 203};
constexpr int64_t ExchangeChipCostTab[] = {60, 80, 100, 120, 140, 160, 180};

using Line = std::vector<TextSegment>;

// "每天可购买体力*3*次": what stands between stars is a value.
Line line(const std::string& marked) {
    Line segments{{"  ", PLAIN}};
    bool value = false;
    for (auto& part : Split(marked, "*")) {
        if (!part.empty()) segments.push_back({part, value ? VALUE : PLAIN});
        value = !value;
    }
    return segments;
}

// What is new at each level. Letters stand for the lines that many levels have.
constexpr const char* NEW_AT[] = {
    "",
    "ABCDE",
    "ABCF",
    "AB1CF2",
    "ABC3G",
    "ABHCD4",
    "ABCFG",
    "ABCE56",
    "ABCG",
    "ABCHD7",
    "ABC8G",
    "ABCF9",
    "ABCaG",
    "ABCFb",
    "ABCFcG",
};

std::string privilegeLine(char kind, int level) {
    const VipPrivilege& at = vipPrivilege(level);
    auto n = [](auto number) { return "*" + std::to_string(int64_t(number)); };
    switch (kind) {
        case 'A': return "每天可购买体力" + n(level + 1) + "*次";
        case 'B': return "每天可摇钱" + n(at.coinBuys) + "*次";
        case 'C': return "每天可购买技能" + n(level) + "*次";
        case 'D': return "*技能点回复时间降至" + std::to_string(at.skillPointSeconds / 60) + "分/点";
        case 'E': return "竞技场冷却时间降至" + n(at.arenaCooldown / 60) + "*分钟";
        case 'F': return "每天每个精英副本可重置" + n(at.eliteResets) + "*次";
        case 'G': return "万能碎片可兑换次数" + n(at.fragmentExchanges) + "*次";
        case 'H': return "地城升级CD时间降至" + n(at.dungeonTime * 100) + "%";
        case '1': return "*开启批量扫荡功能";
        case '2': return "*开启VIP商店-初级黑店";
        case '3': return "*开启地城魔化怪扫荡功能";
        case '4': return "*开启关卡1星通关扫荡功能";
        case '5': return "*竞技场失败积分同样+" + std::to_string(at.arenaScoreOnLoss);
        case '6': return "*开启VIP商店-高级黑店";
        case '7': return "*取消每日活动冷却时间";
        case '8': return "*时空远征神秘宝箱奖励双倍，开启一键扫荡功能";
        case '9': return "*征战普通关掉落奖励双倍";
        case 'a': return "*征战精英关掉落奖励双倍";
        case 'b': return "*试炼台活动掉落奖励双倍";
        case 'c': return "*无尽之塔通关奖励双倍";
    }
    return {};
}
}  // namespace

// The event is announced before it is in force, from its second moment to its third.
static bool doubleEventRuns(const BasicRecord& player, const Value& switches, int64_t time) {
    auto moment = [&](int n) -> std::optional<int64_t> {
        const Value& date = field(switches, "Double_Activity_Time" + std::to_string(n));
        if (!date.is_object()) return {};
        return timeOf({.year = integer(field(date, "year")),
                       .month = integer(field(date, "month")),
                       .day = integer(field(date, "day")),
                       .hour = integer(field(date, "hour"), 12),
                       .min = integer(field(date, "min")),
                       .sec = integer(field(date, "sec"))});
    };
    const auto announced = moment(1), begins = moment(2), ends = moment(3);
    return player.RoleLV >= OpenLv_Double && announced && begins && ends && *announced < time && *begins <= time && time < *ends;
}

bool GetMarchOpenDouble(const BasicRecord& player, const Value& switches, int64_t time) {
    constexpr int SATURDAY = 6, DAY_BEGINS = 5 * 3600;
    return GetVipLevel(player) >= 10 || (weekdayOf(time - DAY_BEGINS) == SATURDAY && doubleEventRuns(player, switches, time));
}

int GetNextNeedVipLevelPVEReset(const BasicRecord& player) {
    int level = VipLevelMin;
    while (level <= VipLevelMax && vipPrivilege(level).eliteResets <= GetPVEResetMaxCount(player)) ++level;
    return level;
}

int GetEnsignAddLevel(const BasicRecord& player, int64_t roll) {
    const int level = GetVipLevel(player);
    if (level < 7 || roll > 2 * level) return 1;
    return level <= 10 ? 2 : 3;
}

ChipExchange GetExchangeChipCount(const BasicRecord& player, int64_t used) {
    const size_t next = size_t(std::clamp<int64_t>(used, 0, int64_t(std::size(ExchangeChipCostTab)) - 1));
    return {vipPrivilege(GetVipLevel(player)).fragmentExchanges - used, ExchangeChipCostTab[next]};
}

VipProgress GetBarVipLevelInfo(const BasicRecord& player) { return {player.Recharge, VipLevelCostData[GetNextVipLevel(player)]}; }

std::vector<std::vector<TextSegment>> GetVipPrivilegeStr(int level) {
    level = std::clamp(level, VipLevelMin, VipLevelMax);
    const std::string number = std::to_string(level);
    std::vector<Line> lines{
        line(level == 1 ? "需要通关征战二.黄巾之乱-5即可享受相应特权" : "需要充值达到*" + std::to_string(VipLevelCostData[level]) + "*钻石即可享受相应特权"),
        line("*V" + number + "*超值大礼包：*" + VipGift[level].text),
    };
    for (const char* kind = NEW_AT[level]; *kind; ++kind) lines.push_back(line(privilegeLine(*kind, level)));
    if (level == 2) lines.push_back(line("包含V1所有内容"));
    if (level > 2) lines.push_back(line("包含V" + std::to_string(level - 1) + "及以下所有内容"));
    return lines;
}

std::string getVipLevelIconSpriteFrame2(int level) {
    if (level == 14) return "QVUI71_94.png";
    return level >= 0 && level < 14 ? "QVUI71_" + std::to_string(40 + std::max(level, 1)) + ".png" : "";
}

std::string getVipLevelIconSpriteFrame3(int level) { return level >= 0 && level <= 16 ? "QVUI01_" + std::to_string(103 + level) + ".png" : ""; }
