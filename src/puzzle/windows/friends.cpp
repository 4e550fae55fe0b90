// The list of friends, sorted by their place on the map. It serves to give energy, to delete friends, and to choose
// some for another window.
#include "engine/action.h"
#include "net/connection.h"
#include "net/player.h"
#include "profile/cooldown.h"
#include "puzzle/progress.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/chance.h"
#include "social/friend_limits.h"
#include "social/friend_list.h"
#include "social/social_mgr.h"
#include "social/wechat_friend_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class MapFriendsView : public View {
public:
    using Selected = std::function<void(const std::vector<int64_t>&)>;
    MapFriendsView(FriendsMode mode, Selected selected) : View("Gui05", "friendScene"), mode(mode) {
        onRow("XCmenuhomepageSelector05_01", &MapFriendsView::give);
        onRow("XCmenuhomepageSelector05_02", [this](int row) {
            const int64_t id = friends[size_t(row - 1)].FriendId;
            const int64_t partings = DelFriendMaxCount - valueOfEvent(COOL_EVENT_DEL_FRIEND);
            if (this->mode == kDelete && !ticked.contains(id) && int64_t(ticked.size()) >= partings)
                return showTip(partings > 0 ? "今天最多还能删除" + std::to_string(partings) + "位好友"
                                            : "今天不能再删除好友了");
            if (!ticked.erase(id)) ticked.insert(id);
            refresh();
        });
        on("XCmenuhomepageSelector05_10", [this, selected] {
            close();
            if (selected) selected({});
        });
        on("XCmenuhomepageSelector05_11", win0503_init);
        on("XCmenuhomepageSelector05_12", [this] { this->mode = kDelete, refresh(); });
        on("XCmenuhomepageSelector05_13", [this] {
            if (hasTicked() && CheckNetConnected(true)) GetSocialMgr().DelFriends({ticked.begin(), ticked.end()});
        });
        on("XCmenuhomepageSelector05_14", [this] { this->mode = kFriend, refresh(); });
        on("XCmenuhomepageSelector05_88", &MapFriendsView::giveToAll);
        on("XCmenuhomepageSelector05_121", [this, selected] {
            if (!hasTicked()) return;
            close();
            if (selected) selected({ticked.begin(), ticked.end()});
        });
        fill(sendPowerCallback, &MapFriendsView::given);
        fill(sendAllPowerCallback, &MapFriendsView::given);
        fill(deleteFriendCallback, [this](int64_t error) {
            ticked.clear();
            if (!refused(error, {{DEL_FRIEND_LIMIT, "今天不能再删除好友了"}})) showTip("删除好友成功！");
        });
        fill(downloadCompleteRefresh, &MapFriendsView::refresh);
        watch(GetSocialMgr());
        watch(GetCooldownMgr());
    }

    void refresh() override {
        friends = getAllSocials();
        child("none")->visible = friends.empty();
        friends.push_back(getMyCommonSocialData());
        friends.back().Intimate = 1;
        friends.back().MaxMapId = GetMaxMap();
        friends.back().MaxStart = getCurrStarsNumber();
        std::ranges::stable_sort(friends, std::greater(), [](const FriendEntry& one) {
            return std::tuple(one.Intimate, one.MaxMapId, one.MaxStart);
        });
        showRows("friends", friends.size(), &MapFriendsView::fillRow);
        const auto [left, most] = getRemainStaminaSendCount();
        child<Label>("myId")->set("我的ID：" + std::to_string(g_client.GetPlayerId()));
        child<Label>("gifts")->set(mode == kSelect ? "请三位好友帮忙，就能开启时光隧道"
                                                   : "每天能赠送" + std::to_string(most) + "份好友能量，今日赠送：" +
                                                         std::to_string(most - left) + "/" + std::to_string(most));
        child("giving")->visible = mode == kFriend;
        child("deleting")->visible = mode == kDelete;
        child("selecting")->visible = mode == kSelect;
    }

private:
    void opened() override { GetSocialMgr().RequestGetFriendList(); }

    void fillRow(Node& node, int row) {
        const FriendEntry& one = friends[size_t(row - 1)];
        const bool own = one.FriendId == g_client.GetPlayerId();
        const auto close = std::ranges::count(friends, 1, &FriendEntry::Intimate);
        showPlayer(node, one.FriendId, one.FriendName, one.FriendFace, one.VipLevel);
        showPlace(node, one.Intimate ? 0 : size_t(row - close));
        node.child("intimate")->visible = one.Intimate;
        node.child("self")->visible = own;
        node.child<Label>("progress")->set(nameOfLevel(one.MaxMapId) + "　★" + std::to_string(one.MaxStart));
        node.child("give")->visible = !own && mode == kFriend;
        node.child<Button>("give")->enabled = mayGetGiftToday(one);
        node.child("tick")->visible = !own && mode != kFriend;
        node.child<Button>("tick")->selected = ticked.contains(one.FriendId);
    }

    bool hasTicked() const {
        if (ticked.empty()) showTip("请先勾选好友");
        return !ticked.empty();
    }

    static bool hasGiftsLeft() {
        if (getRemainStaminaSendCount().remaining > 0) return CheckNetConnected(true);
        showTip("亲，今日赠送的次数用完咯~");
        return false;
    }

    void give(int row, Node& button) {
        givenFrom = button.boundsInScene().centre();
        if (hasGiftsLeft()) GetSocialMgr().SendPower(friends[size_t(row - 1)].FriendId);
    }

    void giveToAll() {
        if (getFriendsNum() == 0) return showTip("亲，您没有好友可送~");
        if (!hasGiftsLeft()) return;
        auto gifts = giftsForAllFriends().get<std::vector<Value>>();
        if (gifts.empty()) return showTip("亲，今日好友都送过了~");
        std::ranges::shuffle(gifts, clientChance);
        gifts.resize(std::min(gifts.size(), size_t(getRemainStaminaSendCount().remaining)));
        givenFrom = middleOf("giveToAll");
        GetSocialMgr().SendAllPower(Value(gifts));
    }

    void given(int64_t error) {
        tellOfGift(error);
        if (error != 0) return;
        const auto bolt = add(at(make<Sprite>("Map.energy"), toLocal(givenFrom)));
        bolt->run(sequence({together({jumpBy(.6, {-190, 0}, 30), scaleTo(.6, 1.8)}), fadeTo(.25, 0), removeSelf()}));
    }

    FriendsMode mode;
    std::vector<FriendEntry> friends;  // the listed friends, and the player, who counts as a close friend
    std::set<int64_t> ticked;
    Vec2 givenFrom;  // the place of the button with which the player has just given a friend energy
};

}  // namespace

void tellOfGift(int64_t error) {
    if (!refused(error, {{GIFT_SENT_TODAY, "亲，今日好友都送过了~"},
                         {GIFTS_USED_UP, "亲，今日赠送的次数用完咯~"},
                         {GIFTS_UNWANTED, "亲，好友已拒收体力~"}}))
        showTip("能量瓶发送成功！");
}

void win05_init(FriendsMode mode, std::function<void(const std::vector<int64_t>&)> selected) {
    openView<MapFriendsView>(mode, selected);
}

}  // namespace puzzle
