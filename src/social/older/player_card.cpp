#include "social/older/player_card.h"

#include "engine/label.h"
#include "engine/sprite.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "social/private_chat.h"
#include "social/sent_applications.h"
#include "social/social_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

class PlayerCardView : public View {
public:
    explicit PlayerCardView(const PlayerCardInfo& player)
        : View("QVGui01.07", "gui0107Table.gamelayer"), id(player.playerId) {
        on("QVMenu0107_Add", &PlayerCardView::apply);
        on("QVMenu0107_Send", [this] { close(), writeToFriend(id); });
        watch(GetSocialMgr());
        SetAvatar(*child<Sprite>("face"), id, player.faceImage);
        child<Label>("name")->set(player.playerName);
        child<Label>("level")->set("Lv." + std::to_string(player.RoleLV));
        child<Label>("union")->set("军团:" + (player.unionName.empty() ? "无" : player.unionName));
        child<Label>("id")->set("ID:" + std::to_string(id));
        child<Label>("words")->set(player.PersonalWords.empty() ? "此人行事低调，未留只言片语。"
                                                                : player.PersonalWords);
    }

    void refresh() override {
        child("write")->visible = GetSocialMgr().getUnit(id);
        child("add")->visible = !child("write")->visible;
    }

private:
    void apply() {
        constexpr int64_t SEND_MAKE_SUCC = 3;
        if (id == GetPlayerBase().GetPlayerId()) return showTip("无法加自己为好友");
        if (GetCooldownMgr().GetCoolDownInfoByID(id)) return showTip("请求已发送！");
        fill(makeFriendCallback, [this](int64_t code) {
            if (code == SEND_MAKE_SUCC) setAddFriendInfo(id, APPLICATION_SENT);
        });
        GetSocialMgr().MakeFriend(id);
    }

    const int64_t id;
};

}  // namespace

void gui0107Init(const PlayerCardInfo& player) {
    if (player.playerId != 0) openView<PlayerCardView>(player);
}
