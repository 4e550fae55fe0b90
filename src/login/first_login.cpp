#include "login/first_login.h"

#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "home/main_scene.h"
#include "net/player_base.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "profile/player_names.h"
#include "runtime/chance.h"
#include "runtime/screen_adapt.h"
#include "runtime/word_filter.h"
#include "ui/scene.h"
#include "ui/toast.h"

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

void enter(Node&) {
    std::string name = nameField();
    if (name.empty()) return showTip("主公，您的名称不能为空");
    if (name == GetPlayerBase().GetPlayerName()) return showTip("主公，请修改您的名称");
    if (CheckIsBadWords(name)) return showTip("名字不能包含敏感词");
    // The game opens without waiting; the server holds what it accepts.
    SetPlayerNameCallBack = nullptr;
    GetPlayerBase().sendSetPlayerName(name);
    GetBasicInfo().unit.RookieStep = STEP_AFTER_NAME;
    GetPlayerBase().sendSetFaceImage(screen.face);
    screen.layer->remove();
    gotoMainScene();
}
}  // namespace

void selectHeadScene() {
    auto scene = SceneTable["loadScene"].lock();
    if (screen.layer || !scene) return;
    scene->children().front()->visible = false;
    auto layer = scene->add(loadLayout("Login_01.05"));
    layer->blockTouches();
    AdaptGameLayer(*layer);
    screen.layer = layer;

    int64_t face = anyOf(0, 5);
    screen.face = FACES[size_t(face)];
    for (size_t i = 0; i < FACES.size(); ++i) {
        layer->child("face" + std::to_string(i + 1))->tag = FACES[i];
        layer->child<Sprite>("picture" + std::to_string(i + 1))->show(getSysytemAvatarSpriteFrameWithIndex(FACES[i]));
    }
    showFaces();
    propose(randomRecordName());
    layer->child<TextField>("name")->onOpen = [] {
        if (std::exchange(screen.proposed, false)) nameField().clear();
    };
}

void loadFirstLogin() {
    bindHandler("Login0105_01", [](Node&) { propose(randomRecordName()); });
    bindHandler("Login0105_02", enter);
    bindHandler("Login0106_01", [](Node& button) {
        screen.face = button.tag;
        showFaces();
    });
}
