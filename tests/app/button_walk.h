// Walks through the screens by their buttons: each is pressed once, also those of the windows and questions that
// follow.
#pragma once

#include "battle/rules/world.h"
#include "engine/widgets.h"
#include "host/desktop.h"
#include "net/network_wait.h"
#include "net/unanswered.h"
#include "tests/app/veteran.h"
#include "ui/confirm.h"
#include "ui/two_button_tip.h"
#include "ui/window_stack.h"

inline std::string wordsOn(const Node& node) {
    if (!node.visible || node.opacity < .02) return "";
    std::string all = node.words() + " ";
    for (auto& child : node.children()) all += wordsOn(*child);
    return all;
}

class ButtonWalk : public VeteranTest {
protected:
    virtual bool isMeant(const Button& button) = 0;  // whether the walk presses it
    virtual void press(const std::shared_ptr<Button>& button) = 0;

    // In the long frames of a slow device.
    void settle() {
        for (int frames = 0; frames < 3 || (frames < 30 && StopShowCloseTip()); ++frames) game.frame(.1);
        EXPECT_FALSE(unanswered.areAwaited()) << "the wait for an answer doesn't end";
    }

    static std::string topWindow() { return mGuiMgr.windows.empty() ? "" : mGuiMgr.windows.back().name; }

    std::vector<std::shared_ptr<Button>> buttons() {
        std::vector<std::shared_ptr<Button>> found;
        for (auto& node : driver.inReach())
            if (auto button = std::dynamic_pointer_cast<Button>(node); button && button->enabled && isMeant(*button))
                found.push_back(button);
        return found;
    }

    // The same in another row or card has other words beside it, but not other numbers alone.
    static std::string keyOf(const Button& button) {
        constexpr double CARD = 120;
        const Node* around = button.parent();
        std::string words =
            wordsOn(around && around->size.h > 0 && around->size.h < CARD ? *around : static_cast<const Node&>(button));
        std::erase_if(words, [](char letter) { return std::isdigit(static_cast<unsigned char>(letter)); });
        return topWindow() + button.handler + button.name + words;
    }

    std::shared_ptr<Button> buttonWhose(const std::function<bool(const std::string& key)>& fits) {
        for (const auto& button : buttons())
            if (fits(keyOf(*button))) return button;
        return nullptr;
    }

    // Taps each button that wasn't tapped yet, here and in what opens: `depth` windows, and their questions. `reach`
    // leads back here.
    void explore(const std::function<bool()>& reach, int depth) {
        while (const auto button = buttonWhose([this](const std::string& key) { return !tapped.contains(key); })) {
            const std::string key = keyOf(*button), window = topWindow();
            const NodePtr scene = director().scene();
            tapped.insert(key);
            press(button);
            if (topWindow() == window && director().scene() == scene) continue;
            const auto again = [&] {
                const auto same =
                    reach() ? buttonWhose([&](const std::string& other) { return other == key; }) : nullptr;
                if (same) press(same);
                return same != nullptr;
            };
            const bool asked = EnterTip || TwoButtonTip;
            if (asked || depth > 0) explore(again, asked ? depth : depth - 1);
            if (!reach()) return;
        }
    }

    // Closes what stands open, and gives the purses back what was spent.
    bool goHome() {
        exitWanted = false;
        for (int tries = 0; tries < 8 && !isHome(); ++tries) driver.back(), pass(.1);
        if (!driver.findWayTo(HOME_BUTTONS)) return false;
        if (gWorldData) gWorldData->isPause = true;  // won coins would hide a part of a price
        fillPurses();
        return true;
    }

    std::set<std::string> tapped;
};
