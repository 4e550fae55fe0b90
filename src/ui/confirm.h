// Questions and notices that the player has to answer.
#pragma once

#include "runtime/declared.h"

struct JustTip {
    std::string text;  // "" while none is shown
    std::function<void()> ok;
};
inline Declared<JustTip> justTip;

// A notice with one button.
inline void ShowJustTip(const std::string& text, std::function<void()> ok) { *justTip = {text, std::move(ok)}; }
