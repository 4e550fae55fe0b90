#include "home/town/hero_dispatch.h"

#include "dialogs/top_bar.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/card_list.h"
#include "heroes/older/older_detail.h"
#include "home/town/dungeon_looks.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_opening.h"
#include "home/town/dungeon_rules.h"
#include "home/town/town.h"
#include "items/item_looks.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

class DispatchView : public View {
public:
    DispatchView(int64_t index, int slot)
        : View("QVGui07.03", "gui07Table.gamelayer"),
          index(index),
          slot(slot),
          chart(dataOf(GetDungeon()[index])->Chart) {
        for (int tab = 1; tab <= 5; ++tab)
            on("QVMenu07_02_" + std::to_string(tab), [this, tab] { job = tab, clearRows("list"), refresh(); });
        for (int tab = 1; tab <= 7; ++tab)
            on("QVMenu07_03_" + std::to_string(tab), [this, tab] { chart = tab - 1, clearRows("list"), refresh(); });
        on("moreHeroes", goToMoreHeroes);
        onRow("QVMenu0701_01", [this](int row) { pick(heroes[size_t(row - 1)]); });
        watch(GetCardMgr());
        runTopBar(*this);
        repeatEvery(1, &View::refresh);  // an attack in a dungeon may have ended, which frees its heroes
        child<Label>("where")->set("派往" + dataOf(GetDungeon()[index])->Name);
        child<Sprite>("scenery")->show(dataOf(GetDungeon()[index])->Model + ".png");
        child<Label>("advice")->set(elementName(chart) + std::string("天命越高，杀怪越快"));
        child("toggle")->visible = false;  // this screen has no menu that leads to other screens
    }

    void refresh() override {
        constexpr std::array JOBS{CARDS_ALL, CARDS_DEFENCE, CARDS_ATTACK, CARDS_MAGICIAN, CARDS_DOCTOR};
        selectTab("job", job);
        selectTab("element", chart + 1);
        heroes.clear();
        const CardQuery query{.filter = JOBS[size_t(job - 1)], .chart = chart, .dungeon = index};
        for (const CardInfo& hero : GetCardMgr().GetAllCardsInfo(query).owned) heroes.push_back(hero.UUID);
        child("empty")->visible = heroes.empty();
        child("finger")->visible = gui01_Table->dungeonSetCardFlag == index && !heroes.empty();
        constexpr int A_ROW = 4;
        constexpr Size CARD{78, 118};
        constexpr double FACE = 0.33;  // the part of a hero's card that is visible, measured from its top
        const int owned = int(heroes.size()), cells = owned + (owned > 0 && owned < A_ROW);
        auto list = child<TableView>("list");
        zoom = fitCards(*list, cells, A_ROW, CARD);
        showRows("list", size_t(cells), &DispatchView::fillHero);
        const Size cell = list->rowSize(1);
        child("finger")->position =
            list->position + Vec2{(cell.w - list->size.w) / 2, list->size.h / 2 - cell.h * FACE};
        for (int n = 1; int64_t uuid : GetDungeon()[index].CardID) {
            const CardRecord* hero = GetCardMgr().getUnit(uuid);
            if (auto place = find("stationed" + std::to_string(n++))) standHero(*place, hero ? hero->DataID : 0, .64);
        }
    }

private:
    void fillHero(Node& cell, int row) {
        cell.scale = {zoom, zoom};
        cell.child("dispatch")->visible = row <= std::ssize(heroes);
        cell.child("invitation")->visible = row > std::ssize(heroes);
        if (row > std::ssize(heroes)) return;
        const CardRecord& hero = *GetCardMgr().getUnit(heroes[size_t(row - 1)]);
        const int tier = GetCardShowQuality(int(hero.Quality)).tier;
        auto card = cell.child("card");
        showHeroCard(*card, hero.DataID, tier, true);
        writeInQuality(*card->child<Label>("name"), nameWithQuality(hero.DataID, hero.Quality), tier);
        card->child<Label>("level")->set("Lv." + std::to_string(hero.Level));
        cell.child("dispatch")->tag = row;
        cell.child<Sprite>("best")->show(GetCardChartFlag(GetCardChart(hero.UUID)));
        auto valueOf = [&](int element) {
            return elementName(element) + std::to_string(hero.ChartValue[size_t(element - 1)]);
        };
        std::string all;
        for (int element = 1; element <= 6; ++element)
            all += valueOf(element) + (element == 6 ? "" : element % 2 ? " " : "\n");
        cell.child<Label>("values")->set(chart ? "" : all);
        cell.child<Label>("value")->set(chart ? valueOf(chart) : "");
        const bool fights = GetCardMgr().CheckIsCardFighting(hero.UUID) == 1;
        cell.child("fights")->visible = fights;
        cell.child("stationed")->visible = !fights && GetCardMgr().CheckIsCardInDungeon(hero.UUID);
    }

    int64_t holder() const { return GetDungeon()[index].CardID[size_t(slot - 1)]; }

    void pick(int64_t hero) {
        RunRookieAtferMn();
        const int64_t from = GetCardMgr().CheckIsCardInDungeon(hero);
        if (from == index) return showTip("该武将已在本地城，无需再派遣");
        if (const int busy = GetCardMgr().CheckIsCardFighting(holder()))
            return showTip(busy == 1 ? "武将战斗中，无法替换！" : "地城宝箱还未领取，无法替换！");
        if (from) return askToMove(hero, from);
        GetDungeon().sendSetCard(index, holder() ? holder() : hero, slot, holder() ? hero : 0);
        sent();
    }

    // The third dungeon is the first one without a lesson, so a finger points to its first attack.
    void sent() {
        gui01_Table->dungeonSetCardFlag = index == 1003 && GetDungeon()[index].EnemyKilled == 0 ? HINT_ATTACK : 0;
        closeOlderDetail();
        close();
    }

    void askToMove(int64_t hero, int64_t from) {
        const int busy = GetCardMgr().CheckIsCardFighting(hero);
        if (busy == 1) return showTip("武将在战斗中，无法派遣。");
        const std::string where = Repository.Card[GetCardMgr().getUnit(hero)->DataID]->Name + "武将已派往" +
                                  dataOf(GetDungeon()[from])->Name + "地城，";
        const char* question = busy ? "且地城宝箱尚未领取，您是否需要领取地城宝箱并重新派遣？" : "您是否需要重新派遣？";
        showEnterTip(
            where + question, {}, whileOpen([=, this] {
                const auto& slots = GetDungeon()[from].CardID;
                const int64_t left = std::ranges::find(slots, hero) - slots.begin() + 1;
                if (busy) GetDungeon().collect(from, {{"cardUUID", hero}, {"cardIndex", slot}, {"desDungeon", index}});
                else
                    GetDungeon().ResetDungeonCard(from, index, holder() ? holder() : hero, left, slot,
                                                  holder() ? hero : 0);
                sent();
            }));
    }

    const int64_t index;
    const int slot;
    int chart, job = 1;  // the selected element, 0 for all six; the selected kind of hero, such as healers
    double zoom = 1;
    std::vector<int64_t> heroes;
};

}  // namespace

void openHeroDispatch(int64_t dungeon, int slot) { openView<DispatchView>(dungeon, slot); }
