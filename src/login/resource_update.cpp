#include "login/resource_update.h"

#include "engine/director.h"
#include "host/desktop.h"
#include "host/http.h"
#include "host/log.h"
#include "host/updater.h"
#include "login/launcher.h"
#include "ui/confirm.h"

static std::string updateAddress;
static int updateFailures = 0;

void retryUpdate(std::function<void()> again) {
    constexpr int TRIES = 3;
    constexpr double PAUSE = 3;
    if (++updateFailures % TRIES != 0) director().scene()->after(PAUSE, std::move(again));
    else showEnterTip("更新失败，请检查网络后重试。\n取消将退出游戏。", ExitApp, std::move(again));
}

void Function_CheckUpdate(const std::string& address) {
    if (!trustedAddress(address)) {
        logwarn("no update from an untrusted address: %s", address.c_str());
        return showUpdateInfo(false);
    }
    updateAddress = address;
    checkForUpdate(address, Function_CheckUpdateResp);
}

void Function_CheckUpdateResp(int64_t size) {
    if (size < 0) {
        logwarn("检查更新出错，可能需要重新发起更新");
        return retryUpdate([] { Function_CheckUpdate(updateAddress); });
    }
    updateFailures = 0;
    if (size == 0) return showUpdateInfo(false);
    showUpdateInfo(true, loginData.newVersion, size);
    if (loginData.versionWarn == 1) loginSetp(DOWNLOAD_UPDATE);
}

void ChooseToDownloadFile() {
    auto progress = [](int64_t bytes) {
        loginData.haveSize = bytes;
        updateProgress();
    };
    fetchUpdate(progress, [](bool complete) {
        logwarn("%s", complete ? "更新成功" : "更新失败");
        if (!complete) return retryUpdate(ChooseToDownloadFile);
        useFetchedUpdate();
        loginSetp(UPDATE_DONE);
    });
}
