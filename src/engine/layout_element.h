// What an element of a layout becomes. The parts of the theme stand in layout_theme.cpp, everything else in layout.cpp.
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/markup.h"

// The sizes of lettering: small print, text, and the one thing that a screen is about.
inline constexpr double SMALL_FONT = 9, TEXT_FONT = 11, MAIN_FONT = 18;

// The least height of a paper with a shore behind its list. On a lower one it would lie beneath words.
inline constexpr double PAPER_WITH_SHORE = 300;

inline const Colour INK{0x2a, 0x23, 0x20}, PAPER{0xef, 0xe3, 0xc4};

// One element on its way to a node.
struct Element : Attributes {
    Element(const Markup& markup, pugi::xml_node element, int number, Layout& layout, Size within)
        : Attributes(markup, element, number), layout(layout), within(within) {}

    Size sized(double w, double h) { return size("size", within, {w, h}); }
    std::string picture();  // "picture" names a picture, "glyph" a glyph in white, which the tint colours
    Align align(Align otherwise);
    double font(double otherwise);  // "small", "text", "main", or a size in points
    void dress(Label& label);       // its font, colours and outline
    Layout& layout;
    const Size within;           // what stands around it
    bool childrenBuilt = false;  // by the element's own function
};

struct ElementKind {
    NodePtr (*build)(Element&);
    Vec2 anchor{.5,
                .5};     // what stands loosely in its parent begins at the lower left; the rest is placed by its middle
    bool modal = false;  // takes the touches that reach it
};

// Windows, buttons, tabs, plates, bars: by element name.
const std::map<std::string_view, ElementKind>& themeParts();
