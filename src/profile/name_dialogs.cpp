#include "profile/name_dialogs.h"

#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "host/desktop.h"
#include "login/login_scene.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "profile/player_names.h"
#include "profile/settings_screens.h"
#include "quests/guide/guide_steps.h"
#include "quests/older/local_progress.h"
#include "runtime/chance.h"
#include "runtime/declared.h"
#include "runtime/openers.h"
#include "runtime/plain_text.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "shop/prices.h"
#include "shop/redeem_code.h"
#include "social/wechat_friend_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

// The price of a new name. The first change is free.
int64_t renamePrice() { return GetCooldownMgr().GetCoolDownInfoByID(COOL_CHANGE_NAME) ? RENAME_PRICE : 0; }

namespace {
constexpr int PORTRAITS = 10;

Declared<int64_t> avatarSelect;  // the portrait that is saved with a new name; 0 keeps the player's own

int64_t ownFace() { return std::max<int64_t>(GetPlayerBase().GetFaceImage(), 1); }
int64_t face() { return *avatarSelect ? *avatarSelect : ownFace(); }

// Returns a proposed name. The nickname of the player's chat account is proposed once in each run.
std::string proposedName() {
    static bool nicknameUsed = false;
    std::string nickname = weChatFriendMgr::current().getWeChatInfo(g_client.GetPlayerId()).nickname;
    // The login scene stores the nickname in the device's settings.
    if (nickname.empty() && throughWeChat()) nickname = UserDefault().getStringForKey("WeChat_nickname");
    nickname = madeName(nickname, PLAYER_NAME);
    return nickname.empty() || std::exchange(nicknameUsed, true) ? randomRecordName() : nickname;
}

class RenameView : public View {
public:
    // The town's lessons begin with the choice of a name, so a new player can't close this window without one.
    explicit RenameView(bool firstNaming) : View("QVGui35.03", "CreatePlayerTab.gamelayer", !firstNaming) {
        on("QVMenu3503_02", &RenameView::confirm);
        on("QVMenu3503_03", openAvatarDialog);
        on("QVMenu3503_04", [this] { proposeName(name(), randomRecordName()); });
        fill(SetPlayerNameCallBack, [this] { close(), refreshInfoScreen(); });

        boundName(name(), PLAYER_NAME);
        child("close")->visible = !firstNaming;
        child<Label>("price")->set(renamePrice() ? std::to_string(renamePrice()) : "免费");
        const bool propose = GetRookieLocal() < STEP_FIRST_TASK;
        if (propose) proposeName(name(), proposedName());
        else name().text = GetPlayerBase().GetPlayerName();
        *avatarSelect = propose ? anyOf(1, PORTRAITS) : ownFace();
        SetAvatar(*child<Sprite>("face"), g_client.GetPlayerId(), face());
    }

private:
    TextField& name() const { return *child<TextField>("name"); }

    void confirm() {
        const std::string wanted = readableText(name().text);
        if (checkNewName(wanted) && checkGold(renamePrice())) GetPlayerBase().sendSetPlayerName(wanted, face());
    }
};

class PortraitsView : public View {
public:
    PortraitsView() : View("QVGui35.01", "QVGui35.01") {
        on("QVMenu3502_01", [this](int portrait) { marked = portrait, refresh(); });
        on("QVMenu3501_02", [this] { GetPlayerBase().sendSetFaceImage(*avatarSelect = marked); });
        fill(SetFaceImageCallBack, &PortraitsView::changed);
    }

    void refresh() override {
        for (int n = 1; n <= PORTRAITS; ++n) {
            auto item = child("item" + std::to_string(n));
            item->child("face")->tag = n;
            item->child<Sprite>("picture")->show(getSysytemAvatarSpriteFrameWithIndex(n));
            item->child("chosen")->visible = n == marked;
        }
    }

private:
    void changed() {
        close();
        if (auto dialog = findView<RenameView>())
            dialog->child<Sprite>("face")->show(getSysytemAvatarSpriteFrameWithIndex(face()));
        refreshInfoScreen();
    }

    int64_t marked = face();  // the selected portrait, which is only saved after a tap on the confirm button
};

// ---- Gift codes

class OlderCodeView : public View {
public:
    OlderCodeView() : View("QVGui35.04", "gui3504Table.gamelayer") {
        on("QVMenu3504_01", &OlderCodeView::send);
        on("QVMenu3504_02", &View::close);
        on("QVMenu3504_03", &OlderCodeView::paste);
        fill(vertifyRewardCodeCallback, &OlderCodeView::answered);
    }

private:
    void send() { sendRewardCode(child<TextField>("code")->text, 12); }
    void paste() { pasteRewardCode(*child<TextField>("code"), pasteText()); }

    void answered(int64_t error, const Value& extra) {
        if (error == 0) return ShowRewardTip(field(extra, "rewardTab"), shared_from_this());
        showTip(rewardCodeRefusal(error));
    }
};

// ---- The dialogs of the match-3 mode

class OlderNameView : public View {
public:
    OlderNameView() : View("Login_11", "Login_11") {
        on("Login11_01", &View::close);
        on("Login11_02", &OlderNameView::rename);
        on("Login11_03", Login12_init);
        fill(SetFaceImageCallBack, &OlderNameView::refresh);
        boundName(name(), PLAYER_NAME);
        name().text = GetPlayerBase().GetPlayerName();
    }

    void refresh() override {
        child<Sprite>("face")->show(getSysytemAvatarSpriteFrameWithIndex(GetPlayerBase().GetFaceImage()));
    }

    void close() override {
        View::close();
        if (newPlayer) setNameCallback3();
    }

private:
    void opened() override {
        if (!newPlayer) return;
        // The proposed name already belongs to the player, so it returns to a field that is left empty.
        const auto propose = [this] {
            if (!name().focused()) proposeName(name(), GetPlayerBase().GetPlayerName());
        };
        name().onClose = [this, propose] {
            if (name().text.empty()) propose();
        };
        fill(SetPlayerNameCallBack, propose);
        GetPlayerBase().sendSetFaceImage(anyOf(1, 6));
        GetPlayerBase().sendSetPlayerName(GetRandomName());
    }

    TextField& name() const { return *child<TextField>("name"); }

    void rename() {
        const std::string wanted = readableText(name().text);
        if (const std::string why = whyNoName(wanted, PLAYER_NAME); !why.empty()) return showTip(why);
        if (!safeCheck(wanted)) return showTip("名字不能包含以下字符:\\,',\",),(,=,%");
        // The dialog closes when the server has accepted the name. This callback is set only now, because the dialog
        // also sends a name when it opens, and the answer to that one must not close it.
        fill(SetPlayerNameCallBack, &View::close);
        GetPlayerBase().sendSetPlayerName(wanted);
    }

    const bool newPlayer =
        // True for a new player. Read when the dialog opens, because the first name changes the step of the guide.
        GetBasicInfo().unit.RookieStep == 0;
};

class OlderFaceView : public View {
public:
    OlderFaceView() : View("Login_12", "Login_12") {
        on("Login12_01", &View::close);
        on("Login12_02", [this] { GetPlayerBase().sendSetFaceImage(face_num), close(); });
        on("Login12_03", [this](int portrait) { face_num = portrait, refresh(); });
    }

    void refresh() override {
        for (int n = 1; n <= 6; ++n) child("chosen" + std::to_string(n))->visible = n == face_num;
    }

private:
    int64_t face_num = ownFace();
};
}  // namespace

void CreatePlayerTip() { openView<RenameView>(CheckIsNewRookie() && GetBasicInfo().unit.RookieStepNew == 0); }
void openAvatarDialog() { openView<PortraitsView>(); }
void gui3504Init() { openView<OlderCodeView>(); }
void Login11_init() { openView<OlderNameView>(); }
void Login12_init() { openView<OlderFaceView>(); }

void loadNameDialogs() {
    bindOpener("CreatePlayerTip", [](const Words&) { CreatePlayerTip(); });
    bindOpener("gui3504Init", [](const Words&) { gui3504Init(); });
    bindOpener("Login12_init", [](const Words&) { Login12_init(); });
    bindOpener("Login11_init", [](const Words&) { Login11_init(); });
}
