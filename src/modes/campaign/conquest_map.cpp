#include "modes/campaign/conquest_map.h"

#include "battle/stage_run.h"
#include "battle/view/stunt_strip.h"
#include "dialogs/reward.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "home/main_scene.h"
#include "modes/campaign/city_map_mgr.h"
#include "modes/campaign/city_return_dialog.h"
#include "modes/campaign/conquest_rules.h"
#include "modes/campaign/guard_boss_dialog.h"
#include "profile/feature_gates.h"
#include "profile/red_points.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "runtime/openers.h"
#include "ui/display.h"
#include "ui/layout_effects.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr double MAP_SCALE = .72;
constexpr int64_t BOSSES_OPEN = STAGE_KEY + 31;

// The positions of the nodes on the map's picture, with one city per line. The road connects them in this order.
// clang-format off
constexpr Vec2 NODE_PLACES[] = {
    {815, 672}, {762, 650}, {708, 678}, {652, 655}, {580, 690},
    {485, 705}, {400, 675}, {310, 700},
    {220, 675}, {130, 635}, {195, 565},
    {290, 570}, {380, 540}, {470, 565},
    {560, 535}, {645, 555}, {730, 530}, {812, 495},
    {745, 410}, {662, 388}, {579, 412}, {496, 388}, {408, 414},
    {315, 388}, {232, 412}, {150, 392}, { 80, 335},
    {165, 262}, {248, 284}, {331, 260}, {414, 284}, {502, 262},
    {595, 284}, {678, 260}, {761, 280}, {826, 212},
    {742, 140}, {655, 158}, {568, 132}, {475, 152},
};
// clang-format on
static_assert(std::size(NODE_PLACES) == FIRST_VILLAGES + LAST_BOSS, "each guard boss needs a place on the map");

// Each node has the number of its boss. The villages before the first boss are numbered from -3 to 0.
constexpr int FIRST_NODE = 1 - FIRST_VILLAGES;
Vec2 nodePlace(int node) { return NODE_PLACES[size_t(node - FIRST_NODE)] * MAP_SCALE; }

// Returns the node with the player's banner; one past the last node if all bosses are beaten. Before the first boss,
// the banner follows the player's stage.
int currentNode(const BasicRecord& player) {
    if (player.MaxMap2 > BOSS_KEY + 1) return int(std::min(player.MaxMap2 - BOSS_KEY, LAST_BOSS + 1));
    return int(std::clamp<int64_t>(player.MaxMap - STAGE_KEY - FIRST_VILLAGES, FIRST_NODE, 1));
}

class ConquestMapView : public View {
public:
    ConquestMapView() : View("SMGui30") {
        stackAs("MarchLayer", false);
        on("SMGui3002_01", &ConquestMapView::choose);
        on("SMGui30_01", SMGui30_01);
        on("SMGui3001_01", [] { openMainTab(TAB_MINE); });
        fill(cityMapUploadCallback, &ConquestMapView::showResult);
        watch(GetBasicInfo(), &ConquestMapView::showDistance);
        repeatEvery(1,
                    [this] { child("minePoint")->visible = child("toMinePoint")->visible = GetIsShowRedPoint_JK(); });
        repeatEvery(0, &ConquestMapView::followTheFight);
        // Shows the button that leads to the mine while the mine's entrance can't be seen.
        repeatEvery(0, [this] {
            const bool seen = child("map")->boundsInScene().contains(middleOf("mine"));
            child("toMine")->visible = !seen && whyMineIsShut().empty();
        });
        child<ScrollView>("map")->bounce = false;
        for (int node = FIRST_NODE; node < LAST_BOSS; ++node) addRoad(nodePlace(node), nodePlace(node + 1));
        for (int node = FIRST_NODE; node <= LAST_BOSS; ++node) addNode(node);
    }

    void refresh() override {
        showNodes(false);
        centre(false);
    }

    // Updates the cities and villages on the map. If `seen`, changes since the last time are animated.
    void showNodes(bool seen) {
        const BasicRecord& player = GetBasicInfo().unit;
        const int current = currentNode(player), furthest = furthestOpenCity(player);
        for (auto& [node, look] : nodes) {
            const int city = cityOfBoss(node);
            const bool walled = node == LAST_BOSS_OF_CITY[size_t(city)], beaten = node < current;
            look->child<Sprite>("picture")->show(walled ? (beaten ? "SMGUI30_19.png" : "SMGUI30_18.png")
                                                        : (beaten ? "SMGUI30_15.png" : "SMGUI30_14.png"));
            look->child("place")->visible = city <= furthest;
            cover(*look->child<Layout>("cloud"), city > furthest, seen);
        }
        cover(*child<Layout>("mineCloud"), !hasCleared(player, MINE_STAGE), seen);

        showDistance();
        auto banner = child<Layout>("banner");
        banner->visible = current <= LAST_BOSS;
        if (current == std::exchange(bannerNode, current) || !banner->visible) return;
        banner->stopActions();
        if (!seen) return void(banner->position = nodePlace(current));
        banner->run(ease(Ease::InOut, moveTo(.5, nodePlace(current))));
        banner->child<Layout>("arrival")->play("Timeline1");
        centre(true);
    }

    void centre(bool animated) {
        const int city = cityOfBoss(currentNode(GetBasicInfo().unit));
        const Vec2 first = nodePlace(city == 1 ? FIRST_NODE : LAST_BOSS_OF_CITY[size_t(city - 1)] + 1);
        const bool toMine = GetBasicInfo().unit.RookieStep == STEP_MINE && GuideTipTable->hasReceived;
        const Vec2 middle =
            toMine ? child("mine")->position : (first + nodePlace(LAST_BOSS_OF_CITY[size_t(city)])) * .5;
        auto map = child<ScrollView>("map");
        const double lift = city == 1 ? 22 : 0;  // keeps the mine's entrance visible above the first city
        map->scrollTo({middle.x - map->size.w / 2, map->content()->size.h - middle.y - lift - map->size.h / 2},
                      animated);
    }

    void choose(int boss) {
        const BasicRecord& player = GetBasicInfo().unit;
        if (fight != NO_FIGHT) return;
        if (player.HistoryMaxMap < BOSSES_OPEN) return showTip("通关30关开启击杀守将");
        if (player.RookieStep == STEP_GUARD_BOSS && !GuideTipTable->hasReceived)
            return showTip("需要接取击杀守将任务才能进入。");
        openGuardBoss(std::max(boss, 1));
    }

    void beginFight(int64_t key) {
        auto run = gStageRun.lock();
        if (!run) return;
        setFight(FIGHTING);
        // The height at which the layout of the boss's banner expects the row of buttons that it covers. That is right
        // for screens with a ratio of 2 : 3. On other screens the banner moves with the buttons.
        constexpr double BUTTONS_Y = 411;
        auto banner = parent()->add(loadLayout("SMGui01.21"));
        const Vec2 buttons = SMGui01_Table->gameLayer->child("chat")->boundsInScene().centre();
        banner->position.y += parent()->toLocal(buttons).y - BUTTONS_Y;
        auto boss = guardBoss(key - BOSS_KEY);
        banner->child<Label>("name")->set(boss->Name);
        banner->child("eyes")->add(make<Eyes>(Repository.Card[boss->MonsterID[0]]->Model, Size{134, 54}));
        SMGui01_Table->gameLayer->child<Label>("duel")->set("第" + std::to_string(boss->Mission) + "关守将 " +
                                                            boss->Name);
        playAndRemove(*banner);
        playEffect("boss_comes");
        run->startDekaronCombat(key);
    }

    enum Fight { NO_FIGHT, FIGHTING, SHOWING_RESULT } fight = NO_FIGHT;

private:
    // Shows how far it is to the next guard boss, if there is one.
    void showDistance() {
        const int64_t stage = GetBasicInfo().unit.MaxMap - STAGE_KEY, guard = nextGuardStage(GetBasicInfo().unit);
        child("distance")->visible = stage < guard && guard < LAST_STAGE;
        child<Label>("stages")->set("新守将 " + goalText(stage, guard) + "关");
    }

    void addRoad(Vec2 from, Vec2 to) {
        const Vec2 way = to - from;
        const int dashes = int(std::hypot(way.x, way.y) / 9);
        for (int n = 1; n < dashes; ++n) {
            auto dash = child("roads")->add(at(make<Sprite>("conquest.road"), from + way * (double(n) / dashes)));
            dash->rotation = -std::atan2(way.y, way.x) * 180 / M_PI;
        }
    }

    void addNode(int node) {
        auto look = nodes[node] = child("nodes")->add(loadLayout("SMGui30", "node"));
        look->position = nodePlace(node);
        auto button = look->child<Button>("place");
        button->tag = node;
        look->child("sign")->visible = node >= 1;
        if (node < 1) return void(button->touch = nullptr);
        look->child<Label>("name")->set(guardBoss(node)->Name);
        look->child<Label>("stage")->set(std::to_string(guardBoss(node)->Mission) + "关");
    }

    static void cover(Layout& cloud, bool covered, bool seen) {
        if (!covered && cloud.visible && seen) {
            if (cloud.playing().empty()) cloud.play("Timeline2", [&cloud] { cloud.visible = false; });
            return;
        }
        cloud.visible = covered;
        if (covered) cloud.play("Timeline1");
    }

    // ---- A guard boss's fight

    void setFight(Fight state) {
        fight = state;
        const bool free = fight == NO_FIGHT;
        child<ScrollView>("map")->enabled = free;
        for (const char* button : {"return", "mine", "toMine"}) child<Button>(button)->enabled = free;
        refreshMainSceneButton(free);
        refreshMainSceneNodes(free);
    }

    // Unlocks the map if the fight has ended without an answer, which happens if the server refuses the result.
    void followTheFight() {
        if (fight == FIGHTING && gWorldData->combatType == CombatTypeMap) setFight(NO_FIGHT);
    }

    void showResult(const Value& answer) {
        fight = SHOWING_RESULT;
        const bool won = flag(field(answer, "finished"));
        showBattleRewardLayerHorizon({}, won, field(answer, "rewardTab"),
                                     whileOpen([this, won] { MarchLayerRefresh(won); }));
    }

    void MarchLayerRefresh(bool won) {
        setFight(NO_FIGHT);
        showNodes(true);
        centre(true);
        if (auto run = gStageRun.lock()) run->reStartMapCombat();
        if (GetBasicInfo().unit.RookieStep == STEP_CLAIM_GUARD_BOSS) startRookieStep(STEP_CLAIM_GUARD_BOSS);
        if (GetBasicInfo().unit.RookieStep == STEP_GUARD_BOSS && !won) guardBossHasWon();
    }

    std::map<int, std::shared_ptr<Layout>> nodes;
    int bannerNode = LAST_BOSS + 2;  // the node with the banner; this value means that there is no banner yet
};

std::shared_ptr<Button> buttonOnMap(const char* member) {
    auto map = findView<ConquestMapView>();
    return map ? map->child<Button>(member) : nullptr;
}

}  // namespace

NodePtr MarchLayer_init(const NodePtr& parent) {
    auto layer = popCacheLayer("SMGui30");
    if (!layer) pushCacheLayer("SMGui30", layer = make<ConquestMapView>());
    return parent->add(layer);
}

void freshMarchLayerNode() {
    if (auto map = findView<ConquestMapView>()) map->showNodes(true);
}

void showBossComingAnima(int64_t key) {
    if (openMainTab(TAB_MARCH)) findView<ConquestMapView>()->beginFight(key);
}

bool isFightingBoss() {
    auto map = findView<ConquestMapView>();
    return map && map->fight != ConquestMapView::NO_FIGHT;
}

bool mayLeaveMarch() {
    if (!isFightingBoss()) return true;
    showTip("正在挑战守将，请稍候");
    return false;
}

std::shared_ptr<Button> getGoldMineMenuPoint() { return buttonOnMap("mine"); }
std::shared_ptr<Button> getReviveMenuPoint() { return buttonOnMap("return"); }

void MineRookieRefreshScrollView(const std::function<void()>& then) {
    if (auto map = findView<ConquestMapView>()) map->centre(false);
    if (then) then();
}

void loadConquestMap() {
    bindOpener("MarchLayer_init", [](const Words&) { openMainTab(TAB_MARCH); });
}
