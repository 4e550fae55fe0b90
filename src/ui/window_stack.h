// The stack of open windows over the running scene. The return key closes the top one. Screens can ask which windows
// are open.
#pragma once

#include "engine/layout.h"
#include "runtime/slot.h"

class Label;

// ---- The order of drawing (`z`) in a scene. Nodes of the scene itself have lower values.
constexpr int WINDOWS = 100;
constexpr int Z_TOOLTIP = 500;
constexpr int Z_GAINS = 1000;     // rewards that fly to the player's money or bag
constexpr int Z_WAITING = 2000;   // the overlay that is shown while the client waits for the server
constexpr int Z_MESSAGES = 4000;  // toasts, which nothing may hide
// Returns the `z` of a dialog. Dialogs that take touches before the others are also drawn above them, and above the
// waiting overlay.
constexpr int zOfDialog(int priority) {
    return priority < MENU_PRIORITY ? Z_WAITING + MENU_PRIORITY - priority : WINDOWS;
}

struct StackedWindow {
    std::string name;             // name of its layout or role. If several windows share a name, the upper one counts
    Ref<Node> node;               // the window's node, which is only used to see whether the window is visible
    std::function<void()> close;  // closes the window; if empty, only the window's owner can do that
    bool canClose = true;         // whether the stack may close the window now
};

class GuiMgr {
public:
    std::vector<StackedWindow> windows;           // windows from the bottom up; the first is the main battle screen
    std::vector<std::function<void()>> onChange;  // functions that are called whenever a window has opened or closed
    int size() const { return int(windows.size()); }

    void push(const std::string& name, const NodePtr& node, std::function<void()> close = {}, bool canClose = true);
    // Removes the upper window of that name from the stack, or the one that belongs to `node`. "" removes the top
    // window.
    void pop(const std::string& name = "", const Node* node = nullptr);
    // Closes all windows above the named one. Calls `callback` if all of them could be closed.
    void popToGui(const std::string& name, const std::function<void()>& callback = {});
    // Closes the window at that place, as the return key does. Places count from 1; 0 is the top. Hidden windows are
    // skipped.
    void popTopGui(int index = 0);
    void popGuiByName(const std::string& name);  // closes a window, even if its `canClose` is false
    bool CheckGuiExist(const std::string& name) const;
    void setIsCanClose(const std::string& name, bool canClose = true);
    void cleanup();  // empties the stack without closing the windows, for a new login
    void printStack() const;
    void printStackByIndex(int index) const;

private:
    StackedWindow* named(const std::string& name);
    bool refused(int index) const;
};
extern GuiMgr mGuiMgr;

// True if the node, or a part of it, blocks all touches on what is behind it.
bool keepsTouchesAway(const Node& node);
// True if a node that blocks touches stands over this one, in its scene or above all scenes.
bool isCovered(const Node& node);
// True if the point `at` of the node can be seen, because no parent such as a scrolling list cuts it off. `at` is in
// the scene's coordinates.
bool isInSight(const Node& node, Vec2 at);

// Makes a <window> higher by `by` points, or lower. Its members above `height` move with its upper edge.
void stretchWindow(Node& window, double height, double by);
// Writes a text of any length onto a label of a <window>. The window grows until the text fits without shrinking.
void writeInWindow(Label& label, const std::string& text);

// False from the login screen until the player's data has arrived. The return key then does nothing.
inline bool isCanUseAndroidRerturnKey = false;
bool returnKeyClosesAWindow();  // true if the return key would close the top window
// Called by the return key while no window is open; filled by scenes that can be left in this way.
inline Slot<> leaveSceneByKey;
void ClickReturnBtn();
