#include "profile/name_dialogs.h"

#include "dialogs/reward.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/desktop.h"
#include "login/login_scene.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "profile/player_names.h"
#include "profile/settings_screens.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_steps.h"
#include "runtime/chance.h"
#include "runtime/declared.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "runtime/word_filter.h"
#include "social/wechat_friend_mgr.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {
constexpr int64_t RENAME_PRICE = 500;

struct CreatePlayer {
    Ref<Layout> gamelayer, avatars;
    int64_t avatarSelect = 0;  // 0 stands for the player's own
    int64_t marked = 0;        // in the open dialog of portraits; it counts once it is confirmed
};
Declared<CreatePlayer> CreatePlayerTab;

int64_t ownFace() { return std::max<int64_t>(GetPlayerBase().GetFaceImage(), 1); }
int64_t face() { return CreatePlayerTab->avatarSelect ? CreatePlayerTab->avatarSelect : ownFace(); }

// A rename is free until the server has noted the first one.
int64_t renamePrice() { return GetCooldownMgr().GetCoolDownInfoByID(COOL_CHANGE_NAME) ? RENAME_PRICE : 0; }

std::string& nameField() { return CreatePlayerTab->gamelayer->child<TextField>("name")->text; }

// The nickname of his account is proposed once a run.
std::string proposedName() {
    static bool nicknameUsed = false;
    std::string nickname = weChatFriendMgr::current().getWeChatInfo(g_client.GetPlayerId()).nickname;
    // The login scene has kept it with the device's settings.
    if (nickname.empty() && throughWeChat()) nickname = UserDefault().getStringForKey("WeChat_nickname");
    return nickname.empty() || std::exchange(nicknameUsed, true) ? randomRecordName() : nickname;
}

void confirmName(Node&) {
    const std::string name = nameField();
    if (checkNewName(name) && checkGold(renamePrice())) GetPlayerBase().sendSetPlayerName(name, face());
}

// ---- Portraits 1 to 10

constexpr int PORTRAITS = 10;

void markAvatar(int64_t face) {
    CreatePlayerTab->marked = face;
    for (int n = 1; n <= PORTRAITS; ++n)
        CreatePlayerTab->avatars->child("item" + std::to_string(n))->child("chosen")->visible = n == face;
}

void confirmAvatar(Node&) {
    CreatePlayerTab->avatarSelect = CreatePlayerTab->marked;
    GetPlayerBase().sendSetFaceImage(face());
}

void onFace(const Value&) {
    CreatePlayerTab->avatars->remove();
    if (auto dialog = CreatePlayerTab->gamelayer.lock())
        dialog->child<Sprite>("face")->show(getSysytemAvatarSpriteFrameWithIndex(face()));
    refreshInfoScreen();
}

// ---- Redeem codes

Ref<Layout> codeDialog;
constexpr size_t LONGEST_CODE = 12;

void sendCode(Node&) {
    const std::string code = codeDialog->child<TextField>("code")->text;
    if (code.empty()) return showTip("请输入兑换码");
    if (code.size() > LONGEST_CODE) return showTip("兑换码最多" + std::to_string(LONGEST_CODE) + "个字符");
    GetBasicInfo().VertifyRewardCode(code);
}

void pasteCode(Node&) {
    const std::string copied = pasteText();
    if (copied.empty()) return showTip("请先复制兑换码,才能使用粘贴功能");
    codeDialog->child<TextField>("code")->text = copied;
}

void onCode(int64_t error, const Value& extra) {
    if (error == 0) ShowRewardTip(field(extra, "rewardTab"), codeDialog.lock());
    else
        showTip(error == ERR_REWARD_CODE_HAVE_USED ? "亲，您已领过此类活动的兑换奖励咯~" : "亲，您输入的兑换码有误哦~");
}

// ---- The older dialogs

struct OlderName {
    Ref<Layout> layer;
    bool newPlayer = false;  // when it opened: his first name ends that on the server
};
Declared<OlderName> Login11Table;

struct OlderFace {
    Ref<Layout> layer;
    int64_t face_num = 1;
};
Declared<OlderFace> Login12Data;

void closeOlderName() {
    Login11Table->layer->remove();
    if (Login11Table->newPlayer) setNameCallback3();
}

std::string trimmed(const std::string& text) {
    constexpr const char* SPACE = " \t\n\r\v\f";
    const size_t from = text.find_first_not_of(SPACE), to = text.find_last_not_of(SPACE);
    return from == text.npos ? "" : text.substr(from, to - from + 1);
}

void olderRename(Node&) {
    const std::string name = trimmed(Login11Table->layer->child<TextField>("name")->text);
    if (name.empty()) return showTip("名字不能为空");
    if (CheckIsBadWords(name)) return showTip("名字不能包含敏感词");
    if (!safeCheck(name)) return showTip("名字不能包含以下字符:\\,',\",),(,=,%");
    // Only the answer to the player's own name closes the dialog, not that to the one it sent when it opened.
    SetPlayerNameCallBack.fill(*Login11Table->layer, closeOlderName);
    GetPlayerBase().sendSetPlayerName(name);
}

void showOlderFace(const Value& = {}) {
    Login11Table->layer->child<Sprite>("face")->show(
        getSysytemAvatarSpriteFrameWithIndex(GetPlayerBase().GetFaceImage()));
}

void markOlderFace() {
    for (int n = 1; n <= 6; ++n)
        Login12Data->layer->child("chosen" + std::to_string(n))->visible = n == Login12Data->face_num;
}
}  // namespace

void CreatePlayerTip() {
    if (auto open = CreatePlayerTab->gamelayer.lock()) open->remove();
    // The new track of the guide begins with a name: there is no way around it.
    const bool firstNaming = CheckIsNewRookie() && GetBasicInfo().unit.RookieStepNew == 0;
    auto layer = openWindow("QVGui35.03", "CreatePlayerTab.gamelayer", {}, !firstNaming);
    CreatePlayerTab->gamelayer = layer;
    layer->child("close")->visible = !firstNaming;
    layer->child<Label>("price")->set(renamePrice() ? std::to_string(renamePrice()) : "免费");
    const bool propose = GetRookieLocal() < STEP_FIRST_TASK;
    nameField() = propose ? proposedName() : GetPlayerBase().GetPlayerName();
    CreatePlayerTab->avatarSelect = propose ? anyOf(1, PORTRAITS) : ownFace();
    SetAvatar(*layer->child<Sprite>("face"), g_client.GetPlayerId(), face());
    SetPlayerNameCallBack.fill(*layer, [](const Value&) {
        CreatePlayerTab->gamelayer->remove();
        refreshInfoScreen();
    });
}

void openAvatarDialog() {
    auto layer = openWindow("QVGui35.01", "QVGui35.01");
    CreatePlayerTab->avatars = layer;
    for (int n = 1; n <= PORTRAITS; ++n) {
        auto item = layer->child("item" + std::to_string(n));
        item->child("face")->tag = n;
        item->child<Sprite>("picture")->show(getSysytemAvatarSpriteFrameWithIndex(n));
    }
    markAvatar(face());
    SetFaceImageCallBack.fill(*layer, onFace);
}

void gui3504Init() {
    if (auto open = codeDialog.lock()) open->remove();
    auto layer = openWindow("QVGui35.04", "gui3504Table.gamelayer");
    codeDialog = layer;
    vertifyRewardCodeCallback.fill(*layer, onCode);
}

void Login11_init() {
    auto layer = openWindow("Login_11", "Login_11", closeOlderName);
    *Login11Table = {layer, GetBasicInfo().unit.RookieStep == 0};
    layer->child<TextField>("name")->text = GetPlayerBase().GetPlayerName();
    SetFaceImageCallBack.fill(*layer, showOlderFace);
    showOlderFace();
    if (!Login11Table->newPlayer) return;
    GetPlayerBase().sendSetFaceImage(anyOf(1, 6));
    GetPlayerBase().sendSetPlayerName(GetRandomName());
}

void Login12_init() {
    Login12Data->layer = openWindow("Login_12", "Login_12");
    Login12Data->face_num = ownFace();
    markOlderFace();
}

void loadNameDialogs() {
    bindHandler("QVMenu3503_02", confirmName);
    bindHandler("QVMenu3503_03", [](Node&) { openAvatarDialog(); });
    bindHandler("QVMenu3503_04", [](Node&) { nameField() = randomRecordName(); });
    bindHandler("QVMenu3501_02", confirmAvatar);
    bindHandler("QVMenu3502_01", [](Node& item) { markAvatar(item.tag); });
    bindHandler("QVMenu3504_01", sendCode);
    bindHandler("QVMenu3504_02", [](Node&) { codeDialog->remove(); });
    bindHandler("QVMenu3504_03", pasteCode);
    bindHandler("Login11_01", [](Node&) { closeOlderName(); });
    bindHandler("Login11_02", olderRename);
    bindHandler("Login11_03", [](Node&) { Login12_init(); });
    bindHandler("Login12_01", [](Node&) { Login12Data->layer->remove(); });
    bindHandler("Login12_02", [](Node&) {
        GetPlayerBase().sendSetFaceImage(Login12Data->face_num);
        Login12Data->layer->remove();
    });
    bindHandler("Login12_03", [](Node& face) {
        Login12Data->face_num = face.tag;
        markOlderFace();
    });
    bindOpener("CreatePlayerTip", [](const Words&) { CreatePlayerTip(); });
    bindOpener("gui3504Init", [](const Words&) { gui3504Init(); });
    bindOpener("Login12_init", [](const Words&) { Login12_init(); });
    bindOpener("Login11_init", [](const Words&) { Login11_init(); });
}
