// What a player presses, drags and reads off: buttons, tabs, lists, bars, text fields.
#pragma once

#include "engine/label.h"
#include "engine/node.h"
#include "engine/sprite.h"

// A press lets it sink if its style has a look for that (NAME.pressed), and else shrinks it a little. A tap calls
// `onTap` if set, else the handler named by `handler`. A finger that slides off presses nothing, and a list that begins
// to scroll takes the finger away.
class Button : public Node {
public:
    Button() : Button("", "", {60, 24}) {}
    Button(const std::string& style, const std::string& text, Size size);

    std::string style;    // of its panel; "" shows none
    std::string handler;  // a name of the handler table
    std::function<void()> onTap;
    std::function<void()> onHold;  // once the finger has rested on it; the tap is then not called
    std::function<void()> onText;  // after `setText`: what stands beside the words makes room for them
    std::string sound = "click";   // "" is silent
    bool enabled = true;           // a disabled one is grey and takes the touch without an effect
    bool selected = false;         // the chosen tab or switch position

    std::string text() const;
    void setText(const std::string& text);
    std::shared_ptr<Label> label() const;  // the text's node; made when first asked for
    bool held() const { return pressed; }  // a finger is on it
    std::string face() const;              // the panel that it shows now
    Colour lettering(Colour own) const;    // in which words of that colour are shown on it now
    void press();                          // as if tapped, with its sound; what tours and tests call
    void draw(Painter&) override;
    void drawTree(Painter&) override;

private:
    void began();
    void ended();
    bool pressed = false, heldLong = false;
    TimerId holding = 0;
    mutable std::weak_ptr<Label> textNode;
};

// A box or switch with words on its right. Whoever handles the tap sets `selected`.
class CheckBox : public Button {
public:
    CheckBox(const std::string& style = "check", const std::string& text = "", double fontSize = 10);
    void draw(Painter&) override;
};

// Shows its children only inside its rectangle.
class Clip : public Node {
public:
    explicit Clip(Size size = {100, 100});
    bool showsAt(Vec2 local) const override { return hit(local); }
    void drawTree(Painter&) override;
};

// Shows a part of its content, which the finger moves with some run-out. `content()` takes the children; their places
// count from its lower left corner, and offsets from its top left one.
class ScrollView : public Clip {
public:
    explicit ScrollView(Size size = {300, 200}, bool vertical = true, bool horizontal = false);
    std::shared_ptr<Node> content() const;
    void setContentSize(Size size);
    void scrollTo(Vec2 offset, bool animated = false);  // {0, 0} is the top left
    Vec2 offset() const;
    bool enabled = true;  // whether fingers move it
    bool bounce = true;   // whether it gives way a little beyond its ends
    bool pinch = false;   // two fingers zoom the content between the two factors
    double minZoom = 1, maxZoom = 1;
    double zoom() const;
    void setZoom(double factor, Vec2 aroundLocal);
    std::function<void()> onScroll;

protected:
    void tick(double) override;
    virtual void moved() {}  // the offset or the content's size has changed
    // Where a movement that the finger left with that speed comes to rest; none lets it run out by itself.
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

// A list that builds only the rows that can be seen. Rows count from 1.
class TableView : public ScrollView {
public:
    explicit TableView(Size size = {300, 200}, bool sideways = false);
    std::function<int()> count;
    std::function<Size(int row)> rowSize;
    std::function<NodePtr(int row, NodePtr old)> row;  // `old` is a node that may be filled again, or none
    std::function<void(Node& node, int row)> fill;     // shows a row's contents in the node that `row` gave
    int columns = 1;  // rows beside each other; below each other in one that goes sideways
    void reload(bool keepOffset = true);
    NodePtr shown(int row) const;       // the node of a row that can be seen, else none
    int rowOf(const Node& node) const;  // the other way round; 0 for any other node
    void scrollToRow(int row, bool animated = false);

protected:
    void moved() override;

private:
    void build(int row);
    void settle(int row);
    bool sideways;
    std::vector<Rect> places;      // of each row, from the content's top left
    std::map<int, NodePtr> built;  // the rows that can be seen
    std::vector<NodePtr> spare;
};

// Pages side by side that snap into place.
class PageView : public ScrollView {
public:
    explicit PageView(Size size = {300, 200});
    void addPage(NodePtr page);
    int page() const;  // from 1
    std::function<void(int page)> onPage;

protected:
    void moved() override;
    std::optional<Vec2> rest(Vec2 speed) const override;

private:
    int pages = 0, told = 1;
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

// So many stars of a row, the rest dark.
class Stars : public Node {
public:
    explicit Stars(int count = 0, int of = 5, double side = 11);
    int count, of;
    double side;  // of a star; in a narrow row they overlap
    void draw(Painter&) override;
};

// One line that the player types. The device's keyboard opens when it is tapped.
class TextField : public Node {
public:
    explicit TextField(Size size = {200, 24}, const std::string& placeholder = "", int maxLength = 0);
    ~TextField() override;
    std::string text;  // the whole text, also while the player is typing
    std::string placeholder;
    int maxLength;  // in characters; 0 for no limit
    bool masked = false;
    double fontSize = 12;
    Colour colour{42, 35, 32, 255};
    std::string style = "field";  // of its panel; "" shows none
    std::function<void()> onOpen, onClose, onChange;
    void focus();
    void blur();
    bool focused() const { return current() == this; }
    static TextField* current();         // the one that is typed into
    void type(const std::string& text);  // appends as if typed; keeps the limit
    void backspace();
    std::string composing;  // what the input method is still working on
    void draw(Painter&) override;
    std::string words() const override;

protected:
    void tick(double) override;

private:
    double blinking = 0;
};

// Shows its children only where the stencil is opaque.
class Mask : public Node {
public:
    explicit Mask(NodePtr stencil = nullptr);
    NodePtr stencil;  // in the mask's points; no child, but it keeps the mask's time
    bool inverted = false;
    bool showsAt(Vec2 local) const override;
    void drawTree(Painter&) override;

protected:
    void tick(double) override;
};
