/*
 * Shows a popup that offers a new version of the app with its release notes. popUpLoadNewView
 * opens it and may start a download. The answer goes into the shared BIG_ANNOUNCEMENT, from which
 * the popup is redrawn if it is still open. Its buttons either skip the update or open the store
 * page; a player who is already logged in then enters the game or returns to the login scene.
 */
#include "login/new_app.h"

#include "engine/label.h"
#include "host/http.h"
#include "login/enter_game.h"
#include "login/live_update.h"
#include "login/login_scene.h"
#include "login/version_check.h"
#include "runtime/client_version.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace {
constexpr int64_t MAJOR_VERSION = 100000000, HIGHEST_MAJOR = 999;

std::string taggedSection(const std::string& text, const std::string& tag) {
    const size_t opening = text.find("<" + tag + ">"), closing = text.find("</" + tag + ">");
    // For "<5>abc</5>", the text runs from 3 up to 6 and gives "abc". A missing opening tag gives
    // npos, the largest size, so it fails the same test as tags in the wrong order.
    if (closing == text.npos || opening > closing) return "";
    const size_t from = opening + tag.size() + 2;
    return text.substr(from, closing - from);
}

class NewAppView : public View {
public:
    NewAppView() : View("Login_08.app") {
        stayOffStack();  // the return key can't close this popup, because the login may be waiting for its buttons
        on("MenuLogin08_1", &NewAppView::skip);
        on("menuhomepageSelector01_1", &NewAppView::goToStore);
    }

    void refresh() override {
        // Text that doesn't start with a number gives 0, which leaves the label for the newest
        // version empty.
        const int64_t newest = std::atoll(NEW_SERVER_VERSION.c_str());
        child<Label>("current")->set("当前版本：2." + getDotNumberString(SERVER_VERSION));
        child<Label>("newest")->set(newest > 0 ? "最新版本：2." + getDotNumberString(newest) : "");
        const bool maySkip = PatchNeedVersionTip && PatchVersionTipLogin && g_currNetVersion < UPDATE_NEW_APP;
        child("skip")->visible = maySkip;
        child("store")->visible = !maySkip;
        showNotes(releaseNotes(BIG_ANNOUNCEMENT, SERVER_VERSION / MAJOR_VERSION, newest / MAJOR_VERSION));
    }

private:
    void showNotes(const std::string& notes) {
        auto page = child<ScrollView>("page");
        auto label = child<Label>("notes");
        child("prompt")->visible = notes.empty();
        page->visible = !notes.empty();
        label->box = {page->size.w, 0};
        label->set(notes);
        // The content is at least as high as the page: on a page of 300, notes of 120 get 300 and
        // notes of 500 get 500.
        const double height = std::max(label->measure().h, page->size.h);
        page->setContentSize({page->size.w, height});
        label->position = {0, height};
        page->scrollTo({0, 0});
    }

    // True if the player is logged in and only this popup keeps them on the login scene.
    static bool playerWaits() { return g_client.IsInGame() && SceneTable["loadScene"]; }
    void skip() {
        closepopUpLoadNewView();
        if (playerWaits()) enterWithAccount();
    }
    void goToStore() {
        close();
        openStorePage();
        if (playerWaits()) backToLoginScene();
    }
};
}  // namespace

// With majors 3 and 5 this joins "head", "5", "4" and "end". A missing section adds nothing, and
// the cap of 999 keeps a huge version from causing a very long loop.
std::string releaseNotes(const std::string& sections, int64_t currentMajor, int64_t newestMajor) {
    std::string notes = taggedSection(sections, "head");
    for (int64_t major = std::min(newestMajor, HIGHEST_MAJOR); major > currentMajor; --major)
        notes += taggedSection(sections, std::to_string(major));
    return notes + taggedSection(sections, "end");
}

void GotoDownLoadAnnouncement() {
    if (!trustedAddress(UpDateUrl)) return;
    httpSend({.url = UpDateUrl + "bigannouncement.txt.mtp", .most = 1 << 16, .trusted = true},
             [](const HttpAnswer& answer) {
                 if (!answer.ok()) return;
                 BIG_ANNOUNCEMENT = answer.body;
                 RefreshUpLoadNewView();
             });
}

void popUpLoadNewView() {
    if (findView<NewAppView>()) return;
    // Also removes the guard that blocks touches during a login.
    showLoginProgress(false);
    openView<NewAppView>();
    if (PatchIsGotoDownLoadAnnouncement()) GotoDownLoadAnnouncement();
}

void closepopUpLoadNewView() { closeView<NewAppView>(); }

// The download may end after the popup was closed; then there is nothing to redraw.
void RefreshUpLoadNewView() {
    if (auto view = findView<NewAppView>()) view->refresh();
}

void loadNewApp() {
    bindOpener("popUpLoadNewView", [](const Words&) { popUpLoadNewView(); });
}
