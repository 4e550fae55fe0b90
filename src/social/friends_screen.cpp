#include "social/friends_screen.h"

#include "runtime/openers.h"
#include "social/friend_detail.h"
#include "social/friends_view.h"
#include "social/social_mgr.h"

namespace {

class FriendLayer : public FriendsView {
public:
    FriendLayer() : FriendsView("SMGui17", "FriendLayer") {
        on("SMGui17_01", &FriendLayer::close);
        on("SMGui17_02", [this] { showTab(MY_FRIENDS); });
        on("SMGui17_03", [this] { askRecommended(); });  // its answer turns the tab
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
    // As high as the tab's players need, but no lower than a good half; the tabs keep their place.
    void fitToPlayers() {
        constexpr double LEAST = .55;
        auto window = child("body");
        auto players = child<TableView>("players");
        const double height = std::clamp(players->content()->size.h, tallest * LEAST, tallest);
        const double more = height - players->size.h, top = players->position.y + players->size.h / 2;
        if (more == 0) return;
        stretchWindow(*window, top, more);
        window->position.y -= more * (1 - window->anchor.y);
        players->size.h = height;
        players->position.y += more / 2;
        players->reload();
        child("empty")->position.y = (height - tallest) / 2;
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
