// How pictures and the parts of the theme are drawn. Turns the elements of `assets/pictures/*.xml` into SVG.
#pragma once

#include "engine/markup.h"
#include "engine/pictures.h"

// The recipe of one picture: its <picture> element and the elements that it names in "like".
struct Recipe {
    // The XML elements that describe the picture, its own first.
    std::vector<std::pair<const Markup*, pugi::xml_node>> chain;
    std::string n;  // the part of the name that replaces a family's "%d" or "%g": a number or a glyph's name
    int turn = 0;   // the position of the picture's number in its family, from 0
    Size size;
    Vec2 slice;        // the width of the edges that keep their size when the picture is stretched
    double round = 0;  // the radius of the picture's rounded corners
    Colour letters;
    std::optional<Colour> ground;  // the background colour behind text, if that is plain

    std::string value(const std::string& attribute) const;  // an attribute's value; "" if no element has it
    std::string svg(bool bare) const;                       // the content of the <svg> element
};

// Returns the recipe of a picture; null if there is none, which isn't reported.
const Recipe* recipeOf(const std::string& name);

// A layer of a landscape that scrolls. The layer's picture is repeated from left to right.
struct LandscapeLayer {
    std::string picture;
    double pace = 0;   // how far the layer moves for each point that the view scrolls
    double drift = 0;  // how far the layer moves by itself, in points a second
};
struct LandscapeLook {
    std::vector<LandscapeLayer> layers;
    std::string weather;  // the particles that fall from the upper edge, such as snow
};
// Returns the look of a landscape. An unknown name is reported and gives an empty look.
const LandscapeLook& landscapeLook(const std::string& name);
