#include "heroes/older/formation_screen.h"

#include "dialogs/purchases.h"
#include "heroes/hero_looks.h"
#include "heroes/older/card_list.h"
#include "heroes/older/older_rules.h"
#include "heroes/soul_layer.h"
#include "items/equipment/item_mgr.h"
#include "items/item_looks.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/campaign_rules.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/older/lessons.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "shop/first_recharge.h"
#include "shop/gift_rules.h"
#include "shop/older/chest_draw.h"
#include "ui/confirm.h"
#include "ui/layout_effects.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

// Keys of campaign stages. From `CONFIRMS_FROM` on, players are asked before they fight with fewer heroes than they
// could. After `RECRUITS_AFTER`, the button for recruiting heroes is shown.
constexpr int64_t CONFIRMS_FROM = 1004, RECRUITS_AFTER = 1011;

class FormationView : public View {
public:
    explicit FormationView(FormationRequest given)
        : View("QVGui23", "gui23Table.gamelayer"), request(std::move(given)) {
        for (int tab = 0; tab < 4; ++tab)
            on("QVMenu23_0" + std::to_string(tab + 2), [this, tab] {
                filter = CardFilter(tab);
                clearRows("heroes");
                refresh();
            });
        onRow("QVMenu2301_01", &FormationView::choose);
        onRow("QVMenu2301_02", [this](int number) { revive(*GetCardMgr().getUnit(listed[size_t(number - 1)])); });
        on("QVMenu23_07", &FormationView::start);
        on("QVMenu23_08", [this](int place) {
            if (lessonLocksFormation()) return;
            if (const auto heroes = lineUp(); place <= int(heroes.size()))
                change(heroes[size_t(place - 1)], lessonIsLeading());
        });
        on("QVMenu23_09", [] { gui50Init(); });
        on("QVMenu23_10", &FormationView::save);
        on("QVMenu23_11", [] { isCanGetFirstRecharge().untaken ? gui70Init() : gui34Init(); });
        on("QVMenu23_01", [this] {
            close();
            if (request.leave) request.leave();
        });
        fill(SetArmyCardCallback, &FormationView::changed);
        fill(HandleResurrectionCallBack, &FormationView::lineUpHeroes);
        watch(GetCardMgr());
        watch(GetItemMgr());
        child("start")->visible = bool(request.start);
        child("save")->visible = !request.start;
    }

    void refresh() override {
        listed.clear();
        for (auto& hero : GetCardMgr().GetAllCardsInfo({.filter = filter}).owned) listed.push_back(hero.UUID);
        child<Label>("count")->set("武将 " + std::to_string(listed.size()));
        int64_t strength = 0;
        for (int64_t hero : lineUp())
            if (mayGo(hero)) strength += GetCardMgr().GetCardFightStrenth(hero);
        child<Label>("strength")->set("战力 " + getCommaNumberString(strength));
        child("recruit")->visible = normalFrontier() > RECRUITS_AFTER;
        child("recruitHint")->visible = listed.size() < ARMY_PLACES;
        child("start")->position.x = child("save")->position.x = child("recruit")->visible ? 222 : 160;
        child("nobody")->visible = listed.empty();
        selectTab("tab", int(filter) + 1);
        showFigures();
        opening = false;
        // The other tabs may list a single hero. A second tap on the invitation beside them would hit a draw for
        // diamonds on the next screen.
        const bool invites =
            filter == CARDS_ALL && child("recruit")->visible && !listed.empty() && listed.size() < ARMY_PLACES;
        constexpr Size CARD{63, 90};
        zoom = fitCards(*child<TableView>("heroes"), int(listed.size()) + invites, 5, CARD);
        showRows("heroes", listed.size() + invites, &FormationView::fillCandidate);
    }

private:
    void opened() override {
        sendForeignersHome();
        // During the campaign's lessons the player adds the heroes.
        if (request.army != ArmyType_Campaign || !lessonIsLeading()) lineUpHeroes();
    }

    void lineUpHeroes() {
        GetArmyMgr().lineUpStrongest(request.army, [this](const CardInfo& hero) { return mayGo(hero.UUID); });
        enlistNewcomers();
    }

    void adjust(const char* mode, int64_t hero) {
        GetArmyMgr().sendSetArmyRequest(mode, request.army, hero, armyMgr::BY_GAME);
    }

    // Adds heroes to free slots if the player got them after this line-up was last shown. Heroes that the player then
    // removes aren't added again.
    void enlistNewcomers() {
        const std::string key = "lastEnlisted" + std::to_string(request.army);
        const int64_t last = LuaUserDefault.getIntegerForKey(key);
        int64_t newest = last;
        for (auto& hero : GetCardMgr().GetAllCardsInfo({}).owned) {
            newest = std::max(newest, hero.UUID);
            if (hero.UUID > last && mayGo(hero.UUID) && !goesAlong(hero.UUID) && lineUp().size() < ARMY_PLACES)
                adjust("add", hero.UUID);
        }
        LuaUserDefault.setIntegerForKey(key, newest);
    }

    void changed(const ArmyChange& answer) {
        if (!opening) refresh();
        if (!refused(answer.error, {}, "错误代码")) sendForeignersHome();
    }

    std::vector<int64_t> lineUp() { return heroesOfLineUp(request.army); }
    bool goesAlong(int64_t hero) { return std::ranges::count(lineUp(), hero) > 0; }
    bool isBarred(const CardRow& hero) { return request.country && hero.Country != request.country; }
    bool hasFallen(const CardRecord& hero) { return request.army == ArmyType_March && hero.HP <= 0; }
    bool mayGo(int64_t hero) {
        const CardRecord& record = *GetCardMgr().getUnit(hero);
        return !isBarred(*Repository.Card[record.DataID]) && !hasFallen(record);
    }

    // ---- The heroes on the battlefield. The first hero stands on the right, the dragon soul behind all others

    void showFigures() {
        constexpr double FIRST = 286, STEP = 44, GROUND = 14, PAUSE = .3;
        auto field = child("field");
        const auto heroes = lineUp();
        for (auto& figure : std::vector(field->children())) {
            if (figure->tag == GetEnsignFriendUUID() || std::ranges::count(heroes, figure->tag)) continue;
            markPlace(*figure, "Timeline2");
            figure->remove();
        }
        for (size_t place = 0; place < heroes.size(); ++place) {
            auto figure = field->childWithTag(int(heroes[place]));
            if (!figure) figure = bringFigure(heroes[place], opening ? PAUSE * double(place) : 0);
            figure->position = {FIRST - STEP * double(place), GROUND};
            figure->grey = hasFallen(*GetCardMgr().getUnit(heroes[place]));
        }
        if (const int64_t ensign = GetEnsignFriendUUID(); ensign && !field->childWithTag(int(ensign))) {
            auto dragon = field->add(GetEnsignSprite(.5), -1);
            dragon->tag = int(ensign);
            dragon->position = {40, GROUND + 46};
        }
        for (size_t place = 1; place <= ARMY_PLACES; ++place) child("place" + std::to_string(place))->tag = int(place);
    }

    NodePtr bringFigure(int64_t hero, double delay) {
        auto figure = GetCardSprite(GetCardMgr().getUnit(hero)->DataID, .8);
        if (!figure) figure = make<Figure>();  // a friend's server may give a hero whom this game doesn't know
        figure->tag = int(hero);
        figure->visible = false;
        if (!opening) figure->play("Celebrate"), figure->queue("Standby", true);
        child("field")->add(figure);
        figure->after(delay, [this, &shown = *figure] {
            shown.visible = true;
            markPlace(shown, "Timeline1");
        });
        return figure;
    }

    // Marks a place with a beam when a hero arrives (Timeline1), or with dust when a hero leaves (Timeline2).
    void markPlace(const Node& figure, const std::string& timeline) {
        constexpr double SECONDS = .6;
        auto effect = loadLayout("FormationEffect");
        effect->position = figure.position;
        child("effects")->add(effect);
        effect->play(timeline);
        removeNodeByActionTime(*effect, SECONDS);
    }

    // ---- The list of available heroes

    static void revive(const CardRecord& hero) {
        const CooldownRecord* revivals = GetCooldownMgr().GetCoolDownInfoByID(COOL_MARCH_RESURRECTION);
        const int64_t price = revivalPrice(revivals ? revivals->value() : 0);
        if (!checkGold(price)) return;
        ShowGoldCostTip("主公，您是否愿意复活武将" + Repository.Card[hero.DataID]->Name + "，继续为你远征？", price, {},
                        [uuid = hero.UUID] { GetCardMgr().Resurrection(uuid); });
    }

    // Adds or removes a hero. In a full line-up, a hero who has fallen in the expedition makes room for the new one.
    // If a lesson asks for the change, it isn't the player's choice, so the game goes on lining up the strongest
    // heroes.
    void change(int64_t hero, bool byLesson) {
        const auto heroes = lineUp();
        const bool leaves = goesAlong(hero);
        if (!leaves && heroes.size() >= ARMY_PLACES) {
            const auto fallen = std::ranges::find_if_not(heroes, [this](int64_t one) { return mayGo(one); });
            if (fallen == heroes.end()) return showTip("主公，出战武将已满！");
            GetArmyMgr().sendSetArmyRequest("delete", request.army, *fallen, byLesson);
        }
        GetArmyMgr().sendSetArmyRequest(leaves ? "delete" : "add", request.army, hero, byLesson);
    }

    void choose(int number) {
        const bool isLed = lessonIsLeading();
        RunRookieAtferMn();
        change(listed[size_t(number - 1)], isLed);
    }

    void fillCandidate(Node& cell, int number) {
        const CardRecord* hero =
            number <= std::ssize(listed) ? GetCardMgr().getUnit(listed[size_t(number - 1)]) : nullptr;
        cell.scale = {zoom, zoom};
        cell.child("candidate")->visible = hero;
        cell.child("invitation")->visible = !hero;
        if (!hero) return;
        auto data = Repository.Card[hero->DataID];
        const QualityStep step = GetCardShowQuality(int(hero->Quality));
        const bool fallen = hasFallen(*hero), barred = isBarred(*data);
        auto button = cell.child<Button>("choose");
        button->enabled = !barred && !fallen;
        button->selected = goesAlong(hero->UUID);
        button->tag = int(hero->UUID);
        auto card = cell.child("card");
        showHeroCard(*card, hero->DataID, step.tier, !fallen);
        writeInQuality(*card->child<Label>("name"), nameWithQuality(hero->DataID, hero->Quality), step.tier);
        card->child<Label>("level")->set("Lv." + std::to_string(hero->Level));
        if (request.mode == MissionType_DungeonBoss)
            card->child<Sprite>("country")->show(GetCardChartFlag(GetCardChart(hero->UUID)));
        cell.child("revive")->visible = fallen;
        cell.child("barred")->visible = barred;
        cell.child("health")->visible = request.army == ArmyType_March && !fallen;
        cell.child<Progress>("health")->part = double(hero->HP) / 100;
        cell.child("along")->visible = goesAlong(hero->UUID);
        cell.child("suits")->visible = request.suits && request.suits(*data);
    }

    // Removes heroes of other countries, one at a time. Each change of the line-up calls this function again.
    void sendForeignersHome() {
        for (int64_t hero : lineUp())
            if (isBarred(*Repository.Card[GetCardMgr().getUnit(hero)->DataID])) return adjust("delete", hero);
    }

    // Closes the screen once the server has received all changes, which is the case when it answers.
    void save() {
        if (lineUp().empty()) return showTip("主公，您必须派一名武将防守！");
        fill(CheckNetCallback, &View::close);
        GetBasicInfo().JustCheckNet();
    }

    void start() {
        if (lineUp().empty()) return showTip("至少上阵一位武将！");
        const int64_t going = std::ranges::count_if(lineUp(), [this](int64_t hero) { return mayGo(hero); });
        if (going == 0) return showTip("上阵的武将都已阵亡，请换人、复活或重置远征！");
        const int64_t ready = std::ranges::count_if(GetCardMgr().GetAllCardsInfo({}).owned,
                                                    [this](const CardInfo& hero) { return mayGo(hero.UUID); });
        const bool firstInArena = request.mode == MissionType_PVP && GetBasicInfo().unit.rank == 0;
        const bool asks =
            going < std::min<int64_t>(ready, ARMY_PLACES) && normalFrontier() >= CONFIRMS_FROM && !firstInArena;
        const bool isLed = lessonIsLeading();
        RunRookieAtferMn();
        if (asks && !isLed) showEnterTip("您的出征队伍还未满员，您确定开始战斗吗？", {}, request.start);
        else request.start();
    }

    FormationRequest request;
    CardFilter filter = CARDS_ALL;
    std::vector<int64_t> listed;
    double zoom = 1;      // factor by which the cards are enlarged
    bool opening = true;  // true while the figures appear, one after another
};

}  // namespace

void gui23Init(FormationRequest request) { openView<FormationView>(std::move(request)); }

void loadFormationScreen() {
    bindOpener("gui23Init", [](const Words& values) {
        gui23Init({.army = wordNumber(values, 1, ArmyType_PVP), .country = int(wordNumber(values, 2)), .start = [] {
                       closeView<FormationView>();
                   }});
    });
}
