#include "guild/war/war_screen.h"

#include "battle/view/battle_loading.h"
#include "dialogs/loading.h"
#include "dialogs/rules.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "guild/war/country_war_requests.h"
#include "guild/war/offices.h"
#include "guild/war/war_map_view.h"
#include "guild/war/war_news.h"
#include "guild/war/war_windows.h"
#include "home/main_scene.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "ui/display.h"
#include "ui/scene.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"

namespace {

class CountryWarLayer : public View {
public:
    CountryWarLayer() : View("SMGui50") {
        map = child("map")->add(make<WarMapView>(
            child("littleMap"), [this](int city, Vec2 inScene) { openCityPopup(city, *this, toLocal(inScene)); }));
        on("SMGui50_01", [this] { offerCounts(COOL_COUNTRYWAR_DEFENCE, "防守", buyCountryWarDefenceCount); });
        on("SMGui50_02", [this] { offerCounts(COOL_COUNTRYWAR_ATTACK, "进攻", buyCountryWarAttackCount); });
        on("SMGui50_03", [] { ShowRuleTip(WAR_RULES); });
        on("SMGui50_04", [this] { map->centreOn(myWarCity(), true); });
        on("SMGui50_06", [] { gotoMainScene(); });
        on("SMGui50_08", [this] { CountryWarTaskLayer_init(*this); });
        on("SMGui50_09", [this] { CountryWarOfficeLayer_init(*this); });
        on("SMGui50_10", [this] { CountryWarListLayer_init(*this); });

        fill(refreshCountryWarInfoCallback, [this](const Value& extra) { warNews->take(extra), refresh(); });
        fill(refreshMarkCityCallback, &CountryWarLayer::marked);
        fill(countryWarMoveCallback, &CountryWarLayer::setOut);
        fill(countryWarDigCallback, &CountryWarLayer::developed);
        for (auto* bought : {&buyCountryWarAttackCountCallback, &buyCountryWarDefenceCountCallback})
            fill(*bought, [this] { showTip("购买成功"), refreshWarStatus(); });
        fill(leaveSceneByKey, [this] {
            if (!isCovered(*this)) gotoMainScene();
        });
        watch(GetCooldownMgr());
        repeatEvery(1, &CountryWarLayer::countDown);
        map->centreOn(myWarCity(), false);
    }

    void refresh() override {
        const int camp = myWarCamp();
        SetAvatar(*child<Sprite>("avatar"));
        if (camp) child<Sprite>("emblem")->show(warCamp(camp).emblem);
        child<Label>("camp")->set(inCampColour(camp, warCamp(camp).name));
        child<Label>("office")->set(Repository.Office[CountryWarOfficeList(officeOfMerit(warNews->merit)).num]->Name);
        map->refresh();
        refreshMovePath();
        refreshWarRecords();
        refreshWarStatus();
    }

private:
    static constexpr int WAR_RULES = 12;

    void opened() override { InRotationScene = director().multiTouch = true; }
    void closed() override { InRotationScene = director().multiTouch = false; }

    void countDown() {
        constexpr double READING_TIME = 1.5;
        refreshMovePath();
        refreshWarStatus();
        if (myWarCamp() != 0 || std::exchange(isOver, true)) return;
        showTip("国战已结束");
        after(READING_TIME, [] { gotoMainScene(); });
    }

    void refreshWarStatus() {
        auto ofTen = [](const WarCount& left) {
            return std::to_string(left.count) + "/" + std::to_string(WAR_MOST_COUNTS);
        };
        if (auto defences = warCount(COOL_COUNTRYWAR_DEFENCE)) child<Label>("defences")->set(ofTen(*defences));
        if (auto attacks = warCount(COOL_COUNTRYWAR_ATTACK)) {
            child<Label>("attacks")->set(ofTen(*attacks));
            child<Label>("recovery")->set(attacks->count >= WAR_MOST_COUNTS ? "可攻打" : minutesText(attacks->nextIn));
        }
        const int64_t marching = warMarch() ? warMarch()->EndTime - gameTime() : 0;
        child<Label>("march")->set(marching > 0 ? minutesText(marching) : "已到达");
        if (auto digs = warCount(COOL_COUNTRYWAR_DIG)) {
            child<Label>("digs")->set(digs->count > 0 ? ofTen(*digs) : minutesText(digs->nextIn));
            const bool locked = digs->lock >= WAR_LONGEST_LOCK || (digs->lock > 0 && digs->count < WAR_MOST_COUNTS);
            const bool shut = locked ? digs->lock > WAR_LONGEST_LOCK : digs->count == 0;
            child<Label>("lock")->set(locked ? minutesText(digs->lock) : "可开发");
            child<Label>("lock")->colour = colourOf(shut ? "rose" : "mint");
        }
        child<Label>("week")->set(warTimeLeft(gameTime()));
        child("taskPoint")->visible = anyWarTaskDone();
        child("salaryPoint")->visible = warSalaryIsDue();
    }

    // Returns the rest of the player's route. If the map was opened again, it is the shortest route through the camp's
    // own cities.
    std::vector<int> routeAhead() const {
        const CooldownRecord* march = warMarch();
        if (!march) return {};
        const int goal = int(std::clamp<int64_t>(march->value(), 1, WAR_CITIES));
        if (auto here = std::ranges::find(path, myWarCity()); here != path.end() && path.back() == goal)
            return {here, path.end()};
        return getRightPath(myWarCity(), goal, [](int city) { return warNews->city(city).country == myWarCamp(); });
    }

    void refreshMovePath() {
        constexpr size_t NAMED = 5;
        const std::vector<int> route = routeAhead();
        std::string names;
        for (size_t i = 0; i < std::min(route.size(), NAMED); ++i)
            names += std::string(i ? " → " : "") + warCityName(route[i]);
        child("route")->visible = route.size() > 1;
        child<Label>("routeNames")->set(names);
        map->showRoute(route);
    }

    void refreshWarRecords() {
        constexpr size_t SHOWN = 4;
        const auto& records = warNews->records;
        child("log")->visible = !records.empty();
        for (size_t i = 0; i < SHOWN; ++i)
            child<Label>("record" + std::to_string(i + 1))->set(i < records.size() ? warLogLine(records[i]) : "");
    }

    void offerCounts(CooldownId id, const std::string& kind, void (*buy)()) {
        const auto left = warCount(id);
        if (!left) return;
        if (left->count >= WAR_MOST_COUNTS) return showTip("次数已满");
        showTip02("你确定花费100钻石购买两次" + kind + "次数吗？", [buy] {
            if (GetBasicInfo().unit.Gold < WAR_COUNTS_PRICE) showTip("钻石不足");
            else buy();
        });
    }

    void marked(const Value& extra) {
        warNews->markedCity = int(integer(field(extra, "cityIndex")));
        map->refresh();
    }

    void setOut(const Value& extra) {
        warNews->takeCities(extra);
        path.clear();
        for (const Value& city : field(extra, "path"))
            path.push_back(int(std::clamp<int64_t>(integer(city), 1, WAR_CITIES)));
        refresh();
    }

    void developed(const Value& extra) {
        warNews->take(extra);
        playEffect("coin");
        showTips2("开发成功，金币+" + std::to_string(WAR_DIG_MONEY));
        refreshWarStatus();
    }

    std::shared_ptr<WarMapView> map;
    std::vector<int> path;  // the route of the march as the server has sent it
    bool isOver = false;
};

}  // namespace

NodePtr CountryWarLayer_init(const Value& reply) {
    GameScene_end();
    warNews->take(reply);
    auto layer = make<CountryWarLayer>();
    showScene("countryWarScene", layer, [](Node& scene) {
        loadingScene_init([] { return 100; }, scene.shared_from_this(), CombatTypeCountryWar);
    });
    return layer;
}

void enterCountryWar(std::function<void(Node&)> then) {
    if (auto open = findView<CountryWarLayer>(); open && then) return then(*open);
    auto entered = [then](const Value& reply) {
        Node* root = CountryWarLayer_init(reply).get();
        if (then) root->after(0, [=] { then(*root); });
    };
    if (myWarCamp() != 0) {
        getAllCityInfoCallback.fillOnce(entered);
        getAllCityInfo();
    } else {
        joinCountryWarCallback.fillOnce(entered);
        joinCountryWar();
    }
}
