// Short messages over the screen that go by themselves once they can have been read.
#pragma once

#include "engine/layout.h"

// One line of text. Colours: "cr" red, "cb" black, any other white. For a second after a message others are dropped, so
// that they never pile up.
void showTip(const std::string& text, const std::string& colour = "cy");
// The same at a place, counted from the usual one. None within the second of another message.
std::shared_ptr<Layout> showTips(const std::string& text, Colour colour = WHITE, Vec2 place = {},
                                 const NodePtr& parent = {});

// Messages of which several may stand: each new one lifts those before it. `multiple` 2 or 3 adds its badge. They go
// when `parent` goes.
std::shared_ptr<Layout> showTips2(const std::string& text, int multiple = 1, const NodePtr& parent = {},
                                  Vec2 place = {});

// What has been won flies from a point of the screen to where it is kept. Touches wait until the last icon has landed;
// then `done` is called.
void ShowGetTip(Vec2 from, int64_t money, int64_t gold, const std::vector<int64_t>& items = {},
                std::function<void()> done = {});
// A small bubble that points at a button. The caller adds it to a node and removes it.
NodePtr CreateClickTip(bool facingRight, const std::string& text, Vec2 place);

// Shows a layout whose member `plate` holds the label `text`, for so many seconds. The plate takes the size of the
// words, with `badge` points free behind them. Messages that stand in its place move up.
void showOnPlate(const std::shared_ptr<Layout>& toast, const std::string& text, Colour colour, double seconds,
                 const NodePtr& parent = {}, double badge = 0);
