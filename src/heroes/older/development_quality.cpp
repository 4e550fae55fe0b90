// The tab that raises a hero's quality, which costs four materials and coins.
#include "dialogs/get_way.h"
#include "dialogs/purchases.h"
#include "heroes/older/development.h"
#include "heroes/older/older_rules.h"
#include "heroes/older/raise_looks.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "quests/older/lessons.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

class QualityPanel : public View {
public:
    explicit QualityPanel(DevelopmentView& screen) : View("QVGui30"), screen(screen) {
        on("QVMenu30_14", &QualityPanel::raise);
        on("QVMenu30_10", [this](int cell) {
            auto row = upgradeRow(this->screen.hero());
            ShowGetWay(row->MaterialID[size_t(cell - 1)], row->Number[size_t(cell - 1)]);
        });
    }

    void refresh() override {
        const CardRecord& hero = screen.hero();
        const bool atTop = hero.Quality >= TOP_QUALITY;
        const UpgradeRow row = atTop ? UpgradeRow() : *upgradeRow(hero);
        showQualityLadder(*child("ladder"), hero.Quality);
        constexpr double MIDDLE = 160, STEP = 70;
        double x = MIDDLE - STEP / 2 * double(std::ranges::count_if(row.Number, [](int n) { return n > 0; }) - 1);
        int64_t held = 0, needed = 0;
        for (size_t i = 0; i < row.MaterialID.size(); ++i) {
            const int64_t has = heldGoods(row.MaterialID[i]), takes = row.Number[i];
            held += std::min(has, takes), needed += takes;
            auto slot = child<Button>("material" + std::to_string(i + 1));
            slot->visible = takes > 0;
            if (takes == 0) continue;
            slot->position.x = std::exchange(x, x + STEP);
            showMaterial(*slot, row.MaterialID[i], takes);
        }
        child<Progress>("progress")->part = needed ? double(held) / double(needed) : 1;
        child("progress")->child<Label>("text")->set("数量" + std::to_string(held) + "/" + std::to_string(needed));
        child("full")->visible = atTop;
        child("progress")->visible = child("raise")->visible = !atTop;
        const bool tooLow = hero.Level < row.DemandLevel;
        auto raise = child<Button>("raise");
        raise->child<Label>("price")->set(tooLow ? "需要等级" + std::to_string(row.DemandLevel)
                                                 : moneyPriceText(row.Consumption));
        raise->enabled = !tooLow;
        child("ready")->visible = !atTop && held >= needed && !tooLow && GetBasicInfo().unit.Money >= row.Consumption;
    }

private:
    void raise() {
        const CardRecord& hero = screen.hero();
        auto row = upgradeRow(hero);
        RunRookieAtferMn();
        if (!checkMoney(row->Consumption)) return;
        for (size_t i = 0; i < row->MaterialID.size(); ++i)
            if (heldGoods(row->MaterialID[i]) < row->Number[i]) return showTip("材料不够");
        fill(UpdateCardQualityCallback, [this, before = snapshotOf(hero)] { screen.celebrateRaise(before); });
        GetCardMgr().sendUdpateCardQuality(hero.UUID);
    }

    DevelopmentView& screen;
};

}  // namespace

std::shared_ptr<View> makeQualityPanel(DevelopmentView& screen) { return make<QualityPanel>(screen); }
