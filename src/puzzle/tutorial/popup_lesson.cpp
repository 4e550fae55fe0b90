// The tutorials in a level's entry popup: one gives away an item for the level, the other has the player start the
// level.
#include "profile/cooldown.h"
#include "puzzle/progress.h"
#include "puzzle/tutorial/overlay.h"
#include "runtime/user_default.h"

namespace puzzle {

namespace {

constexpr int64_t FORCED_LEVEL = 1009;

// A lesson over a level's entry popup. It blocks the popup as soon as that opens, and shows its tip a moment later.
class PopupLesson : public RookieLayer {
public:
    explicit PopupLesson(const NodePtr& start) {
        later(1.5, [this, start = Ref<Node>(start)] { pointAt(start.lock()); });
    }

    PopupLesson(const NodePtr& prop, const Lesson& lesson) {
        later(1, [this, prop = Ref<Node>(prop), &lesson] {
            pointAt(prop.lock());
            showTextTip({.text = lesson.offer, .caption = "点击继续", .place = 1, .mirrored = lesson.mirrored});
            enableTouchNext([this] { remove(); });
        });
    }

private:
    void pointAt(const NodePtr& button) {
        dim();
        moveOutMenuItem(button);
        const Rect box = boxOf(*button);
        showClickFinger({box.x + box.w * .75, box.y + box.h * .7});  // the finger points beside the button's text
    }
};

}  // namespace

void attachPopupLesson(View& entryPopup, int64_t wayPoint) {
    const auto found = puzzleLessons().find(wayPoint);
    if (!ENABLE_ROOKIE2() || found == puzzleLessons().end() || hasRookieFlag("isPropBuy", wayPoint)) return;
    const Lesson& lesson = found->second;
    if (wayPoint == FORCED_LEVEL && GetMaxMap() <= FORCED_LEVEL)
        entryPopup.add(make<PopupLesson>(entryPopup.child("start")), RookieLayer::Z);
    // Offers the free item of the tutorial, if the player hasn't got it yet.
    else if (lesson.prop && !runningEvent(lessonPropEvent(wayPoint, lesson.prop)))
        entryPopup.add(make<PopupLesson>(entryPopup.child("prop" + std::to_string(lesson.prop)), lesson),
                       RookieLayer::Z);
}

// Ends the lesson over the entry popup. Each lesson lets only its own button through, so the pressed button always
// belongs to the open lesson.
void RookieGuider2(PopupMoment moment) {
    const auto lesson = findView<PopupLesson>();
    if (!lesson) return;
    if (moment == PopupMoment::StartPressed) {
        LuaUserDefault.setBoolForKey("isShowMissionTip", false);
        setRookieFlag("isPropBuy", FORCED_LEVEL);
    }
    lesson->remove();
}

}  // namespace puzzle
