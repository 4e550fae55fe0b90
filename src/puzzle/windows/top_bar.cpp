#include "puzzle/windows/top_bar.h"

#include "profile/basic_info.h"
#include "puzzle/progress.h"
#include "runtime/chance.h"
#include "runtime/repository.h"
#include "runtime/text.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class PowerBarView : public View {
public:
    PowerBarView() : View("PuzzlePowerBar") {
        watch(GetBasicInfo(), &PowerBarView::powerChangeCallback);
        repeatEvery(1, &PowerBarView::refresh);
    }

    void refresh() override {
        const auto [energy, toFull, toNext] = GetBasicInfo().getStamina();
        const int64_t most = GetBasicInfo().getMaxStamina();
        child<Label>("countdown")
            ->set(energy < most   ? getTimeFromSeconed(toNext).clock
                  : energy > most ? "+" + std::to_string(energy - most)
                                  : "MAX");
        const NodePtr pips = child("pips");
        pips->removeChildren();
        for (int64_t point = 1; point <= std::min(energy, most); ++point)
            pips->add(at(make<Sprite>(!highlighted || point == highlighted ? "Pip.bright" : "Pip.plain"),
                         {pips->size.w * (double(point) - .5) / double(most), pips->size.h / 2}));
    }

private:
    void opened() override {
        every(3, [this] { highlighted = anyOf(1, std::max<int64_t>(currentEnergy(), 1)), refresh(); });
    }
    void powerChangeCallback() { highlighted.reset(), refresh(); }

    // The bar has a dot for each point of energy. This is the number of the only bright dot. Without a number all dots
    // are bright, as at first and after a change of energy.
    std::optional<int64_t> highlighted;
};

}  // namespace

void refreshEconomicTopBar(Node& bar) {
    constexpr int64_t HIGHEST_LEVEL = 99;
    const BasicRecord& player = GetBasicInfo().unit;
    bar.child<Button>("lblMoney")->setText(getCommaNumberString(player.Money));
    bar.child<Button>("lblGold")->setText(getCommaNumberString(player.Gold));
    const NodePtr role = bar.find("roleLevel");
    if (!role) return;
    const auto row = Repository.Exp[std::clamp<int64_t>(player.RoleLV, 1, HIGHEST_LEVEL)];
    const int64_t percent =
        row && row->LevelupExp > 0 ? std::min<int64_t>(player.RoleEXP * 100 / row->LevelupExp, 100) : 100;
    role->child<Label>("level")->set("Lv." + std::to_string(player.RoleLV));
    role->child<Progress>("experience")->part = double(percent) / 100;
    role->child<Label>("percent")->set(std::to_string(percent) + "%");
}

NodePtr startPowerTopBar(Node& parent) { return parent.add(make<PowerBarView>()); }

void showPowerTopBar() {
    const auto window = make<View>("PuzzleTopBar", "powerTopBar");
    startPowerTopBar(*window->child("power"));
    showView(window);
}

}  // namespace puzzle
