#include "login/notice.h"

#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/settings.h"
#include "runtime/screen_adapt.h"
#include "runtime/texts.h"

namespace {
constexpr double ROW = 13.5, LETTERS = 11.5, LEAST_PAGE = 176;
constexpr Colour BODY{174, 199, 233}, HIGHLIGHT{234, 182, 99}, HINT{0, 255, 0};

std::vector<Ref<Layout>> open;

// "活动一*华佗*" → plain and highlighted parts.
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

NoticePage ownPage(int number) {
    const std::string group = text(settings().get("ChatGroup"), "5-8888-6666");
    NoticePage page;
    for (std::string line : textLines("notices", number)) {
        if (size_t at = line.find("{group}"); at != line.npos) line.replace(at, 7, group);
        page.push_back({partsOf(line), int64_t(page.size())});
    }
    return page;
}

double pageHeight(const NoticePage& notice) {
    return std::max(LEAST_PAGE, notice.empty() ? 0 : double(notice.back().h) * ROW + ROW);
}

// One row after the other; a line's parts stand side by side.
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
    auto layer = loadLayout("Login_01.02");
    layer->blockTouches();
    if (!title.empty()) layer->child<Label>("title")->set(title);
    else if (kind == SERVER_OPENING) layer->child<Label>("title")->set("开服公告");
    else if (kind == SERVER_MERGE) layer->child<Label>("title")->set("合区补偿计划");
    // A new scene takes the window away, too; it may come back into none.
    layer->onExit.push_back([closed, told = false]() mutable {
        if (!std::exchange(told, true) && closed) closed();
    });
    layer->child<Button>("close")->onTap = [layer = layer.get()] { layer->remove(); };
    AdaptGameLayer(*layer);
    Notice_createtableView(*layer->child("content"), notice);
    director().scene()->add(layer, 10);
    std::erase_if(open, [](auto& one) { return !one; });
    open.push_back(layer);
}

void closeNotice() {
    while (!open.empty() && !open.back()) open.pop_back();
    if (!open.empty()) open.back()->remove();
}

NoticePage GetNoticeStr() { return ownPage(1); }
NoticePage GetMergeServerNoticeStr() { return ownPage(2); }
