// Nodes that show a picture: sprites, and panels that keep their corners at any size.
#pragma once

#include "engine/node.h"

// Shows a picture by name. Its size is the picture's unless `fit` gives another.
class Sprite : public Node {
public:
    explicit Sprite(const std::string& picture = "");
    void show(const std::string& picture);
    void fit(Size box);  // the largest size that keeps the picture's aspect inside the box
    std::string picture;
    bool flipX = false, flipY = false;
    Rect part{0, 0, 1, 1};  // the part that is shown, for bars that fill by cutting
    void draw(Painter&) override;
};

// A part of the theme at any size: window, ribbon, button, tab, plate, row, toast, card, bar. `assets/pictures/theme.xml`
// says how each style is drawn.
class Panel : public Node {
public:
    explicit Panel(const std::string& style = "card", Size size = {100, 40});
    std::string style;
    void draw(Painter&) override;
};

// One colour over a rectangle: dimmed backgrounds, bars, flashes.
class Fill : public Node {
public:
    explicit Fill(Colour colour = {0, 0, 0, 160}, Size size = {320, 480});
    Colour colour;
    void draw(Painter&) override;
};
