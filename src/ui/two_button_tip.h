// A question with a confirm and a close button that stands above every other window, also while the client waits.
#pragma once

#include "engine/layout.h"

// A newer one replaces the one that is open. The return key leaves it. It stands on the running scene unless it is to
// go when a `parent` goes.
void showTip02(const std::string& text, std::function<void()> ok = {}, const NodePtr& parent = {});
inline Ref<Layout> TwoButtonTip;  // while it is open
