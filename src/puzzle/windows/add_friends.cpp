// The window for finding new friends: players whom the server recommends, a search by id, and an invitation.
#include "engine/game_name.h"
#include "host/share.h"
#include "net/connection.h"
#include "net/player.h"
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
        on("XCmenuhomepageSelector05_16", [this] { switchTo(RECOMMENDED), askForPlayers(); });
        on("XCmenuhomepageSelector05_17", [this] { switchTo(SEARCH); });
        on("XCmenuhomepageSelector05_18", [this] { switchTo(INVITATION); });
        on("XCmenuhomepageSelector05_19", &AddFriendsView::search);
        on("XCmenuhomepageSelector05_20", invite);
        on("XCmenuhomepageSelector05_21", [this] { apply(*found); });
        on("XCmenuhomepageSelector05_22", askForPlayers);
        onRow("XCmenuhomepageSelector05_03", [this](int row) { apply(recommended[size_t(row - 1)]); });
        fill(recommandFriendCallback, [this](int64_t, const Value& answer) {
            clearRows("players");
            recommended = recommendedPlayers(answer);
            refresh();
        });
        fill(searchPlayerCallback, &AddFriendsView::searched);
        child<Label>("myId")->set("我的ID：" + std::to_string(g_client.GetPlayerId()));
        child("found")->child<Button>("add")->handler = "XCmenuhomepageSelector05_21";
    }

    void refresh() override {
        selectTab("tab", tab);
        for (Tab page : {RECOMMENDED, SEARCH, INVITATION}) child("page" + std::to_string(page))->visible = page == tab;
        showRows("players", recommended.size(),
                 [this](Node& node, int row) { showStranger(node, recommended[size_t(row - 1)]); });
        child("nobody")->visible = recommended.empty();
        child("found")->visible = bool(found);
        if (found) showStranger(*child("found"), *found);
    }

private:
    enum Tab { RECOMMENDED = 1, SEARCH, INVITATION };

    static void showStranger(Node& node, const FriendEntry& one) {
        showPlayer(node, one.FriendId, one.FriendName, one.FriendFace, one.VipLevel);
        node.child<Label>("progress")->set(nameOfLevel(one.MaxMapId) + "　★" + std::to_string(one.MaxStart));
        node.child<Button>("add")->enabled = one.status != FRIEND_APPLIED;
    }

    static void askForPlayers() {
        if (CheckNetConnected(true)) GetSocialMgr().RecommandFriend();
    }

    static void invite() {
        const std::string id = std::to_string(g_client.GetPlayerId());
        cAppDataShareToSceneSession(gameName(), "我在玩这个游戏，来陪我吧！我的ID是" + id,
                                    R"({"ver":"1","id":")" + id + R"("})");
        showTip("邀请已复制，快发给朋友吧！");
    }

    void switchTo(Tab chosen) {
        tab = chosen;
        child<TextField>("id")->blur();
        refresh();
    }

    void apply(FriendEntry& one) {
        if (!CheckNetConnected(true)) return;
        GetSocialMgr().MakeFriend(one.FriendId);
        one.status = FRIEND_APPLIED;
        refresh();
    }

    void search() {
        if (!CheckNetConnected(true)) return;
        const std::string& id = child<TextField>("id")->text;
        if (id.empty() || id.find_first_not_of("0123456789") != id.npos) return showTip("账号不正确！");
        GetSocialMgr().QueryPlayer(std::atoll(id.c_str()));
    }

    void searched(int64_t code, const Value& answer) {
        found.reset();
        if (code == 0 || code == ERROR_QUERY_SUCC) {
            found = foundPlayer(answer);
            found->MaxMapId = integer(field(answer, "MaxMap"));
            found->MaxStart = integer(field(answer, "StarCount"));
        } else {
            showTip(code == QUERY_OWN_ID ? "无法加自己为好友哦！" : "不存在该玩家！");
        }
        refresh();
    }

    Tab tab = INVITATION;
    std::vector<FriendEntry> recommended;
    std::optional<FriendEntry> found;
};

}  // namespace

void win0503_init() { openView<AddFriendsView>(); }

}  // namespace puzzle
