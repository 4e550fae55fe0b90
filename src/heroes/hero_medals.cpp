// The page on which medals raise a hero's permanent level: one level at a time, or ten and a hundred. The larger steps
// appear after three taps or a long press.
#include "heroes/card_record.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/raise_prices.h"
#include "home/level_presses.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "ui/toast.h"

namespace {

constexpr int TAPS_FOR_STRIP = 3;
constexpr double HOLD_FOR_STRIP = 2, STRIP_SECONDS = 5;

}  // namespace

int64_t HeroDetailView::medalCost(int64_t levels) const {
    return getLevelupCost(hero.data()->Star, hero.unit()->Level, levels);
}

void HeroDetailView::fillMedalPanel() {
    const int64_t held = GetBasicInfo().unit.Cup;
    for (auto [name, levels] : {std::pair("strengthen", 1), {"strengthen10", 10}, {"strengthen100", 100}}) {
        auto button = child<Button>(name);
        const bool full = hero.unit()->Level + levels > CardMaxLevel;
        button->child<Label>("price")->set(full ? "已满级"
                                                : "[pic:SMCommon03_02.png] " + std::to_string(medalCost(levels)));
        button->enabled = !full && (levels == 1 || held >= medalCost(levels));
    }
    child("starUp")->visible = !isTopStar(hero.data()->ID);
    child("topStar")->visible = isTopStar(hero.data()->ID);
    child<Label>("medalsHeld")->set("[pic:SMCommon03_02.png] " + std::to_string(held));
    child("strengthen")->child("lock")->visible = !whyMedalLevelsAreShut().empty();
}

void HeroDetailView::openStrip() {
    checkMenuTable.stripLeft = STRIP_SECONDS;
    child("extension")->visible = true;
    fillMedalPanel();
}

void HeroDetailView::watchMedalButton(double seconds) {
    if (!marches()) return;
    auto& presses = checkMenuTable;
    presses.selectTime = child<Button>("strengthen")->held() ? presses.selectTime + seconds : 0;
    if (presses.selectTime >= HOLD_FOR_STRIP) {
        presses.count = TAPS_FOR_STRIP;
        openStrip();
    }
    // The strip doesn't disappear under a finger.
    if (presses.stripLeft <= 0 || isPressedIn(*child("medals")) || (presses.stripLeft -= seconds) > 0) return;
    presses.count = 0;
    child("extension")->visible = false;
}

// Called for each tap on the button "+1". The end of a long press also counts as a tap, but buys nothing.
void HeroDetailView::strengthenOnce() {
    if (checkMenuTable.selectTime < HOLD_FOR_STRIP) strengthen(1);
}

// Buys permanent levels for a hero. Checks first whether medal levels are still locked, because a long press shows the
// buttons for ten and a hundred levels without this check.
void HeroDetailView::strengthen(int64_t levels) {
    if (!marches()) return;
    if (refused(whyMedalLevelsAreShut())) return;
    if (hero.unit()->Level + levels > CardMaxLevel) return showTip("已达到强化上限");
    fill(HandleUpLevelCallback, [this, levels] {
        if (levels == 1) showTip("强化成功");
        showRaised("强化＋" + std::to_string(levels), "level_up");
        if (levels == 1) ++checkMenuTable.count;
        if (checkMenuTable.count >= TAPS_FOR_STRIP) openStrip();
    });
    GetCardMgr().HandleUpLevel(hero.uuid, levels);
}
