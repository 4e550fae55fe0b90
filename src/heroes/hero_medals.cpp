// Medals raise a hero for good: one level at a time, or ten and a hundred from a strip that opens after three taps in a
// row or a long press.
#include "engine/handlers.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/raise_prices.h"
#include "home/hangup_layer.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_state.h"
#include "ui/toast.h"

namespace {

constexpr int64_t MEDAL_STEP = 1023;
constexpr int TAPS_FOR_STRIP = 3;
constexpr double HOLD_SECONDS = 2, STRIP_SECONDS = 5;

struct Presses {
    int taps = 0;
    double held = 0, stripLeft = 0;
    bool endsHold = false;  // the tap that comes when the finger leaves after a long press
} presses;

int64_t cost(int64_t levels) {
    const CardRecord* hero = heroDetail.hero.unit();
    return hero ? getLevelupCost(heroDetail.hero.data()->Star, hero->Level, levels) : 0;
}
std::string medals(int64_t amount) { return "[pic:SMCommon03_02.png] " + std::to_string(amount); }

void fillStrip() {
    for (int64_t levels : {10, 100}) {
        auto button = heroDetail.layer->child<Button>("strengthen" + std::to_string(levels));
        showPriced(*button, medals(cost(levels)));
        button->enabled = GetBasicInfo().unit.Cup >= cost(levels);
    }
}

void openStrip() {
    presses.stripLeft = STRIP_SECONDS;
    heroDetail.layer->child("extension")->visible = true;
    fillStrip();
}

void strengthened(int64_t levels) {
    if (!heroDetail.layer) return;
    if (levels == 1) showTip("强化成功");
    fillMedalPanel();
    if (presses.taps >= TAPS_FOR_STRIP) fillStrip();
    refreshDetailHeader();
    refreshDetailPoints();
    heroRaised();
    auto rows = heroDetail.layer->child<TableView>("rows");
    if (rows->visible) rows->reload();
    showLevelGained(heroDetail.layer->child("effect"), Vec2{});
}

void strengthen(int64_t levels) {
    if (cost(levels) > GetBasicInfo().unit.Cup) return showTip("勋章不足");
    HandleUpLevelCallback = [levels](const Value&) { strengthened(levels); };
    GetCardMgr().HandleUpLevel(heroDetail.hero.uuid, levels);
    if (levels == 1) ++presses.taps;
    if (presses.taps >= TAPS_FOR_STRIP) openStrip();
}

void tapped() {
    if (std::exchange(presses.endsHold, false)) return;
    if (GetBasicInfo().unit.ReviveCount == 0) return showTip("需首次回城后方可进入，主公加油！");
    if (!opensWithStep(MEDAL_STEP)) return showTip("需接取武将强化任务后方可进入，主公加油！");
    strengthen(1);
}

}  // namespace

void startMedals() { presses = {}; }

void fillMedalPanel() {
    const int star = getCardStar(heroDetail.hero.data()->ID);
    const bool rises = star != 3 && star != 6;
    auto button = heroDetail.layer->child<Button>("strengthen");
    showPriced(*button, medals(cost(1)));
    button->position.x = rises ? 88 : 160;
    heroDetail.layer->child("starUp")->visible = rises;
    heroDetail.layer->child("lock")->visible = !opensWithStep(MEDAL_STEP);
}

void watchMedalButton(double seconds) {
    if (!heroDetail.marches()) return;
    presses.held = heroDetail.layer->child<Button>("strengthen")->held() ? presses.held + seconds : 0;
    if (presses.held >= HOLD_SECONDS) {
        presses.endsHold = true;
        presses.taps = TAPS_FOR_STRIP;
        openStrip();
    }
    if (presses.stripLeft <= 0 || (presses.stripLeft -= seconds) > 0) return;
    presses.taps = 0;
    heroDetail.layer->child("extension")->visible = false;
}

void loadHeroMedals() {
    bindHandler("SMGui0303_07", [](Node&) { tapped(); });
    bindHandler("SMGui0303_08", [](Node&) { strengthen(10); });
    bindHandler("SMGui0303_09", [](Node&) { strengthen(100); });
}
