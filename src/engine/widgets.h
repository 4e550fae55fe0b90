// What a player presses, drags and reads off: buttons, tabs, lists, bars, text fields.
#pragma once

#include "engine/label.h"
#include "engine/node.h"

// Presses shrink it a little; a tap calls `onTap` if set, else the handler named by `handler`. A finger that slides off
// presses nothing, and a list that begins to scroll takes the finger away.
class Button : public Node {
public:
    Button() : Button("", "", {60, 24}) {}
    Button(const std::string& style, const std::string& text, Size size);

    std::string handler;  // a name of the handler table
    std::function<void()> onTap;
    std::function<void()> onHold;  // after half a second; the tap is then not called
    std::string sound = "click";   // "" is silent
    bool enabled = true;           // a disabled one is grey and takes the touch without an effect
    bool selected = false;         // the chosen tab or switch position
    int priority = 0;

    std::string text() const;
    void setText(const std::string& text);
    std::shared_ptr<Label> label() const;  // the text's node; made when first asked for
    void press();                          // as if tapped, with its sound; what tours and tests call
    std::string words() const override;

private:
    std::weak_ptr<Label> textNode;
};

// Shows a part of its content, which the finger moves with some run-out. `content()` takes the children; it grows from
// the top for vertical views.
class ScrollView : public Node {
public:
    explicit ScrollView(Size size = {300, 200}, bool vertical = true, bool horizontal = false);
    std::shared_ptr<Node> content() const;
    void setContentSize(Size size);
    void scrollTo(Vec2 offset, bool animated = false);  // {0, 0} is the top left
    Vec2 offset() const;
    bool pinch = false;  // two fingers zoom the content between the two factors
    double minZoom = 1, maxZoom = 1;
    double zoom() const;
    void setZoom(double factor, Vec2 aroundLocal);
    std::function<void()> onScroll;
    int priority = 0;
    void drawTree(Painter&) override;

protected:
    void tick(double) override;
    struct State;
    std::shared_ptr<State> state;
};

// A list that builds only the rows that can be seen. Rows count from 1.
class TableView : public ScrollView {
public:
    explicit TableView(Size size = {300, 200});
    std::function<int()> count;
    std::function<Size(int row)> rowSize;
    std::function<NodePtr(int row, NodePtr old)>
        row;  // `old` is a node of another row that may be filled again, or none
    int columns = 1;
    void reload(bool keepOffset = true);
    NodePtr shown(int row) const;  // the node of a row that can be seen, else none
    void scrollToRow(int row, bool animated = false);

protected:
    void tick(double) override;
};

// Pages side by side that snap into place.
class PageView : public ScrollView {
public:
    explicit PageView(Size size = {300, 200});
    void addPage(NodePtr page);
    void goTo(int page, bool animated = true);
    int page() const;  // from 1
    std::function<void(int page)> onPage;

protected:
    void tick(double) override;
};

// A bar or ring that shows a part from 0 to 1.
class Progress : public Node {
public:
    enum Kind { Bar, Ring, Upward };
    explicit Progress(const std::string& style = "bar.jade", Size size = {100, 8}, Kind kind = Bar);
    double part = 0;
    std::string style;
    Kind kind;
    void draw(Painter&) override;
};

// One line that the player types. The device's keyboard opens when it is tapped.
class TextField : public Node {
public:
    explicit TextField(Size size = {200, 24}, const std::string& placeholder = "", int maxLength = 0);
    std::string text;  // the whole text, also while the player is typing
    std::string placeholder;
    int maxLength;  // in characters; 0 for no limit
    bool masked = false;
    double fontSize = 12;
    Colour colour{42, 35, 32, 255};
    std::function<void()> onOpen, onClose, onChange;
    void focus();
    void blur();
    bool focused() const;
    static TextField* current();         // the one that is typed into
    void type(const std::string& text);  // appends as if typed; keeps the limit
    void backspace();
    void draw(Painter&) override;
    std::string words() const override;
};

// Shows its children only inside its rectangle.
class Clip : public Node {
public:
    explicit Clip(Size size = {100, 100});
    void drawTree(Painter&) override;
};

// Shows its children only where the stencil is opaque.
class Mask : public Node {
public:
    explicit Mask(NodePtr stencil = nullptr);
    NodePtr stencil;
    bool inverted = false;
    void drawTree(Painter&) override;
};
