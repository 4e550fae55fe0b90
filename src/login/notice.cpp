#include "login/notice.h"

#include "host/settings.h"
#include "login/version_check.h"
#include "runtime/screen_adapt.h"
#include "runtime/texts.h"
#include "ui/view.h"

namespace {
constexpr double ROW = 13.5, LETTERS = 11.5, LEAST_PAGE = 176;
// The numbers of the notices' texts. The opening notice ends with an invitation to the players' chat group, or with
// advice if there is no such group. The match-3 mode has an opening and advice of its own.
enum { OPENING = 1, MERGE, CHAT_GROUP, ADVICE, PUZZLE_OPENING, PUZZLE_ADVICE };
constexpr Colour BODY{174, 199, 233}, HIGHLIGHT{234, 182, 99}, HINT{0, 255, 0};

// Splits a line into plain and highlighted parts, such as "活动一*华佗*".
std::vector<TextSegment> partsOf(const std::string& line) {
    std::vector<TextSegment> parts{{"", BODY}};
    for (char letter : line) {
        const Colour marked = letter == '*' ? HIGHLIGHT : HINT;
        if (letter != '*' && letter != '^') parts.back().text += letter;
        else parts.push_back({"", parts.back().colour == marked ? BODY : marked});
    }
    std::erase_if(parts, [](auto& part) { return part.text.empty(); });
    return parts;
}

std::string chatGroup() { return text(settings().get("ChatGroup")); }

NoticePage pageOf(std::initializer_list<int> texts) {
    NoticePage page;
    for (int number : texts)
        for (std::string line : textLines("notices", number)) {
            if (size_t at = line.find("{group}"); at != line.npos) line.replace(at, 7, chatGroup());
            page.push_back({partsOf(line), int64_t(page.size())});
        }
    return page;
}

double pageHeight(const NoticePage& notice) {
    return std::max(LEAST_PAGE, notice.empty() ? 0 : double(notice.back().h) * ROW + ROW);
}

// Shows the lines of a notice below each other. The parts of a line stand side by side.
void Notice_createtableView(Node& parent, const NoticePage& notice) {
    auto view = parent.add(make<ScrollView>(parent.size));
    const double height = pageHeight(notice);
    view->setContentSize({parent.size.w, std::max(height, parent.size.h)});
    for (const NoticeLine& line : notice) {
        double x = 0;
        for (const TextSegment& part : line.parts) {
            view->content()->add(at(make<Label>(part.text, LETTERS, part.colour),
                                    {x, std::max(height, parent.size.h) - double(line.h) * ROW}, {0, 1}));
            x += textWidth(part.text, LETTERS);
        }
    }
}

class NoticeView : public View {
public:
    NoticeView(const NoticePage& notice, const std::string& title, std::function<void()> gone)
        : View("Login_01.02"), gone(std::move(gone)) {
        z = 10;
        blockTouches();
        AdaptGameLayer(*this);
        on("Login0102_01", &View::close);
        child("heroes")->visible = !savesPuzzle;
        child("pets")->visible = savesPuzzle;
        if (!title.empty()) child<Label>("title")->set(title);
        Notice_createtableView(*child("content"), notice);
    }

private:
    // Called when the notice's window has gone, also when a new scene closes it.
    void closed() override {
        if (auto call = std::exchange(gone, nullptr)) call();
    }

    std::function<void()> gone;
};
}  // namespace

std::optional<NoticePage> readNotice(const Value& given) {
    const Value lines = Value::parse(text(given), nullptr, false);
    if (!lines.is_array() || lines.empty()) return {};
    NoticePage page;
    for (const Value& line : lines) {
        if (!field(line, "h").is_number_integer() || integer(field(line, "h")) < 0) return {};
        NoticeLine& read = page.emplace_back(NoticeLine{{}, integer(field(line, "h"))});
        for (int n = 1; at(line, n).is_array(); ++n) {
            const Value &words = at(at(line, n), 1), &colour = at(at(line, n), 2);
            if (!words.is_string() || !colour.is_array() || colour.size() != 3) return {};
            auto shade = [&](int i) { return uint8_t(std::clamp<int64_t>(integer(at(colour, i)), 0, 255)); };
            read.parts.push_back({text(words), {shade(1), shade(2), shade(3)}});
        }
    }
    return page;
}

void showNotice(const NoticePage& notice, int kind, std::function<void()> closed, const std::string& title) {
    const char* usual = kind == SERVER_OPENING ? "开服公告" : kind == SERVER_MERGE ? "合区补偿计划" : "";
    showView(make<NoticeView>(notice, title.empty() ? usual : title, std::move(closed)));
}

NoticePage GetNoticeStr() {
    const int advice = savesPuzzle ? PUZZLE_ADVICE : ADVICE;
    return pageOf({savesPuzzle ? PUZZLE_OPENING : OPENING, chatGroup().empty() ? advice : CHAT_GROUP});
}
NoticePage GetMergeServerNoticeStr() { return pageOf({MERGE}); }
