// A question with a confirm and a close button that stands above every other window, also while the client waits.
#pragma once

// A newer one replaces the one that is open. The return key leaves it.
void showTip02(const std::string& text, std::function<void()> ok = {});
