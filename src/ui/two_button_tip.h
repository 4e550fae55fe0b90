// A question with a confirm and a close button. It is drawn above every other window, even while the client waits for
// the server.
#pragma once

#include "engine/layout.h"

// Opens the question; an open one is replaced. The return key closes it without an answer. It belongs to the running
// scene, or to `parent` if one is given, and disappears with that.
void showTip02(const std::string& text, std::function<void()> ok = {}, const NodePtr& parent = {});
inline Ref<Layout> TwoButtonTip;  // the question, while it is open
