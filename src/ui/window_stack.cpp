#include "ui/window_stack.h"

#include "engine/director.h"
#include "engine/layout_element.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "host/log.h"

GuiMgr mGuiMgr;

StackedWindow* GuiMgr::named(const std::string& name) {
    auto found = std::find_if(windows.rbegin(), windows.rend(), [&](auto& window) { return window.name == name; });
    return found == windows.rend() ? nullptr : &*found;
}

// Lets only the uppermost window darken what is behind it. Several dark layers would leave little to see.
static void shadeOnce(const std::vector<StackedWindow>& windows) {
    bool shaded = false;
    for (auto& window : windows | std::views::reverse) {
        if (!window.node || !window.node->visible) continue;
        for (auto& child : window.node->children()) {
            auto* shade = dynamic_cast<Fill*>(child.get());
            if (shade && shade->colour == Fill().colour) shade->opacity = std::exchange(shaded, true) ? 0 : 1;
        }
    }
}

void GuiMgr::push(const std::string& name, const NodePtr& node, std::function<void()> close, bool canClose) {
    dlog("GuiMgr:push name :%s", name.c_str());
    canClose = canClose && close;
    windows.push_back({name, node, std::move(close), canClose});
    shadeOnce(windows);
    for (auto& call : onChange) call();
    printStack();
}

void GuiMgr::pop(const std::string& name, const Node* node) {
    dlog("GuiMgr:pop name :%s", name.c_str());
    if (windows.empty()) return dlog("Scene stack is empty !");
    if (node)
        std::erase_if(windows, [&](auto& window) { return window.name == name && window.node.lock().get() == node; });
    else if (name.empty()) windows.pop_back();
    else if (auto window = named(name)) windows.erase(windows.begin() + (window - windows.data()));
    shadeOnce(windows);
    for (auto& call : onChange) call();
    printStack();
}

// Returns true if the stack may not close the window, and logs the reason.
bool GuiMgr::refused(int index) const {
    auto& window = windows[size_t(index - 1)];
    if (window.close && window.canClose) return false;
    dlog(window.close ? "当前界面还不能关闭" : "存在无法自动关闭的界面，需要手动关闭");
    printStackByIndex(index);
    return true;
}

void GuiMgr::popToGui(const std::string& name, const std::function<void()>& callback) {
    auto target = named(name);
    if (!target) return dlog("No Gui named: %s", name.c_str());
    const int place = int(target - windows.data()) + 1;
    if (place == size()) dlog("当前界面就是目标界面，不执行关闭函数，只执行回调函数");
    else dlog("Pop to Gui name: %s index: %d", name.c_str(), place);
    // Closing a window removes its own entry from the stack, so the places below don't change.
    for (int index = size(); index > place; --index) {
        if (index > size()) continue;  // this window was closed together with the one above it
        if (refused(index)) return printStack();
        auto window = windows[size_t(index - 1)];
        if (window.node->visible) window.close();
        else dlog("当前界面 isVisible :false 直接操作下一个界面");
    }
    if (callback) callback();
    printStack();
}

void GuiMgr::popTopGui(int index) {
    if (index <= 0) index = size();
    for (; index > 0; --index) {
        if (refused(index)) return printStack();
        auto window = windows[size_t(index - 1)];
        if (!window.node->visible) continue;
        window.close();
        return printStack();
    }
    dlog("Gui stack is empty !");
}

void GuiMgr::popGuiByName(const std::string& name) {
    dlog("popGuiByName name:%s", name.c_str());
    auto window = named(name);
    if (!window || !window->close) return;
    dlog("name exist isCanClose:%d", window->canClose);
    auto close = window->close;
    close();
}

bool GuiMgr::CheckGuiExist(const std::string& name) const { return const_cast<GuiMgr*>(this)->named(name); }

void GuiMgr::setIsCanClose(const std::string& name, bool canClose) {
    if (auto window = named(name)) window->canClose = canClose && window->close;
}

void GuiMgr::cleanup() {
    dlog("GuiMgr:cleanup");
    windows.clear();
}

static void printWindow(int index, const StackedWindow& window) {
    dlog("%d [Name: %s] [Close: %d] [IsCanClose: %d] [IsVisible: %d]", index, window.name.c_str(), bool(window.close),
         window.canClose, window.node->visible);
}

void GuiMgr::printStackByIndex(int index) const {
    dlog("printStackByIndex");
    if (index >= 1 && index <= size()) printWindow(index, windows[size_t(index - 1)]);
}

void GuiMgr::printStack() const {
    if (!logDebug) return;
    const std::string line(74, '=');
    dlog("%s\n--GuiMgr--\nsize : %d", line.c_str(), size());
    for (int i = size(); i > 0; --i) printWindow(i, windows[size_t(i - 1)]);
    dlog("%s", line.c_str());
}

bool keepsTouchesAway(const Node& node) {
    if (!node.visible) return false;
    if (node.touch && node.touch->everywhere && node.touch->swallow) return true;
    return std::ranges::any_of(node.children(), [](const NodePtr& child) { return keepsTouchesAway(*child); });
}

bool isCovered(const Node& node) {
    if (keepsTouchesAway(*director().overlay())) return true;
    for (const Node* inner = &node; const Node* outer = inner->parent(); inner = outer) {
        const auto& siblings = outer->children();
        auto above = std::ranges::find(siblings, inner, [](const NodePtr& child) { return child.get(); });
        if (std::any_of(std::next(above), siblings.end(),
                        [](const NodePtr& child) { return keepsTouchesAway(*child); }))
            return true;
    }
    return false;
}

bool isInSight(const Node& node, Vec2 at) {
    for (const Node* above = node.parent(); above; above = above->parent())
        if (!above->showsAt(above->toLocal(at))) return false;
    return true;
}

void stretchWindow(Node& window, double height, double by) {
    window.size.h += by;
    for (auto& member : window.children()) {
        auto* panel = dynamic_cast<Panel*>(member.get());
        const bool paper = panel && panel->style == "paper" && panel->anchor == Vec2{};
        if (paper) {
            for (auto& hills : member->children()) hills->size.h *= 1 + by / member->size.h;
            member->size.h += by;
            // The window's background shows hills. Behind a list, it can also show a shore in front of them.
            const bool shore = member->children().size() > 1;
            if (shore) member->children().back()->visible = member->size.h >= PAPER_WITH_SHORE;
        } else if (member->position.y > height) {
            member->position.y += by;
        }
    }
}

void writeInWindow(Label& label, const std::string& text) {
    constexpr double LONG_TEXT_FONT = 11.5, MOST_GROWTH = 260;
    const double room = std::exchange(label.box.h, 0);
    label.set(text);
    if (label.size.h > room) {  // a long text is set as paragraphs, not as a headline
        label.fontSize = std::min(label.fontSize, LONG_TEXT_FONT);
        label.align = Align::Left;
    }
    const double more = std::clamp(label.measure().h - room, 0., MOST_GROWTH);
    label.box.h = room + more;
    if (label.parent()) stretchWindow(*label.parent(), label.position.y, more);
    label.position.y += more / 2;
}

static const StackedWindow* topWindow() {
    auto top = std::find_if(mGuiMgr.windows.rbegin(), mGuiMgr.windows.rend(),
                            [](auto& window) { return window.node->visible; });
    return top == mGuiMgr.windows.rend() ? nullptr : &*top;
}

bool returnKeyClosesAWindow() {
    const StackedWindow* top = topWindow();
    return isCanUseAndroidRerturnKey && top && top->canClose && !isCovered(*top->node);
}

void ClickReturnBtn() {
    if (returnKeyClosesAWindow()) mGuiMgr.popTopGui();
    else if (isCanUseAndroidRerturnKey && !topWindow()) leaveSceneByKey();
}
