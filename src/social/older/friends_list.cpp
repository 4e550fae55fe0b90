#include "social/older/friends_list.h"

#include "dialogs/top_bar.h"
#include "social/friends_view.h"
#include "social/older/friend_popup.h"
#include "ui/window_fit.h"

namespace {

class OlderFriends : public FriendsView {
public:
    OlderFriends() : FriendsView("QVGui40", "gui40Table.gamelayer") {
        whyEmpty[MY_FRIENDS - 1] = "好友多了，建功立业指日可待。每日可获得好友体力、金币等资助，快去添加吧！";
        whyEmpty[APPLICATIONS - 1] = "主公，目前还没有好友申请！";
        on("leaveFriends", &View::close);
        on("QVMenu40_01", &OlderFriends::choose);
        on("QVMenu40_05", &OlderFriends::giveToAll);
        on("QVMenu40_06", &OlderFriends::receiveAll);
        on("QVMenu40_07", &OlderFriends::search);
        on("QVMenu40_08", [this] { answerAll(false); });
        on("QVMenu40_09", [this] { answerAll(true); });
        on("QVMenu40_10", &OlderFriends::askRecommended);
        onRow("QVMenu40_Click_CelllBtn", &OlderFriends::act);
        runTopBar(*this, true);
    }

    void refresh() override {
        FriendsView::refresh();
        const auto& players = *child<TableView>("players");
        showBehind(*child("camp"), players);
        child("camp")->visible &= !child("empty")->visible;
    }

    void choose(int place) {
        constexpr std::array TABS{MY_FRIENDS, SEARCH, APPLICATIONS, RECOMMENDED};
        const Tab chosen = TABS.at(size_t(place - 1));
        showTab(chosen);
        if (chosen == RECOMMENDED) askRecommended();
    }

private:
    void showDetails(const Value& details) override { gui4004Init(details); }
    void closed() override { QVMenu40_04_01(); }
};

}  // namespace

void gui40Init() {
    for (const char* window : {"gui20Table.gamelayer", "gui07Table.gamelayer"})
        if (mGuiMgr.CheckGuiExist(window)) mGuiMgr.popGuiByName(window);
    openView<OlderFriends>();
}

void QVMenu40_01(int tab) {
    if (auto friends = findView<OlderFriends>()) friends->choose(tab);
}
