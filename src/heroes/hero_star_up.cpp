// The popup in which players buy a hero's next star for diamonds. It compares the hero before and after.
#include "engine/audio.h"
#include "heroes/card_record.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/hero_looks.h"
#include "heroes/older/development.h"
#include "heroes/raise_prices.h"
#include "heroes/readiness.h"
#include "home/town/town_screen.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_steps.h"
#include "runtime/coin.h"
#include "shop/prices.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

constexpr int64_t NEXT_STAR = 100000;  // difference between the data ids of a hero with n and n + 1 stars

class StarUpView : public View {
public:
    explicit StarUpView(const HeroEntry& hero) : View("SMGui03.13"), hero(hero) {
        on("SMGui0313_01", &View::close);
        on("SMGui0313_03", &StarUpView::rise);
        fill(HandleStarUpCallback, &StarUpView::risen);
    }

    void refresh() override {
        const int64_t now = hero.data()->ID;
        fillPortrait(*child("now"), now);
        fillPortrait(*child("next"), now + NEXT_STAR);
        child<Label>("price")->set(price() ? "[pic:SMCommon03_01.png] " + std::to_string(price()) : FREE);
        setUsable(true);
    }

    // Buys the star. While the request runs, the network wait blocks the buttons, so they need no change after a
    // refusal.
    void rise() {
        if (isTopStar(hero.data()->ID)) return showTip("达到最大星级");
        if (GetBasicInfo().unit.Gold < price()) return showTip("钻石不足");
        auto send = whileOpen([this] { GetCardMgr().HandleStarUp(hero.uuid); });
        // After a star, the same button offers the next one for twice as many diamonds.
        if (hasRisen) ShowGoldCostTip("是否花费钻石再升一星？", price(), {}, send);
        else if (townGivesStar()) ShowGoldCostTip("碎片和金币已够在城镇中升星，仍要花费钻石吗？", price(), {}, send);
        else send();
    }

private:
    void opened() override { play("Timeline1"); }
    void closed() override { showOnDetails(); }

    int64_t price() const {
        if (!hero.unit() || GetBasicInfo().unit.RookieStep == STEP_STAR_UP) return 0;
        return starUpPrice(hero.unit()->DataID, hero.unit()->Level);
    }

    // True if the player could go to the town now and get this star there for fragments and coins.
    bool townGivesStar() const {
        const int64_t next = hero.data()->ID + NEXT_STAR;
        return price() > 0 && knowsTown() && whyDevelopmentIsShut(DEVELOP_STARS).empty() &&
               UpStarSatisfied(next).ready && GetBasicInfo().unit.Money >= Repository.Star[next]->Consumption;
    }

    void fillPortrait(Node& portrait, int64_t dataId) const {
        auto data = Repository.Card[dataId];
        const StatValues base = GetCardMgr().GetCardStatus(0, dataId);
        portrait.child<Plate>("face")->show(GetCardAvatar(dataId), data->Star);
        portrait.child<Label>("level")->set(hero.unit() ? "+" + std::to_string(hero.unit()->Level) : "");
        portrait.child<Label>("name")->set(data->Name);
        portrait.child<Stars>("stars")->count = portrait.child<Stars>("stars")->of = data->Star;
        portrait.child<Label>("attack")->set("基础攻击 " + coin::create(int64_t(base.Attack)).getcoinstring());
        portrait.child<Label>("hp")->set("基础生命 " + coin::create(int64_t(base.MaxHP)).getcoinstring());
    }

    void setUsable(bool usable) {
        for (const char* button : {"rise", "close"}) child<Button>(button)->enabled = usable;
    }

    void risen() {
        unshown = hasRisen = true;
        setUsable(false);
        child("figure")->removeChildren();
        if (auto figure = GetCardSprite(hero.data()->ID, 1.15)) child("figure")->add(figure)->play("Celebrate", true);
        child<Stars>("newStars")->count = child<Stars>("newStars")->of = hero.data()->Star;
        child<Label>("success")->set(hero.data()->Name + " 升星成功");
        playEffect("star_up");
        play("Timeline2", [this] {
            showOnDetails();
            if (!isTopStar(hero.data()->ID)) return refresh();
            showTip("达到最大星级");
            close();
        });
    }

    // Shows the new star on the hero's page after the popup, or at once if the guide has closed the popup.
    void showOnDetails() {
        auto details = findView<HeroDetailView>();
        if (std::exchange(unshown, false) && details) details->showRaised("星级提升", "level_up");
    }

    const HeroEntry hero;
    bool hasRisen = false;  // true after the popup has sold a star
    bool unshown = false;   // true until the hero's page has shown the new star
};

}  // namespace

void openStarUp(const HeroEntry& hero) {
    if (refused(whyStarUpIsShut())) return;
    openView<StarUpView>(hero);
}

void SMGui0313_01() { closeView<StarUpView>(); }

void SMGui0313_03() {
    if (auto popup = findView<StarUpView>()) popup->rise();
}
