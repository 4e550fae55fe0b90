#include "modes/challenges/tower_screen.h"

#include "battle/fight_setups.h"
#include "battle/rules/world.h"
#include "battle/view/challenge_host.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/tower_army.h"
#include "modes/challenges/tower_requests.h"
#include "profile/army_mgr.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr int GROUP_TAGS = 1000, SLOT_TAGS = 2000;

HeroCell cellOfHero(int64_t uuid) {
    const CardRecord* hero = GetCardMgr().getUnit(uuid);
    return hero ? HeroCell{hero->DataID, hero->Advanced} : HeroCell{};
}

// Fills the cells slot1 to slot12, and the line that describes the ban.
void fillTowerSlots(Node& view, const TowerSlots& slots, const TowerFloor& rules) {
    for (size_t n = 0; n < slots.size(); ++n) {
        HeroCell hero = cellOfHero(slots[n]);
        hero.locked = n >= rules.selfCardNum;
        hero.banned = rules.bans(hero.dataId);
        fillHeroCell(*view.child("slot" + std::to_string(n + 1)), hero)->tag = SLOT_TAGS + int(n) + 1;
    }
    view.child<Label>("ban")->set(rules.banText());
}

// The editor of the tower's line-up. It changes a copy, which is sent to the server when the editor closes.
class TowerArmyEditor : public View {
public:
    explicit TowerArmyEditor(TowerFloor rules) : View("SMGui05.10"), rules(std::move(rules)) {
        on("SMGui0510_01", [this] { switchCamp(0); });
        on("SMGui0510_02", [this] { switchCamp(1); });
        on("SMGui0510_03", [this] { switchCamp(2); });
        on("SMGui0510_04", &View::close);
        on("SMGui0511_01", &TowerArmyEditor::choose);
        fill(setArmyDataCallback, [this] { remove(); });
        child("reserve")->visible = this->rules.selfCardNum > TOWER_FIGHTERS;
    }

    void refresh() override {
        constexpr const char* SWITCHES[3][2] = {{"SMCommon03_09.png", "SMCommon03_08.png"},
                                                {"SMCommon03_11.png", "SMCommon03_10.png"},
                                                {"SMCommon03_13.png", "SMCommon03_12.png"}};
        for (size_t camp = 0; camp < camps.size(); ++camp)
            child("camp" + std::to_string(camp + 1))->child<Sprite>("icon")->show(SWITCHES[camp][camps[camp]]);
        fillTowerSlots(*this, slots, rules);
        groups = getAllCardsInOrder(camps);
        child("nobody")->visible = groups.empty();
        showRows("groups", groups.size(), &TowerArmyEditor::fillGroup);
    }

    void close() override {
        if (slots == getFriendArmy()) return remove();
        GetArmyMgr().setArmyData(ArmyType_Tower, {slots.begin(), slots.end()});
    }

    void choose(int tag) {
        const size_t n = size_t(tag % GROUP_TAGS - 1);
        if (tag > SLOT_TAGS && n < slots.size()) slots[n] = 0;
        else if (tag < SLOT_TAGS && n < groups.size()) putIn(groups[n]);
        refresh();
    }

private:
    // Removes heroes whom the player no longer has.
    void opened() override {
        for (int64_t& hero : slots)
            if (!GetCardMgr().getUnit(hero)) hero = 0;
    }

    void switchCamp(size_t camp) {
        camps[camp] = !camps[camp];
        refresh();
    }

    std::vector<int64_t> freeOf(std::vector<int64_t> group) const {
        std::erase_if(group, [this](int64_t hero) { return std::ranges::count(slots, hero) > 0; });
        return group;
    }

    void putIn(const std::vector<int64_t>& group) {
        const auto free = freeOf(group);
        if (free.empty()) return showTip("该武将已上阵");
        const auto empty = std::ranges::find(slots, 0);
        if (size_t(empty - slots.begin()) >= rules.selfCardNum) return showTip("没有空位置请先下阵一个武将");
        *empty = free.front();
    }

    void fillGroup(Node& cell, int place) {
        const auto& group = groups[size_t(place - 1)];
        const size_t free = freeOf(group).size();
        const HeroCell hero = cellOfHero(group.front());
        auto button = fillHeroCell(cell, hero);
        button->tag = GROUP_TAGS + place;
        showHeroCard(*button->child("card"), hero.dataId, int(getCardStar(hero.dataId)), free > 0);
        cell.child<Label>("free")->set(std::to_string(free) + "/" + std::to_string(group.size()));
    }

    const TowerFloor rules;
    TowerSlots slots = getFriendArmy();
    CampFilter camps{true, true, true};
    HeroGroups groups;
};

class TowerView : public View {
public:
    TowerView(int floor, const Value& data) : View("SMGui05.09"), floor(floor), rules(data) {
        on("SMGui0509_01", &TowerView::edit);
        on("SMGui0509_02", &TowerView::challenge);
        on("SMGui0509_03", &View::close);
        on("SMGui0511_01", [this](int tag) {
            if (tag > SLOT_TAGS) edit();
        });
        fill(TowerReadyGoCallBack, &TowerView::beginFight);
        watch(GetArmyMgr());
        watch(GetCooldownMgr(), [this] {
            // A new season begins at another floor.
            if (this->floor != flagOfEvent(COOL_ENDLESSTOWER_FLOOR, TOWER_CLEARED) + 1) close();
        });
        repeatEvery(1, [this] { child<Label>("tries")->set(towerAttemptsText()); });

        child<Label>("floor")->set("第" + std::to_string(floor) + "层");
        child("fight")->tag = floor;
        child("reserve")->visible = rules.selfCardNum > TOWER_FIGHTERS;
        for (size_t n = 0; n < TowerSlots().size(); ++n) {
            const int enemy = n < rules.enemyCard.size() ? rules.enemyCard[n] : 0;
            auto cell = child("enemy" + std::to_string(n + 1));
            cell->visible = enemy != 0;
            fillHeroCell(*cell, {.dataId = enemy});
            if (n < TOWER_FIGHTERS) pose("foe", n, enemy);
        }
    }

    void refresh() override {
        const TowerSlots slots = getFriendArmy();
        fillTowerSlots(*this, slots, rules);
        const auto firstEmpty = size_t(std::ranges::find(slots, 0) - slots.begin());
        for (size_t n = 0; n < TOWER_FIGHTERS; ++n) {
            pose("own", n, cellOfHero(slots[n]).dataId);
            child("slot" + std::to_string(n + 1))->visible =
                slots[n] != 0 || (n == firstEmpty && n < rules.selfCardNum);
        }
        child("unmanned")->visible = !hasFighters();
    }

    void edit() { openView<TowerArmyEditor>(rules); }

    void challenge() {
        if (towerAttempts().left < 1) return showTip("挑战次数不足");
        if (!hasFighters()) return showTip("请先布阵，至少上阵一名武将");
        TowerReadyGo(floor);
    }

private:
    static bool hasFighters() {
        const TowerSlots slots = getFriendArmy();
        return std::any_of(slots.begin(), slots.begin() + TOWER_FIGHTERS,
                           [](int64_t hero) { return GetCardMgr().getUnit(hero); });
    }

    void pose(const std::string& side, size_t slot, int64_t dataId) {
        auto place = child(side + std::to_string(slot + 1));
        place->removeChildren();
        if (auto figure = GetCardSprite(dataId)) place->add(figure);
    }

    void beginFight(const Value& answer) {
        CombatData data = towerCombatData(floor);
        const size_t fighters = std::min(rules.enemyCard.size(), TOWER_FIGHTERS);
        setEnemies(data, {rules.enemyCard.data(), fighters}, data.bossDataID);
        data.extStatsID1 = int(integer(field(answer, "extStatsID1"), InvalidStatsID));
        data.extStatsID2 = int(integer(field(answer, "extStatsID2"), InvalidStatsID));
        data.isInCombatBuff = flag(field(answer, "isInCombatBuff"));
        BattleInfoLayer_init(0, MissionType_Tower, data, CombatTypeTower);
    }

    const int floor;
    const TowerFloor rules;
};

}  // namespace

Row<TowerRow> towerFloorRow(int floor) { return Repository.Tower[TOWER_FLOORS + floor]; }

void showTowerView(int floor, const Value& data) {
    if (!findView<TowerView>()) openView<TowerView>(floor, data);
}

void SMGui0509_01() {
    if (auto view = findView<TowerView>()) view->edit();
}
void SMGui0510_04() { closeView<TowerArmyEditor>(); }
void SMGui0511_01(int tag) {
    if (auto editor = findView<TowerArmyEditor>()) editor->choose(tag);
}

std::shared_ptr<Button> getChangeArmyMenuPoint() { return findButton(findView<TowerView>(), "army"); }
std::shared_ptr<Button> getEnterFightSceneMenuPoint() { return findButton(findView<TowerView>(), "fight"); }
std::shared_ptr<Button> getSetCardWorkLayerClosePoint() { return findButton(findView<TowerArmyEditor>(), "done"); }
std::shared_ptr<Button> getSetCardWorkMenuPoint(int group) {
    auto editor = findView<TowerArmyEditor>();
    return findButton(editor ? editor->child<TableView>("groups")->shown(group) : nullptr, "hero");
}
