#include "shop/activities/pick_one.h"

#include "dialogs/reward_cells.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

class PickOne : public View {
public:
    PickOne(const std::vector<Reward>& rewards, std::function<void(int)> chosen, std::function<void()> cancelled)
        : View("QVGui71.13", "gui7113Table.gamelayer"), cancelled(std::move(cancelled)) {
        constexpr double SLOT_WIDTH = 64;
        showRewardCells(*this, "choice", rewards);
        child("choices")->position.x += std::max(4 - double(rewards.size()), 0.) * SLOT_WIDTH / 2;
        on("QVMenu7113_Click_Goods", [this](int place) {
            selectedIndex = place;
            selectTab("choice", place);
        });
        on("cancelPick", &View::close);
        on("confirmPick", [this, chosen] {
            if (selectedIndex == 0) return showTip("请选择碎片奖励");
            NodeGuard guard;
            remove();
            if (chosen) chosen(selectedIndex);
        });
    }

    void close() override {
        NodeGuard guard;
        remove();
        if (cancelled) cancelled();
    }

private:
    const std::function<void()> cancelled;
    int selectedIndex = 0;
};

}  // namespace

void gui7113Init(const std::vector<Reward>& rewards, std::function<void(int)> chosen, std::function<void()> cancelled) {
    openView<PickOne>(rewards, std::move(chosen), std::move(cancelled));
}
