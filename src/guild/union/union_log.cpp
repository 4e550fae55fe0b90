#include "guild/union/union_log.h"

#include "runtime/game_clock.h"
#include "runtime/text.h"

namespace {

constexpr std::array<const char*, 12> LOG_PHRASES{"恭喜",       "成功创建了",
                                                  "军团",       "欢迎",
                                                  "加入",       "，军团是我家建设靠大家。一起努力哦。",
                                                  "离开了军团", "将军团设置最低等级需为",
                                                  "，类型改为", "捐献了",
                                                  "，获得了",   "军团币"};

// Text between `before` and `after` is highlighted. An empty `before` or `after` means the beginning or end of the
// record.
struct LogHighlight {
    std::string_view before, after;
    UnionLogPiece::Kind kind;
};
constexpr LogHighlight LOG_HIGHLIGHTS[]{
    {"恭喜", "成功创建", UnionLogPiece::Name},    {"欢迎", "加入，", UnionLogPiece::Name},
    {"", "捐献了", UnionLogPiece::Name},          {"", "离开了军团", UnionLogPiece::Name},
    {"", "将军团设置", UnionLogPiece::Name},      {"创建了", "军团", UnionLogPiece::Name},
    {"钻石X", "，", UnionLogPiece::Number},       {"金币X", "，", UnionLogPiece::Number},
    {"获得了X", "军团币", UnionLogPiece::Number}, {"等级需为", "，类型改为", UnionLogPiece::Number},
    {"类型改为", "", UnionLogPiece::Number},
};

std::string twoLogDigits(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

}  // namespace

std::string decodeUnionLog(const std::string& coded) {
    std::string log;
    for (char letter : coded) {
        if (letter >= 'A' && letter <= 'L') log += LOG_PHRASES[size_t(letter - 'A')];
        else log += letter;
    }
    return log;
}

std::vector<UnionLogRow> handleMessageAndSort(const std::string& log, bool padded) {
    std::vector<std::pair<int64_t, std::string>> records;
    const std::vector<std::string> pieces = Split(log, "/b");
    for (size_t n = pieces.size(); n-- > 1;)  // if two records have the same second, the later one comes first
        if (const size_t cut = pieces[n].find("/t"); cut != std::string::npos)
            records.emplace_back(std::atoll(pieces[n].c_str()), pieces[n].substr(cut + 2));
    std::ranges::stable_sort(records, std::greater(), [](auto& record) { return record.first; });

    auto digits = [padded](int64_t number) { return padded ? twoLogDigits(number) : std::to_string(number); };
    std::vector<UnionLogRow> rows;
    std::string lastDate;
    for (auto& [time, text] : records) {
        const Calendar moment = calendarOf(time);
        const std::string date = digits(moment.month) + "月" + digits(moment.day) + "日";
        if (std::exchange(lastDate, date) != date) rows.push_back({true, "", date});
        rows.push_back({false, twoLogDigits(moment.hour) + ":" + twoLogDigits(moment.min), text});
    }
    return rows;
}

std::vector<UnionLogPiece> getMessageSegments(const std::string& text) {
    std::vector<std::tuple<size_t, size_t, UnionLogPiece::Kind>> spans;
    for (const auto& [before, after, kind] : LOG_HIGHLIGHTS) {
        const size_t lead = text.find(before), end = after.empty() ? text.size() : text.find(after);
        if (lead != std::string::npos && end != std::string::npos && lead + before.size() < end)
            spans.emplace_back(lead + before.size(), end, kind);
    }
    std::ranges::sort(spans);
    std::vector<UnionLogPiece> pieces;
    size_t done = 0;
    for (const auto& [begin, end, kind] : spans) {
        if (begin < done) continue;  // a player's name may contain a phrase that marks a highlight
        if (begin > done) pieces.push_back({text.substr(done, begin - done)});
        pieces.push_back({text.substr(begin, end - begin), kind});
        done = end;
    }
    if (done < text.size()) pieces.push_back({text.substr(done)});
    return pieces;
}
