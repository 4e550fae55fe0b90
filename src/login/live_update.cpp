#include "login/live_update.h"

#include "engine/director.h"
#include "engine/label.h"
#include "host/desktop.h"
#include "host/http.h"
#include "host/updater.h"
#include "login/forced_update.h"
#include "login/launcher.h"
#include "login/resource_update.h"
#include "login/version_check.h"
#include "login/wire_form.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "shop/activities/activity_rewards.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
constexpr double SECONDS_BETWEEN_CHECKS = 60;

// The update that was found while the game runs. It belongs to the device, not to a player, so a new login doesn't
// reset it.
struct LiveUpdate {
    enum { NONE, FOUND, FETCHING, FETCHED } progress = NONE;
    std::string address;
    int64_t size = 0, percent = 0;
    std::optional<TimerId> timer;
} live;

void fetchLiveUpdate();

// Returns a size in megabytes, rounded up to two decimals and without zeros at the end: "1.5", "2".
std::string megabytes(int64_t bytes) {
    constexpr int64_t MEGABYTE = 1024 * 1024;
    return plainNumber(double((bytes * 100 + MEGABYTE - 1) / MEGABYTE) / 100);
}

class UpdateView : public View {
public:
    explicit UpdateView(bool rewardMode) : View("Update01", "updateScene"), rewardMode(rewardMode) {
        on("Update01_01", fetchLiveUpdate);
        on("Update01_02", Login08_close);
        on("Update01_03", ExitApp);
        on("Update01_04", &UpdateView::claim);
        fill(versionRewardCallback, &UpdateView::claimed);
    }

    void refresh() override {
        child<Label>("size")->set("本次更新包约" + megabytes(live.size) + "M");
        child("size")->visible = live.progress != LiveUpdate::NONE;
        child<Label>("announcement")->set(live.progress == LiveUpdate::NONE ? "当前已是最新版本。" : ANNOUNCEMENT);
        child<Label>("percent")->set(std::to_string(live.percent) + "%");
        child<Progress>("bar")->part = double(live.percent) / 100;
        child<Button>("start")->enabled = live.progress == LiveUpdate::FOUND;
        play(rewardMode                              ? "Update4"
             : live.progress == LiveUpdate::FETCHED  ? "Update3"
             : live.progress == LiveUpdate::FETCHING ? "Update2"
                                                     : "Update1");
    }

private:
    void claim() {
        if (!g_client.IsInGame()) return showTip("请先登录游戏");
        if (GetBasicInfo().CheckCodeVersion()) return GetBasicInfo().GetCodeVersionReward();
        showTip("本版本的奖励已领取");
        close();
    }
    void claimed(int64_t error) {
        if (refused(error)) close();
        else ShowGetTip({160, 240}, 0, 0, {VERSION_GIFT}, whileOpen(&UpdateView::close));
    }

    bool rewardMode;
};

void refreshUpdateView() {
    if (auto view = findView<UpdateView>()) view->refresh();
}

// ---- Downloading updates

void ShowSizeOfDownFile(int64_t bytes) {
    if (g_currNetVersion == UPDATE_FORCED) ForceUpdateCurrSize(bytes);
    live.percent = std::min<int64_t>(100, (bytes * 100 + live.size - 1) / live.size);
    refreshUpdateView();
}

void ShowPlayerIfNeedToCloseGame() {
    live.progress = LiveUpdate::FETCHED;
    if (g_currNetVersion == UPDATE_FORCED) ForceUpdateEnd();
    refreshUpdateView();
}

void fetchFailed() {
    live.progress = LiveUpdate::FOUND;
    if (g_currNetVersion == UPDATE_FORCED) return retryUpdate(fetchLiveUpdate);
    // After a failed download, the next check for updates finds this update again, because its address is forgotten.
    if (g_currNetVersion <= UPDATE_SILENT) live.address.clear();
    else showTip("更新失败，请检查网络后重试");
    refreshUpdateView();
}

void fetchLiveUpdate() {
    live.progress = LiveUpdate::FETCHING;
    live.percent = 0;
    refreshUpdateView();
    fetchUpdate(ShowSizeOfDownFile, [](bool complete) { complete ? ShowPlayerIfNeedToCloseGame() : fetchFailed(); });
}

// ---- Checking for updates

void ShowPlayerTotalSizeOfDownload(int64_t size) {
    live.size = size;
    live.progress = LiveUpdate::FOUND;
    if (g_currNetVersion == UPDATE_FORCED && g_client.IsInGame()) g_currNetVersion = UPDATE_SILENT;
    if (g_currNetVersion == UPDATE_FORCED) StartForceUpdate(size);
    if (g_currNetVersion <= UPDATE_SILENT || g_currNetVersion == UPDATE_FORCED) fetchLiveUpdate();
    else refreshUpdateView();
}

void takeVersionAnswer(const Value& answer) {
    // The server was replaced by another version while the player was in the game. The launcher explains what doesn't
    // match.
    if (answer.is_object() && (playsOtherMode(answer) || !misfitWith(answer).empty())) {
        g_client.DisconnectServer();
        return login_EnterGame();
    }
    const std::string address = updateAddressIn(answer);
    if (g_currNetVersion == UPDATE_FORCED) return;  // the forced update is repeated until it restarts the game
    if (address == live.address || live.progress == LiveUpdate::FETCHING || !trustedAddress(address)) return;
    // The check replaces the updater's list of files, so an earlier offer can't be started any more.
    if (live.progress == LiveUpdate::FOUND) live.progress = LiveUpdate::NONE;
    refreshUpdateView();
    NEW_SERVER_VERSION = std::to_string(integer(field(answer, "ServerVersion")));
    UpDateUrl = text(field(answer, "downloadURL"));
    const int state = int(integer(field(answer, "updateState"), UPDATE_OFFERED));
    httpSend({.url = address + "announcement.txt", .most = 1 << 16, .trusted = true}, [=](const HttpAnswer& notice) {
        if (notice.ok()) ANNOUNCEMENT = notice.body;
        checkForUpdate(address, [=](int64_t size) {
            if (size <= 0) return;  // there is nothing new, or the check has failed; the next check tries again
            live.address = address;
            g_currNetVersion = state;
            ShowPlayerTotalSizeOfDownload(size);
        });
    });
}
}  // namespace

void watchForUpdates() {
    stopWatchingForUpdates();
    live.timer = director().every(SECONDS_BETWEEN_CHECKS, [] { askVersionService(takeVersionAnswer); });
}

void stopWatchingForUpdates() {
    if (live.timer) director().cancel(*live.timer);
    live = {};
    g_currNetVersion = 0;
    ANNOUNCEMENT.clear();
}

void Login08_init(bool rewardMode) { openView<UpdateView>(rewardMode); }
void Login08_close() { closeView<UpdateView>(); }

void loadLiveUpdate() {
    bindOpener("Login08_init", [](const Words& values) { Login08_init(wordNumber(values, 1) != 0); });
}
