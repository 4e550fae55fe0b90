// How a picture or a part of the theme is drawn: the elements of `assets/pictures/*.xml`, put together as SVG.
#pragma once

#include "engine/markup.h"
#include "engine/pictures.h"

// One <picture> with what it takes over from others by "like", and its number in a family.
struct Recipe {
    std::vector<std::pair<const Markup*, pugi::xml_node>> chain;  // itself first
    std::string n;  // what stands in the place of a family's "%d": digits, or a glyph's name for "%g"
    int turn = 0;   // the number, counted from the family's first
    Size size;
    Vec2 slice;        // what keeps its size at the edges when the picture is stretched
    double round = 0;  // radius of the corners that are cut off what the drawing puts there
    Colour letters;
    std::optional<Colour> ground;  // of a picture that is plain where words stand on it

    std::string value(const std::string& attribute) const;  // "" if none of the chain has it
    std::string svg(bool bare) const;                       // what stands inside <svg>
};

// None for a name that has no recipe; nothing is reported.
const Recipe* recipeOf(const std::string& name);

// A picture of a landscape, as wide as it repeats.
struct LandscapeLayer {
    std::string picture;
    double pace = 0;   // how far it passes for each point of the way
    double drift = 0;  // and by itself, points a second
};
struct LandscapeLook {
    std::vector<LandscapeLayer> layers;
    std::string weather;  // particles that fall from its upper edge
};
// Empty for an unknown one, which is reported.
const LandscapeLook& landscapeLook(const std::string& name);
