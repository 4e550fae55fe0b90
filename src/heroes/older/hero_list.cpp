#include "heroes/older/hero_list.h"

#include "dialogs/hero_reveal.h"
#include "dialogs/top_bar.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "heroes/older/fragment_tip.h"
#include "heroes/older/handbook.h"
#include "heroes/older/older_detail.h"
#include "heroes/readiness.h"
#include "items/equipment/item_mgr.h"
#include "items/item_looks.h"
#include "items/older/older_pieces.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "quests/older/lessons.h"
#include "runtime/openers.h"
#include "runtime/reward_table.h"
#include "shop/first_recharge.h"
#include "shop/gift_rules.h"
#include "shop/older/chest_draw.h"
#include "ui/confirm.h"
#include "ui/view.h"

namespace {

constexpr size_t COLUMNS = 3;
constexpr double ROW = 158, HEADING = 24;
constexpr int64_t OFFER_AFTER = 1011;  // key of the campaign stage after which new heroes are offered

enum Place { RECRUITABLE, OWNED, UNOWNED, INVITATION };  // the kinds of cells; INVITATION leads to new heroes
struct Cell {
    Place place;
    int64_t uuid, dataId;
};
struct Line {
    std::vector<Cell> cells;
    bool heading = false;  // marks the heading above the heroes that the player lacks
};

bool marches(int64_t hero) { return std::ranges::count(GetAllCardsInAllMission(), hero) > 0; }

void fillFragments(Node& cell, int64_t wanted, bool hidden) {
    const StarUpReady fragments = UpStarSatisfied(wanted);
    auto bar = cell.child<Progress>("fragments");
    bar->visible = !hidden;
    bar->part = fragments.needed ? std::min(double(fragments.held) / double(fragments.needed), 1.) : 0;
    bar->child<Label>("text")->set(
        fragments.needed ? std::to_string(fragments.held) + "/" + std::to_string(fragments.needed) : "--");
}

void fillWornPieces(Node& cell, const CardRecord& hero) {
    for (int slot = 1; slot <= OLDER_SLOTS; ++slot) {
        const ItemRecord& piece = olderPiece(hero.ItemID[size_t(slot - 1)]);
        auto plate = cell.child<Plate>("piece" + std::to_string(slot));
        plate->show(Repository.Item[piece.DataID]->Icon, GetCardShowQuality(int(piece.Quality) + 1).tier);
        cell.child("rises" + std::to_string(slot))->visible = getItemIsCanLvUp(piece.UUID);
    }
}

void fillCell(Button& node, const Cell& cell) {
    node.child("invitation")->visible = cell.place == INVITATION;
    node.child("hero")->visible = cell.place != INVITATION;
    if (cell.place == INVITATION) return;
    auto data = Repository.Card[cell.dataId];
    const CardRecord* hero = cell.uuid ? GetCardMgr().getUnit(cell.uuid) : nullptr;
    const QualityStep step = GetCardShowQuality(hero ? int(hero->Quality) : 1);
    const int tier = hero ? step.tier : data->Star;
    auto card = node.child("card");
    showHeroCard(*card, cell.dataId, tier, cell.place != UNOWNED);
    writeInQuality(*card->child<Label>("name"), nameWithQuality(cell.dataId, hero ? hero->Quality : 1), tier);
    card->child<Label>("level")->set(hero ? "Lv." + std::to_string(hero->Level) : "");
    node.child("marches")->visible = hero && marches(hero->UUID);
    node.child("ready")->visible = cell.place == RECRUITABLE;
    // The hero's equipment is hidden once there are enough fragments for the next star.
    const bool showsPieces = hero && olderPiece(hero->ItemID[0]).DataID && !UpStarSatisfied(cell.dataId + 100000).ready;
    node.child("pieces")->visible = showsPieces;
    if (showsPieces) fillWornPieces(node, *hero);
    fillFragments(node, cell.dataId + (hero ? 100000 : 0), showsPieces || cell.place == RECRUITABLE);
}

class HeroListView : public View {
public:
    explicit HeroListView(std::function<void(int64_t)> pick)
        : View("QVGui07", "gui07Table.gamelayer"), pick(std::move(pick)) {
        for (int tab = 1; tab <= 6; ++tab) on("QVMenu07_04_" + std::to_string(tab), [this, tab] { filterBy(tab); });
        for (int tab = 1; tab <= 3; ++tab) on("QVMenu07_01_" + std::to_string(tab), [this, tab] { sortBy(tab); });
        for (int list = 1; list <= 4; ++list) on("QVMenu0704_0" + std::to_string(list), [list] { gui74Init(2, list); });
        on("QVMenu0701_01",
           [this](int place) { tapped(Cell(lines[size_t(place - 1) / COLUMNS].cells[size_t(place - 1) % COLUMNS])); });
        on("offer", winMore);
        watch(GetCardMgr());
        watch(GetArmyMgr());
        watch(GetItemMgr());
        watch(GetPackageMgr());
        fill(StrengthenRefreshCallback2, &View::refresh);
        fill(UpCardSkillLvCallback2, &View::refresh);
        fill(HandleRecruitCallBack, &HeroListView::recruited);
        runTopBar(*this);
        repeatEvery(1, [this] {
            child<Label>("points")->set("技能点 " + std::to_string(GetBasicInfo().getSkillExp().points));
        });
        selectTab("place", 1);
        selectTab("sort", 1);
    }

    void refresh() override {
        rebuild();
        child<Label>("count")->set("武将 " + std::to_string(owned.size()));
        child("offer")->visible = normalFrontier() > OFFER_AFTER;
        child("suggestions")->visible = suggests;
        child("march")->visible = pick && lines.size() <= 1;
        auto list = child<TableView>("list");
        list->visible = !suggests;
        list->rowSize = [this](int row) { return Size{320, ROW + (lines[size_t(row - 1)].heading ? HEADING : 0)}; };
        showRows("list", lines.size(), &HeroListView::fillLine);
    }

    std::vector<int64_t> owned;  // the player's heroes in the order of the list

private:
    static void winMore() { isCanGetFirstRecharge().untaken ? gui70Init() : gui34Init(); }

    void addCells(const std::vector<Cell>& cells, bool heading) {
        for (size_t i = 0; i < cells.size(); ++i) {
            if (i % COLUMNS == 0) lines.push_back({{}, heading && i == 0});
            lines.back().cells.push_back(cells[i]);
        }
    }

    // Heroes with enough fragments for a star come first, the last of them at the front. During a lesson the order
    // doesn't change, because the finger points at positions.
    void rebuild() {
        const CardList heroes = GetCardMgr().GetAllCardsInfo(
            {.filter = filter, .sort = sort, .skipPractising = bool(pick), .withUnowned = !pick});
        std::vector<Cell> present, missing;
        owned.clear();
        for (auto& hero : heroes.owned) {
            present.push_back({OWNED, hero.UUID, hero.DataID});
            owned.push_back(hero.UUID);
        }
        for (auto& hero : heroes.unowned)
            if (!lessonIsLeading() && UpStarSatisfied(hero.DataID).ready)
                present.insert(present.begin(), {RECRUITABLE, 0, hero.DataID});
            else missing.push_back({UNOWNED, 0, hero.DataID});
        lines.clear();
        if (pick && filter == CARDS_ALL && !present.empty() && present.size() < COLUMNS)
            present.push_back({INVITATION, 0, 0});
        addCells(present, false);
        addCells(missing, true);
    }

    void fillLine(Node& node, int number) {
        const Line& line = lines[size_t(number - 1)];
        node.size.h = ROW + (line.heading ? HEADING : 0);
        node.child("heading")->visible = line.heading;
        for (size_t i = 0; i < COLUMNS; ++i) {
            auto button = node.child<Button>("hero" + std::to_string(i + 1));
            button->visible = i < line.cells.size();
            if (!button->visible) continue;
            fillCell(*button, line.cells[i]);
            button->tag = (number - 1) * int(COLUMNS) + int(i) + 1;
        }
    }

    void tapped(const Cell& cell) {
        RunRookieAtferMn();
        if (cell.place == INVITATION) return winMore();
        if (cell.place == RECRUITABLE) return GetCardMgr().RecruitCard(cell.dataId);
        if (cell.place == UNOWNED) return showCardChipsTip(cell.dataId);
        if (!pick) return win06_init({.uuid = cell.uuid});
        close();
        pick(cell.uuid);
    }

    void recruited(const Value& extra) {
        ShowGettingNewCard(integer(at(at(given(extra, CARD), 1), 1)));
        refresh();
    }

    void filterBy(int tab) {
        constexpr std::array FILTERS{CARDS_ALL, CARDS_FRONT, CARDS_MID, CARDS_BACK, CARDS_GROUP};
        suggests = tab > int(FILTERS.size());
        if (!suggests) filter = FILTERS[size_t(tab - 1)];
        selectTab("place", tab);
        clearRows("list");
        refresh();
    }

    void sortBy(int tab) {
        sort = std::array{SORT_DEFAULT, SORT_QUALITY, SORT_STAR}[size_t(tab - 1)];
        selectTab("sort", tab);
        clearRows("list");
        refresh();
    }

    std::function<void(int64_t)> pick;
    CardFilter filter = CARDS_ALL;
    CardSort sort = SORT_DEFAULT;
    bool suggests = false;
    std::vector<Line> lines;
};

}  // namespace

void gui07Init(std::function<void(int64_t)> pick) {
    if (findView<HeroListView>()) return mGuiMgr.popToGui("gui07Table.gamelayer");  // closes the pages above the list
    for (const char* other : {"gui20Table.gamelayer", "gui40Table.gamelayer", "gui0603Table.gamelayer"})
        if (mGuiMgr.CheckGuiExist(other)) mGuiMgr.popGuiByName(other);
    openView<HeroListView>(std::move(pick));
}

std::vector<int64_t> listedHeroes() {
    auto list = findView<HeroListView>();
    return list ? list->owned : std::vector<int64_t>();
}

void loadHeroList() {
    bindOpener("gui07Init", [](const Words&) { gui07Init(); });
}
