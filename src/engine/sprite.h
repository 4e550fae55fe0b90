// Nodes that show a picture: sprites, and panels that keep their corners at any size.
#pragma once

#include "engine/node.h"

// Shows a picture by name, held at its middle. Its size is the picture's unless `fit` gives another.
class Sprite : public Node {
public:
    explicit Sprite(const std::string& picture = "");
    void show(const std::string& picture);
    void fit(Size box);  // the largest size that keeps the picture's aspect inside the box
    std::string picture;
    bool flipX = false, flipY = false;
    Rect part{0, 0, 1, 1};  // the part that is shown, for bars that fill by cutting
    void draw(Painter&) override;

private:
    Size natural;             // of the picture
    std::optional<Size> box;  // the last fit, which also holds for the next picture
};

// A part of the theme at any size: "window", "ribbon", "button.red", "tab", "row", "toast". `assets/pictures/theme.xml`
// says how each style is drawn. A chosen tab or cell has the style's name with ".selected".
class Panel : public Node {
public:
    explicit Panel(const std::string& style = "card", Size size = {100, 40});
    std::string style;
    void draw(Painter&) override;
};

// A panel that springs up when it comes onto the screen. Only the eye sees it: touches find it in its place at once.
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
Colour panelLettering(const std::string& style);  // the colour of words on it

// A picture on the plate of its quality, with a count in its corner: how items, heroes and skills are shown.
class Plate : public Node {
public:
    explicit Plate(const std::string& picture = "", int quality = 0, Size size = {34, 34});
    void show(const std::string& picture, int quality = 0);
    void setCount(const std::string& text);  // in the lower right corner; "" for none
    void setLevel(const std::string& text);  // in the upper left corner
    void setStars(int count);                // on the lower edge
    std::string picture;
    int quality = 0;  // 1 white to 6 red; 0 leaves the picture its own background
    void draw(Painter&) override;

private:
    void write(const std::string& name, const std::string& text, Vec2 at, Vec2 anchor);
};

// One colour over a rectangle: dimmed backgrounds, bars, flashes.
class Fill : public Node {
public:
    explicit Fill(Colour colour = {0, 0, 0, 160}, Size size = {320, 480});
    Colour colour;
    void draw(Painter&) override;
};
