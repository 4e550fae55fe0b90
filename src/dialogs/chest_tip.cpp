#include "dialogs/chest_tip.h"

#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "ui/confirm.h"
#include "ui/view.h"

namespace {

class ChestTip : public View {
public:
    ChestTip(const std::string& stackName, const ChestOffer& offer, Slot<Value>& answer)
        : View("QVGui21.31", stackName) {
        constexpr double CELL = 48;
        on("QVMenu2131_01", [claim = offer.claim] { RunRookieAtferMn(), claim(); });
        fill(answer, [this](const Value& extra) {
            close();
            ShowRewardTip(field(extra, "rewardTab"));
        });
        child<Label>("title")->set(offer.title);
        child<Label>("condition")->set(offer.condition);
        child<Sprite>("look")->show(offer.picture + (offer.state == BOX_CLAIMED ? ".open" : ""));
        showRewardCells(*this, "gift", offer.rewards);
        child("gifts")->position.x = CELL / 2 * (4 - double(offer.rewards.size()));
        child("taken")->visible = offer.state == BOX_CLAIMED;
        child("claim")->visible = offer.state != BOX_CLAIMED;
        child<Button>("claim")->enabled = offer.state == BOX_CLAIMABLE;
    }
};

}  // namespace

void showChestTip(const std::string& stackName, const ChestOffer& offer, Slot<Value>& answer) {
    openView<ChestTip>(stackName, offer, answer);
}
