// The window of a closed gate: how long it stays closed, and three ways to open it sooner.
#include "host/payment.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "puzzle/carrier_payment.h"
#include "puzzle/map/map_view.h"
#include "puzzle/map/popups.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/game_clock.h"
#include "shop/carrier_products.h"
#include "social/friend_list.h"
#include "ui/display.h"

namespace puzzle {
namespace {

void payForGate() {
    if (!device().ios) buyTheDiamond(PRODUCT_GATE);
    else if (affordsDiamonds(GATE_PRICE)) UnlockMap(GetMaxMap(), UNLOCK_MAP_GOLD);
}

class GateTipView : public View {
public:
    explicit GateTipView(GateTipKind kind) : View("Gui02", "channelTipView"), kind(kind) {
        on("XCmenuhomepageSelector02_01", &View::close);
        on("XCMenu02_02", joinVip2);
        on("XCmenuhomepageSelector27_172", &GateTipView::goOn);
        on("XCmenuhomepageSelector27_72", payForGate);
        child("pay")->child<Label>("price")->set(device().ios ? inDiamonds(GATE_PRICE) : priceOfProduct(PRODUCT_GATE));
        on("XCmenuhomepageSelector27_74", &GateTipView::askFriends);
        on("XCmenuhomepageSelector27_75", [] { UnlockMap(GetMaxMap(), UNLOCK_MAP_FRIEND); });
        watch(GetCooldownMgr());
        repeatEvery(1, &GateTipView::showTime);
    }

    void refresh() override {
        const bool helped = friendsOpenGate(runningEvent(COOL_PLAYER_HELP_UNLOCK));
        // Once its countdown is over, the gate opens for free. Until then, friends who have come can open it.
        if (!runningEvent(COOL_EVENT_TIMEUP_UNLOCK)) kind = GATE_COUNTDOWN;
        else if (helped) kind = GATE_WAYS;
        child("countdown")->visible = kind == GATE_COUNTDOWN;
        child("ways")->visible = kind == GATE_WAYS;
        child("vipOffer")->visible = !getIsVIP2() && GetMaxMap() == FIRST_GATE;
        const MapGate* gate = gateBehind(GetMaxMap());
        const int64_t stars = getCurrStarsNumber(), needed = (gate ? gate : &MAP_GATES[0])->star;
        child<Progress>("stars")->part = std::min(double(stars) / double(needed), 1.);
        child<Label>("count")->set(goalText(stars, needed));
        child<Label>("hint")->set(stars < needed ? "需收集" + std::to_string(needed - stars) + "颗星开启时光隧道" : "");
        for (size_t place = 0; place < HELPERS_AT_A_GATE; ++place) {
            const int64_t id = flagOfEvent(COOL_PLAYER_HELP_UNLOCK, place);
            const NodePtr helper = child("helper" + std::to_string(place + 1));
            helper->visible = id != 0;
            if (const auto one = getCommonSocialDataWithPlayerID(id))
                showPlayer(*helper, id, one->FriendName, one->FriendFace, 0);
        }
        child("ask")->visible = !helped;
        child("helped")->visible = helped;
        child<Button>("pay")->enabled = !helped;
    }

private:
    void showTime() {
        child<Label>("time")->set(clockText(eventSecondsLeft(COOL_EVENT_TIMEUP_UNLOCK)));
        child<Button>("goOn")->setText(runningEvent(COOL_EVENT_TIMEUP_UNLOCK) ? "提前开启" : "开启");
    }

    void goOn() {
        if (runningEvent(COOL_EVENT_TIMEUP_UNLOCK)) return kind = GATE_WAYS, refresh();
        close();
        if (const auto map = findView<MapView>()) map->tryGate();
    }

    // The gate's window stays open below, since it shows the friends who have helped.
    void askFriends() {
        win05_init(kSelect, [](const std::vector<int64_t>& friends) {
            if (!friends.empty()) UnlockMap(GetMaxMap(), UNLOCK_MAP_FRIEND_RE, friends);
        });
    }

    GateTipKind kind;
};

}  // namespace

void showTimeChannelTipView(GateTipKind kind) { openView<GateTipView>(kind); }
void closeGateTip() { closeView<GateTipView>(); }

}  // namespace puzzle
