// The texts of news that the server sends as a number with a few values.
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "runtime/repository.h"
#include "social/chat_constants.h"
#include "social/notices.h"

namespace {

// Numbers of colours in `ColorTable`.
enum NewsColour { W = 4, G, R, Y, C, V };

Notice newsOf(std::initializer_list<std::pair<NewsColour, std::string>> runs, Notice begun = {}) {
    for (auto& [colour, text] : runs) begun.push_back({text, ColorTable(colour)});
    return begun;
}

// Returns a Chinese numeral for 1 to 10; "" for any other number.
std::string numeralOf(int64_t n) {
    static const char* const NUMERALS[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};
    return n >= 1 && n <= 10 ? NUMERALS[n - 1] : "";
}

// Adds the names of the best three players, which `data` contains from position `first` on.
Notice withTopThree(Notice begun, const Value& data, int64_t first) {
    std::string names;
    int64_t count = 0;
    for (; count < 3 && at(data, first + count).is_string(); ++count)
        names += (count ? "，" : "") + text(at(data, first + count));
    if (count > 0)
        return newsOf({{G, names}, {W, "，" + numeralOf(count) + "位勇士获得今日异界之战前三的名次！"}}, begun);
    std::string& end = begun.back().text;  // without the names of players, the text ends at its comma
    end.replace(end.rfind("，"), end.npos, "。");
    return begun;
}

// Returns what follows "恭喜主公" and the player's name; nothing if values are missing.
Notice deedOf(int64_t id, int64_t second, int64_t third) {
    static const char* const TRIALS[] = {"龙魂试炼", "武魂试炼", "抢夺军需车"};
    const std::string hero = id == NoticeID(5) || id == NoticeID(6) ? Repository.Card[second]->Name : "";
    auto multiple = [&](NewsColour colour, const char* times, const char* praise) {
        if (second < 1 || second > 3) return Notice();
        return newsOf({{W, "，在"}, {G, TRIALS[second - 1]}, {W, "活动副本中摇到"}, {colour, times}, {W, praise}});
    };
    switch (id) {
        case NoticeID(2):
        case NoticeID(3):
        case NoticeID(4):  // news of players who have reached floor 10, 20 or 30 of a tower
            return newsOf({{W, "，带领武将们登上"},
                           {R, "高塔第" + std::to_string(10 * (id - NoticeID(1))) + "层"},
                           {W, "，威名远扬！"}});
        case NoticeID(5):
            if (hero.empty() || (third != 3 && third != 4)) return {};
            return newsOf({{W, third == 3 ? "，十连抽招募到" : "，招募到"},
                           {Y, (third == 3 ? "三星★★★" : "四星★★★★") + hero},
                           {W, "，队伍实力大增！"}});
        case NoticeID(6):
            if (hero.empty() || (third != 5 && third != 6)) return {};
            return newsOf({{W, "，将武将" + hero + "提升至"},
                           {Y, third == 5 ? "5星★★★★★" : "6星★★★★★★"},
                           {W, "，成为主公建功立业的主力！"}});
        case NoticeID(7):
            return newsOf({{C, "激活了“钻石月卡”"}, {W, "，发现稳赚不赔的小妙招，荣获理财小能手称号。"}});
        case NoticeID(8):
            return newsOf({{C, "激活了“至尊月卡”"}, {W, "，每天享受稳定的高收益，成为理财界的网红！"}});
        case NoticeID(21):
            return multiple(V, "3倍奖励加成", "，可喜可贺！");
        case NoticeID(22):
            return multiple(Y, "5倍奖励加成", "，让人羡慕不已！");
        case NoticeID(23):
            return multiple(R, "7倍奖励加成", "，真是鸿运当头！");
        case NoticeID(24):
            return newsOf({{W, "，击杀了世界首领！"}});
        case NoticeID(38):
            if (second < 5 || second > 6 || third < 1 || third > 6) return {};
            return newsOf({{W, "，为武将求得"},
                           {Y, numeralOf(third)},
                           {W, "星"},
                           {Y, second == 5 ? "橙" : "红"},
                           {W, "色的装备一件，队伍实力大增！"}});
        case NoticeID(39):
            if (second < 0) return {};
            return newsOf({{W, "将主力武将进阶至"},
                           {Y, numeralOf(second).empty() ? std::to_string(second) : numeralOf(second)},
                           {W, "阶，能力得到了质的飞跃"}});
        default:
            return {};
    }
}

}  // namespace

Notice receiveNotice(int64_t id, const Value& data) {
    const std::string name = text(at(data, 1));
    const int64_t first = integer(at(data, 1), -1), second = integer(at(data, 2), -1);
    switch (id) {
        case NoticeID(25):
            if (!CheckOpenWorldBoss(GetBasicInfo().unit)) return {};
            return newsOf({{W, "异界之门已开启，各位主公可前往击杀世界首领，大家抢钱去咯！"}});
        case NoticeID(26):
            if (name.empty() || second < 0) return {};
            return newsOf({{W, "本服最高等级主公"},
                           {G, name},
                           {W, "升至"},
                           {G, std::to_string(second)},
                           {W, "级，唤醒"},
                           {G, std::to_string(second)},
                           {W, "级世界首领，击杀奖励更加丰富哦！"}});
        case NoticeID(27):
            return newsOf({{W, "通过勇士们浴血奋战，深渊魔王血量已被击杀50%。为了荣誉，战斗吧！"}});
        case NoticeID(28):
            return newsOf({{W, "深渊魔王血量已降至10%。勇士们，快来给魔王致命一击啊！"}});
        case NoticeID(29):
            if (first < 0) return {};
            return withTopThree(newsOf({{W, "今日共击杀"}, {G, std::to_string(first)}, {W, "只首领，"}}), data, 2);
        case NoticeID(30):
            return withTopThree(newsOf({{W, "今日首领未被击杀，明日继续努力，"}}), data, 1);
    }
    Notice news = deedOf(id, second, integer(at(data, 3), -1));
    if (name.empty() || news.empty()) return {};
    news.insert(news.begin(), {{"恭喜主公", ColorTable(W)}, {name, ColorTable(G)}});
    return news;
}
