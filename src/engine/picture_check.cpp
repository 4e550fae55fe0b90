#include "engine/picture_check.h"

#include "engine/director.h"
#include "engine/layout.h"
#include "engine/lettering.h"
#include "engine/recipe.h"
#include "engine/sideways.h"
#include "engine/widgets.h"

double contrast(Colour a, Colour b) {
    auto light = [](Colour c) {
        auto linear = [](double v) { return v <= 10.31 ? v / 255 / 12.92 : std::pow((v / 255 + .055) / 1.055, 2.4); };
        return .2126 * linear(c.r) + .7152 * linear(c.g) + .0722 * linear(c.b) + .05;
    };
    return std::max(light(a), light(b)) / std::min(light(a), light(b));
}

namespace {

// Visits the nodes in drawing order and remembers the texts and backgrounds at each place.
class PictureCheck {
public:
    explicit PictureCheck(bool hasEdges) : hasEdges(hasEdges) {}

    // The properties that a node inherits from its parents, such as opacity and tint.
    struct Around {
        Transform toScreen;
        double opacity = 1;
        Colour tint = WHITE;
        bool grey = false;
        const Layout* layout = nullptr;
        const Button* button = nullptr;
        const Node* list = nullptr;
        std::optional<Colour> behindList;
        std::optional<Rect> box, clip;  // the nearest panel, and the visible area inside all clips
    };

    void look(const Node& node, Around around) {
        around.opacity *= node.opacity;
        if (!node.visible) return;
        // Nodes that move or appear only briefly aren't checked, even if they are still invisible.
        const bool leftAlone = isLeftAlone(node, around);
        if (around.opacity < .05 && !leftAlone) return;
        // A window begins here, which covers the texts behind it.
        if (node.touch && node.touch->everywhere && node.touch->swallow) texts.clear();
        if (leftAlone) return showsSomething(node, around.toScreen);
        around.toScreen = node.toParent().within(around.toScreen);
        around.tint = tinted(around.tint, node.tint);
        around.grey |= node.grey;
        const Rect place = boxAround({0, 0, node.size.w, node.size.h}, around.toScreen);

        if (auto* label = dynamic_cast<const Label*>(&node)) lookAtText(*label, around);
        else if (auto* button = dynamic_cast<const Button*>(&node)) lookAtButton(*button, place, around);
        else if (auto* clip = dynamic_cast<const Clip*>(&node)) enterClip(*clip, place, around);
        else if (auto* layout = dynamic_cast<const Layout*>(&node)) enterLayout(*layout, around);
        else lookAtGround(node, place, around);
        for (auto& child : node.children()) look(*child, around);
    }

    // Reports empty areas that are as wide as the screen and higher than an eighth of it.
    void lookForPlainAreas() {
        constexpr int MOST = HEIGHT / 8;
        for (int y = 0, from = 0; y <= HEIGHT; ++y) {
            if (y < HEIGHT && !drawn[size_t(y)]) continue;
            if (y - from > MOST)
                flaws.push_back(latest + ".xml: nothing to see from " + std::to_string(from) + " to " +
                                std::to_string(y) + " of " + std::to_string(HEIGHT));
            from = y + 1;
        }
    }

    std::vector<std::string> flaws;

private:
    static constexpr double READABLE = 4.5, READABLE_WHEN_SHUT = 3;
    // How far a text's box may leave its panel, in points; characters don't fill the box.
    static constexpr double SLACK = 1;
    static constexpr Rect SCREEN{0, 0, Director::DESIGN.w, Director::DESIGN.h};

    // ---- The heights at which something is visible. Plain backgrounds as wide as the screen hide what is behind them

    static constexpr int HEIGHT = int(Director::DESIGN.h);

    void mark(Rect place, bool seen) {
        const Rect shown = common(place, SCREEN);
        if (shown.w <= 0 || shown.h <= 0) return;
        std::fill(drawn.begin() + int(shown.y), drawn.begin() + int(shown.y + shown.h), seen);
    }

    void showsSomething(const Node& node, const Transform& above) {
        const Transform toScreen = node.toParent().within(above);
        if (!node.visible) return;
        if (typeid(node) != typeid(Node) && node.size.h > 0)
            mark(boxAround({0, 0, node.size.w, node.size.h}, toScreen), true);
        for (auto& child : node.children()) showsSomething(*child, toScreen);
    }

    struct Ground {
        Rect place;
        std::optional<Colour> colour;  // the background's plain colour; none if it is a picture
        const Node* list;
    };
    struct Text {
        Rect place;
        std::string words;
        const Node* list;
    };

    static bool isLeftAlone(const Node& node, const Around& around) {
        auto* map = dynamic_cast<const ScrollView*>(&node);
        return node.fleeting || node.ownClock || node.acting() || (around.layout && around.layout->moves(node)) ||
               (map && map->pinch);
    }

    void enterLayout(const Layout& layout, Around& around) {
        around.layout = &layout;
        if (layout.size == Director::DESIGN) latest = layout.file;
    }

    void enterClip(const Clip& clip, Rect place, Around& around) {
        const bool scrolls = dynamic_cast<const ScrollView*>(&clip);
        if (scrolls) {
            around.behindList = groundAt(place.centre(), around);
            around.list = &clip;
        }
        around.box = around.clip = scrolls ? std::nullopt : std::optional(place);
    }

    void lookAtButton(const Button& button, Rect place, Around& around) {
        around.grey |= !button.enabled;
        around.button = &button;
        const bool seen = !button.style.empty();
        if (seen && !dynamic_cast<const CheckBox*>(&button)) {
            lay(button, button.face(), place, around);
            around.box = place;
        }
        if (!hasEdges || around.list) return;
        if (seen ? !holds(SCREEN, place) : !SCREEN.contains(place.centre()))
            report(button, around, "the button " + button.handler + " lies outside the screen");
    }

    void lookAtGround(const Node& node, Rect place, Around& around) {
        if (auto* panel = dynamic_cast<const Panel*>(&node)) {
            lay(node, panel->style, place, around);
            around.box = place;
        } else if (auto* sprite = dynamic_cast<const Sprite*>(&node)) {
            lay(node, sprite->picture, place, around);
        } else if (auto* plate = dynamic_cast<const Plate*>(&node)) {
            lay(node, plate->picture, place, around);
        } else if (auto* fill = dynamic_cast<const Fill*>(&node)) {
            cover(place, fill->colour, around);
        } else if (typeid(node) != typeid(Node)) {
            // Other types of nodes count as pictures, because they may draw anything.
            cover(place, std::nullopt, around);
        }
    }

    void lay(const Node& node, const std::string& picture, Rect place, const Around& around) {
        if (picture.empty()) return;
        if (!pictureExists(picture)) report(node, around, "a stand-in shows for the picture " + picture);
        const Recipe* recipe = recipeOf(picture);
        cover(place, recipe ? recipe->ground : std::nullopt, around);
        // A drawing counts as visible content of the screen, even if text is readable on it.
        if (recipe && recipe->slice == Vec2{}) mark(place, true);
    }

    void cover(Rect place, std::optional<Colour> colour, const Around& around) {
        if (around.clip) place = common(place, *around.clip);
        const bool across = place.w > SCREEN.w * .85;
        if (!across || !colour || colour->a * around.opacity > 250) mark(place, !across || !colour);
        if (colour && colour->a * around.opacity > 250)
            std::erase_if(texts,
                          [&](const Text& text) { return text.list == around.list && holds(place, text.place); });
        if (colour) {
            const auto below = groundAt(place.centre(), around);
            if (below || colour->a * around.opacity > 160)
                colour = shown(*colour, below.value_or(Colour{128, 128, 128}), around);
            else colour.reset();
        }
        grounds.push_back({place, colour, around.list});
    }

    void lookAtText(const Label& label, const Around& around) {
        const std::string words = label.words();
        if (words.find_first_not_of(" \n") == words.npos) return;
        const Size size = label.measure();
        // The empty space above and below the characters of a line.
        const double font = label.shownSize(), blank = font * .15;
        const Transform& t = around.toScreen;
        // A label's `size` is updated only in the next frame after a change of its text, so this works out the
        // difference.
        const Vec2 grown{(size.w - label.size.w) * label.anchor.x, (size.h - label.size.h) * label.anchor.y};
        const Rect place = boxAround({-grown.x, blank - grown.y, size.w, size.h - 2 * blank}, t);
        if (around.clip && !around.clip->overlaps(place)) return;
        auto flaw = [&](const std::string& what) { report(label, around, quoted(words) + " " + what); };

        const double points = font * std::max(std::hypot(t.a, t.b), std::hypot(t.c, t.d));
        if (points < SMALLEST_TEXT - .01) flaw("is only " + figure(points) + " points large");
        if (!label.wrap && !label.rich && label.box.w > 0 && textWidth(label.text, font) > label.box.w + SLACK)
            flaw("has no room, and ends in dots");
        if (hasEdges && !around.list && !holds(SCREEN, place)) flaw("leaves the screen");
        // A text whose centre is outside its panel, such as the caption below a round button, is meant to be there.
        else if (around.box && around.box->contains(place.centre()) && !holds(*around.box, place))
            flaw("leaves its box");
        for (const Text& other : texts) {
            const Rect both = common(place, other.place);
            if (other.list == around.list && both.w > SLACK && both.h > SLACK) flaw("overlaps " + quoted(other.words));
        }
        texts.push_back({place, words, around.list});
        mark(place, true);

        const auto ground = groundAt(place.centre(), around);
        if (!ground) return;
        for (Colour colour : label.colours()) {
            if (label.parent() == around.button && around.button) colour = around.button->lettering(colour);
            const Colour ink = shown(colour, *ground, around);
            double ratio = contrast(ink, *ground);
            if (label.edgeWidth > 0) ratio = std::max(ratio, contrast(ink, shown(label.edge, *ground, around)));
            if (ratio < (around.grey || around.opacity < 1 || around.tint != WHITE ? READABLE_WHEN_SHUT : READABLE))
                flaw("is hard to read: " + code(ink) + " on " + code(*ground) + " is " + figure(ratio) + " to 1");
        }
    }

    // Returns the background colour at a place. Nodes in a list are backgrounds only for texts of the same list.
    std::optional<Colour> groundAt(Vec2 at, const Around& around) const {
        for (auto ground = grounds.rbegin(); ground != grounds.rend(); ++ground)
            if (ground->list == around.list && ground->place.contains(at)) return ground->colour;
        return around.behindList;
    }

    void report(const Node& node, const Around& around, const std::string& what) {
        const std::string line = (around.layout ? around.layout->file + ".xml" : "no layout") +
                                 (node.name.empty() ? "" : ", " + node.name) + ": " + what;
        if (!std::ranges::count(flaws, line)) flaws.push_back(line);
    }

    // ---- Rectangles, colours and texts

    static Rect boxAround(Rect rect, const Transform& t) {
        const Vec2 middle = t.apply(rect.centre());
        const double w = std::abs(t.a * rect.w) + std::abs(t.c * rect.h),
                     h = std::abs(t.b * rect.w) + std::abs(t.d * rect.h);
        return {middle.x - w / 2, middle.y - h / 2, w, h};
    }
    static Rect common(Rect a, Rect b) {
        const double x = std::max(a.x, b.x), y = std::max(a.y, b.y);
        return {x, y, std::min(a.x + a.w, b.x + b.w) - x, std::min(a.y + a.h, b.y + b.h) - y};
    }
    static bool holds(Rect outer, Rect inner) {
        const Rect both = common(outer, inner);
        return both.w >= inner.w - SLACK && both.h >= inner.h - SLACK;
    }

    static Colour tinted(Colour c, Colour tint) {
        return {uint8_t(c.r * tint.r / 255), uint8_t(c.g * tint.g / 255), uint8_t(c.b * tint.b / 255), c.a};
    }
    // Returns a colour as it looks when it is painted over another one.
    static Colour shown(Colour c, Colour below, const Around& around) {
        if (around.grey) c.r = c.g = c.b = uint8_t((c.r * 77 + c.g * 151 + c.b * 28) / 256);
        c = tinted(c, around.tint);
        auto mixed = [part = c.a / 255. * around.opacity](double from, double to) {
            return uint8_t(std::lround(std::lerp(from, to, part)));
        };
        return {mixed(below.r, c.r), mixed(below.g, c.g), mixed(below.b, c.b)};
    }

    static std::string quoted(const std::string& words) {
        constexpr size_t MOST = 16;
        std::u32string signs = signsOf(words);
        std::erase(signs, U'\n');
        return '"' + textOf(signs.substr(0, MOST)) + (signs.size() > MOST ? "…\"" : "\"");
    }
    static std::string figure(double value) {
        char text[16];
        std::snprintf(text, sizeof text, "%.1f", std::floor(value * 10) / 10);
        return text;
    }
    static std::string code(Colour c) {
        char text[8];
        std::snprintf(text, sizeof text, "#%02x%02x%02x", c.r, c.g, c.b);
        return text;
    }

    const bool hasEdges;
    std::array<bool, HEIGHT> drawn{};
    std::string latest;  // the layout of the latest screen or window
    std::vector<Ground> grounds;
    std::vector<Text> texts;  // the uncovered texts of the latest window
};

}  // namespace

std::vector<std::string> pictureFlaws() {
    PictureCheck check(true);
    if (auto scene = director().scene()) check.look(*scene, {});
    check.look(*director().overlay(), {});
    if (!sceneLiesOnSide()) check.lookForPlainAreas();
    return check.flaws;
}

std::vector<std::string> pictureFlaws(const Node& layout) {
    PictureCheck check(layout.size == Director::DESIGN);
    check.look(layout, {.toScreen = layout.toParent().inverse()});
    return check.flaws;
}
