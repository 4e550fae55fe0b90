#include "puzzle/early/early_views.h"

#include "engine/audio.h"
#include "net/connection.h"
#include "profile/cooldown.h"
#include "puzzle/level_run.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/top_bar.h"
#include "puzzle/windows/windows.h"
#include "ui/display.h"
#include "ui/layout_effects.h"

namespace puzzle {

std::string priceText(Price price) { return price.diamonds ? inDiamonds(price.amount) : inCoins(price.amount); }

bool affords(Price price) { return price.diamonds ? affordsDiamonds(price.amount) : affordsCoins(price.amount); }

std::string levelText(int64_t level) { return "Lv." + std::to_string(level); }

EarlyScene::EarlyScene(const std::string& layout, const std::string& name) : View(layout) {
    stackAs(name);
    on("toMap", &View::close);
    on("XCmenuhomepageSelector01_30", [] { win07_1_init(DIAMOND_PAGE); });
    on("XCmenuhomepageSelector01_31", [] { win07_1_init(COIN_PAGE); });
    watch(GetBasicInfo(), &EarlyScene::showBalances);
    watch(GetCooldownMgr(), &EarlyScene::showBalances);
}

void EarlyScene::close() { returnToMap(); }

void EarlyScene::showBalances() {
    refreshEconomicTopBar(*this);
    child<Label>("lblTotalCP")->set("总战力 " + std::to_string(myBelongings().totalCP()));
}

PayQuestion::PayQuestion(const std::string& layout, const std::string& name) : View(layout, name) {
    fill(earlyRefusalCallback, [this] { cancel(std::exchange(waiting, 0)); });
}

bool PayQuestion::maySend() {
    constexpr double LOST_AFTER = 20;  // seconds without an answer; then the player may send the request again
    if (waiting || !CheckNetConnected(true)) return false;
    waiting = after(LOST_AFTER, [this] { waiting = 0; });
    return true;
}

void showLevelUp(Node& over, const Progress& bar) {
    const auto effect = over.add(loadLayout("Gui30.19"));
    effect->position = over.toLocal(bar.boundsInScene().centre());
    effect->child("flash")->position.x = (bar.part - .5) * bar.size.w;
    playAndRemove(*effect, "Default Timeline");
    playEffect("level_up");
}

}  // namespace puzzle
