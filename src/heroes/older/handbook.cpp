#include "heroes/older/handbook.h"

#include "dialogs/tooltip.h"
#include "dialogs/top_bar.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "heroes/older/card_list.h"
#include "heroes/older/older_detail.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "profile/role_level.h"
#include "quests/older/lesson_marks.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "runtime/texts.h"
#include "ui/view.h"

namespace {

enum Mode { CATALOGUE = 1, LINE_UPS, STRONGER, SOURCES, PAGES };

// Splits a line of `texts/handbook.txt` into its three parts. That file contains everything except the catalogue of
// heroes.

std::vector<std::string> parts(const std::string& line) {
    auto found = Split(line, "|");
    found.resize(3);
    return found;
}

// Returns all heroes of a country, with their lowest number of stars.
std::vector<int64_t> catalogue(int country) {
    std::vector<int64_t> heroes;
    for (int64_t id : Repository.Card.ids())
        if (id / 100000 >= 501 && id / 100000 <= 504 && !Repository.Card.has(id - 100000) &&
            Repository.Card[id]->Country == country)
            heroes.push_back(id);
    std::ranges::stable_sort(heroes, std::greater(), getCardStar);
    return heroes;
}

// ---- The rows of the handbook's lists

using Lines = std::vector<std::string>;

void showFace(Node& holder, int64_t hero) {
    holder.child<Plate>("face")->show(GetCardAvatar(hero), Repository.Card[hero]->Quality2);
}

void fillHero(Node& row, int64_t hero) {
    auto data = Repository.Card[hero];
    const CardRecord* owned = GetCardMgr().GetIsCardExist(hero);
    showHeroCard(*row.child("card"), hero, data->Quality2, true);
    row.child("owned")->visible = owned;
    row.child<Button>("open")->onTap = [uuid = owned ? owned->UUID : 0, hero] {
        win06_init({.uuid = uuid, .dataId = uuid ? 0 : hero, .catalogue = true});
    };
}

void fillLineUp(Node& row, int number, const Lines& lines) {
    const auto line = parts(lines[size_t(number - 1)]);
    const auto heroes = split(line[1], " ");
    row.child<Label>("number")->set("推荐阵容" + std::to_string(number));
    row.child<Label>("text")->set(line[0]);
    for (size_t place = 1; place <= 6; ++place) {
        auto button = row.child<Button>("hero" + std::to_string(place));
        button->visible = place <= heroes.size();
        if (!button->visible) continue;
        const int64_t hero = std::atoll(heroes[place - 1].c_str());
        showHeroCard(*button->child("card"), hero, Repository.Card[hero]->Quality2, true);
        button->child("owned")->visible = GetCardMgr().GetIsCardExist(hero);
        addTip(button, hero);
    }
}

void fillRanked(Node& row, int rank, const Lines& lines) {
    const auto line = parts(lines[size_t(rank)]);  // line 0 is the ranking's title
    const int64_t hero = std::atoll(line[0].c_str());
    showFace(row, hero);
    row.child<Label>("rank")->set(rank);
    row.child<Label>("name")->set(Repository.Card[hero]->Name);
    row.child<Label>("text")->set(line[1]);
}

void fillAdvice(Node& row, int number, const Lines& lines) {
    const auto line = parts(lines[size_t(number - 1)]);
    row.child<Sprite>("icon")->show(line[2]);
    row.child<Label>("name")->set(line[0]);
    row.child<Label>("text")->set(line[1]);
}

const Lines& pageLines(int number) { return textLines("handbook", PAGES * 100 + number); }

// Fills a page. All pages use the same font size, which is chosen so that the longest text fits below its picture.
void fillPage(Node& row, int number, double height) {
    constexpr double MARGINS = 44, PICTURE = 116;
    auto text = row.child<Label>("text");
    const auto setPage = [&](int page) {
        std::string words;
        for (const std::string& line : pageLines(page) | std::views::drop(1))
            words += (words.empty() ? "" : "\n\n") + line;
        text->set(words);
    };
    text->fontSize = 18;
    for (int page = 1; auto scene = row.find("scene" + std::to_string(page)); ++page) {
        scene->visible = page == number;
        setPage(page);
        while (text->measure().h + MARGINS + PICTURE > height && text->fontSize > 11) --text->fontSize;
    }
    setPage(number);
    row.child("scroll")->size.h = text->measure().h + MARGINS;
}

struct List {
    const char* part;
    Size row;
    int columns, count;
    std::function<void(Node& row, int number, const Lines& lines)> fill;
};

// ---- The screen

class HandbookView : public View {
public:
    HandbookView(int firstMode, int firstType)
        : View("QVGui74", "gui74Table.gamelayer"), mode(firstMode), type(firstType) {
        for (int other = CATALOGUE; other <= PAGES; ++other)
            child<Button>("mode" + std::to_string(other))->onTap = [this, other] {
                if (other != mode) mode = other, type = 1, refresh();
            };
        runTopBar(*this);
        // The top bar's menu leads to screens that bring new heroes or raise the player's level.
        watch(GetBasicInfo(), &HandbookView::fillHead);
        watch(GetArmyMgr(), &HandbookView::fillHead);
        watch(GetCardMgr(), [this] {
            fillHead();
            child<TableView>("list")->reload();
        });
    }

    void refresh() override {
        fillHead();
        selectTab("mode", mode);
        fillTypes();
        fillRankingHead();

        auto table = child<TableView>("list");
        const double top = roof + (isRanking() ? -60 : typeNames().empty() ? 20 : 0);
        table->size.h = top - foot;
        table->position.y = foot + table->size.h / 2;
        const List list = currentList();
        table->columns = list.columns;
        table->count = [count = list.count] { return count; };
        table->rowSize = [size = list.row](int) { return size; };
        const double zoom = mode == CATALOGUE ? fitCards(*table, list.count, list.columns, list.row) : 1;
        table->row = [part = list.part](int, const NodePtr& old) -> NodePtr {
            if (old && old->name == part) return old;
            auto row = loadLayout("QVGui74", part);
            row->name = part;
            return row;
        };
        table->fill = [fillRow = list.fill, page = lines(), zoom](Node& row, int number) {
            row.scale = {zoom, zoom};
            fillRow(row, number, page);
        };
        table->reload(false);
    }

private:
    const Lines& lines() const { return textLines("handbook", mode * 100 + type); }
    bool isRanking() { return mode == LINE_UPS && type > 1; }

    std::vector<std::string> typeNames() {
        if (mode == CATALOGUE) return {"楚汉", "三国", "隋唐"};
        if (mode == LINE_UPS) return {"推荐阵容", "最强坦克", "最强输出", "最强治疗"};
        std::vector<std::string> titles;
        for (int page = 1; mode == PAGES && !pageLines(page).empty(); ++page) titles.push_back(pageLines(page)[0]);
        return titles;
    }

    List currentList() {
        const int length = int(lines().size());
        const double height = child("list")->size.h;
        switch (mode) {
            case CATALOGUE: {
                auto heroes = catalogue(type);
                return {"hero", {64, 82}, 5, int(heroes.size()), [heroes](Node& row, int n, const Lines&) {
                            fillHero(row, heroes[size_t(n - 1)]);
                        }};
            }
            case LINE_UPS:
                if (isRanking()) return {"ranked", {320, 46}, 1, length - 1, fillRanked};
                return {"lineUp", {320, 100}, 1, length, fillLineUp};
            case PAGES:
                return {"page", {320, 330}, 1, 1, [page = type, height](Node& row, int, const Lines&) {
                            fillPage(row, page, height);
                        }};
            default:
                return {"advice", {320, 46}, 1, length, fillAdvice};
        }
    }

    void fillRankingHead() {
        constexpr std::array ICONS{"QVUI74_51.png", "QVUI74_52.png", "QVUI74_50.png"};
        child("ranking")->visible = isRanking();
        if (!isRanking()) return;
        child<Sprite>("rankingIcon")->show(ICONS[size_t(type - 2)]);
        child<Label>("rankingTitle")->set(lines()[0]);
        for (size_t rank = 1; rank <= 4; ++rank) {
            auto button = child<Button>("best" + std::to_string(rank));
            button->visible = rank < lines().size();
            if (!button->visible) continue;
            const int64_t hero = std::atoll(lines()[rank].c_str());
            showFace(*button, hero);
            addTip(button, hero);
        }
    }

    void fillTypes() {
        const auto names = typeNames();
        for (int other = 1; other <= 4; ++other) {
            auto button = child<Button>("type" + std::to_string(other));
            button->visible = other <= int(names.size());
            if (!button->visible) continue;
            button->setText(names[size_t(other - 1)]);
            button->selected = other == type;
            button->onTap = [this, other] {
                if (other != type) type = other, refresh();
            };
        }
    }

    void fillHead() {
        const int64_t level = GetBasicInfo().unit.RoleLV;
        // Players who began in the town reach levels faster than `SuggestSword` assumes, so the strength of their next
        // stage is recommended instead.
        const int64_t suggested =
            growsInTown(GetBasicInfo().unit) ? Repository.Mission[frontierMission()]->Fighting : SuggestSword(level);
        SetAvatar(*child<Sprite>("avatar"));
        child<Label>("name")->set(GetPlayerBase().GetPlayerName());
        child<Label>("level")->set("等级 " + std::to_string(level));
        child<Label>("strength")->set("战力 " + getCommaNumberString(GetAllCardsFightStrenthDirect()));
        child<Label>("suggested")->set("推荐战力 " + getCommaNumberString(suggested));
    }

    int mode, type;
    // The lower and the upper edge of the handbook's list on pages with tabs but without a ranking.
    const double foot = child("list")->position.y - child("list")->size.h / 2, roof = foot + child("list")->size.h;
};

}  // namespace

void gui74Init(int mode, int type) {
    openView<HandbookView>(std::clamp<int>(mode, CATALOGUE, PAGES), std::clamp(type, 1, 4));
}

void loadHandbook() {
    bindOpener("gui74Init",
               [](const Words& values) { gui74Init(int(wordNumber(values, 1, 1)), int(wordNumber(values, 2, 1))); });
}
