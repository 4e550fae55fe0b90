// Breaks texts into lines, fits them into their box and draws them character by character.
#include "engine/label.h"

#include "engine/lettering.h"
#include "engine/painter.h"
#include "engine/pictures.h"

namespace {
struct PlacedSign {
    char32_t code;
    double width;  // the character's width, where 1 is the font's size
    std::optional<Colour> colour;
    std::string picture;  // a picture that is shown instead of a character
    Vec2 pen;             // the character's place on the text's base line, in points
};

constexpr double PICTURE_HEIGHT = 1.1;  // the height of a picture in a text, where 1 is the font's size
// Points by which outlined characters are thickened, since the outline would hide the thin strokes of the brush font.
constexpr double OUTLINED_WEIGHT = .1;

// Splits a text into characters and reads its marks: "[#ffce24]", "[jade]", "[/]" and "[pic:NAME]". Other brackets are
// text.
std::vector<PlacedSign> readMarks(const std::string& text, bool rich, Typeface face) {
    std::vector<PlacedSign> signs;
    std::optional<Colour> colour;
    auto write = [&](std::string_view plain) {
        for (char32_t code : signsOf(plain))
            if (code != '\r') signs.push_back({code, code == '\n' ? 0 : glyphWidth(code, face), colour});
    };
    size_t from = 0;
    while (rich) {
        size_t open = text.find('[', from), close = text.find(']', open);
        if (close == text.npos) break;
        std::string mark = text.substr(open + 1, close - open - 1);
        const bool coloured = mark.starts_with('#') || isInPalette(mark);
        bool known = mark == "/" || coloured || mark.starts_with("pic:");
        write(std::string_view(text).substr(from, (known ? open : open + 1) - from));
        from = (known ? close : open) + 1;
        if (mark == "/") colour.reset();
        else if (coloured) colour = colourOf(mark);
        else if (known) {
            Size size = pictureSize(mark.substr(4));
            signs.push_back({0, PICTURE_HEIGHT * size.w / std::max(size.h, 1.0), colour, mark.substr(4)});
        }
    }
    write(std::string_view(text).substr(from));
    return signs;
}

bool mayBreakBetween(char32_t left, char32_t right) {
    constexpr std::u32string_view CLOSING = U"，。！？；：、）】》」”’…,.!?;:)]%", OPENING = U"（【《「“‘([";
    if (right == ' ' || CLOSING.find(right) != CLOSING.npos || OPENING.find(left) != OPENING.npos) return false;
    // A line may break beside pictures and Chinese characters.
    auto stands = [](char32_t code) { return code == 0 || code >= 0x2e80; };
    return left == ' ' || stands(left) || stands(right);
}

struct Line {
    size_t begin, end;
    double width;
};

double widthOf(const std::vector<PlacedSign>& signs, size_t begin, size_t end) {
    while (end > begin && signs[end - 1].code == ' ') --end;
    double sum = 0;
    for (size_t i = begin; i < end; ++i) sum += signs[i].width;
    return sum;
}

// Breaks a text into lines of at most the given width (1 is the font's size). A single character may be wider.
std::vector<Line> breakLines(const std::vector<PlacedSign>& signs, double most) {
    std::vector<Line> lines;
    for (size_t begin = 0;; begin = lines.back().end + (signs[lines.back().end].code == '\n')) {
        size_t end = begin, chance = begin;
        for (double width = 0; end < signs.size() && signs[end].code != '\n'; width += signs[end++].width) {
            if (end == begin) continue;
            if (mayBreakBetween(signs[end - 1].code, signs[end].code)) chance = end;
            if (signs[end].code == ' ' || width + signs[end].width <= most + 1e-9) continue;
            if (chance > begin) end = chance;
            break;
        }
        lines.push_back({begin, end, widthOf(signs, begin, end)});
        if (end == signs.size()) return lines;
    }
}

// Breaks a text into lines and avoids a last line of only one or two characters: it makes the other lines narrower as
// long as that adds no line.
std::vector<Line> breakEvenly(const std::vector<PlacedSign>& signs, double most) {
    constexpr double SHORTEST = 3.5;
    std::vector<Line> lines = breakLines(signs, most);
    auto endsLost = [&] {
        const Line& last = lines.back();
        return last.begin > 0 && signs[last.begin - 1].code != '\n' && last.width < SHORTEST;
    };
    for (double width = most - 1; width > most - SHORTEST && width > SHORTEST && endsLost(); --width) {
        auto narrower = breakLines(signs, width);
        if (narrower.size() > lines.size()) break;
        lines = std::move(narrower);
    }
    return lines;
}
}  // namespace

struct Label::Lines {
    // The label's values from which the lines were made.
    std::string text;
    double fontSize;
    Align align;
    Typeface face;
    bool wrap, rich;
    Size box;

    double shownSize = 0;  // the font size at which the text fits
    std::vector<PlacedSign> signs;
    Size size;

    bool fits(const Label& label) const {
        return text == label.text && fontSize == label.fontSize && align == label.align && face == label.face &&
               wrap == label.wrap && rich == label.rich && box == label.box;
    }

    // Cuts a long single line and ends it in dots if it would otherwise become too small to read. Numbers are never
    // cut, because a part of a number is a different number.
    void shorten() {
        const double most = box.w / SMALLEST_TEXT, dots = glyphWidth(U'…', face);
        if (wrap || rich || box.w <= 0 || fontSize < SMALLEST_TEXT || widthOf(signs, 0, signs.size()) <= most) return;
        auto end = signs.begin();
        for (double width = dots; width + end->width <= most; ++end) width += end->width;
        auto mustStay = [](const PlacedSign& sign) { return sign.code <= '9' && sign.code != ' '; };
        if (text.find('\n') != text.npos || std::any_of(end, signs.end(), mustStay)) return;
        signs.erase(end, signs.end());
        signs.push_back({U'…', dots, {}});
    }

    void lay() {
        signs = readMarks(text, rich, face);
        shorten();
        std::vector<Line> lines;
        // Finds the font size at which the text fits. Wrapped text is tried in small steps, because each size breaks
        // the lines anew. A single line is scaled at once.
        shownSize = fontSize;
        for (bool fitted = false; !fitted;) {
            lines = breakEvenly(signs, wrap && box.w > 0 ? box.w / shownSize : INFINITY);
            double widest = 0;
            for (auto& line : lines) widest = std::max(widest, line.width);
            size = {widest * shownSize, double(lines.size()) * LINE_HEIGHT * shownSize};
            double room = 1;
            if (box.w > 0 && size.w > box.w) room = box.w / size.w;
            if (box.h > 0 && size.h > box.h) room = std::min(room, box.h / size.h);
            fitted = room >= 1 - 1e-9 || shownSize < 1;
            if (!fitted) shownSize *= wrap ? std::max(room, .95) : room;
        }
        double top = size.h;
        for (auto& line : lines) {
            double spare = size.w - line.width * shownSize;
            double x = align == Align::Left ? 0 : align == Align::Right ? spare : spare / 2;
            for (size_t i = line.begin; i < line.end; ++i) {
                signs[i].pen = {x, top - (LINE_HEIGHT - BASELINE) * shownSize};
                x += signs[i].width * shownSize;
            }
            top -= LINE_HEIGHT * shownSize;
        }
    }
};

Label::Label(const std::string& text, double fontSize, Colour colour) : text(text), fontSize(fontSize), colour(colour) {
    anchor = {.5, .5};
    size = measure();
}

void Label::set(const std::string& text) {
    this->text = text;
    size = measure();
}

const Label::Lines& Label::lines() const {
    if (!laid || !laid->fits(*this)) {
        auto lines = std::make_shared<Lines>(Lines{text, fontSize, align, face, wrap, rich, box});
        lines->lay();
        laid = lines;
    }
    return *laid;
}

Size Label::measure() const { return lines().size; }
double Label::shownSize() const { return lines().shownSize; }

std::vector<Colour> Label::colours() const {
    std::vector<Colour> found;
    for (auto& sign : lines().signs)
        if (const Colour own = sign.colour.value_or(colour); sign.code > ' ' && !std::ranges::count(found, own))
            found.push_back(own);
    return found;
}

// Updates the size, since the label's fields may have been changed directly.
void Label::tick(double) { size = measure(); }

void Label::drawTree(Painter& painter) {
    size = measure();
    Node::drawTree(painter);
}

void Label::draw(Painter& painter) {
    double density = painter.pixelsPerPoint(), pixels = lines().shownSize * density;
    auto write = [&](double thicker, bool asEdge) {
        for (auto& sign : lines().signs) {
            if (sign.code <= ' ') continue;
            GlyphPicture glyph = glyphPicture(sign.code, face, pixels, thicker * density);
            Vec2 pen = painter.onPixel(sign.pen);
            painter.picture(glyph.region,
                            {pen.x + glyph.left / density, pen.y + glyph.bottom / density, glyph.region.w / density,
                             glyph.region.h / density},
                            false, false, asEdge ? edge : sign.colour.value_or(colour));
        }
    };
    if (edgeWidth > 0) write(edgeWidth, true);
    write(edgeWidth > 0 ? OUTLINED_WEIGHT : 0, false);
    double height = PICTURE_HEIGHT * lines().shownSize;
    for (auto& sign : lines().signs)
        if (!sign.picture.empty())
            painter.picture(
                pictureRegion(sign.picture, density * height / pictureSize(sign.picture).h, painter.now.grey),
                {sign.pen.x, sign.pen.y - BASELINE * lines().shownSize, sign.width * lines().shownSize, height});
}

std::string Label::words() const {
    if (!rich) return text;
    std::u32string plain;
    for (auto& sign : lines().signs)
        if (sign.code) plain += sign.code;
    return textOf(plain);
}

double textWidth(const std::string& text, double fontSize) { return Label(text, fontSize).size.w; }

PictureNumber::PictureNumber(const std::string& style, const std::string& text) {
    restyle(style);
    set(text);
}

void PictureNumber::restyle(const std::string& style) {
    const NumberStyle& look = numberStyle(style);
    fontSize = look.size;
    colour = look.colour;
    edge = look.edge;
    edgeWidth = look.edgeWidth;
}
