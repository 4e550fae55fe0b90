#include "guild/union/union_scene.h"

#include "dialogs/reward.h"
#include "dialogs/top_bar.h"
#include "guild/union/older/lucky_dice.h"
#include "guild/union/older/practising_field.h"
#include "guild/union/older/red_packets.h"
#include "guild/union/older/union_hall.h"
#include "guild/union/union_list.h"
#include "guild/union/union_popups.h"
#include "guild/union/union_rows.h"
#include "guild/union/union_window.h"
#include "heroes/card_mgr.h"
#include "modes/challenges/list_parts.h"
#include "profile/cooldown.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "shop/older/town_shop.h"
#include "ui/toast.h"

namespace {

class NoticeBoard : public UnionWindow {
public:
    NoticeBoard() : UnionWindow(UnionLook::Older, "QVGui47.06") {
        on("QVMenu4706_02", [this] {
            showNoticeEditor(look);
            close();
        });
    }
    void refresh() override {
        child<Label>("notice")->set(own().notice);
        child<Label>("leader")->set("团长:" + own().leader);
        child("pen")->visible = CheckPermission(RIGHT_NOTICE);
    }
};

class LeaderRewardView : public UnionWindow {
public:
    LeaderRewardView() : UnionWindow(UnionLook::Older, "QVGui47.08") {
        on("claimLeaderReward", [] { UnionLeaderGetReward(); });
        fill(UnionLeaderGetRewardCallBack, [](const Value& answer) { ShowRewardTip(field(answer, "rewardTab")); });
        watch(GetCooldownMgr());
    }
    void refresh() override {
        const bool claimed = GetCooldownMgr().GetCoolDownInfoByID(COOL_UNION_LEADERGET);
        fillPrizes(*this, leaderRewards(own().level));
        child<Button>("claim")->enabled = !claimed;
        child<Button>("claim")->setText(claimed ? "已领取" : "领取");
    }
};

class UnionHome : public UnionWindow {
public:
    UnionHome() : UnionWindow(UnionLook::Older, "QVMapbg2", "unionScene_Table.gamelayer") {
        constexpr int UNION_TAB = 4;
        on("QVMapbg2_01", [] { gui47Init(1); });
        on("QVMapbg2_02", &UnionHome::openLeaderReward);
        on("QVMapbg2_03", [] { showRedPackets(); });
        on("QVMapbg2_04", [this] { showUnionDonation(look); });
        on("QVMapbg2_05", [] { gui43Init(UNION_TAB); });
        on("QVMapbg2_06", &UnionHome::openNotice);
        on("QVMapbg2_08", [] { showLuckyDice(); });
        on("QVMapbg2_09", [] { showPractisingField(); });
        watch(GetCardMgr());
        runTopBar(*this);
        auto yard = child<ScrollView>("yard");
        yard->bounce = false;
        yard->scrollTo({(yard->content()->size.w * yard->zoom() - yard->size.w) / 2, 0});
    }

    void refresh() override {
        child<Label>("title")->set(own().name + " " + unionLevelText(own().level));
        child("rewardHouse")->grey = child("packetHouse")->grey = own().level < UNION_REWARDS_LEVEL;
        child("fieldHouse")->grey = !whyPractisingIsShut().empty();
        child("waiting")->visible = CheckPermission(RIGHT_REVIEW) && !holder.requestInfo.empty();
    }

private:
    void openLeaderReward() {
        if (!allowed(RIGHT_REWARD, "您的权限不足")) return;
        if (own().level < UNION_REWARDS_LEVEL) return showTip("军团2级开启");
        openView<LeaderRewardView>();
    }

    void openNotice() {
        if (own().notice.empty()) return showTip("团长还没有写公告");
        openView<NoticeBoard>();
    }
};

void offerNoticeOfTheDay() {
    if (gui47Data->selfUnion.notice.empty()) return;
    if (LuaUserDefault.isFirstOnDay("unionNoticeTime", gameTime() / ONE_DAY_SEC)) openView<NoticeBoard>();
}

}  // namespace

// Opens the player's union. If it is called twice before the answer arrives, only the second call counts, so the union
// isn't opened twice.
void unionScene_init(bool isShowDonation) {
    if (GetBasicInfo().unit.unionID != 0 ? bool(findView<UnionHome>()) : olderUnionListIsOpen()) return;
    GetUnionInfoCallBack.fillOnce([isShowDonation](const Value& answer) {
        gui47Data->emptyLists();
        gui47Data->setUnionInfo(answer);
        if (gui47Data->selfUnion.id == 0) return showOlderUnionList(answer);
        openView<UnionHome>();
        if (isShowDonation) showUnionDonation(UnionLook::Older);
        else offerNoticeOfTheDay();
    });
    GetUnionInfo(0, 1, UNION_PAGE);
}
