// Text on the screen.
#pragma once

#include "engine/node.h"

enum class Align { Left, Centre, Right };
enum class Typeface : uint8_t { Text, Title };  // the thin brush of the game's name reads well only when it is large

// One line or a wrapped text. Its size follows the text. Text too large for `box` wraps if `wrap` is set, and is drawn
// smaller. A single line that would get too small to read ends in dots, unless that would cut a number.
class Label : public Node {
public:
    explicit Label(const std::string& text = "", double fontSize = 12, Colour colour = {42, 35, 32, 255});
    void set(const std::string& text);
    void set(int64_t number) { set(std::to_string(number)); }

    std::string text;
    double fontSize;
    Colour colour;
    Colour edge{42, 35, 32, 255};
    double edgeWidth = 0;  // outline in points; 0 draws none
    Align align = Align::Centre;
    Typeface face = Typeface::Text;
    bool wrap = false;
    Size box;  // 0 in a direction leaves it free
    // Text between marks takes their colour: "获得[sun]金币[/]×3" or "[#ffce24]"; "[pic:Items_3.jpg]" shows a small
    // picture in the line.
    bool rich = false;

    Size measure() const;                 // what the text takes with all of the above; also without a window
    double shownSize() const;             // of the font, once the text fits its box
    std::vector<Colour> colours() const;  // of its signs, each once
    void draw(Painter&) override;
    void drawTree(Painter&) override;
    std::string words() const override;  // without marks

protected:
    void tick(double) override;

private:
    struct Lines;
    const Lines& lines() const;
    mutable std::shared_ptr<const Lines> laid;
};

// The width of a text in points, for layouts that measure before they place.
double textWidth(const std::string& text, double fontSize);

// Digits and signs in the lettering of fights and counters: "numbers.damage" with the text "-1284".
class PictureNumber : public Label {
public:
    explicit PictureNumber(const std::string& style = "numbers.plain", const std::string& text = "");
    void restyle(const std::string& style);
};
