// Draws panels and plates. Panels are backgrounds of any size whose corners aren't stretched. Plates lie behind the
// pictures of items, heroes and skills.
#include "engine/action.h"
#include "engine/label.h"
#include "engine/painter.h"
#include "engine/recipe.h"
#include "engine/sprite.h"
#include "engine/widgets.h"

bool panelExists(const std::string& style) { return recipeOf(style); }

Colour panelLettering(const std::string& style) {
    const Recipe* recipe = recipeOf(style);
    return recipe ? recipe->letters : colourOf("ink");
}

Panel::Panel(const std::string& style, Size size) : style(style) { this->size = size; }

namespace {

// A stretched picture is cut into three parts in each direction. These are their limits in one direction, on the node
// and in the texture.
struct Cuts {
    double at[4];
    int in[4];

    // `edge` and `length` are measured in the picture's points. `scale` converts them to points of the node.
    Cuts(double edge, double length, double scale, double wanted, int pixels) {
        const double shown = edge * scale;
        const int inside = int(std::lround(edge / length * pixels));
        at[0] = 0, at[1] = shown, at[2] = wanted - shown, at[3] = wanted;
        in[0] = 0, in[1] = inside, in[2] = pixels - inside, in[3] = pixels;
    }
};

void drawStretched(Painter& painter, const Region& whole, const Cuts& x, const Cuts& y, double height) {
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect to{x.at[column], height - y.at[row + 1], x.at[column + 1] - x.at[column],
                          y.at[row + 1] - y.at[row]};
            Region part = whole;
            part.x += x.in[column], part.w = x.in[column + 1] - x.in[column];
            part.y += y.in[row], part.h = y.in[row + 1] - y.in[row];
            if (to.w > 0 && to.h > 0 && part.w > 0 && part.h > 0) painter.picture(part, to);
        }
    }
}

void drawPanel(Painter& painter, const std::string& style, Size size) {
    const Size own = pictureSize(style);
    const Recipe* recipe = recipeOf(style);
    const Vec2 slice = recipe ? recipe->slice : Vec2{};
    if (slice == Vec2{}) {
        const double scale = std::max(size.w / own.w, size.h / own.h);
        return painter.picture(pictureRegion(style, painter.pixelsPerPoint(scale), painter.now.grey),
                               {0, 0, size.w, size.h});
    }
    // The edges of a stretched picture keep their width if there is room. If the picture has edges only on two opposite
    // sides, it is scaled to fill the panel in the other direction.
    double scale = 1;
    if (slice.y == 0) scale = size.h / own.h;
    else if (slice.x == 0) scale = size.w / own.w;
    if (slice.x > 0) scale = std::min(scale, size.w / (2 * slice.x));
    if (slice.y > 0) scale = std::min(scale, size.h / (2 * slice.y));
    const Region region = pictureRegion(style, painter.pixelsPerPoint(scale), painter.now.grey);
    drawStretched(painter, region, Cuts(slice.x, own.w, scale, size.w, region.w),
                  Cuts(slice.y, own.h, scale, size.h, region.h), size.h);
}

}  // namespace

void Panel::draw(Painter& painter) { drawPanel(painter, style, size); }

Window::Window(const std::string& style, Size size) : Panel(style, size) {
    onEnter.push_back([this] { shown = 0; });
}

void Window::drawTree(Painter& painter) {
    constexpr double SECONDS = .16;
    if (shown >= SECONDS) return Panel::drawTree(painter);
    const Vec2 full = scale;
    const double clear = opacity, part = shown / SECONDS;
    scale = scale * (.85 + .15 * easePart(Ease::BackOut, part));
    opacity *= std::min(1., part * 2);
    Panel::drawTree(painter);
    scale = full;
    opacity = clear;
}

Plate::Plate(const std::string& picture, int quality, Size size) {
    this->size = size;
    show(picture, quality);
}

void Plate::show(const std::string& picture, int quality) {
    this->picture = picture;
    this->quality = quality;
}

void Plate::write(const std::string& name, const std::string& text, Vec2 place, Vec2 anchor) {
    auto label = std::dynamic_pointer_cast<Label>(find(name));
    if (!label) {
        if (text.empty()) return;
        label = add(at(make<Label>("", std::max(size.h * .27, 8.), colourOf("paper")), place, anchor), 1);
        label->name = name;
        label->edgeWidth = 1.2;
        label->box = {std::max(size.w - 3, 30.), 0};
    }
    label->set(text);
}

void Plate::setCount(const std::string& text) { write("count", text, {size.w - 2, size.h * .14}, {1, .5}); }
void Plate::setLevel(const std::string& text) { write("level", text, {2.5, size.h * .87}, {0, .5}); }

void Plate::setStars(int count) {
    auto row = std::dynamic_pointer_cast<Stars>(find("stars"));
    if (!row) {
        if (count <= 0) return;
        row = add(at(make<Stars>(0, 0, size.h * .27), {size.w / 2, size.h * .06}));
        row->name = "stars";
        row->size = {size.w * .96, row->side};
    }
    row->count = row->of = count;
}

void Plate::draw(Painter& painter) {
    // A hero's portrait covers its plate, so the rim of high qualities is drawn over the portrait. Small plates get a
    // thin line instead, because the rim's studs would cover the face.
    constexpr int RICH = 4, BEST = 6;
    constexpr double SMALL = 30;
    const bool rich = quality >= RICH && quality <= BEST, small = rich && size.h < SMALL;
    if (quality > 0)
        drawPanel(painter, "plate." + std::to_string(std::min(quality, 7)) + (small ? ".small" : ""), size);
    if (picture.empty()) return;
    const bool glyph = picture.starts_with("glyph:");
    const std::string shown = quality > 0 && !glyph ? picture + ":bare" : picture;
    const Size own = pictureSize(shown);
    // A hero's head fills its picture up to the rounded corners. On a small plate the picture is drawn a little
    // smaller, or the head would stick out of the thin line.
    const Recipe* recipe = recipeOf(picture);
    const bool head = recipe && recipe->round > 0;
    const double room = glyph ? .82 : small && head ? .9 : 1;
    const double side = std::min(size.w / own.w, size.h / own.h) * room, w = own.w * side, h = own.h * side;
    const Region region = pictureRegion(shown, painter.pixelsPerPoint(side), painter.now.grey);
    painter.picture(region, {(size.w - w) / 2, (size.h - h) / 2, w, h}, false, false,
                    glyph ? colourOf("paper") : WHITE);
    if (rich) drawPanel(painter, (small ? "line." : "rim.") + std::to_string(quality), size);
}
