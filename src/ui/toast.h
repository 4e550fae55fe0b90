// Toasts: short messages over the screen that disappear by themselves.
#pragma once

#include "engine/layout.h"

// Shows a toast until it has been read. Colours: "cr" red, "cb" black, any other white. At most three toasts stand at
// once: one that says the same as an earlier toast replaces it, and a fourth one replaces the oldest.
void showTip(const std::string& text, const std::string& colour = "cy");
// Shows a toast that is moved by `place` from the usual position.
std::shared_ptr<Layout> showTips(const std::string& text, Colour colour = WHITE, Vec2 place = {},
                                 const NodePtr& parent = {});

// Shows a toast that never replaces another one. A `multiple` of 2 or 3 adds a badge. The toast disappears with
// `parent`.
std::shared_ptr<Layout> showTips2(const std::string& text, int multiple = 1, const NodePtr& parent = {},
                                  Vec2 place = {});

// Lets the icons of a reward fly from a point of the screen to the player's gold coins, diamonds or bag. Touches are
// blocked until the last icon has landed; then `done` is called.
void ShowGetTip(Vec2 from, int64_t money, int64_t gold, const std::vector<int64_t>& items = {},
                std::function<void()> done = {});
// Returns a small speech bubble that points at a button. The caller adds it to a node and removes it.
NodePtr CreateClickTip(bool facingRight, const std::string& text, Vec2 place);

// Shows a message of any look until it has been read. The layout `toast` has a member `plate` with the label `text`.
// The plate is resized to fit the text, with `badge` points left free at its end. The message moves away from buttons,
// texts and other messages. `seconds` is the length of its animation, whose speed is adjusted to the time for reading.
void showOnPlate(const std::shared_ptr<Layout>& toast, const std::string& text, Colour colour, double seconds,
                 const NodePtr& parent = {}, double badge = 0);
