#include "login/first_login.h"

#include "battle/view/way_home.h"
#include "home/town/town.h"
#include "login/login_scene.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "profile/player_names.h"
#include "quests/guide/guide_switch.h"
#include "quests/older/lesson_marks.h"
#include "runtime/chance.h"
#include "runtime/plain_text.h"
#include "runtime/screen_adapt.h"
#include "social/wechat_friend_mgr.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace {
constexpr std::array<int, 6> FACES{1, 2, 3, 8, 9, 10};

class FirstLoginView : public View {
public:
    FirstLoginView() : View("Login_01.05") {
        blockTouches();
        stayOffStack();  // the return key does nothing here, because there is no screen to return to
        AdaptGameLayer(*this);
        on("Login0105_01", [this] { proposeName(name(), randomRecordName()); });
        on("Login0105_02", &FirstLoginView::enterWithName);
        on("Login0106_01", [this](int portrait) { face = portrait, refresh(); });
        boundName(name(), PLAYER_NAME);

        // The first portrait is that of the player's chat account, if there is one.
        const auto [nickname, headfile] = weChatFriendMgr::current().getWeChatInfo(g_client.GetPlayerId());
        for (size_t i = 0; i < FACES.size(); ++i) {
            child("face" + std::to_string(i + 1))->tag = FACES[i];
            child<Sprite>("picture" + std::to_string(i + 1))->show(getSysytemAvatarSpriteFrameWithIndex(FACES[i]));
        }
        SetAvatar(*child<Sprite>("picture1"), g_client.GetPlayerId(), FACES[0]);
        face = FACES[headfile.empty() ? size_t(anyOf(0, 5)) : 0];
        const std::string known = madeName(nickname, PLAYER_NAME);
        proposeName(name(), known.empty() ? randomRecordName() : known);
    }

    void refresh() override {
        for (size_t i = 0; i < FACES.size(); ++i) child("chosen" + std::to_string(i + 1))->visible = FACES[i] == face;
    }

private:
    TextField& name() const { return *child<TextField>("name"); }

    // Sends the name and enters the game without waiting for the answer, because the server checks the name anyway. If
    // the player starts in the older town, its lessons require the name and portrait, so there the game waits for the
    // server.
    void enterWithName() {
        // The server may have taken the name although its answer was lost.
        if (!isUnnamed(GetBasicInfo().unit)) return close(), showFirstScene();
        const std::string wanted = readableText(name().text);
        if (!checkNewName(wanted)) return;
        if (startsInTown && !newPlayersSkipGuide) {
            fill(SetPlayerNameCallBack, [this] { close(), showFirstScene(); });
            return GetPlayerBase().sendSetPlayerName(wanted, face);
        }
        GetPlayerBase().sendFirstName(wanted, face);
        GetBasicInfo().unit.RookieStep = stepAfterNaming();
        close();
        showFirstScene();
    }

    int64_t face = 1;
};
}  // namespace

void selectHeadScene() {
    auto scene = SceneTable["loadScene"].lock();
    if (findView<FirstLoginView>() || !scene || !g_client.IsInGame() || GetBasicInfo().unit.RookieStep != 0) return;
    scene->children().front()->visible = false;
    scene->add(make<FirstLoginView>());
}

void askForNameAndFace() {
    constexpr double PATIENCE = 3;  // the longest wait for the portrait of a chat account, in seconds
    auto scene = SceneTable["loadScene"].lock();
    const bool fetched = !weChatFriendMgr::current().getWeChatInfo(g_client.GetPlayerId()).headfile.empty();
    if (!scene || !throughWeChat() || fetched) return selectHeadScene();
    ownPortraitCame.fillOnce(selectHeadScene);
    scene->after(PATIENCE, selectHeadScene);
}
