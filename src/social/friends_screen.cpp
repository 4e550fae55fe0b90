#include "social/friends_screen.h"

#include "runtime/openers.h"
#include "social/friend_detail.h"
#include "social/friends_view.h"
#include "social/social_mgr.h"
#include "ui/window_fit.h"

namespace {

class FriendLayer : public FriendsView {
public:
    FriendLayer() : FriendsView("SMGui17", "FriendLayer") {
        on("SMGui17_01", &FriendLayer::close);
        on("SMGui17_02", [this] { showTab(MY_FRIENDS); });
        // The tab of recommended players opens when the server has answered.
        on("SMGui17_03", [this] { askRecommended(); });
        on("SMGui17_04", [this] { showTab(SEARCH); });
        on("SMGui17_05", [this] { showTab(APPLICATIONS); });
        on("SMGui17_06", &FriendLayer::giveToAll);
        on("SMGui17_07", &FriendLayer::receiveAll);
        on("SMGui17_08", [this] { askRecommended(); });
        on("SMGui17_09", &FriendLayer::search);
        on("SMGui17_10", [this] { answerAll(true); });
        on("SMGui17_11", [this] { answerAll(false); });
        onRow("SMGui17_0101", &FriendLayer::act);
    }

    void refresh() override {
        FriendsView::refresh();
        fitToPlayers();
    }

private:
    void fitToPlayers() {
        auto players = child<TableView>("players");
        fitToTab(*child("body"), *players, tallest);
        child("empty")->position.y = (players->size.h - tallest) / 2;
    }

    const double tallest = child<TableView>("players")->size.h;

    void showDetails(const Value& details) override { showFriendDetail(details); }
};

}  // namespace

void FriendLayer_init() { openView<FriendLayer>(); }

void closeFriendLayer() {
    closeFriendDetail();
    closeView<FriendLayer>();
}

void loadFriendsScreen() {
    bindOpener("FriendLayer_init", [](const Words&) { FriendLayer_init(); });
}
