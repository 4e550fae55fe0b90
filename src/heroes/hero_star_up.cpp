// A hero's next star, for diamonds: the popup that shows him now and then.
#include "engine/director.h"
#include "engine/handlers.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/hero_looks.h"
#include "heroes/raise_prices.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "quests/guide/guide_state.h"
#include "shop/prices.h"
#include "ui/toast.h"

namespace {

constexpr int64_t STAR_STEP = 1015;  // the guide's own star costs nothing

Ref<Layout> popup;

int64_t price() {
    const CardRecord* hero = heroDetail.hero.unit();
    if (!hero || GetBasicInfo().unit.RookieStep == STAR_STEP) return 0;
    return starUpPrice(hero->DataID, hero->Level);
}
bool atTop() {
    const int star = getCardStar(heroDetail.hero.data()->ID);
    return star == 3 || star == 6;
}

void fillPortrait(Node& portrait, int more) {
    auto data = heroDetail.hero.data();
    const CardRecord* hero = heroDetail.hero.unit();
    portrait.child<Plate>("face")->show(GetCardAvatar(data->ID), data->Star + more);
    portrait.child<Label>("level")->set(hero ? "+" + std::to_string(hero->Level) : "");
    portrait.child<Label>("name")->set(data->Name);
    portrait.child<Stars>("stars")->count = data->Star + more;
}

void fillPopup() {
    fillPortrait(*popup->child("now"), 0);
    fillPortrait(*popup->child("next"), 1);
    fillPortrait(*popup->child("result"), 1);
    showPriced(*popup->child<Button>("rise"), price() ? "[pic:SMCommon03_01.png] " + std::to_string(price()) : FREE);
}

void setUsable(bool usable) {
    for (const char* button : {"rise", "close"}) popup->child<Button>(button)->enabled = usable;
}

void openPopup() {
    if (!opensWithStep(STAR_STEP)) return showTip("需接取武将升星任务才能升星");
    if (!heroDetail.marches()) return;
    closeStarUp();
    popup = director().scene()->add(loadLayout("SMGui03.13"), 500);
    fillPopup();
    popup->play("Timeline1");
}

void risen() {
    if (heroDetail.layer) {
        refreshDetailHeader();
        fillMedalPanel();
        refreshDetailPoints();
    }
    if (!popup) return;
    setUsable(true);
    if (!atTop()) return fillPopup();
    showTip("达到最大星级");
    closeStarUp();
}

void rise() {
    if (atTop()) return showTip("达到最大星级");
    if (GetBasicInfo().unit.Gold < price()) return showTip("钻石不足");
    HandleStarUpCallback = [] {
        InitIsShowRedPoint_Card();
        heroRaised();
        if (!popup || !heroDetail.layer) return risen();
        setUsable(false);
        popup->play("Timeline2");
        heroDetail.layer->after(popup->seconds("Timeline2"), risen);
    };
    GetCardMgr().HandleStarUp(heroDetail.hero.uuid);
}

}  // namespace

void closeStarUp() {
    if (auto open = popup.lock()) open->remove();
    popup = {};
}

void loadHeroStarUp() {
    bindHandler("SMGui0303_11", [](Node&) { openPopup(); });
    bindHandler("SMGui0313_01", [](Node&) { closeStarUp(); });
    bindHandler("SMGui0313_03", [](Node&) { rise(); });
}
