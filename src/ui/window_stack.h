// The windows that are open over the running scene: the return key closes the top one, and screens ask here what is
// open.
#pragma once

#include "engine/layout.h"
#include "runtime/slot.h"

class Label;

// What stands over what in a scene, as z. Whatever belongs to the scene itself stands lower.
constexpr int WINDOWS = 100;
constexpr int Z_TOOLTIP = 500;
constexpr int Z_GAINS = 1000;     // what flies to the purses
constexpr int Z_WAITING = 2000;   // overlays that wait for the network
constexpr int Z_MESSAGES = 4000;  // toasts: nothing hides them
// A dialog that takes touches before the others is also drawn over them, and over the waiting overlays.
constexpr int zOfDialog(int priority) {
    return priority < MENU_PRIORITY ? Z_WAITING + MENU_PRIORITY - priority : WINDOWS;
}

struct StackedWindow {
    std::string name;             // of its layout or role; several may share one, and the upper one then counts
    Ref<Node> node;               // only its visibility is read
    std::function<void()> close;  // none: only its owner takes it away
    bool canClose = true;         // whether the stack may close it now
};

class GuiMgr {
public:
    std::vector<StackedWindow> windows;           // from the bottom; the first is the main battle screen
    std::vector<std::function<void()>> onChange;  // called whenever a window has opened or closed
    int size() const { return int(windows.size()); }

    void push(const std::string& name, const NodePtr& node, std::function<void()> close = {}, bool canClose = true);
    // The upper one of that name, or that of this node; "" is the top window.
    void pop(const std::string& name = "", const Node* node = nullptr);
    // Closes all windows above the named one, and calls back if all of them could be closed.
    void popToGui(const std::string& name, const std::function<void()>& callback = {});
    // What the return key does: closes the window at the place (from 1, 0 is the top), passing over hidden ones.
    void popTopGui(int index = 0);
    void popGuiByName(const std::string& name);  // whatever its flag says
    bool CheckGuiExist(const std::string& name) const;
    void setIsCanClose(const std::string& name, bool canClose = true);
    void cleanup();  // forgets all windows and closes none: a new login begins
    void printStack() const;
    void printStackByIndex(int index) const;

private:
    StackedWindow* named(const std::string& name);
    bool refused(int index) const;
};
extern GuiMgr mGuiMgr;

// Whether nothing behind the node, or a part of it, can be touched.
bool keepsTouchesAway(const Node& node);
// Whether something that does so stands over the node, in its scene or above all scenes.
bool isCovered(const Node& node);
// Whether that point of the node isn't cut off by what holds it, such as a list that scrolls. `at` is in the scene.
bool isInSight(const Node& node, Vec2 at);

// Makes a <window> higher, or lower, around its middle. Its members above `height` go with its upper edge.
void stretchWindow(Node& window, double height, double by);
// Writes a text of any length onto a label of a <window>, which grows until the text needn't shrink.
void writeInWindow(Label& label, const std::string& text);

// False from the login screen until the player's data has arrived: the return key then does nothing.
inline bool isCanUseAndroidRerturnKey = false;
bool returnKeyClosesAWindow();  // the top one, unless something else covers it
inline Slot<> leaveSceneByKey;  // filled by scenes that aren't windows: what the key does while none is open
void ClickReturnBtn();
