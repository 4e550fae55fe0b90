// The controls of screens: buttons, check boxes, lists, pages, bars, stars and text fields. Also clips and masks.
#pragma once

#include "engine/label.h"
#include "engine/node.h"
#include "engine/sprite.h"

// A button. While pressed, it sinks if its style has a pressed look (NAME.pressed), otherwise it shrinks a little. A
// tap calls `onTap` if that is set, otherwise the handler named by `handler`. Nothing happens if the finger leaves the
// button, or if a list takes the finger to scroll.
class Button : public Node {
public:
    Button() : Button("", "", {60, 24}) {}
    Button(const std::string& style, const std::string& text, Size size);

    std::string style;    // the style of the button's panel; "" for none
    std::string handler;  // the name of the handler that a tap calls
    std::function<void()> onTap;
    std::function<void()> onHold;  // called when the finger rests on the button; the tap then has no effect
    std::function<void()> onText;  // called after `setText`, so that an icon beside the text can move
    std::string sound = "click";   // the sound of a tap; "" is silent
    bool enabled = true;           // a disabled button is grey and takes touches without an effect
    bool selected = false;         // true for the selected tab, or for a switch that is on

    std::string text() const;
    void setText(const std::string& text);
    std::shared_ptr<Label> label() const;  // the text's node, created at the first call
    bool held() const { return pressed; }  // true while a finger presses the button
    std::string face() const;              // the panel style that the button shows now
    Colour lettering(Colour own) const;    // the colour in which a text of the colour `own` is shown now
    void press();                          // presses the button as a tap does, with its sound; tours and tests call it
    void draw(Painter&) override;
    void drawTree(Painter&) override;

private:
    void began();
    void ended();
    bool pressed = false, heldLong = false;
    TimerId holding = 0;
    mutable std::weak_ptr<Label> textNode;
};

// A check box or switch with a text on its right. The handler of its tap sets `selected`.
class CheckBox : public Button {
public:
    CheckBox(const std::string& style = "check", const std::string& text = "", double fontSize = 10);
    void draw(Painter&) override;
};

// Shows its children only inside this node's rectangle.
class Clip : public Node {
public:
    explicit Clip(Size size = {100, 100});
    bool showsAt(Vec2 local) const override { return hit(local); }
    void drawTree(Painter&) override;
};

// A view that the player scrolls by dragging; the content keeps moving for a moment. Add children to `content()`. Their
// places are counted from the content's lower left corner, but offsets from its top left corner.
class ScrollView : public Clip {
public:
    explicit ScrollView(Size size = {300, 200}, bool vertical = true, bool horizontal = false);
    std::shared_ptr<Node> content() const;
    void setContentSize(Size size);
    // Scrolls to a place in the content; {0, 0} is its top left corner.
    void scrollTo(Vec2 offset, bool animated = false);
    Vec2 offset() const;
    bool enabled = true;  // if false, fingers don't move the content
    bool bounce = true;   // if true, the content can be dragged slightly beyond its ends
    bool pinch = false;   // if true, two fingers zoom the content between `minZoom` and `maxZoom`
    double minZoom = 1, maxZoom = 1;
    double zoom() const;
    void setZoom(double factor, Vec2 aroundLocal);
    std::function<void()> onScroll;

protected:
    void tick(double) override;
    virtual void moved() {}  // called when the offset or the content's size has changed
    // Returns the offset at which the content stops after the finger has left it with this speed. None lets the content
    // slow down by itself.
    virtual std::optional<Vec2> rest(Vec2 speed) const { return (void)speed, std::nullopt; }
    struct State;
    std::shared_ptr<State> state;

private:
    Vec2 clamped(Vec2 offset) const;
    void place(Vec2 offset);
    void drag(const Touch& touch);
    void release(const Touch& touch);
    void zoomBy(int finger, Vec2 was);
};

// A list that builds only its visible rows. Rows are numbered from 1.
class TableView : public ScrollView {
public:
    explicit TableView(Size size = {300, 200}, bool sideways = false);
    std::function<int()> count;
    std::function<Size(int row)> rowSize;
    // Makes the node of a row; `old` is a node that may be reused, or null.
    std::function<NodePtr(int row, NodePtr old)> row;
    std::function<void(Node& node, int row)> fill;  // fills the node that `row` returned with the row's content
    int columns = 1;  // how many rows stand side by side, or one below the other in a list that scrolls sideways
    void reload(bool keepOffset = true);
    NodePtr shown(int row) const;       // the node of a visible row, otherwise null
    int rowOf(const Node& node) const;  // the row that a node shows; 0 for other nodes
    void scrollToRow(int row, bool animated = false);

protected:
    void moved() override;

private:
    void build(int row);
    void settle(int row);
    bool sideways;
    std::vector<Rect> places;      // the place of each row, from the content's top left
    std::map<int, NodePtr> built;  // the nodes of the visible rows
    std::vector<NodePtr> spare;
};

// Pages side by side. After a swipe the view stops at a whole page.
class PageView : public ScrollView {
public:
    explicit PageView(Size size = {300, 200});
    void addPage(NodePtr page);
    int page() const;  // the number of the visible page, from 1
    std::function<void(int page)> onPage;

protected:
    void moved() override;
    std::optional<Vec2> rest(Vec2 speed) const override;

private:
    int pages = 0, told = 1;
};

// A bar or ring that shows a progress from 0 to 1.
class Progress : public Node {
public:
    enum Kind { Bar, Ring, Upward };
    explicit Progress(const std::string& style = "bar.jade", Size size = {100, 8}, Kind kind = Bar);
    double part = 0;
    std::string style;
    Kind kind;
    void draw(Painter&) override;
};

// A row of stars, of which the first `count` are bright.
class Stars : public Node {
public:
    explicit Stars(int count = 0, int of = 5, double side = 11);
    int count, of;
    double side;  // the size of a star; in a narrow row stars overlap
    void draw(Painter&) override;
};

// A text field of one line. Tapping it opens the device's keyboard.
class TextField : public Node {
public:
    explicit TextField(Size size = {200, 24}, const std::string& placeholder = "", int maxLength = 0);
    ~TextField() override;
    std::string text;  // the whole text, also while the player is typing
    std::string placeholder;
    int maxLength;  // the most characters that fit into the field; 0 for no limit
    bool masked = false;
    double fontSize = 12;
    Colour colour{42, 35, 32, 255};
    std::string style = "field";  // the style of the field's panel; "" for none
    std::function<void()> onOpen, onClose, onChange;
    void focus();
    void blur();
    bool focused() const { return current() == this; }
    static TextField* current();         // the field that has the keyboard, or null
    void type(const std::string& text);  // adds text as if it was typed, up to `maxLength`
    void backspace();
    std::string composing;  // the unfinished text of the input method
    void draw(Painter&) override;
    std::string words() const override;

protected:
    void tick(double) override;

private:
    double blinking = 0;
};

// Shows its children only where the stencil is opaque, or only elsewhere if `inverted`.
class Mask : public Node {
public:
    explicit Mask(NodePtr stencil = nullptr);
    NodePtr stencil;  // the node that cuts out the visible area; not a child, but advanced together with the mask
    bool inverted = false;
    bool showsAt(Vec2 local) const override;
    void drawTree(Painter&) override;

protected:
    void tick(double) override;
};
