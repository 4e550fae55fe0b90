// The elements of layout files and the functions that build their nodes. layout_theme.cpp builds the parts of the
// theme, and layout.cpp all others.
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/markup.h"

// Font sizes: small print, text, and the main text of a screen.
inline constexpr double SMALL_FONT = 9, TEXT_FONT = 11, MAIN_FONT = 18;

// The least height at which a window's background has a painted lake shore behind the list. In a smaller window, the
// list's texts would cover the shore.
inline constexpr double PAPER_WITH_SHORE = 300;

inline const Colour INK{0x2a, 0x23, 0x20}, PAPER{0xef, 0xe3, 0xc4};

// An XML element of a layout file. It is used while the element's node is built.
struct Element : Attributes {
    Element(const Markup& markup, pugi::xml_node element, int number, Layout& layout, Size within)
        : Attributes(markup, element, number), layout(layout), within(within) {}

    Size sized(double w, double h) { return size("size", within, {w, h}); }
    std::string picture();  // the name of the element's picture; `glyph` names a white glyph, which the tint colours
    Align align(Align otherwise);
    double font(double otherwise);  // the element's font size: "small", "text", "main" or a number of points
    void dress(Label& label);       // sets the label's font, colours and outline
    Layout& layout;
    const Size within;           // the size of the parent
    bool childrenBuilt = false;  // true if the element's own function has built the children
};

struct ElementKind {
    NodePtr (*build)(Element&);
    // The point of an element that its place in the layout refers to: {0, 0} for the lower left corner, otherwise the
    // middle.
    Vec2 anchor{.5, .5};
    bool modal = false;  // true if the element blocks touches for everything behind it
};

// The functions that build windows, buttons, tabs, plates, bars and so on, by element name.
const std::map<std::string_view, ElementKind>& themeParts();
