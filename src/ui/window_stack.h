// The windows that are open over the running scene: the return key closes the top one, and screens ask here what is open.
#pragma once

#include "engine/layout.h"

constexpr int WINDOWS = 100;  // z of windows in their scene; what belongs to the scene itself stands lower

struct StackedWindow {
    std::string name;             // of its layout or role; several may share one, and the upper one then counts
    Ref<Node> node;               // only its visibility is read
    std::function<void()> close;  // none: only its owner takes it away
    bool canClose = true;         // whether the stack may close it now
};

class GuiMgr {
public:
    std::vector<StackedWindow> windows;  // from the bottom; the first is the main battle screen
    int size() const { return int(windows.size()); }

    void push(const std::string& name, const NodePtr& node, std::function<void()> close = {}, bool canClose = true);
    void pop(const std::string& name = "");  // the upper one of that name; "" is the top window
    // Closes all windows above the named one, and calls back if all of them could be closed.
    void popToGui(const std::string& name, const std::function<void()>& callback = {});
    // What the return key does: closes the window at the place (from 1, 0 is the top), passing over hidden ones.
    void popTopGui(int index = 0);
    void popGuiByName(const std::string& name);  // whatever its flag says
    bool CheckGuiExist(const std::string& name) const;
    void setIsCanClose(const std::string& name, bool canClose = true);
    void cleanup();  // forgets all windows and closes none: a new login begins
    void printStack() const;

private:
    StackedWindow* named(const std::string& name);
    bool refused(int index) const;
};
extern GuiMgr mGuiMgr;

// The window stands on the stack for as long as it is on the screen. `close` takes its node away.
void stackWindow(Node& window, const std::string& name, std::function<void()> close = {}, bool canClose = true);

// Shows a layout as a window over the running scene. Nothing behind it reacts. The return key and the layout's cross (a
// `close=""`) call `close`, or take it away if there is none.
std::shared_ptr<Layout> openWindow(const std::string& layout, const std::string& name, std::function<void()> close = {},
                                   bool canClose = true);

// False from the login screen until the player's data has arrived: the return key then does nothing.
inline bool isCanUseAndroidRerturnKey = false;
void ClickReturnBtn();

void loadWindowStack();
