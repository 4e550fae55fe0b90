// Draws figures and effects in their animations into a contact sheet, as the game draws them:
// `figures OUT.png NAME… [-a ANIMATION…] [-n PICTURES] [-s SCALE] [-w CELL] [-h CELL] [-p]`. -p draws portraits.
#include "engine/director.h"
#include "engine/effects.h"
#include "engine/figure.h"
#include "engine/label.h"
#include "engine/painter.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

namespace {

struct Wishes {
    std::string file;
    std::vector<std::string> names, animations;
    int pictures = 1;
    double scale = .5, width = 80, height = 120;
    bool portraits = false;
};

// The first word is always the output file, and any later word that is neither an option nor an
// option's value is a name. A number option at the very end, with no value after it, yields 0.
Wishes readWishes(int count, char** words) {
    Wishes wishes;
    wishes.file = count > 1 ? words[1] : "";
    for (int i = 2; i < count; ++i) {
        const std::string word = words[i];
        const auto next = [&] { return i + 1 < count ? std::atof(words[++i]) : 0; };
        if (word == "-n") wishes.pictures = int(next());
        else if (word == "-s") wishes.scale = next();
        else if (word == "-w") wishes.width = next();
        else if (word == "-h") wishes.height = next();
        else if (word == "-p") wishes.portraits = true;
        else if (word == "-a")
            while (i + 1 < count && words[i + 1][0] != '-') wishes.animations.push_back(words[++i]);
        else wishes.names.push_back(word);
    }
    if (wishes.animations.empty()) wishes.animations.push_back("Standby");
    return wishes;
}

class Portrait : public Node {
public:
    explicit Portrait(const std::string& name) { this->name = name; }
    void draw(Painter& painter) override {
        // The box reaches from -50 to 50, which centres the portrait on its cell.
        painter.picture(
            drawingRegion(
                "portrait/" + name, [&] { return figurePortrait(name); }, {100, 100}, painter.pixelsPerPoint()),
            {-50, 0, 100, 100});
    }
};

// `part` is the share of the animation's length at which the figure is shown. An animation that
// the figure's data lacks is not advanced.
NodePtr subject(const Wishes& wishes, const std::string& name, const std::string& animation, double part) {
    if (wishes.portraits) return make<Portrait>(name);
    auto figure = make<Figure>(name);
    figure->ownClock = true;
    figure->play(animation);
    if (auto known = figure->data->animation(animation)) figure->advance(known->seconds * part);
    return figure;
}

}  // namespace

int main(int count, char** words) {
    const Wishes wishes = readWishes(count, words);
    if (wishes.names.empty())
        return std::puts("figures OUT.png NAME… [-a ANIMATION…] [-n PICTURES] [-s SCALE] [-w CELL] [-h CELL] [-p]"), 2;

    auto scene = make<Node>();
    const int all = int(wishes.names.size() * wishes.animations.size()) * wishes.pictures;
    // With several pictures, each pair of name and animation fills a row of its own. Otherwise up
    // to ten cells share a row, and the division rounds up: 23 cells give 10 columns and 3 rows.
    const int columns = wishes.pictures > 1 ? wishes.pictures : std::min(all, 10), rows = (all + columns - 1) / columns;
    const Size sheet{columns * wishes.width, rows * wishes.height}, design = Director::DESIGN;
    auto board = scene->add(make<Node>());
    // Squeezes the sheet into the design size, separately in each direction. The engine stretches
    // the design to the frame, which has the sheet's proportions, so the figures come out
    // undistorted.
    board->scale = {design.w / sheet.w, design.h / sheet.h};
    board->add(make<Fill>(colourOf("#dccfa8"), sheet));
    int place = 0;
    for (auto& name : wishes.names)
        for (auto& animation : wishes.animations)
            for (int i = 0; i < wishes.pictures; ++i, ++place) {
                auto cell = board->add(make<Node>());
                // Heights count from the bottom, so the first row is placed highest. The 12 points
                // leave room for the label under the figure.
                cell->position = {(place % columns + .5) * wishes.width,
                                  sheet.h - (place / columns + 1) * wishes.height + 12};
                // Spreads the pictures over the animation: five of them stand at about 0, .25, .5,
                // .75 and 1. The max avoids a division by zero for a single picture.
                auto shown = cell->add(subject(wishes, name, animation, (i + .001) / std::max(1, wishes.pictures - 1)));
                shown->scale = {wishes.scale, wishes.scale};
                cell->add(at(make<Label>(i ? animation : name, 6), {0, -6}));
            }
    const double pixels = 2;
    director().frameSize = {sheet.w * pixels, sheet.h * pixels};
    if (!Screen::open(false, director().frameSize)) return 1;
    director().run(scene);
    // A frame of no duration keeps each figure at the moment chosen for it.
    director().frame(0);
    return Screen::capture(wishes.file) ? 0 : 1;
}
