// Nodes that show pictures: sprites, panels, windows, plates, and plain colours.
#pragma once

#include "engine/node.h"

// Shows a picture by name, placed by its centre. The node has the picture's size unless `fit` sets another.
class Sprite : public Node {
public:
    explicit Sprite(const std::string& picture = "");
    void show(const std::string& picture);
    void fit(Size box);  // shows the picture as large as fits into the box, without distorting it
    std::string picture;
    bool flipX = false, flipY = false;
    Rect part{0, 0, 1, 1};  // the visible part of the picture, for bars that fill up
    void draw(Painter&) override;

private:
    Size natural;             // the picture's own size
    std::optional<Size> box;  // the box of the last `fit`, which also applies to later pictures
};

// A part of the theme at any size: "window", "ribbon", "button.red", "tab", "row", "toast". `assets/pictures/theme.xml`
// describes each style. Selected tabs and cells use the style's name with ".selected".
class Panel : public Node {
public:
    explicit Panel(const std::string& style = "card", Size size = {100, 40});
    std::string style;
    void draw(Painter&) override;
};

// A panel that grows quickly when it appears. That affects only its picture: touches work at once.
class Window : public Panel {
public:
    explicit Window(const std::string& style = "window", Size size = {296, 210});
    void drawTree(Painter&) override;

protected:
    void tick(double seconds) override { shown += seconds; }

private:
    double shown = 0;
};

bool panelExists(const std::string& style);
Colour panelLettering(const std::string& style);  // the colour of text on a panel of this style

// Shows an item, a hero or a skill: a picture on a plate in the colour of its quality, with a count in the corner.
class Plate : public Node {
public:
    explicit Plate(const std::string& picture = "", int quality = 0, Size size = {34, 34});
    void show(const std::string& picture, int quality = 0);
    void setCount(const std::string& text);  // shows a count in the lower right corner; "" for none
    void setLevel(const std::string& text);  // shows a level in the upper left corner
    void setStars(int count);                // shows stars at the lower edge
    std::string picture;
    int quality = 0;  // from 1 (white) to 6 (red); 0 shows the picture with its own background
    void draw(Painter&) override;

private:
    void write(const std::string& name, const std::string& text, Vec2 at, Vec2 anchor);
};

// A rectangle of one colour, for dimmed backgrounds, bars and flashes.
class Fill : public Node {
public:
    explicit Fill(Colour colour = {0, 0, 0, 160}, Size size = {320, 480});
    Colour colour;
    void draw(Painter&) override;
};
