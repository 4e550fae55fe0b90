// A notice with one picture, a few words and perhaps a reward. Used for welcomes, successes, gifts and introductions.
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "ui/view.h"

namespace puzzle {
namespace {

// Closing in whatever way leads to whenClosed, while confirmed belongs to the button alone. With
// rewards, whenClosed is handed to the animation instead of being called directly.
class NoticeView : public View {
public:
    NoticeView(const Notice& notice, std::function<void()> whenClosed, std::function<void()> confirmed)
        : View("PuzzleNotice", "puzzleNotice"), rewards(notice.rewards), whenClosed(std::move(whenClosed)) {
        // The window closes before confirmed runs, so without rewards whenClosed has already run
        // by then. The handler holds its own copy of confirmed and needs no member after close().
        on("confirm", [this, confirmed] {
            close();
            if (confirmed) confirmed();
        });
        child<Label>("title")->set(notice.title);
        child<Sprite>("picture")->show("glyph:" + notice.glyph);
        // The emblem and the rewards exclude each other; an empty list leaves the row below
        // without plates.
        child("emblem")->visible = rewards.empty();
        child<Label>("words")->set(notice.text);
        child<Button>("confirm")->setText(notice.button);
        showRewards(*child("pay"), rewards, 44);
    }

    void close() override {
        View::close();
        if (!rewards.empty()) jumpanimation({160, 260}, rewards, whenClosed);
        else if (whenClosed) whenClosed();
    }

private:
    const std::vector<Reward> rewards;
    const std::function<void()> whenClosed;
};

}  // namespace

void showNotice(const Notice& notice, std::function<void()> closed, std::function<void()> confirmed) {
    showView(make<NoticeView>(notice, std::move(closed), std::move(confirmed)));
}

}  // namespace puzzle
