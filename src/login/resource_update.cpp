#include "login/resource_update.h"

#include "host/http.h"
#include "host/updater.h"
#include "login/launcher.h"
#include "runtime/log.h"

static std::string updateAddress;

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
        return Function_CheckUpdate(updateAddress);
    }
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
        if (complete) loginSetp(UPDATE_DONE);
        else ChooseToDownloadFile();
    });
}
