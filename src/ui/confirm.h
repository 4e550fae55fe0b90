// The dialog that asks the player a question or shows a notice that they must acknowledge.
#pragma once

#include "engine/layout.h"
#include "runtime/slot.h"

enum EnterTipMode {
    EnterTipMode_Defualt,
    EnterTipMode_DIY,      // a question with a text of two parts
    EnterTipMode_Money,    // a question with a price in gold coins
    EnterTipMode_Gold,     // a question with a price in diamonds
    EnterTipMode_Just,     // a notice with one button
    EnterTipMode_NoGold,   // a question that leads to more diamonds
    EnterTipMode_NoMoney,  // a question that leads to more gold coins
};

struct TipText {
    TipText(const char* text) : first(text) {}
    TipText(std::string text) : first(std::move(text)) {}
    TipText(std::string first, std::string second) : first(std::move(first)), second(std::move(second)) {}
    std::string first, second;
};

// Opens the dialog. If it is open already, the new question replaces the old one, and neither of the old one's
// callbacks runs. The callbacks run after the dialog has closed, so they may open it again. The dialog takes touches
// before all nodes with a higher `priority` number.
void showEnterTip(const TipText& text, std::function<void()> cancel = {}, std::function<void()> ok = {},
                  EnterTipMode mode = EnterTipMode_Defualt, int64_t amount = 0, int priority = MENU_PRIORITY);
inline Ref<Layout> EnterTip;  // the dialog, while it is open

// Called on each tap on the dialog's ok button. A step of the tutorial may wait for it.
inline Slot<> RunRookieAtferMn;

// Shows a notice with one button.
void ShowJustTip(const std::string& text, std::function<void()> ok = {}, int priority = MENU_PRIORITY);
void ShowGoldCostTip(const std::string& text, int64_t diamonds, std::function<void()> cancel, std::function<void()> ok);
void ShowMoeyCostTip(const std::string& text, int64_t money, std::function<void()> cancel, std::function<void()> ok);
