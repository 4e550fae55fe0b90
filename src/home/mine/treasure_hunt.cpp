#include "home/mine/treasure_hunt.h"

#include "dialogs/drop_cells.h"
#include "dialogs/reward.h"
#include "engine/audio.h"
#include "home/mine/mine_requests.h"
#include "home/mine/mine_rules.h"
#include "home/mine/mine_screen.h"
#include "host/analytics.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "runtime/chance.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "social/friend_list.h"
#include "social/mail_mgr.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// Returns who has shortened the running treasure hunt. Each entry is the id of a friend, the id of the item that can be
// used in place of a friend, or 0.
std::array<int64_t, 6> huntHelpers() {
    const CooldownRecord* helps = GetCooldownMgr().GetCoolDownInfoByID(COOL_HUNT_ASSIST);
    return helps ? helps->Flag : std::array<int64_t, 6>{};
}

int64_t helpsLeft() {
    const CooldownRecord* given = GetCooldownMgr().GetCoolDownInfoByID(COOL_HUNT_HELP_OTHERS);
    return given ? HUNT_HELPS_A_DAY - given->value() : 0;
}

// Fills a row in one of the two lists of friends. Level and strength are unknown for players who are no longer friends.
void showHuntFriend(Node& row, int64_t id, const std::string& name, int64_t face) {
    const auto known = getCommonSocialDataWithPlayerID(id);
    row.child<Sprite>("face")->show(getSysytemAvatarSpriteFrameWithIndex(face));
    row.child<Label>("name")->set(name);
    row.child<Label>("level")->set(known ? "Lv." + std::to_string(known->Lv) : "");
    row.child<Label>("strength")->set(known ? "战力 " + getCommaNumberString(known->Strenth) : "");
}

class AskFriendsView : public View {
public:
    AskFriendsView() : View("SMGui22.09", "SMGui22.09") {
        on("SMGui2209_01", &View::close);
        on("SMGui2209_02", &AskFriendsView::drawFriends);
        onRow("SMGui2210_02", &AskFriendsView::ask);
        fill(requestHelpHuntTreasureCallback, &AskFriendsView::asked);
    }

    void refresh() override {
        child("none")->visible = offered.empty();
        showRows("friends", offered.size(), [this](Node& row, int n) {
            const FriendEntry& one = offered[size_t(n - 1)];
            showHuntFriend(row, one.FriendId, one.FriendName, one.FriendFace);
            row.child("ask")->visible = !wasAsked(one);
            row.child("sent")->visible = wasAsked(one);
        });
    }

private:
    static constexpr size_t OFFERED = 4;

    // True if the friend was asked to help with this hunt, or has helped today.
    static bool wasAsked(const FriendEntry& one) {
        return GetCooldownMgr().GetCoolDownInfoByID(joinedId(15, one.FriendId)) ||
               GetCooldownMgr().GetCoolDownInfoByID(joinedId(16, one.FriendId));
    }

    void opened() override { drawFriends(); }

    void drawFriends() {
        offered = getAllSocials();
        std::erase_if(offered, wasAsked);
        if (offered.size() >= OFFERED) {
            std::ranges::shuffle(offered, clientChance);
            offered.resize(OFFERED);
        }
        refresh();
    }

    void ask(int row) { requestHelpHuntTreasure(offered.at(size_t(row - 1)).FriendId); }

    void asked() {
        showTip("发送成功");
        analyticsEvent("金矿", {{"寻宝求助次数", "成功求助一次"}});
        refresh();
    }

    std::vector<FriendEntry> offered;
};

class HelpFriendsView : public View {
public:
    HelpFriendsView() : View("SMGui22.08", "SMGui22.08") {
        on("SMGui2208_01", &View::close);
        onRow("SMGui2210_01", &HelpFriendsView::help);
        fill(helpOthersHuntTreasureCallback, &HelpFriendsView::helped);
        watch(GetMailMgr());
    }

    void refresh() override {
        requests = getAllMailsWithType({MAIL_TYPE_HUNTTREASURE});
        child<Label>("left")->set("剩余帮助次数：" + std::to_string(helpsLeft()));
        child("none")->visible = requests.empty();
        showRows("friends", requests.size(), [this](Node& row, int n) {
            const MailRecord& mail = requests[size_t(n - 1)];
            showHuntFriend(row, mail.sender, mail.sender_name, mail.senderLooks().face);
        });
    }

private:
    void help(int row) {
        if (helpsLeft() <= 0) return showTip("帮助次数不足");
        GetMailMgr().getOneMail(requests.at(size_t(row - 1)).UID);
    }

    void helped(int64_t error) {
        if (error == 0) showTip("帮助成功！获得好友帮助卡*1");
        refresh();
    }

    std::vector<MailRecord> requests;
};

class TreasureHuntView : public View {
public:
    TreasureHuntView() : View("SMGui22.06", "SMGui22.06") {
        on("SMGui2206_01", &View::close);
        on("SMGui2206_02", [] { showMineHelp(HUNT_HELP); });
        on("SMGui2206_03", [] { openView<HelpFriendsView>(); });
        on("SMGui2206_04", &TreasureHuntView::start);
        on("SMGui2206_05", &TreasureHuntView::improve);
        on("SMGui2206_06", [] { openView<AskFriendsView>(); });
        on("SMGui2206_07", &TreasureHuntView::useCard);
        on("SMGui2206_08", &TreasureHuntView::claim);
        fill(startHuntTreasureCallback, [this] { tell("开始寻宝"); });
        fill(useFriendAssistCardCallback, [this] { tell("成功使用好友帮助卡减少寻宝时间30min"); });
        fill(refreshHuntTreasureCallback, &TreasureHuntView::improved);
        fill(getHuntTreasureCallback, &TreasureHuntView::claimed);
        fill(refreshHuntUICallback, &TreasureHuntView::refresh);
        repeatEvery(1, &TreasureHuntView::refresh);
    }

    void refresh() override {
        const Hunt hunt = currentHunt();
        auto row = treasureRow(hunt.level);
        child<Sprite>("treasure")->show(treasurePicture(hunt.level));
        child<Sprite>("grade")->show("SMGUI22_" + std::to_string(37 + hunt.level) + ".png");
        if (std::exchange(shownLevel, hunt.level) != hunt.level) showDropCells(*this, "drop", row->DropID);
        child("idle")->visible = hunt.state == Hunt::IDLE;
        child("helpers")->visible = hunt.state != Hunt::IDLE;
        child("digging")->visible = hunt.state == Hunt::DIGGING;
        child("claim")->visible = hunt.state == Hunt::FINISHED;
        child("requestPoint")->visible = helpsLeft() > 0 && GetIsHaveMailByType(MAIL_TYPE_HUNTTREASURE);

        char info[200];
        std::snprintf(info, sizeof info, "挖掘时间：%.1fh（可邀请%d位好友协助，每位减少%.1fmin）",
                      row->DemandTime / 3600., row->AssistNumber, row->ShortenTime / 60.);
        child<Label>("info")->set(info);
        child<Label>("left")->set("剩余次数：" + std::to_string(hunt.left) + "/" + std::to_string(HUNTS_A_DAY));
        child<Label>("countdown")->set(hunt.state == Hunt::DIGGING ? clockText(hunt.seconds) + "后开启" : "");
        showCards("improve", HUNT_REFRESH_CARD);
        showCards("useCard", HUNT_HELP_CARD);
        showHelpers(row->AssistNumber);
    }

private:
    void showCards(const char* button, int64_t goods) {
        child(button)->child<Label>("price")->set("[pic:" + lookOf(goods)->picture + "]" +
                                                  std::to_string(heldCount(goods)) + "/1");
    }

    void showHelpers(int places) {
        for (int n = 1; auto cell = find("helper" + std::to_string(n)); ++n) {
            const int64_t helper = huntHelpers()[size_t(n - 1)];
            const auto known = getCommonSocialDataWithPlayerID(helper);
            cell->visible = n <= places;
            cell->child("face")->visible = helper != 0;
            cell->child<Sprite>("face")->show(
                helper == HUNT_HELP_CARD ? lookOf(HUNT_HELP_CARD)->picture
                                         : getSysytemAvatarSpriteFrameWithIndex(known ? known->FriendFace : 1));
        }
    }

    void tell(const char* news) {
        showTip(news);
        refresh();
    }

    void start() {
        if (currentHunt().left <= 0) return showTip("寻宝次数不足");
        startHuntTreasure();
    }

    void improve() {
        if (currentHunt().left <= 0) return showTip("寻宝次数不足");
        if (currentHunt().level >= HUNT_TOP_LEVEL) return showTip("宝藏已达到最大级别");
        if (heldCount(HUNT_REFRESH_CARD) <= 0) return showTip("宝藏刷新卡不足");
        refreshHuntTreasure();
    }

    void improved(const Value& answer) {
        if (!flag(field(answer, "succ"))) return tell("宝藏级别没有变化，可再次尝试");
        analyticsEvent("金矿", {{"寻宝刷新次数", "成功刷新一次"},
                                {"寻宝等级统计", "寻宝等级 : " + std::to_string(currentHunt().level)}});
        playEffect("level_up");
        play("improved");
        tell("刷新成功，宝藏级别提升！");
    }

    void useCard() {
        const auto helpers = huntHelpers();
        if (std::ssize(helpers) - std::ranges::count(helpers, 0) >= treasureRow(currentHunt().level)->AssistNumber)
            return showTip("本次寻宝好友帮助卡使用次数达到上限");
        if (heldCount(HUNT_HELP_CARD) <= 0) return showTip("好友帮助卡数量不足");
        useFriendAssistCard();
    }

    void claim() {
        if (currentHunt().state == Hunt::IDLE) return showTip("没有宝藏可领取");
        if (currentHunt().state == Hunt::DIGGING) return showTip("还不到领取时间");
        getHuntTreasure();
    }

    void claimed(const Value& answer) {
        tell("领取成功");
        ShowRewardTip(field(answer, "rewardTab"));
    }

    int64_t shownLevel = 0;
};

}  // namespace

Hunt currentHunt() {
    const CooldownRecord* event = GetCooldownMgr().GetCoolDownInfoByID(COOL_HUNT_TREASURE);
    if (!event) return {};
    const int64_t end = event->Flag[HUNT_END], seconds = std::max<int64_t>(end - gameTime(), 0);
    const auto state = end == 0 ? Hunt::IDLE : seconds > 0 ? Hunt::DIGGING : Hunt::FINISHED;
    return {state, event->Flag[HUNT_LEFT], event->Flag[HUNT_LEVEL], seconds};
}

std::string treasurePicture(int64_t level) { return "SMGUI22_" + std::to_string(42 + level) + ".png"; }

void SMGui22_02() {
    if (!GetCooldownMgr().GetCoolDownInfoByID(COOL_HUNT_TREASURE)) return showTip("数据错误！");
    openView<TreasureHuntView>();
}

void loadTreasureHunt() {
    bindOpener("SMGui22_02", [](const Words&) { SMGui22_02(); });
}
