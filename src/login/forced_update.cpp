#include "login/forced_update.h"

#include "engine/label.h"
#include "host/desktop.h"
#include "login/login_scene.h"
#include "ui/view.h"

namespace {
class ForcedUpdateView : public View {
public:
    explicit ForcedUpdateView(int64_t totalSize) : View("Login_01.update"), ForceUpdateTotalSize(totalSize) {}

    void refresh() override {
        auto bar = child<Progress>("bar");
        bar->part = double(percent) / 100;
        child("marker")->position.x = bar->position.x + bar->size.w * (bar->part - .5) + 5;
        child<Label>("text")->set("正在更新游戏资源 " + std::to_string(percent) + "%");
    }
    void showFetched(int64_t bytes) {
        percent = std::min<int64_t>(100, bytes * 100 / ForceUpdateTotalSize);
        refresh();
    }
    void countDown() {
        if (std::exchange(counting, true)) return;
        showFetched(ForceUpdateTotalSize);
        every(1, [this] {
            if (secondsLeft < 0) return;
            child<Label>("text")->set("游戏更新成功，重启游戏中 [" + std::to_string(secondsLeft) + "]");
            if (secondsLeft-- == 0) ExitApp();
        });
    }

private:
    const int64_t ForceUpdateTotalSize;
    int64_t percent = 0;
    bool counting = false;
    int secondsLeft = 3;
};
}  // namespace

void StartForceUpdate(int64_t totalSize) {
    showLoginProgress(false);
    openView<ForcedUpdateView>(totalSize);
}

void ForceUpdateCurrSize(int64_t bytes) {
    if (auto view = findView<ForcedUpdateView>()) view->showFetched(bytes);
}

void ForceUpdateEnd() {
    // Opens the update's view again if a new login scene has closed it during the download. The game must restart in
    // any case, because nobody may enter it before.
    if (!findView<ForcedUpdateView>()) StartForceUpdate(1);
    findView<ForcedUpdateView>()->countDown();
}
