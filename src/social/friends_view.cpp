#include "social/friends_view.h"

#include <charconv>

#include "dialogs/reward.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "social/friend_list.h"
#include "social/mail_mgr.h"
#include "social/messages_mgr.h"
#include "social/sent_applications.h"
#include "social/social_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

constexpr char LAST_FRIEND_BATCH[] = "lastClickUpdateBtnTime";

FriendsView::FriendsView(const std::string& layout, const std::string& stackName) : View(layout, stackName) {
    onRow("showFriend", &FriendsView::askDetails);
    fill(recommandFriendCallback, &FriendsView::recommended);
    fill(searchPlayerCallback, &FriendsView::found);
    fill(getFriendDetailsCallback, &FriendsView::detailsCame);
    fill(receivePowerCallback, &FriendsView::received);
    fill(receiveAllPowerCallback, &FriendsView::received);
    fill(sendPowerCallback, [](int64_t error) { given(error, "体力已送出"); });
    fill(sendAllPowerCallback, [](int64_t error, const Value& friends) {
        // Friends may refuse gifts, so some may be left without one although the day's gifts aren't used up.
        const bool usedUp = getRemainStaminaSendCount().remaining == 0;
        given(error, giftsForAllFriends().empty() ? "成功向所有好友赠送礼物！"
                                                  : "已送出" + std::to_string(friends.size()) + "份礼物" +
                                                        (usedUp ? "，今天送礼次数已用完" : ""));
    });
    fill(acceptFriendCallback, [this](int64_t error) {
        if (error == 0 && tab == APPLICATIONS) showTip("接受好友成功");
    });
    fill(acceptAllAddFriendCallback, refusedAcceptance);
    fill(refuseeAllAddFriendCallback, [](int64_t code) {
        if (code != ALL_MAILS_DELETED) showTip("错误代码:" + std::to_string(code));
    });

    watch(GetSocialMgr());
    watch(GetMailMgr());
    watch(GetMessageMgr());
    watch(GetCooldownMgr());
    repeatEvery(1, &FriendsView::showBatchCooldown);
    delAddFriendInfo();
}

// Asks for the friends again, because the client's records are as old as the last request.
void FriendsView::opened() { GetSocialMgr().RequestGetFriendList(); }

void FriendsView::refresh() {
    if (tab == MY_FRIENDS) rows = getAllSocialsAndStaminaStatus();
    if (tab == APPLICATIONS) rows = getRequestFriendsInfo();
    selectTab("tab", tab);
    for (int pane = MY_FRIENDS; pane <= APPLICATIONS; ++pane)
        child("pane" + std::to_string(pane))->visible = pane == tab;
    child("tab1_point")->visible = child("giftPoint")->visible = canTakeGift();
    child("tab4_point")->visible = GetIsHaveMailByType(MAIL_TYPE_FRIEND);
    child<Label>("count")->set(std::to_string(getFriendsNum()) + "/" + std::to_string(SOCIAL_FRIEND_MAX_COUNT));
    child<Label>("ownId")->set("我的ID:" + std::to_string(GetPlayerBase().GetPlayerId()));
    child("empty")->visible = rows.empty();
    child<Label>("emptyWords")->set(whyEmpty[size_t(tab - 1)]);
    showRows("players", rows.size(), &FriendsView::showPlayer);
}

void FriendsView::showTab(Tab chosen, std::vector<FriendEntry> players) {
    tab = chosen;
    rows = std::move(players);
    refresh();
    child<TableView>("players")->scrollTo({});
}

// ---- Rows with players

void FriendsView::showPlayer(Node& node, int row) {
    const FriendEntry& one = rows[size_t(row - 1)];
    SetAvatar(*node.child<Sprite>("face"), one.FriendId, one.FriendFace);
    node.child<Label>("name")->set(one.FriendName);
    node.child<Label>("level")->set("Lv." + std::to_string(one.Lv));
    node.child<Label>("strength")->set(one.Strenth);
    node.child<Label>("seen")->set(tab == APPLICATIONS ? "" : lastLoginText(one.LastLoginTime));
    node.child("unread")->visible = tab == MY_FRIENDS && GetMessageMgr().getPlayerUnreadMsgs(one.FriendId) > 0;
    node.child("waits")->visible = one.status == FRIEND_GIFT_WAITS && canTakeGift();
    // Another player may accept the application while their row is shown. The row then needs no button any more.
    const bool accepted = tab != MY_FRIENDS && tab != APPLICATIONS && GetSocialMgr().getUnit(one.FriendId);
    node.child("accepted")->visible = accepted;
    for (int status = FRIEND_GIFT_WAITS; status <= FRIEND_APPLIES; ++status)
        node.child("action" + std::to_string(status))->visible = status == one.status && !accepted;
}

void FriendsView::act(int row) {
    const FriendEntry& one = rows[size_t(row - 1)];
    switch (one.status) {
        case FRIEND_GIFT_WAITS:
            return GetSocialMgr().ReceivePower(one.mailUID);
        case FRIEND_MAY_GET_GIFT:
            return GetSocialMgr().SendPower(one.FriendId, anyGiftKind());
        case FRIEND_NOTHING_TODAY:
            return askDetails(row);
        case FRIEND_MAY_APPLY:
        case FRIEND_APPLIED:
            return apply(one.FriendId, row);
        case FRIEND_APPLIES:
            return GetSocialMgr().AcceptFriend(one.mailUID);
    }
}

void FriendsView::askDetails(int row) {
    if (tab == MY_FRIENDS) GetSocialMgr().getFriendDetails(rows[size_t(row - 1)].FriendId, row);
}

void FriendsView::detailsCame(int64_t error, const Value& details) {
    if (tab == MY_FRIENDS && !refused(error, {}, "错误代码")) showDetails(details);
}

// ---- Stamina gifts for friends

void FriendsView::giveToAll() {
    if (rows.empty()) return showTip("亲，您没有好友可送~");
    const Value gifts = giftsForAllFriends();
    if (gifts.empty()) return showTip("已向所有好友送过礼物啦！");
    GetSocialMgr().SendAllPower(gifts);
}

void FriendsView::given(int64_t error, const std::string& success) {
    if (!refused(error, {{GIFT_SENT_TODAY, "今天已经送过他了"},
                         {GIFTS_USED_UP, "今天送礼次数已用完"},
                         {GIFTS_UNWANTED, "亲，好友已拒收体力~"}}))
        showTip(success);
}

void FriendsView::receiveAll() {
    if (!GetIsHaveMailByType(MAIL_TYPE_STAMINA)) return showTip("现在没有可以收取的礼物");
    GetSocialMgr().ReceiveAllPower();
}

void FriendsView::received(int64_t error, const Value& answer) {
    if (const Value& rewards = field(answer, "rewardTab"); error == 0 && !rewards.empty()) ShowRewardTip(rewards);
}

// ---- New friends

void FriendsView::askRecommended() {
    tabAtAsking = tab;
    GetSocialMgr().RecommandFriend();
}

// Shows recommended players, unless the player has changed the tab meanwhile. The first request of each visit starts no
// cooldown.
void FriendsView::recommended(int64_t error, const Value& players) {
    if (refused(error) || tab != tabAtAsking) return;
    showTab(RECOMMENDED, recommendedPlayers(players));
    if (std::exchange(firstBatch, false)) return;
    LuaUserDefault.setIntegerForKey(LAST_FRIEND_BATCH, gameTime());
    LuaUserDefault.flush();
    showBatchCooldown();
}

void FriendsView::showBatchCooldown() {
    constexpr int64_t COOLDOWN = 5;
    const int64_t since = gameTime() - LuaUserDefault.getIntegerForKey(LAST_FRIEND_BATCH);
    child<Button>("newBatch")->enabled = since >= COOLDOWN || since < 0;
}

void FriendsView::search() {
    std::string typed = child<TextField>("id")->text;
    std::erase(typed, ' ');
    int64_t id = 0;
    const auto [end, fault] = std::from_chars(typed.data(), typed.data() + typed.size(), id);
    if (fault != std::errc() || end != typed.data() + typed.size()) return showTip("请输入玩家ID");
    GetSocialMgr().QueryPlayer(id);
}

void FriendsView::found(int64_t code, const Value& player) {
    if (tab != SEARCH) return;
    if (code == 0 || code == ERROR_QUERY_SUCC) return showTab(SEARCH, {foundPlayer(player)});
    showTip(code == QUERY_OWN_ID ? "查找的是自己的ID" : "不存在该玩家！");
}

// Sends an application for friendship to a player. The answer finds that player's row by the id, because the rows may
// have changed since the request.
void FriendsView::apply(int64_t id, int row) {
    if (GetCooldownMgr().GetCoolDownInfoByID(id)) return showTip("请求已发送！");
    fill(makeFriendCallback, [this, id](int64_t code) {
        if (code != SEND_MAKE_SUCC) return;
        setAddFriendInfo(id, APPLICATION_SENT);
        for (FriendEntry& one : rows)
            if (one.FriendId == id && one.status == FRIEND_MAY_APPLY) one.status = FRIEND_APPLIED;
        refresh();
    });
    GetSocialMgr().MakeFriend(id, tab, row);
}

void FriendsView::answerAll(bool accept) {
    std::vector<int64_t> mails;
    for (const FriendEntry& one : getRequestFriendsInfo()) mails.push_back(one.mailUID);
    if (mails.empty()) return showTip("申请列表是空白的");
    if (accept) GetSocialMgr().AcceptAllAddFriend(mails);
    else GetSocialMgr().RefuseeAllAddFriend();
}
