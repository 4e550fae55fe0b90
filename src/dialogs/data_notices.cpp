#include "dialogs/data_notices.h"

#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "login/login_scene.h"
#include "runtime/device_id.h"
#include "runtime/log.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {
// Each kind stands in `SceneTable` under its name, one at a time.
void closeNotice(const std::string& kind) {
    SceneTable[kind]->remove();
    SceneTable.erase(kind);
}

std::shared_ptr<Layout> openNotice(const std::string& kind, const std::string& layout) {
    closeNotice(kind);
    auto notice = director().scene()->add(loadLayout(layout), WINDOWS);
    SceneTable[kind] = notice;
    return notice;
}

void answer(std::optional<bool> answer) {
    closeNotice("LoginWeXinScene");
    LoginWexinCallBack(answer);
}
}  // namespace

bool ShowDataConflictTip() {
    if (!std::exchange(dataNotices->conflict, false)) return false;
    auto notice = openNotice("dataConflictScene", "Hint003");
    notice->blockTouches();
    notice->child<Label>("text")->set("最近数据：" + std::to_string(dataNotices->stage % 1000) + "关，" +
                                      dataNotices->time);
    return true;
}

bool ShowOfflineTip() {
    if (!std::exchange(dataNotices->offline, false)) return false;
    openNotice("offlineScene", "Hint004")->blockTouches();
    return true;
}

void ShowLoginWexin(int kind, const std::string& text) {
    auto prompt = openNotice("LoginWeXinScene", "Gui27.59");
    constexpr std::array TIMELINES{"Timelineweixin", "Timelineweixintanchang", "Timelineweixintanchang2",
                                   "Timelineweixinzhuxiao"};
    if (kind < 1 || kind > int(TIMELINES.size())) return;
    if (!text.empty()) prompt->child<Label>("text" + std::to_string(kind))->set(text);
    prompt->play(TIMELINES[size_t(kind - 1)]);
}

void loadDataNotices() {
    bindHandler("Hint001_03", [](Node&) {
        dlog("reset");
        closeNotice("dataConflictScene");
    });
    bindHandler("Hint001_04", [](Node&) {
        dlog("I known~");
        closeNotice("offlineScene");
    });
    bindHandler("Login_weixin_01", [](Node&) { answer(true); });
    bindHandler("Login_weixin_02", [](Node&) { answer(false); });
    bindHandler("Login_weixin_03", [](Node&) { answer({}); });
    bindHandler("Login_weixin_04", [](Node&) { answer({}); });
    bindHandler("Login_weixin_05", [](Node&) {
        closeNotice("LoginWeXinScene");
        removeBindUUID();
        refreshButton();
    });
    bindHandler("Login_weixin_06", [](Node&) { closeNotice("LoginWeXinScene"); });
    // Entries of the puzzle menu whose window never came.
    for (auto [handler, name] : {std::pair{"XCmenuhomepageSelector26_10", "activity"},
                                 {"XCmenuhomepageSelector26_11", "daily"},
                                 {"XCmenuhomepageSelector26_12", "achieve"}})
        bindHandler(handler, [name = name](Node&) { dlog("+ %s", name); });
}
