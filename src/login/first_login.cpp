#include "login/first_login.h"

#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "home/main_scene.h"
#include "login/login_scene.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "profile/player_base.h"
#include "profile/player_names.h"
#include "runtime/chance.h"
#include "runtime/screen_adapt.h"
#include "social/wechat_friend_mgr.h"
#include "ui/scene.h"

namespace {
constexpr std::array<int, 6> FACES{1, 2, 3, 8, 9, 10};

struct FirstLogin {
    Ref<Layout> layer;
    int64_t face = 1;
    bool proposed = true;  // the name in the field isn't the player's own yet: typing begins with an empty one
} screen;

void showFaces() {
    for (size_t i = 0; i < FACES.size(); ++i)
        screen.layer->child("chosen" + std::to_string(i + 1))->visible = FACES[i] == screen.face;
}

std::string& nameField() { return screen.layer->child<TextField>("name")->text; }

void propose(const std::string& name) {
    nameField() = name;
    screen.proposed = true;
}

void enterWithName(Node&) {
    std::string name = nameField();
    if (!checkNewName(name)) return;
    // The game opens without waiting; the server holds what it accepts.
    GetPlayerBase().sendSetPlayerName(name);
    GetBasicInfo().unit.RookieStep = STEP_AFTER_NAME;
    GetPlayerBase().sendSetFaceImage(screen.face);
    screen.layer->remove();
    gotoMainScene();
}
}  // namespace

void selectHeadScene() {
    auto scene = SceneTable["loadScene"].lock();
    if (screen.layer || !scene || !g_client.IsInGame() || GetBasicInfo().unit.RookieStep != 0) return;
    scene->children().front()->visible = false;
    auto layer = scene->add(loadLayout("Login_01.05"));
    layer->blockTouches();
    AdaptGameLayer(*layer);
    screen.layer = layer;

    // The portrait of a chat account takes the first place.
    const auto [nickname, headfile] = weChatFriendMgr::current().getWeChatInfo(g_client.GetPlayerId());
    for (size_t i = 0; i < FACES.size(); ++i) {
        layer->child("face" + std::to_string(i + 1))->tag = FACES[i];
        layer->child<Sprite>("picture" + std::to_string(i + 1))->show(getSysytemAvatarSpriteFrameWithIndex(FACES[i]));
    }
    SetAvatar(*layer->child<Sprite>("picture1"), g_client.GetPlayerId(), FACES[0]);
    screen.face = FACES[headfile.empty() ? size_t(anyOf(0, 5)) : 0];
    showFaces();
    propose(nickname.empty() ? randomRecordName() : nickname);
    layer->child<TextField>("name")->onOpen = [] {
        if (std::exchange(screen.proposed, false)) nameField().clear();
    };
}

void askForNameAndFace() {
    constexpr double PATIENCE = 3;  // seconds
    auto scene = SceneTable["loadScene"].lock();
    const bool fetched = !weChatFriendMgr::current().getWeChatInfo(g_client.GetPlayerId()).headfile.empty();
    if (scene && throughWeChat() && !fetched) scene->after(PATIENCE, selectHeadScene);
    else selectHeadScene();
}

void loadFirstLogin() {
    bindHandler("Login0105_01", [](Node&) { propose(randomRecordName()); });
    bindHandler("Login0105_02", enterWithName);
    bindHandler("Login0106_01", [](Node& button) {
        screen.face = button.tag;
        showFaces();
    });
}
