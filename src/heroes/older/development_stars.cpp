// The tab that raises a hero's stars, and the exchange of universal medals for a hero's fragments.
#include "dialogs/get_way.h"
#include "dialogs/purchases.h"
#include "engine/audio.h"
#include "heroes/older/development.h"
#include "heroes/older/fragment_tip.h"
#include "heroes/older/older_rules.h"
#include "heroes/older/raise_looks.h"
#include "heroes/readiness.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

// ---- The exchange of universal medals for fragments

int64_t rate(int64_t fragment) { return medalsPerFragment(fragment, GetRegistTime()); }

class MedalExchangeView : public View {
public:
    explicit MedalExchangeView(const StarRow& next) : View("QVGui31.02", "QVGui31.02"), next(next) {
        on("QVMenu31_21", &View::close);
        on("QVMenu31_22", [this] { convert(1); });
        on("QVMenu31_23", [this] { convert(10); });
        fill(ChangeCardChipCallBack, [this] { playEffect("coin"), refresh(); });
    }

    void refresh() override {
        const int64_t fragment = next.MaterialID[0], held = heldGoods(fragment);
        child<Label>("medals")->set(heldGoods(UNIVERSAL_MEDAL));
        child<Plate>("fragment")->show(Repository.Goods[fragment]->Icon);
        child<Label>("rate")->set("兑换比例" + std::to_string(rate(fragment)) + ":1");
        child<Progress>("held")->part = std::min(double(held) / std::max(next.Number[0], 1), 1.);
        child("held")->child<Label>("text")->set(std::to_string(held) + "/" + std::to_string(next.Number[0]));
    }

private:
    void convert(int64_t most) {
        const int64_t fragment = next.MaterialID[0],
                      count = std::min(heldGoods(UNIVERSAL_MEDAL) / rate(fragment), most);
        if (count == 0) return showTip("万能勋章数量不足");
        GetPackageMgr().ChangeCardChip(fragment, count);
    }

    const StarRow next;
};

// ---- Raising a hero's stars

class StarPanel : public View {
public:
    explicit StarPanel(DevelopmentView& screen) : View("QVGui32"), screen(screen) {
        on("QVMenu32_01", [this] { openView<MedalExchangeView>(*nextStar()); });
        on("QVMenu32_02", &StarPanel::raise);
        on("QVMenu32_03", [this] { showCardChipsTip(this->screen.hero().DataID, true); });
        on("QVMenu32_11", [this](int cell) {
            ShowGetWay(nextStar()->MaterialID[size_t(cell - 1)], nextStar()->Number[size_t(cell - 1)]);
        });
    }

    void refresh() override {
        auto row = nextStar();
        const bool rises = bool(row);
        const bool two = rises && row->Number[0] > 0 && row->Number[1] > 0;
        for (size_t i = 0; i < 2; ++i) {
            auto slot = child<Button>("material" + std::to_string(i + 1));
            slot->visible = rises && row->Number[i] > 0;
            slot->position.x = two ? 112 + 96 * double(i) : 160;
            if (slot->visible) showMaterial(*slot, row->MaterialID[i], row->Number[i]);
        }
        const bool enough = rises && UpStarSatisfied(row->ID).ready;
        child("enough")->visible = enough;
        child("ready")->visible = enough && GetBasicInfo().unit.Money >= row->Consumption;
        child("full")->visible = !rises;
        for (const char* part : {"fragments", "convert", "raise"}) child(part)->visible = rises;
        if (!rises) return;
        const int64_t held = heldGoods(row->MaterialID[0]);
        auto bar = child<Progress>("fragments");
        bar->part = std::min(double(held) / std::max(row->Number[0], 1), 1.);
        bar->child<Label>("text")->set(std::to_string(held) + "/" + std::to_string(row->Number[0]));
        child("raise")->child<Label>("price")->set(moneyPriceText(row->Consumption));
    }

private:
    Row<StarRow> nextStar() const { return nextStarRow(screen.hero()); }

    void raise() {
        const CardRecord& hero = screen.hero();
        auto row = nextStar();
        RunRookieAtferMn();
        if (!checkMoney(row->Consumption)) return;
        for (size_t i = 0; i < row->MaterialID.size(); ++i)
            if (heldGoods(row->MaterialID[i]) < row->Number[i]) return showTip("材料不足");
        fill(UpdateCardSatrCallback, [this, before = snapshotOf(hero)] { screen.celebrateRaise(before); });
        GetCardMgr().sendUdpateCardStar(hero.UUID);
    }

    DevelopmentView& screen;
};

}  // namespace

std::shared_ptr<View> makeStarPanel(DevelopmentView& screen) { return make<StarPanel>(screen); }
