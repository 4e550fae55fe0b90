// Tells whether a tap is meant for what it hits. Players tap quickly, while the screen changes under their fingers. A
// tap that was meant for something else must do nothing, and above all it must pay for nothing:
//
// - Double clicks. The second tap is meant for what the first one has hit. It doesn't press a button that has just
//   appeared under the finger or whose offer has changed. It doesn't close a layer that has just appeared, which is
//   still unread. And it doesn't pay again if the first tap has spent diamonds. Nor do further quick taps, until the
//   player has had time to see what was bought.
// - Late taps. Shortly after the screen has changed by itself, a tap is still meant for what was there before.
// - Hasty taps. Players tap a list of rewards away without counting their taps. The further taps may hit anything
//   behind the list, but they must buy nothing.
//
// Close buttons always work, so several windows can be closed quickly.
#pragma once

#include "engine/node.h"

class Button;

class TapFilter {
public:
    // Describes a touch at its beginning: its place, and the nodes under the finger.
    struct Tap {
        Tap() = default;
        // `nodes` are those that take touches at this place, the frontmost first.
        Tap(Vec2 at, const std::vector<NodePtr>& nodes);
        // True if this node is the tapped button, but now offers something else.
        bool isOutdatedFor(const Node& node) const;

        Vec2 at;
        std::vector<std::weak_ptr<Node>> met;
        // The button at `at`, even if a waiting overlay covers it. Null if there is none, or if a layer in front of it
        // reacts to the tap.
        std::weak_ptr<const Button> button;
        struct Offer;
        std::shared_ptr<const Offer> offer;  // what the button offers
        int64_t purse = 0;                   // the player's diamonds
    };

    // True if a tap that begins now is meant for this node. With `guided`, the tap may be hasty: that rule never holds
    // up the guide's finger.
    bool isMeantFor(const Node& node, bool guided = false) const;

    // ---- Events that the director reports
    void frameBegins(double time);  // `time` is the sum of all frames so far, in seconds
    void frameEnds();
    void screenChanged();  // buttons have appeared or offer something else, and no touch has caused it
    void touchIgnored(const std::shared_ptr<const Button>& button);  // a touch wasn't meant for this button
    // A touch has ended, and its handlers have run. `tap` is null if the touch was no tap or was ignored.
    void touchEnded(const std::optional<Tap>& tap, bool hasPressedButton);

private:
    // True if a tap on this button would pay so soon after a dismissal that the player can't have meant it.
    bool isHasty(const Button& button) const;
    bool isSoonAfterTap() const;  // true if a tap that begins now may belong to the latest one

    double now = 0;
    double pressed = -INFINITY;    // when the player last pressed a button
    double changed = -INFINITY;    // when the screen last changed by itself
    double dismissed = -INFINITY;  // when a tap last closed a list of rewards, or another layer that closes by a tap
    std::weak_ptr<const Button> refused;  // has ignored a hasty tap since then, and is grey until it reacts

    Tap latest;
    double tapped = -INFINITY;  // when the latest tap ended, or when the player could see that it has spent diamonds
    bool hasPaid = false;       // the latest tap has spent diamonds
    bool isRepeated = false;    // the player has tapped again at once after the payment
};

// Returns the player's diamonds; the game sets this function.
inline std::function<int64_t()> dearPurse = [] { return 0; };
// The button that ignores taps for a moment, because the player's quick taps have spent diamonds or closed a list of
// rewards. It is shown in grey.
inline const Node* pausedButton = nullptr;
