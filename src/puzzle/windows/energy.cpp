// The window of the player's energy: when it comes back, a refill for diamonds, and the bottles in the bag.
#include "engine/audio.h"
#include "items/package_mgr.h"
#include "net/connection.h"
#include "profile/stamina_rules.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/repository.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

constexpr int64_t FIRST_BOTTLE = 110000008;

class EnergyView : public View {
public:
    explicit EnergyView(bool goingToStage) : View("Gui27.25", "pvePowerScene"), goingToStage(goingToStage) {
        on("XCmenuhomepageSelector27_126", &View::close);
        on("XCmenuhomepageSelector27_127", &EnergyView::buyRefill);
        on("XCmenuhomepageSelector27_129", &EnergyView::useBottle);
        on("XCmenuhomepageSelector27_131", [this] { remove(), XCmenuhomepageSelector27_05(); });
        on("XCMenu07_01", [] { openFirstGiftOf({VIP_GIFT, SUPER_GIFT, POWER_MAGIC_GIFT}); });
        fill(usePropCallback, &EnergyView::gained);
        fill(goldBuyStaminaCallback, &EnergyView::gained);
        watch(GetPackageMgr());
        repeatEvery(1, &EnergyView::refresh);
    }

    void refresh() override {
        basicInfo& player = GetBasicInfo();
        const auto energy = player.getStamina();
        const auto endless = player.IsInInfiniteStamina(gameTime());
        child<Label>("count")->set(std::to_string(energy.stamina) + "/" + std::to_string(player.getMaxStamina()));
        child<Progress>("gauge")->part = std::min(double(energy.stamina) / double(player.getMaxStamina()), 1.);
        child<Progress>("gauge")->style = energy.stamina >= player.getMaxStamina() ? "bar.gold" : "bar.jade";
        child<Label>("time")->set(endless ? "无限时间剩余：" + getTimeFromSeconed(*endless).clock
                                  : energy.secondsToFull > 0
                                      ? getTimeFromSeconed(energy.secondsToNext).clock + "后恢复1点能量"
                                      : "");
        child("refill")->child<Label>("price")->set(inDiamonds(refillPrice()));
        child("toStage")->visible = goingToStage && (endless || energy.stamina >= LEVEL_ENERGY);
        child("gifts")->visible = isShowBuyButton();
        child("rule")->visible = !child("toStage")->visible;
        for (int slot = 1; slot <= 3; ++slot) {
            const int64_t bottle = FIRST_BOTTLE + slot - 1;
            const auto plate = child<Plate>("bottle" + std::to_string(slot));
            showReward(*plate, {bottle, GetPackageMgr().getItemCount(bottle)});
            plate->grey = GetPackageMgr().getItemCount(bottle) == 0;
        }
    }

    void close() override {
        View::close();
        if (isMapOpen() && currentEnergy() < LEVEL_ENERGY) remindOfRescues();
    }

private:
    static int64_t refillPrice() { return staminaRefillPrice(device().ios); }

    void buyRefill() {
        if (!needsEnergy() || !CheckNetConnected(true)) return;
        const auto buy = [] {
            // The energy may have filled up by itself while the player was paying for diamonds.
            if (needsEnergy()) GetBasicInfo().BuyStamina(gameTime());
        };
        if (GetBasicInfo().hasGold(refillPrice())) buy();
        else
            win07_1_init(DIAMOND_PAGE, refillPrice() - GetBasicInfo().unit.Gold, buy,
                         {FIRST_BOTTLE + 2, refillPrice()});
    }

    void useBottle(int slot) {
        const int64_t bottle = FIRST_BOTTLE + slot - 1;
        if (GetPackageMgr().getItemCount(bottle) == 0) return showTip("能量瓶不足，请及时补充！");
        if (needsEnergy() && CheckNetConnected(true)) GetPackageMgr().UseItem(bottle, 1, 0);
    }

    void gained() {
        playEffect("level_up");
        refresh();
    }

    const bool goingToStage;
};

}  // namespace

void win27_25_init(bool goingToStage) { openView<EnergyView>(goingToStage); }

}  // namespace puzzle
