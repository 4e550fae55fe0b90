// The layer of a lesson. It dims the screen except for the nodes that the lesson explains, shows fingers and tips, and
// lets only the touch through for which the lesson waits.
#pragma once

#include "puzzle/tutorial/dispatcher.h"
#include "ui/view.h"

namespace puzzle {

// Remembers what the player has seen of the things that are shown only once. This is stored on the device, under a word
// and the level's number.
bool hasRookieFlag(const std::string& word, int64_t wayPoint);
void setRookieFlag(const std::string& word, int64_t wayPoint);

// The layer of a lesson. It lies in the screen that it explains, and uses that screen's points. While it is visible it
// takes every touch.
class RookieLayer : public View {
public:
    static constexpr int Z = 50;
    RookieLayer();
    std::optional<Gesture> awaited() const;
    bool covers(const Node& button) const { return visible && openButton.lock().get() != &button; }

protected:
    // Removes everything that the last step has shown, with its timers. The dim sheet fades out unless `dim` follows.
    void clearRookieView();
    void dim() { dimmed = true; }
    void later(double seconds, std::function<void()> call) { stage->after(seconds, std::move(call)); }

    // Draws a node once more above the dim sheet. The node never leaves its parent, so nothing has to be put back.
    void moveOutNode(const NodePtr& node, int z = 0);
    // Shows a picture from a layout file until the step ends. By default it covers the nodes that moveOutNode draws
    // above the dim sheet.
    std::shared_ptr<Layout> put(const std::string& layout, Vec2 place, const std::string& timeline, int z = ABOVE);
    void keepClear(Rect area) { spokenOf.push_back(area); }  // the text tip won't cover this area
    Rect boxOf(const Node& node) const;

    struct TextTip {
        std::string text, caption;
        int place = 2;
        // Whether the tip is shown without the figure that explains it, or with the figure on the right.
        bool alone = false, mirrored = false;
    };
    // Shows a tip. Call this last in a step, because the tip moves so that it covers nothing that the step shows.
    void showTextTip(const TextTip& tip);
    void showClickFinger(Vec2 point);
    void showRookieFinger(Vec2 from, Vec2 to);

    // Shows the tip's caption after this many seconds. From then on a touch calls `next`.
    void enableTouchNext(std::function<void()> next, double seconds = 1);
    void setTouchRect(Rect area, const NodePtr& receiver);  // passes touches inside the area on to this node
    void moveOutMenuItem(const NodePtr& button);            // draws a button above the dim sheet, and lets it be tapped
    void expectTap(const Node& button);

private:
    static constexpr int ABOVE = 10, TIPS = 20, FINGERS = 30;
    void tick(double seconds) override;
    bool onRookieLayerTouch(const Touch& touch);

    NodePtr stage;  // holds what one step of the lesson shows
    bool dimmed = false;
    std::vector<Rect> spokenOf;
    std::optional<Gesture> gesture;
    std::function<void()> touchNext;
    Rect touchRect;
    Ref<Node> touchReceiver, openButton;
    std::shared_ptr<TouchHandler> forwarded;  // the handler that gets the present touch
};

}  // namespace puzzle
