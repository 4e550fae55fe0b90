// Finding new friends: those whom the server recommends, or one by his id.
#include "net/connection.h"
#include "net/player.h"
#include "puzzle/progress.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "social/friend_list.h"
#include "social/social_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class AddFriendsView : public View {
public:
    AddFriendsView() : View("Gui05.3", "friendSearchScene") {
        on("XCmenuhomepageSelector05_15", &View::close);
        on("XCmenuhomepageSelector05_19", &AddFriendsView::search);
        on("XCmenuhomepageSelector05_22", &AddFriendsView::opened);
        onRow("XCmenuhomepageSelector05_03", [this](int row) {
            if (!CheckNetConnected(true)) return;
            FriendEntry& one = players[size_t(row - 1)];
            GetSocialMgr().MakeFriend(one.FriendId);
            one.status = FRIEND_APPLIED;
            refresh();
        });
        fill(recommandFriendCallback, [this](int64_t, const Value& answer) { list(recommendedPlayers(answer)); });
        fill(searchPlayerCallback, [this](int64_t code, const Value& answer) {
            if (code == QUERY_OWN_ID) return showTip("无法加自己为好友哦！");
            if (code != 0 && code != ERROR_QUERY_SUCC) return showTip("不存在该玩家！");
            FriendEntry found = foundPlayer(answer);
            found.MaxMapId = integer(field(answer, "MaxMap"));
            found.MaxStart = integer(field(answer, "StarCount"));
            list({found});
        });
        child<Label>("myId")->set("我的ID：" + std::to_string(g_client.GetPlayerId()));
    }

    void refresh() override {
        showRows("players", players.size(), [this](Node& node, int row) {
            const FriendEntry& one = players[size_t(row - 1)];
            showPlayer(node, one.FriendId, one.FriendName, one.FriendFace, one.VipLevel);
            node.child<Label>("progress")->set(nameOfLevel(one.MaxMapId) + "　★" + std::to_string(one.MaxStart));
            node.child<Button>("add")->enabled = one.status != FRIEND_APPLIED;
        });
    }

private:
    void opened() override {
        if (CheckNetConnected(true)) GetSocialMgr().RecommandFriend();
    }

    void list(std::vector<FriendEntry> found) {
        clearRows("players");
        players = std::move(found);
        refresh();
    }

    void search() {
        const std::string& id = child<TextField>("id")->text;
        if (id.empty() || id.find_first_not_of("0123456789") != id.npos) return showTip("账号不正确！");
        if (CheckNetConnected(true)) GetSocialMgr().QueryPlayer(std::atoll(id.c_str()));
    }

    std::vector<FriendEntry> players;
};

}  // namespace

void win0503_init() { openView<AddFriendsView>(); }

}  // namespace puzzle
