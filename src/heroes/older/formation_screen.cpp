#include "heroes/older/formation_screen.h"

#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/hero_looks.h"
#include "heroes/older/older_rules.h"
#include "heroes/soul_layer.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "shop/older/chest_draw.h"
#include "ui/confirm.h"
#include "ui/features.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

constexpr size_t PLACES = 6;
constexpr int64_t CONFIRMS_FROM = 1004;  // key of the campaign stage

struct FormationScreen {
    Ref<Layout> layer;
    FormationRequest request;
    CardFilter filter = CARDS_ALL;
    std::vector<int64_t> listed;
    bool opening = true;  // the figures step forward one after the other
} formation;

// A line-up that was never changed is the main one.
std::vector<int64_t> lineUp() {
    const ArmyRecord* army = GetArmyMgr().getUnit(formation.request.army);
    if (!army || (army->ChangedFlag == 0 && army->ArmyIndex != ArmyType_Normal))
        army = GetArmyMgr().getUnit(ArmyType_Normal);
    std::vector<int64_t> heroes;
    for (size_t place = 0; army && place < PLACES; ++place)
        if (GetCardMgr().getUnit(army->CardID[place])) heroes.push_back(army->CardID[place]);
    return heroes;
}
bool goesAlong(int64_t hero) { return std::ranges::count(lineUp(), hero) > 0; }
bool isBarred(const CardRow& hero) { return formation.request.country && hero.Country != formation.request.country; }
bool hasFallen(const CardRecord& hero) { return formation.request.army == ArmyType_March && hero.HP <= 0; }

// ---- The field: the first stands on the right, the dragon soul behind all

void showFigures(Layout& layer) {
    constexpr double FIRST = 286, STEP = 44, GROUND = 14, PAUSE = .3;
    auto field = layer.child("field");
    const auto heroes = lineUp();
    for (auto& figure : std::vector(field->children()))
        if (figure->tag != GetEnsignFriendUUID() && !std::ranges::count(heroes, figure->tag)) figure->remove();
    for (size_t place = 0; place < heroes.size(); ++place) {
        auto figure = field->childWithTag(int(heroes[place]));
        if (!figure) {
            auto made = GetCardSprite(GetCardMgr().getUnit(heroes[place])->DataID, .8);
            made->tag = int(heroes[place]);
            made->play("Celebrate");
            made->queue("Standby", true);
            figure = field->add(made);
            figure->visible = !formation.opening;
            if (formation.opening)
                figure->after(PAUSE * double(place), [figure = figure.get()] { figure->visible = true; });
        }
        figure->position = {FIRST - STEP * double(place), GROUND};
    }
    if (const int64_t ensign = GetEnsignFriendUUID(); ensign && !field->childWithTag(int(ensign))) {
        auto dragon = field->add(GetEnsignSprite(.5), -1);
        dragon->tag = int(ensign);
        dragon->position = {40, GROUND + 20};
    }
    for (size_t place = 1; place <= PLACES; ++place) layer.child("place" + std::to_string(place))->tag = int(place);
}

// ---- The heroes to choose from

void revive(const CardRecord& hero) {
    const CooldownRecord* revivals = GetCooldownMgr().GetCoolDownInfoByID(COOL_MARCH_RESURRECTION);
    const int64_t price = revivalPrice(revivals ? revivals->Flag[0] : 0);
    if (!checkGold(price)) return;
    ShowGoldCostTip("主公，您是否愿意复活武将" + Repository.Card[hero.DataID]->Name + "，继续为你远征？", price, {},
                    [uuid = hero.UUID] { GetCardMgr().Resurrection(uuid); });
}

void change(int64_t hero) {
    if (formation.request.army == ArmyType_Normal) return showTip("出征队伍请在武将界面调整");
    const bool leaves = goesAlong(hero);
    if (!leaves && lineUp().size() >= PLACES) return showTip("主公，出战武将已满！");
    GetArmyMgr().sendSetArmyRequest(leaves ? "delete" : "add", formation.request.army, hero);
}

void fillCandidate(Node& cell, int number) {
    const CardRecord* hero = GetCardMgr().getUnit(formation.listed[size_t(number - 1)]);
    if (!hero) return;
    auto data = Repository.Card[hero->DataID];
    const QualityStep step = GetCardShowQuality(int(hero->Quality));
    const bool fallen = hasFallen(*hero), barred = isBarred(*data);
    auto button = cell.child<Button>("choose");
    button->enabled = !barred;
    button->selected = goesAlong(hero->UUID);
    button->onTap = [=, id = hero->UUID] {
        const CardRecord* tapped = GetCardMgr().getUnit(id);
        if (fallen && !goesAlong(id)) revive(*tapped);
        else change(id);
    };
    cell.child<Plate>("face")->show(GetCardAvatar(hero->DataID), step.tier);
    cell.child<Plate>("face")->setStars(data->Star);
    cell.child("face")->grey = fallen;
    cell.child<Label>("name")->set(data->Name + (step.step ? "+" + std::to_string(step.step) : ""));
    cell.child<Label>("level")->set(fallen ? "复活" : "Lv." + std::to_string(hero->Level));
    cell.child("along")->visible = goesAlong(hero->UUID);
    cell.child("suits")->visible = formation.request.suits && formation.request.suits(*data);
}

void refreshFormation() {
    if (!formation.layer) return;
    Layout& layer = *formation.layer;
    formation.listed.clear();
    for (auto& hero : GetCardMgr().GetAllCardsInfo({.filter = formation.filter}).owned)
        formation.listed.push_back(hero.UUID);
    layer.child<Label>("count")->set("武将 " + std::to_string(formation.listed.size()));
    int64_t strength = 0;
    for (int64_t hero : lineUp()) strength += GetCardMgr().GetCardFightStrenth(hero);
    layer.child<Label>("strength")->set("战力 " + getCommaNumberString(strength));
    for (int tab = 1; tab <= 4; ++tab)
        layer.child<Button>("tab" + std::to_string(tab))->selected = tab == int(formation.filter) + 1;
    showFigures(layer);
    auto list = layer.child<TableView>("heroes");
    list->count = [] { return int(formation.listed.size()); };
    list->fill = fillCandidate;
    list->reload();
}

// Heroes of another country leave one by one; each change calls this again.
void sendForeignersHome() {
    for (int64_t hero : lineUp())
        if (isBarred(*Repository.Card[GetCardMgr().getUnit(hero)->DataID]))
            return GetArmyMgr().sendSetArmyRequest("delete", formation.request.army, hero);
}

void start() {
    const size_t going = lineUp().size();
    if (going == 0) return showTip(formation.request.start ? "至少上阵一位武将！" : "主公，您必须派一名武将防守！");
    if (!formation.request.start) return formation.layer->remove();
    const bool asks = going < PLACES && going < formation.listed.size() && GetBasicInfo().unit.MaxMap > CONFIRMS_FROM;
    if (asks) showEnterTip("您的出征队伍还未满员，您确定开始战斗吗？", {}, formation.request.start);
    else formation.request.start();
}

void leaveFormation() { formation = {}; }

}  // namespace

void gui23Init(FormationRequest request) {
    mGuiMgr.popGuiByName("gui23Table.gamelayer");
    auto layer = openWindow("QVGui23", "gui23Table.gamelayer");
    formation = {.layer = layer, .request = std::move(request)};
    layer->onExit.push_back(leaveFormation);
    layer->child<Button>("start")->setText(formation.request.start ? "开始战斗" : "保存阵容");
    SetArmyCardCallback.fill(*layer, [](const ArmyChange& change) {
        if (refused(change.error, {}, "错误代码")) return;
        refreshFormation();
        sendForeignersHome();
    });
    HandleResurrectionCallBack.fill(*layer, [](const Value&) { refreshFormation(); });
    refreshFormation();
    sendForeignersHome();
    formation.opening = false;
}

void loadFormationScreen() {
    for (int tab = 0; tab < 4; ++tab)
        bindHandler("QVMenu23_0" + std::to_string(tab + 2), [tab](Node&) {
            formation.filter = CardFilter(tab);
            refreshFormation();
        });
    bindHandler("QVMenu23_07", [](Node&) { start(); });
    bindHandler("QVMenu23_08", [](Node& place) {
        if (const auto heroes = lineUp(); place.tag <= int(heroes.size())) change(heroes[size_t(place.tag - 1)]);
    });
    bindHandler("QVMenu23_09", [](Node&) { gui50Init(); });
    bindHandler("QVMenu23_11", [](Node&) { gui34Init(); });
    bindOpener("gui23Init", [](const Words& values) {
        gui23Init({.army = wordNumber(values, 1, ArmyType_PVP), .country = int(wordNumber(values, 2)), .start = [] {
                       showNotOpenYet();
                   }});
    });
}
