// The elements of layout files and the functions that build their nodes. layout_theme.cpp builds the parts of the
// theme, and layout.cpp all others.
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/markup.h"

// Font sizes: small print, text, and the main text of a screen.
inline constexpr double SMALL_FONT = 9, TEXT_FONT = 11, MAIN_FONT = 18;

// The least height of a window's paper that shows a shore behind its list. On a lower paper, texts would cover the
// shore.
inline constexpr double PAPER_WITH_SHORE = 300;

inline const Colour INK{0x2a, 0x23, 0x20}, PAPER{0xef, 0xe3, 0xc4};

// One element of a layout file while its node is built.
struct Element : Attributes {
    Element(const Markup& markup, pugi::xml_node element, int number, Layout& layout, Size within)
        : Attributes(markup, element, number), layout(layout), within(within) {}

    Size sized(double w, double h) { return size("size", within, {w, h}); }
    std::string picture();  // the name of the element's picture; `glyph` names a white glyph, which the tint colours
    Align align(Align otherwise);
    double font(double otherwise);  // "small", "text", "main", or a size in points
    void dress(Label& label);       // sets the label's font, colours and outline
    Layout& layout;
    const Size within;           // the size of the parent
    bool childrenBuilt = false;  // true if the element's own function has built the children
};

struct ElementKind {
    NodePtr (*build)(Element&);
    // {0, 0} for elements that are placed by their lower left corner; all others are placed by their middle.
    Vec2 anchor{.5, .5};
    bool modal = false;  // blocks touches for the nodes behind it
};

// The functions that build windows, buttons, tabs, plates, bars and so on, by element name.
const std::map<std::string_view, ElementKind>& themeParts();
