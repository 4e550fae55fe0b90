#include "social/friend_detail.h"

#include "heroes/hero_looks.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "runtime/openers.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "social/friend_list.h"
#include "social/messages_mgr.h"
#include "social/private_chat.h"
#include "social/social_mgr.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/view.h"

namespace {

class FriendDetail : public View {
public:
    explicit FriendDetail(const Value& details)
        : View("SMGui18.08", "SMGui18.08"), details(details), id(integer(field(details, "playerId"))) {
        on("SMGui1808_06", [this] { sparWithFriend(this->details); });
        on("SMGui1808_07", [this] { writeToFriend(id); });
        on("SMGui1808_08", &FriendDetail::askToDelete);
        fill(deleteFriendCallback, [](int64_t error) {
            if (error != ERROR_INDEX) refused(error, {{DEL_FRIEND_LIMIT, "今日删除已达到上限"}});
        });
        watch(GetSocialMgr());
        watch(GetMessageMgr());
        showLineUp();
    }

    // Closes the window when the friendship has ended, no matter who ended it.
    void refresh() override {
        const auto one = getCommonSocialDataWithPlayerID(id);
        if (!one) return void(after(0, [this] { close(); }));
        SetAvatar(*child<Sprite>("face"), id, integer(field(part(5), "faceImage"), one->FriendFace));
        child<Label>("name")->set(one->FriendName);
        child<Label>("level")->set("Lv." + std::to_string(one->Lv));
        child<Label>("strength")->set(one->Strenth);
        child<Label>("id")->set("ID:" + std::to_string(id));
        child<Label>("union")->set(one->UnionName.empty() ? "未加入军团" : "军团:" + one->UnionName);
        child("unread")->visible = GetMessageMgr().getPlayerUnreadMsgs(id) > 0;
    }

private:
    const Value& part(int n) const { return at(field(details, "playerInfo"), n); }

    void showLineUp() {
        constexpr double SLOT_WIDTH = 46;
        const double toMiddle = (6 - std::min(double(part(3).size()), 6.)) * SLOT_WIDTH / 2;
        for (int n = 1; n <= 6; ++n) {
            const Value& hero = at(part(3), integer(field(part(2), "Card" + std::to_string(n) + "ID")));
            const auto data = Repository.Card[integer(field(hero, "DataID"))];
            auto slot = child("hero" + std::to_string(n));
            slot->visible = bool(data);
            if (!data) continue;
            slot->position.x += toMiddle;
            showHeroCard(*slot->child("card"), data->ID, data->Star, true);
            slot->child<Label>("level")->set("+" + std::to_string(integer(field(hero, "Level"))));
            const int64_t advanced = integer(field(hero, "Advanced"));
            slot->child("advanced")->visible = advanced > 0;
            slot->child("advanced")->child<Label>("text")->set("+" + std::to_string(advanced));
        }
    }

    void askToDelete() {
        if (!mayDeleteFriend()) return;
        showTip02("主公你确定要删除好友" + child<Label>("name")->text + "吗？点击确定，再删除好友。",
                  whileOpen([this] { GetSocialMgr().DelFriend(id); }));
    }

    const Value details;
    const int64_t id;
};

}  // namespace

void showFriendDetail(const Value& details) { openView<FriendDetail>(details); }
void closeFriendDetail() { closeView<FriendDetail>(); }

bool mayDeleteFriend() {
    const CooldownRecord* today = GetCooldownMgr().GetCoolDownInfoByID(COOL_EVENT_DEL_FRIEND);
    if (!today || today->value() < DelFriendMaxCount) return true;
    showTip("今日删除已达到上限");
    return false;
}

void loadFriendDetail() {
    bindOpener("showFriendDetail", [](const Words& values) {
        const FriendRecord* first = getFriendInfoWithIndex();
        if (!first) return showTip("主公还没有好友");
        getFriendDetailsCallback.fillOnce([](int64_t error, const Value& details) {
            if (!refused(error)) showFriendDetail(details);
        });
        GetSocialMgr().getFriendDetails(wordNumber(values, 1, first->FriendId), 1);
    });
}
