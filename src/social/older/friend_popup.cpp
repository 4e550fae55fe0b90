#include "social/older/friend_popup.h"

#include "heroes/hero_looks.h"
#include "items/item_looks.h"
#include "profile/player_base.h"
#include "profile/vip_privileges.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "social/friend_detail.h"
#include "social/friend_list.h"
#include "social/private_chat.h"
#include "social/social_mgr.h"
#include "ui/confirm.h"
#include "ui/view.h"

namespace {

class FriendPopup : public View {
public:
    explicit FriendPopup(const Value& details)
        : View("QVGui40.04", "gui4004Table.gamelayer"), id(integer(field(details, "playerId"))) {
        // The window shows a row of buttons in place of the dragon soul's line. For them, the window grows by this
        // height.
        constexpr double BUTTON_ROW = 8;
        on("QVMenu4004_01", &View::close);
        on("QVMenu40_04_02", [details] { sparWithFriend(details); });
        on("QVMenu40_04_03", [this] { writeToFriend(id); });
        on("QVMenu40_04_04", &FriendPopup::askToDelete);
        fill(deleteFriendCallback, [](int64_t error) {
            if (error != ERROR_INDEX) refused(error, {{DEL_FRIEND_LIMIT, "今日删除已达到上限"}});
        });
        watch(GetSocialMgr());

        child<Label>("title")->set("好友详情");
        child("soul")->visible = false;
        stretchWindow(*child("body"), 40, BUTTON_ROW);
        child("body")->add(loadLayout("QVGui40.04", "actions"));
        const Value& info = field(details, "playerInfo");
        SetAvatar(*child<Sprite>("avatar"), id, integer(field(at(info, 5), "faceImage")));
        std::vector<LineUpHero> heroes;
        for (int n = 1; n <= 6; ++n) {
            const Value& hero = at(at(info, 3), integer(field(at(info, 2), "Card" + std::to_string(n) + "ID")));
            heroes.push_back(
                {integer(field(hero, "DataID")), int(integer(field(hero, "Quality"))), integer(field(hero, "Level"))});
        }
        showLineUp(*this, std::move(heroes));
    }

    // Closes the window when the friendship has ended, no matter who ended it.
    void refresh() override {
        const auto one = getCommonSocialDataWithPlayerID(id);
        if (!one) return void(after(0, [this] { close(); }));
        const std::string badge = getVipLevelIconSpriteFrame3(int(one->VipLevel));
        child("vip")->visible = !badge.empty();
        if (!badge.empty()) child<Sprite>("vip")->show(badge);
        child<Label>("player")->set(one->FriendName);
        child<Label>("playerLevel")->set("Lv." + std::to_string(one->Lv));
        child<Label>("strength")->set("战力 " + std::to_string(one->Strenth));
        child<Label>("id")->set("ID:" + std::to_string(id));
        child<Label>("union")->set(one->UnionName.empty() ? "未加入军团" : one->UnionName);
    }

private:
    void askToDelete() {
        if (!mayDeleteFriend()) return;
        showEnterTip("主公你确定要删除好友" + child<Label>("player")->text + "吗？点击确定，再删除好友。", {},
                     whileOpen([this] { GetSocialMgr().DelFriend(id); }));
    }

    const int64_t id;
};

}  // namespace

void gui4004Init(const Value& details) { openView<FriendPopup>(details); }
void QVMenu40_04_01() { closeView<FriendPopup>(); }

void showLineUp(Node& window, std::vector<LineUpHero> heroes) {
    std::erase_if(heroes, [](const LineUpHero& hero) { return !Repository.Card[hero.dataId]; });
    const double step = window.child("hero2")->position.x - window.child("hero1")->position.x;
    for (size_t n = 1; auto card = window.find("hero" + std::to_string(n)); ++n) {
        card->visible = n <= heroes.size();
        card->position.x += step * (6 - double(heroes.size())) / 2;
        if (!card->visible) continue;
        const auto& [dataId, quality, level] = heroes[n - 1];
        const int tier = GetCardShowQuality(quality).tier;
        showHeroCard(*card, dataId, tier, true);
        writeInQuality(*card->child<Label>("name"), nameWithQuality(dataId, quality), tier);
        card->child<Label>("level")->set("Lv." + std::to_string(level));
    }
}
