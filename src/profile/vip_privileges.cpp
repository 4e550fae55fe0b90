#include "profile/vip_privileges.h"

#include "profile/feature_gates.h"
#include "runtime/server_dates.h"

namespace {
constexpr Colour PLAIN{92, 66, 40}, VALUE{24, 92, 156};  // colours for text on paper

using Line = std::vector<TextSegment>;

// Splits a text about VIP privileges into its parts. Text between stars is a value: " 每天可购买体力*3*次".
Line line(const std::string& marked) {
    Line segments;
    bool value = false;
    for (auto& part : Split(marked, "*")) {
        if (!part.empty()) segments.push_back({part, value ? VALUE : PLAIN});
        value = !value;
    }
    return segments;
}

// Describes what a VIP level gives on the main screen and in the town, in the form that `line` reads.
std::vector<std::string> livePrivilegesOf(int level) {
    if (level == 13) return {"*  试炼台活动掉落奖励双倍*"};
    if (level == 14) return {"*  挑战塔、无尽之塔通关奖励双倍*"};
    return {};
}

std::vector<std::string> townPrivilegesOf(int level) {
    auto n = [](double number) { return std::to_string(int64_t(number)); };
    const std::string stamina = "  每天可购买体力*" + n(level + 1) + "*次";
    const std::string coins = "  每天可点金*" + n(DianJinMaxCountTab[level]) + "*次";
    const std::string skills = "  每天可购买技能点*" + n(level) + "*次";
    const std::string skillTime = "  *技能点回复时间降至" + n(SkillPointRevertTimeTab[level] / 60) + "分/点*";
    const std::string arena = "  竞技场冷却时间降至*" + n(PVPCooldownTab[level] / 60) + "*分钟";
    const std::string loss = "  *竞技场失败积分同样+" + n(PVPFaildAddScoreTab[level]) + "*";
    const std::string resets = "  每天每个精英副本可重置*" + n(PVEResetTab[level]) + "*次";
    const std::string dungeons = "  地城升级CD时间降至*" + n(DungeonTimeMultipleTab[level] * 100) + "%*";
    switch (level) {
        case 1:  // VIP level 1 only allows more purchases of stamina and gold coins
            return {stamina, coins};
        case 2:
            return {stamina, coins, skills, resets};
        case 3:
            return {stamina, coins, "  *开启批量扫荡功能*", skills, resets};
        case 4:
            return {stamina, coins, skills, "  *开启地城魔化怪扫荡功能*"};
        case 5:
            return {stamina, coins, dungeons, skills, skillTime, "  *开启关卡1星通关扫荡功能*"};
        case 6:
            return {stamina, coins, skills, resets};
        case 7:
            return {stamina, coins, skills, arena, loss, "  *初级黑店升级为高级黑店*"};
        case 8:
            return {stamina, coins, skills};
        case 9:
            return {stamina, coins, skills, dungeons, skillTime};
        case 10:
            return {stamina, coins, skills, "*  时空远征神秘宝箱奖励双倍，开启一键扫荡功能*"};
        case 11:
            return {stamina, coins, skills, resets, "*  征战普通关掉落奖励双倍*"};
        case 12:
            return {stamina, coins, skills, "*  征战精英关掉落奖励双倍*"};
        case 13:
            return {stamina, coins, skills, resets};
        default:
            return {stamina, coins, skills, resets};
    }
}
}  // namespace

// True while the event runs in which the expedition pays double on Saturdays. The server sends three times: when the
// event is announced, when it begins, and when it ends.
static bool doubleEventRuns(const BasicRecord& player, const Value& switches, int64_t time) {
    auto moment = [&](int n) { return timeOfDate(field(switches, "Double_Activity_Time" + std::to_string(n))); };
    const auto announced = moment(1), begins = moment(2), ends = moment(3);
    return player.RoleLV >= OpenLv_Double && announced && begins && ends && *announced < time && *begins <= time &&
           time < *ends;
}

bool GetMarchOpenDouble(const BasicRecord& player, const Value& switches, int64_t time) {
    constexpr int SATURDAY = 6, DAY_BEGINS = 5 * 3600;
    return GetVipLevel(player) >= 10 ||
           (weekdayOf(time - DAY_BEGINS) == SATURDAY && doubleEventRuns(player, switches, time));
}

int GetNextNeedVipLevelPVEReset(const BasicRecord& player) {
    int level = VipLevelMin;
    while (level <= VipLevelMax && PVEResetTab[level] <= GetPVEResetMaxCount(player)) ++level;
    return level;
}

int GetEnsignAddLevel(const BasicRecord& player, int64_t roll) {
    const int level = GetVipLevel(player);
    if (level < 7 || roll > 2 * level) return 1;
    return level <= 10 ? 2 : 3;
}

VipProgress GetBarVipLevelInfo(const BasicRecord& player) {
    return {player.Recharge, VipLevelCostData[GetNextVipLevel(player)]};
}

std::vector<std::vector<TextSegment>> GetVipPrivilegeStr(int level) {
    level = std::clamp(level, VipLevelMin, VipLevelMax);
    const std::string number = std::to_string(level);
    std::vector<Line> lines{
        line(level == 1 ? "  需要行军通关第11关即可享受相应特权"
                        : "  需要充值达到*" + std::to_string(VipLevelCostData[level]) + "*钻石即可享受相应特权"),
        line("  *V" + number + "*超值大礼包："),
    };
    lines.back().push_back({VipGift[level].text, VALUE});
    for (const std::string& privilege : livePrivilegesOf(level)) lines.push_back(line(privilege));
    lines.push_back(line("  城镇特权（在城镇中生效）："));
    for (const std::string& privilege : townPrivilegesOf(level)) lines.push_back(line(privilege));
    if (level == 2) lines.push_back(line("  包含V1所有内容"));
    if (level > 2) lines.push_back(line("  包含V" + std::to_string(level - 1) + "及以下所有内容"));
    return lines;
}

std::string getVipLevelIconSpriteFrame3(int level) {
    return level >= 0 && level <= 16 ? "QVUI01_" + std::to_string(103 + level) + ".png" : "";
}
