#include "dialogs/share.h"

#include "engine/director.h"
#include "engine/game_name.h"
#include "engine/layout.h"
#include "engine/painter.h"
#include "host/data_folder.h"
#include "host/share.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "ui/toast.h"

namespace {
// Takes a picture of the screen with the player's name on it. The card with the name exists only while the picture is
// taken.
bool takePicture(const std::string& file) {
    auto card = loadLayout("Share_01");
    card->child<Label>("name")->set(GetPlayerBase().GetPlayerName());
    director().scene()->add(card, 5000);
    const bool taken = Screen::capture(file);
    card->remove();
    return taken;
}
}  // namespace

void shareWeiXin(const std::shared_ptr<Button>& button, int mode) {
    if (!canShareToTimeline()) return showTip("设备还未安装微信，无法分享至朋友圈！");
    if (mode == 1 && button) {
        button->enabled = false;
        button->after(3, [button = button.get()] { button->enabled = true; });
    }
    const std::string file = dataPath("shareImage.png");
    if (!takePicture(file)) return;
    shareToTimeline(gameName(), GetPlayerBase().GetPlayerName() + "邀你一起招募群英、征战天下！", file, [](int result) {
        if (result != 0) return;
        showTip("亲，已成功分享到您的朋友圈!");
        GetBasicInfo().GetShareReward();
    });
}
