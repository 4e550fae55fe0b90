#include "shop/activities/rating_prompt.h"

#include "engine/director.h"
#include "host/device.h"
#include "login/launcher.h"
#include "login/reconnect.h"
#include "login/server_values.h"
#include "runtime/client_version.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "shop/activities/activity_requests.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr char RATING_LAST_ASKED[] = "lastShowEvaluateLayerTime";

bool isRatingUnpaid() { return GetBasicInfo().unit.Version < serverValues.G_AppStoreVersion; }

// A page that replaces the app store on a desktop. While it is shown, the game counts as being in the background,
// whatever the player does with the window.
class StorePage : public View {
public:
    StorePage() : View("StorePage", "StorePage") {
        on("rate", [this](int stars) {
            for (int n = 1; n <= 5; ++n) child("star" + std::to_string(n))->grey = n > stars;
        });
        on("leaveStore", &View::close);
    }

private:
    void opened() override {
        OnEnterBackground();
        for (auto* windowChanged : {&director().onHide, &director().onShow})
            onExit.push_back([=, before = std::exchange(*windowChanged, {})] { *windowChanged = before; });
    }
    void closed() override { OnEnterForeground(); }
};

class RatingPrompt : public View {
public:
    explicit RatingPrompt(int mode) : View("QVGui75", "gui75Table.gamelayer") {
        child<Sprite>("picture")->show(mode == 1 ? "QVUI75_01.png" : "QVUI75_02.png");
        on("QVMenu75_01", &View::close);
        on("QVMenu75_02", &RatingPrompt::rate);
        fill(goStoreCallback, [] { GetEvaluateReward(); });
        fill(handleGetEvaluateReward, [this](int64_t error) {
            if (refused(error)) return;
            showTip("评论成功，恭喜获得50钻石！");
            close();
        });
    }

private:
    void rate() {
        if (!isRatingUnpaid()) return showTip("您已领过该奖励！"), close();
        goingAppStore = true;
        openView<StorePage>();
    }
};

}  // namespace

bool IsCanShowEvaluateLayer() {
    return isRatingUnpaid() && serverValues.G_AppStoreVersion <= GetClientVersion().packed &&
           gameDayOf(LuaUserDefault.getIntegerForKey(RATING_LAST_ASKED)) != gameDayOf(gameTime());
}

void gui75Init(int mode) {
    closeView<RatingPrompt>();
    if (!serverValues.G_OpenRank || !IsCanShowEvaluateLayer() || isAuditVersion || !device().ios) return;
    LuaUserDefault.setIntegerForKey(RATING_LAST_ASKED, gameTime());
    LuaUserDefault.flush();
    showEvaluateLayer(mode);
}

void showEvaluateLayer(int mode) { openView<RatingPrompt>(mode); }
