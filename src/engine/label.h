// Text on the screen.
#pragma once

#include "engine/node.h"

enum class Align { Left, Centre, Right };
enum class Typeface : uint8_t { Text, Title };  // the thin brush font of titles is readable only at large sizes

// A line of text or a wrapped text. The label's size follows its text. If the text is too large for `box`, it wraps if
// `wrap` is set, and is drawn smaller. A single line that would become too small to read ends in dots, unless that
// would cut a number.
class Label : public Node {
public:
    explicit Label(const std::string& text = "", double fontSize = 12, Colour colour = {42, 35, 32, 255});
    void set(const std::string& text);
    void set(int64_t number) { set(std::to_string(number)); }

    std::string text;
    double fontSize;
    Colour colour;
    Colour edge{42, 35, 32, 255};
    double edgeWidth = 0;  // the width of the characters' outline in points; 0 for none
    Align align = Align::Centre;
    Typeface face = Typeface::Text;
    bool wrap = false;
    Size box;  // the text's largest width and height; 0 for no limit
    // If true, marks colour the text between them: "获得[sun]金币[/]×3" or "[#ffce24]". "[pic:Items_3.jpg]" shows a
    // small picture in the line.
    bool rich = false;

    Size measure() const;                 // the size of the text as it is drawn; works without a window, too
    double shownSize() const;             // the font size at which the text fits its box
    std::vector<Colour> colours() const;  // the colours of the label's characters, each once
    void draw(Painter&) override;
    void drawTree(Painter&) override;
    std::string words() const override;  // the label's text without its colour marks

protected:
    void tick(double) override;

private:
    struct Lines;
    const Lines& lines() const;
    mutable std::shared_ptr<const Lines> laid;
};

// Returns the width of a text in points, for layouts that measure text before they place it.
double textWidth(const std::string& text, double fontSize);

// A number in the style of fights and counters, such as "numbers.damage" with the text "-1284".
class PictureNumber : public Label {
public:
    explicit PictureNumber(const std::string& style = "numbers.plain", const std::string& text = "");
    void restyle(const std::string& style);
};
