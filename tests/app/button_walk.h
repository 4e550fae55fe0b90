// A walk through the screens by their buttons. It presses each button once, also in the windows and questions that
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
    virtual bool isMeant(const Button& button) = 0;  // true if the walk is to press this button
    virtual void press(const std::shared_ptr<Button>& button) = 0;

    // Lets the game run until no answer is awaited, in the long frames of a slow device.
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

    // Tells buttons apart by their window, handler, name and the words around them. Numbers don't count, since they
    // change with each press.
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

    // Taps each button that wasn't tapped yet, also in the windows that open, down to `depth` windows, and in their
    // questions. `reach` leads back to this screen.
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

    // Closes all windows, and gives the player plenty of all kinds of money again.
    bool goHome() {
        exitWanted = false;
        for (int tries = 0; tries < 8 && !isHome(); ++tries) driver.back(), pass(.1);
        if (!driver.findWayTo(HOME_BUTTONS)) return false;
        if (gWorldData) gWorldData->isPause = true;  // coins won in a fight would make a price look lower
        fillPurses();
        return true;
    }

    std::set<std::string> tapped;
};
