#include "heroes/older/hero_list.h"

#include "dialogs/hero_reveal.h"
#include "dialogs/top_bar.h"
#include "engine/handlers.h"
#include "heroes/hero_looks.h"
#include "heroes/older/fragment_tip.h"
#include "heroes/older/handbook.h"
#include "heroes/older/older_detail.h"
#include "heroes/readiness.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_state.h"
#include "runtime/openers.h"
#include "ui/window_stack.h"

namespace {

constexpr size_t COLUMNS = 4;
constexpr double ROW = 116, HEADING = 24;

enum Place { RECRUITABLE, OWNED, UNOWNED };
struct Cell {
    Place place;
    int64_t uuid, dataId;
};
struct Line {
    std::vector<Cell> cells;
    bool heading = false;  // above the heroes who are still to be won
};

struct State {
    CardFilter filter = CARDS_ALL;
    CardSort sort = SORT_DEFAULT;
    bool suggests = false;
    std::function<void(int64_t)> pick;
    std::vector<Line> lines;
} state;

void addCells(const std::vector<Cell>& cells, bool heading) {
    for (size_t i = 0; i < cells.size(); ++i) {
        if (i % COLUMNS == 0) state.lines.push_back({{}, heading && i == 0});
        state.lines.back().cells.push_back(cells[i]);
    }
}

// Heroes whose fragments suffice come first, the last of them in front; not while the guide points at places.
void rebuild() {
    const CardList heroes = GetCardMgr().GetAllCardsInfo(
        {.filter = state.filter, .sort = state.sort, .skipPractising = bool(state.pick), .withUnowned = !state.pick});
    std::vector<Cell> present, missing;
    gui07Table.owned.clear();
    for (auto& hero : heroes.owned) {
        present.push_back({OWNED, hero.UUID, hero.DataID});
        gui07Table.owned.push_back(hero.UUID);
    }
    for (auto& hero : heroes.unowned)
        if (guideTable->currStep == 0 && UpStarSatisfied(hero.DataID).ready)
            present.insert(present.begin(), {RECRUITABLE, 0, hero.DataID});
        else missing.push_back({UNOWNED, 0, hero.DataID});
    state.lines.clear();
    addCells(present, false);
    addCells(missing, true);
}

bool marches(int64_t hero) { return std::ranges::count(GetAllCardsInAllMission(), hero) > 0; }

void fillFragments(Node& cell, int64_t wanted, bool ready) {
    const StarUpReady fragments = UpStarSatisfied(wanted);
    auto bar = cell.child<Progress>("fragments");
    bar->visible = !ready;
    bar->part = fragments.needed ? std::min(double(fragments.held) / double(fragments.needed), 1.) : 0;
    bar->child<Label>("text")->set(
        fragments.needed ? std::to_string(fragments.held) + "/" + std::to_string(fragments.needed) : "--");
}

void tapped(const Cell& cell) {
    if (cell.place == RECRUITABLE) return GetCardMgr().RecruitCard(cell.dataId);
    if (cell.place == UNOWNED) return showCardChipsTip(cell.dataId);
    if (!state.pick) return win06_init({.uuid = cell.uuid});
    auto pick = state.pick;
    closeHeroList();
    pick(cell.uuid);
}

void fillCell(Button& node, const Cell& cell) {
    auto data = Repository.Card[cell.dataId];
    const CardRecord* hero = cell.uuid ? GetCardMgr().getUnit(cell.uuid) : nullptr;
    const QualityStep step = GetCardShowQuality(hero ? int(hero->Quality) : 1);
    auto face = node.child<Plate>("face");
    face->show(GetCardAvatar(cell.dataId), hero ? step.tier : data->Star);
    face->setStars(data->Star);
    face->grey = cell.place == UNOWNED;
    node.child<Label>("name")->set(data->Name + (step.step ? "+" + std::to_string(step.step) : ""));
    node.child<Label>("level")->set("Lv." + std::to_string(hero ? hero->Level : 1));
    node.child<Sprite>("country")->show(GetCardCountryWithFlag(data->Country));
    node.child<Sprite>("job")->show(GetCardJobFlag(data->CardType));
    node.child("marches")->visible = hero && marches(hero->UUID);
    node.child("ready")->visible = cell.place == RECRUITABLE;
    fillFragments(node, cell.dataId + (hero ? 100000 : 0), cell.place == RECRUITABLE);
    node.onTap = [cell] { tapped(cell); };
}

void fillLine(Node& node, int number) {
    const Line& line = state.lines[size_t(number - 1)];
    node.size.h = ROW + (line.heading ? HEADING : 0);
    node.child("heading")->visible = line.heading;
    for (size_t i = 0; i < COLUMNS; ++i) {
        auto button = node.child<Button>("hero" + std::to_string(i + 1));
        button->visible = i < line.cells.size();
        if (button->visible) fillCell(*button, line.cells[i]);
    }
}

void refreshList() {
    if (!gui07Table.gamelayer) return;
    rebuild();
    Layout& layer = *gui07Table.gamelayer;
    layer.child<Label>("count")->set("武将 " + std::to_string(gui07Table.owned.size()));
    layer.child("suggestions")->visible = state.suggests;
    auto list = layer.child<TableView>("list");
    list->visible = !state.suggests;
    list->count = [] { return int(state.lines.size()); };
    list->rowSize = [](int row) { return Size{320, ROW + (state.lines[size_t(row - 1)].heading ? HEADING : 0)}; };
    list->fill = fillLine;
    list->reload();
}

void chooseInList(const char* bar, int tabs, int chosen) {
    for (int tab = 1; tab <= tabs; ++tab)
        gui07Table.gamelayer->child<Button>(bar + std::to_string(tab))->selected = tab == chosen;
}

void filterBy(int tab) {
    constexpr std::array FILTERS{CARDS_ALL, CARDS_FRONT, CARDS_MID, CARDS_BACK, CARDS_GROUP};
    state.suggests = tab > int(FILTERS.size());
    if (!state.suggests) state.filter = FILTERS[size_t(tab - 1)];
    chooseInList("place", 6, tab);
    refreshList();
}

void sortBy(int tab) {
    state.sort = std::array{SORT_DEFAULT, SORT_QUALITY, SORT_STAR}[size_t(tab - 1)];
    chooseInList("sort", 3, tab);
    refreshList();
}

void leaveList() { gui07Table = {}; }

}  // namespace

void gui07Init(std::function<void(int64_t)> pick) {
    if (gui07Table.gamelayer) return;
    state = {.pick = std::move(pick)};
    auto layer = openWindow("QVGui07", "gui07Table.gamelayer", closeHeroList);
    gui07Table.gamelayer = layer;
    layer->onExit.push_back(leaveList);
    auto refreshBar = [layer = layer.get()] {
        showPVEBasicInfor(*layer->child("bar"));
        layer->child<Label>("points")->set("技能点 " + std::to_string(GetBasicInfo().getSkillExp().points));
    };
    refreshBar();
    layer->every(1, refreshBar);
    StrengthenRefreshCallback2.fill(*layer, refreshList);
    UpCardSkillLvCallback2.fill(*layer, refreshList);
    HandleRecruitCallBack.fill(*layer, [](const Value& extra) {
        ShowGettingNewCard(integer(at(at(field(field(extra, "rewardTab"), "card"), 1), 1)));
        refreshList();
    });
    chooseInList("place", 6, 1);
    chooseInList("sort", 3, 1);
    refreshList();
}

void closeHeroList() {
    if (auto layer = gui07Table.gamelayer.lock()) layer->remove();
}

void loadHeroList() {
    for (int tab = 1; tab <= 6; ++tab)
        bindHandler("QVMenu07_04_" + std::to_string(tab), [tab](Node&) { filterBy(tab); });
    for (int tab = 1; tab <= 3; ++tab) bindHandler("QVMenu07_01_" + std::to_string(tab), [tab](Node&) { sortBy(tab); });
    for (int list = 1; list <= 4; ++list)
        bindHandler("QVMenu0704_0" + std::to_string(list), [list](Node&) { gui74Init(2, list); });
    bindOpener("gui07Init", [](const Words&) { gui07Init(); });
}
