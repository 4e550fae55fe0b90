#include "modes/challenges/trial_rules.h"

#include "runtime/game_clock.h"
#include "runtime/repository.h"

static std::string levelPicture(int level, int first) {
    return level >= 1 && level <= 8 ? "SMCommon05_" + std::to_string(first + level - 1) + ".png" : "";
}

int trialLevels(int family) {
    int levels = 0;
    while (Repository.Instance[trialId(family, levels + 1)]) ++levels;
    return levels;
}

std::string trialFamilyName(int family) {
    const std::string& firstLevel = Repository.Instance[trialId(family, 1)]->Name;
    return firstLevel.substr(0, firstLevel.find("·"));
}

std::string getFBLvStr(int difficulty) {
    constexpr const char* NAMES[] = {"简单", "普通", "困难", "大师", "噩梦", "死亡"};
    return difficulty >= 1 && difficulty <= 6 ? NAMES[difficulty - 1] : "";
}

int64_t trialTriesADay(int64_t id) {
    const int frequency = Repository.Instance[trialBaseOf(id)]->Frequency;
    return frequency == 5 ? 10 : frequency == 4 ? 5 : frequency;
}

int64_t trialTriesLeft(const InstanceRecord& base, int64_t now) {
    return gameDayOf(base.Time) < gameDayOf(now) ? trialTriesADay(base.InstanceID) : base.Count;
}

std::vector<int> trialOpenDays(int64_t id) {
    std::vector<int> days;
    for (int day = 0; day <= 7; ++day)
        if (Repository.Instance[id]->Mask >> day & 1) days.push_back(day);
    return days;
}

bool getFBTodayIsOpen(int64_t now, const std::vector<int>& openDays) {
    const int weekday = weekdayOf(now - 5 * 3600);
    return std::ranges::count(openDays, weekday == 0 ? 7 : weekday) > 0;
}

std::string getFBOpenDateInfo(const std::vector<int>& openDays) {
    constexpr const char* NUMERALS[] = {"一", "二", "三", "四", "五", "六", "日"};
    if (openDays.size() == 7) return "每日开放";
    std::string days;
    for (int day : openDays)
        if (day >= 1 && day <= 7) days += NUMERALS[day - 1];
    return "每周" + days + "开放";
}

std::vector<Reward> getFBdropItemData(int64_t id, bool withCoins) {
    enum { COINS = 1, DIAMONDS };
    const auto row = Repository.Instance[id];
    std::vector<Reward> drops;
    if (row->Other == COINS && withCoins) drops.push_back({MONEY, row->Number});
    if (row->Other == DIAMONDS) drops.push_back({GOLD, row->Number});
    const size_t places = row->GoodsID.size() - drops.size();
    for (size_t n = 0; n < places; ++n)
        if (row->GoodsID[n]) drops.push_back({row->GoodsID[n], row->GoodsNumber[n]});
    return drops;
}

std::vector<int> getFBrecommendHeroData(int64_t id) {
    std::vector<int> heroes;
    for (int hero : Repository.Instance[id]->CardID)
        if (hero) heroes.push_back(hero);
    return heroes;
}

int trialMultipleStep(double multiple) {
    for (size_t step = 0; step < TRIAL_MULTIPLES.size(); ++step)
        if (std::abs(TRIAL_MULTIPLES[step] - multiple) < .001) return int(step) + 1;
    return 1;
}

std::string getFBLvPic(int level) { return level == 0 ? "SMCommon05_20.png" : levelPicture(level, 21); }
std::string getFBLvLabelPic(int level) { return levelPicture(level, 29); }
std::string getFBLvBgPic(int level) { return level == 0 ? "SMCommon05_45.png" : levelPicture(level, 37); }
std::string getDicePic(int step) { return step >= 1 && step <= 6 ? "TXGUI02_1" + std::to_string(step) + ".png" : ""; }
