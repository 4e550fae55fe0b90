#include "dialogs/feedback.h"

#include "dialogs/sound_switches.h"
#include "dialogs/waiting.h"
#include "engine/files.h"
#include "host/device.h"
#include "host/log.h"
#include "host/upload.h"
#include "net/channels.h"
#include "net/local_db.h"
#include "net/player.h"
#include "runtime/client_version.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
const std::string PLACEHOLDER = "亲，有BUG或者好的建议，一定记得告诉我们哦。有礼物伺候！";
constexpr double MIRROR_SECONDS = .2;
enum ReportKind { PROBLEM = 1, SUGGESTION };

class FeedbackView : public View {
public:
    explicit FeedbackView(bool report) : View("Login_13"), kind(report ? SUGGESTION : PROBLEM) {
        blockTouches();
        on("Login13_01", &View::close);
        on("Login13_02", [this] { flipEffects(), refresh(); });
        on("Login13_03", [this] { flipMusic(), refresh(); });
        on("Login13_04", [this] { showPage(true); });
        on("Login13_05", [this] { showPage(false); });
        on("Login13_06", [this] { kind = PROBLEM, refresh(); });
        on("Login13_07", [this] { kind = SUGGESTION, refresh(); });
        on("Login13_08", &FeedbackView::commit);
        input->onChange = whileOpen(&FeedbackView::showText);
        // Also shows text that an input method is still composing.
        repeatEvery(MIRROR_SECONDS, &FeedbackView::showText);

        child<Label>("version")->set("当前版本号：2." + getDotNumberString(device().clientVersion) + "(" +
                                     getNoDotString(SERVER_VERSION) + ")");
        child<Label>("channel")->set("下载市场：" + GET_CHANNEL_NAME());
        child<Label>("lastLogin")->set("上次登录ID：" + std::to_string(GetLastLoginConfigPlayerID()));
        child("back")->visible = !report;
        if (report) child("commit")->position.x = child("report")->size.w / 2;
        showPage(report);
    }

    void refresh() override {
        child<Button>("problem")->selected = kind == PROBLEM;
        child<Button>("suggestion")->selected = kind == SUGGESTION;
        child<Button>("music")->selected = GetIsMusicOn();
        child<Button>("effects")->selected = GetIsEffectOn();
    }

private:
    void showPage(bool report) {
        input->blur();
        child<Label>("title")->set(report ? "问题与建议" : "设置");
        play(report ? "Timeline2" : "Timeline1");
    }

    // Shows the text on a label with several lines. The text field itself has only one line and is hidden.
    void showText() {
        auto label = child<Label>("text");
        const std::string typed = input->text + input->composing + (input->focused() ? "|" : "");
        label->colour = typed.empty() ? colourOf("grey") : colourOf("ink");
        label->set(typed.empty() ? PLACEHOLDER : typed);
    }

    // ---- Sending. The player's text is kept until the server has received it

    void commit() {
        if (input->text.empty()) return showTip("请点击文字区域输入建议~", "cw");
        UploadForm form{{{"type", std::to_string(kind)},
                         {"playerId", std::to_string(g_client.GetPlayerId())},
                         {"detail", "[VERSION:" + std::to_string(SERVER_VERSION) +
                                        "]   [UUID=" + g_client.status.deviceUUIDNew + "]   " + input->text}},
                        {}};
        if (kind == PROBLEM) form.files["local.data"] = readFile(localDBFile()).value_or("");
        input->blur();
        showUploading();
        if (UpLoadUrl.empty()) return NotifyUploadResault(false);
        upload = uploadForm(UpLoadUrl, form, whileOpen(&FeedbackView::NotifyUploadResault));
    }

    void showUploading() {
        uploading = showWaiting("showUploading");
        uploading->child<Label>("text")->set("游戏建议上传中，请稍候...");
        auto button = uploading->child<Button>("cancel");
        button->visible = true;
        button->onTap = whileOpen(&FeedbackView::CancelUploadBug);
    }

    void NotifyUploadResault(bool arrived) {
        dlog("NotifyUploadResault");
        upload.reset();
        uploading->remove();
        showTip(arrived ? "提交成功，感谢您的反馈！" : "提交失败，请稍后重试");
        if (arrived) close();
    }

    void CancelUploadBug() {
        if (upload) upload->cancel();
        upload.reset();
        uploading->remove();
    }

    ReportKind kind;
    const std::shared_ptr<TextField> input = child<TextField>("field");
    Ref<Layout> uploading;
    std::shared_ptr<HttpCall> upload;
};
}  // namespace

void ShowBugFeedback(bool report) { openView<FeedbackView>(report); }
