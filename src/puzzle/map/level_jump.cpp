// The window for skipping the level on which the player is stuck, and for buying more skips.
#include "host/analytics.h"
#include "profile/cooldown.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class JumpView : public View {
public:
    JumpView() : View("PuzzleJump", "jumpLayer") {
        on("jump", startJumper);
        on("later", &View::close);
        for (int count : {3, 5}) on("buy" + std::to_string(count), [=, this] { buy(count); });
        fill(jumpMapCallBack, [this, level = GetMaxMap()] {
            analyticsEvent("JumpStage", {{"stage", std::to_string(level)}});
            close();
            closeEntryPopup();
            JumpNewGateWay();
        });
        watch(GetCooldownMgr());
    }

    void refresh() override {
        const int64_t left = valueOfEvent(COOL_JUMP_MAP);
        child<Label>("question")
            ->set(left > 0 ? "跳过" + nameOfLevel(GetMaxMap()) + "吗？星星可以以后再来拿。" : "跳关次数不足");
        child<Label>("left")->set("剩余跳关次数：" + std::to_string(left));
        child("jump")->visible = left > 0;
        child("offers")->visible = left <= 0;
        for (int count : {3, 5})
            child("buy" + std::to_string(count))->child<Label>("price")->set(inDiamonds(jumpsPrice(count)));
    }

private:
    void buy(int count) {
        if (!affordsDiamonds(jumpsPrice(count))) return;
        fill(buyJumpNumCallBack, [count] { showTip("成功购买" + std::to_string(count) + "次跳关次数！"); });
        startBuyJumpNum(count);
    }
};

}  // namespace

void askToJump() { openView<JumpView>(); }

}  // namespace puzzle
