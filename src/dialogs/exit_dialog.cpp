#include "dialogs/exit_dialog.h"

#include "engine/director.h"
#include "host/desktop.h"
#include "login/login_scene.h"
#include "net/channels.h"
#include "net/network_wait.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "profile/stamina_rules.h"
#include "runtime/device_id.h"
#include "ui/view.h"
#include "ui/window_stack.h"

namespace {

// Returns a text about stamina that gives the player a reason to stay, or says when to come back.
std::string staminaHint() {
    constexpr int64_t FOR_A_LEVEL = 5;
    const auto now = GetBasicInfo().getStamina();
    if (now.stamina >= FOR_A_LEVEL) return "您还有" + std::to_string(now.stamina) + "点能量未用完哦～";
    const int64_t wait = now.secondsToNext + (FOR_A_LEVEL - now.stamina - 1) * STAMINA_RECV_TIME;
    return std::to_string(wait % 3600 / 60) + "分钟后就能继续闯关咯～";
}

class ExitDialog : public View {
public:
    ExitDialog() : View("Gui25.1") {
        blockTouches();
        on("XCMenu25_01", [] { exitWanted = true; });
        on("XCMenu25_02", &View::close);
        if (g_client.IsInGame()) child<Label>("hint")->set(staminaHint());
    }
};

bool asksBeforeExit() {
    const int package = GET_CHANNEL_PACKAGE();
    return GetChannel() != Channel_Quessel || package == CHANNEL_PACKAGE_AORAYYH || package == CHANNEL_PACKAGE_LESHI;
}

bool isExitDialogOpen() { return findView<ExitDialog>() != nullptr; }

// Handles the return key. It does nothing while the client waits for the server.
void OnKeyCodeBack() {
    if (StopShowCloseTip()) return;
    if (isExitDialogOpen() || (isEnterGameScene && asksBeforeExit() && !returnKeyClosesAWindow())) CloseGameTip();
    else ClickReturnBtn();
}

}  // namespace

void CloseGameTip() {
    if (isExitDialogOpen()) closeView<ExitDialog>();
    else openView<ExitDialog>();
}

void loadExitDialog() { director().onBack = OnKeyCodeBack; }
