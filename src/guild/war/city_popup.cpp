// The window of a city on the war map: its owner, and what the player can do there.
#include "guild/war/country_war_requests.h"
#include "guild/war/war_host.h"
#include "guild/war/war_news.h"
#include "guild/war/war_windows.h"
#include "ui/toast.h"

namespace {

class CityPopup : public WarWindow {
public:
    CityPopup(int city, Vec2 place) : WarWindow("SMGui50.04"), city(city) {
        standBeside(place);
        touch->ended = [this](const Touch& finger) {
            if (!body->hit(body->toLocal(finger.at))) close();
        };
        on("SMGui5005_01", [this](int tag) {
            tag == 1 ? mark() : tag == 2 ? develop() : isOwn() ? march() : attack();
        });
        fill(countryWarReadyGoCallback, [city] { SMGui100_init(city); });
        fill(prepareToAttackCallback, &CityPopup::prepared);
        repeatEvery(1, &CityPopup::refresh);
    }

    void refresh() override {
        const auto [camp, garrison] = warNews->city(city);
        child<Label>("name")->set(inCampColour(camp, warCityName(city)));
        child<Label>("holder")->set(inCampColour(camp, warCamp(camp).name));
        child<Label>("garrison")->set(std::to_string(garrison) + "/100");
        child<Label>("state")->set(isCampHome(city) ? "大本营" : isWarCityOpen(city) ? "" : "保护中");
        child("develop")->visible = child("go")->visible = isOwn();
        child("attack")->visible = !isOwn() && areNeighbours(city, myWarCity());
        child("far")->visible = !isOwn() && !child("attack")->visible;
    }

private:
    bool isOwn() const { return warNews->city(city).country == myWarCamp(); }

    // Places the window above the city if there is enough room, else below it.
    void standBeside(Vec2 place) {
        constexpr double GAP = 24, EDGE = 4, TOP_BAR = 38;
        const Vec2 half{body->size.w / 2, body->size.h / 2};
        const bool above = place.y + GAP + body->size.h < size.h - TOP_BAR;
        body->position = {std::clamp(place.x, half.x + EDGE, size.w - half.x - EDGE),
                          place.y + (above ? GAP + half.y : -GAP - half.y)};
    }

    void mark() {
        constexpr int64_t LEADER = 1;
        if (GetBasicInfo().unit.unionPost == LEADER) markCity(city);
        else showTip("你没有该权限");
    }

    void develop() {
        const auto digs = warCount(COOL_COUNTRYWAR_DIG);
        if (!digs) return;
        if (digs->count <= 0) showTip("次数不足");
        else if (digs->lock >= WAR_LONGEST_LOCK) showTip("请稍后开发");
        else countryWarDig(city);
    }

    void march() {
        if (warMarch()) showTip("已经在前往的路上了");
        else if (city == myWarCity()) showTip("主公已在此城");
        else countryWarMove(city);
    }

    void attack() {
        if (warNews->city(city).playerCount == 0) countryWarReadyGo(city);
        else prepareToAttack(city);
    }

    void prepared(const Value& reply) {
        Node& root = *parent();
        close();
        CountryWarPrepareLayer_init(root, city, reply);
    }

    const int city;
    const NodePtr body = child("body");
};

}  // namespace

void openCityPopup(int city, Node& parent, Vec2 place) {
    closeView<CityPopup>();
    parent.add(make<CityPopup>(city, place));
}
