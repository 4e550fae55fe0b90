#include "dialogs/feedback.h"

#include "dialogs/sound_switches.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/handlers.h"
#include "engine/widgets.h"
#include "host/data_folder.h"
#include "host/device.h"
#include "host/upload.h"
#include "net/channels.h"
#include "net/player.h"
#include "runtime/client_version.h"
#include "runtime/log.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "ui/network_wait.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {
const std::string PLACEHOLDER = "亲，有BUG或者好的建议，一定记得告诉我们哦。有礼物伺候！";
constexpr double MIRROR_SECONDS = .2;
enum ReportKind { PROBLEM = 1, SUGGESTION };

Ref<Layout> dialog, uploading;
ReportKind kind = PROBLEM;
std::shared_ptr<HttpCall> upload;

TextField& reportField() { return *dialog->child<TextField>("field"); }

// The field holds one line and isn't seen; a label shows its text in as many as it needs.
void showText() {
    auto label = dialog->child<Label>("text");
    const std::string typed = reportField().text + reportField().composing + (reportField().focused() ? "|" : "");
    label->colour = typed.empty() ? colourOf("grey") : colourOf("ink");
    label->set(typed.empty() ? PLACEHOLDER : typed);
}

void showKind(ReportKind chosen) {
    kind = chosen;
    dialog->child<Button>("problem")->selected = kind == PROBLEM;
    dialog->child<Button>("suggestion")->selected = kind == SUGGESTION;
}

void showSwitches() {
    dialog->child<Button>("music")->selected = GetIsMusicOn();
    dialog->child<Button>("effects")->selected = GetIsEffectOn();
}

void closeDialog() {
    dialog->remove();
    kind = PROBLEM;
}

// ---- Sending. What the player has written stays until it has arrived.

void NotifyUploadResault(bool arrived) {
    dlog("NotifyUploadResault");
    upload.reset();
    uploading->remove();
    showTip(arrived ? "提交成功，感谢您的反馈！" : "提交失败，请稍后重试");
    if (arrived) closeDialog();
}

void CancelUploadBug() {
    if (upload) upload->cancel();
    upload.reset();
    uploading->remove();
}

void showUploading() {
    auto overlay = showWaiting("showUploading");
    uploading = overlay;
    overlay->child<Label>("text")->set("游戏建议上传中，请稍候...");
    auto cancel = overlay->child<Button>("cancel");
    cancel->visible = true;
    cancel->onTap = CancelUploadBug;
}

void commit() {
    const std::string text = reportField().text;
    if (text.empty()) return showTip("请点击文字区域输入建议~", "cw");
    UploadForm form{{{"type", std::to_string(kind)},
                     {"playerId", std::to_string(g_client.GetPlayerId())},
                     {"detail", "[VERSION:" + std::to_string(SERVER_VERSION) +
                                    "]   [UUID=" + g_client.status.deviceUUIDNew + "]   " + text}},
                    {}};
    if (kind == PROBLEM) form.files["local.data"] = readFile(dataPath("localdata/local.data")).value_or("");
    reportField().blur();
    showUploading();
    if (UpLoadUrl.empty()) return NotifyUploadResault(false);
    upload = uploadForm(UpLoadUrl, form, NotifyUploadResault);
}

void showPage(bool report) {
    reportField().blur();
    dialog->child<Label>("title")->set(report ? "问题与建议" : "设置");
    dialog->play(report ? "Timeline2" : "Timeline1");
}
}  // namespace

void ShowBugFeedback(bool report) {
    closeDialog();
    auto layer = loadLayout("Login_13");
    dialog = layer;
    layer->blockTouches();
    layer->child<Label>("version")->set("当前版本号：" + getDotNumberString(device().clientVersion) + "(" +
                                        getNoDotString(SERVER_VERSION) + ")");
    layer->child<Label>("channel")->set("下载市场：" + GET_CHANNEL_NAME());
    layer->child<Label>("lastLogin")->set("上次登录ID：" + std::to_string(GetLastLoginConfigPlayerID()));
    reportField().onChange = showText;
    layer->every(MIRROR_SECONDS, showText);  // also what an input method is still working on
    layer->child("back")->visible = !report;
    if (report) layer->child("commit")->position.x = layer->child("report")->size.w / 2;
    showText();
    showKind(report ? SUGGESTION : PROBLEM);
    showSwitches();
    showPage(report);
    director().scene()->add(layer, WINDOWS);
}

void loadFeedback() {
    const std::map<std::string, std::function<void()>> buttons{
        {"Login13_01", closeDialog},
        {"Login13_02", [] { flipEffects(), showSwitches(); }},
        {"Login13_03", [] { flipMusic(), showSwitches(); }},
        {"Login13_04", [] { showPage(true); }},
        {"Login13_05", [] { showPage(false); }},
        {"Login13_06", [] { showKind(PROBLEM); }},
        {"Login13_07", [] { showKind(SUGGESTION); }},
        {"Login13_08", commit},
    };
    for (auto& [name, press] : buttons) bindHandler(name, [press = press](Node&) { press(); });
}
