#include "puzzle/windows/demonstration.h"

#include "engine/action.h"
#include "puzzle/windows/parts.h"
#include "ui/view.h"

namespace puzzle {
namespace {

// The effect of a booster on the small board that demonstrates it. The board's 15 places count from 1, row by row from
// the upper left, five in a row.
struct Demonstration {
    int64_t item;
    std::vector<std::pair<int, int>> swapped;
    std::vector<int> striped, cleared;
};
// clang-format off
const std::array<Demonstration, 5> gui21_Data{{
    {110000002, {{1, 9}, {2, 15}, {3, 11}, {4, 7}, {5, 13}, {6, 14}, {8, 12}}, {}, {}},
    {110000003, {},       {},                             {8}},
    {110000005, {},       {8},                            {}},
    {110000006, {{8, 9}}, {},                             {}},
    {110000011, {},       {2, 3, 4, 7, 8, 9, 12, 13, 14}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15}},
}};
// clang-format on

class DemonstrationView : public View {
public:
    explicit DemonstrationView(const Demonstration& shown) : View("Gui21"), shown(shown) {
        on("XCMenuB18_02", &DemonstrationView::takeEffect);
        showReward(*child<Plate>("booster"), {shown.item, 0});
        repeatEvery(3.2, &DemonstrationView::XCmenu18_01);
    }

private:
    static constexpr int PLACES = 15;
    static Vec2 middleOfPlace(int place) { return {(place - 1) % 5 * 29., (place - 1) / 5 * -29.}; }
    NodePtr piece(int place) const { return child("pieces")->childWithTag(place); }

    // Starts the demonstration anew. The timeline moves the booster to the middle, and then calls `takeEffect`.
    void XCmenu18_01() {
        constexpr std::array<int, PLACES> COLOURS{1, 2, 3, 6, 4, 3, 5, 4, 1, 2, 6, 1, 2, 5, 3};
        child("pieces")->removeChildren();
        for (int place = 1; place <= PLACES; ++place) {
            const auto one = make<Sprite>("Piece." + std::to_string(COLOURS[size_t(place - 1)]));
            one->tag = place;
            one->scale = {.75, .75};
            child("pieces")->add(at(one, middleOfPlace(place)));
        }
        play("Timeline1");
    }

    void takeEffect() {
        for (auto [a, b] : shown.swapped) {
            piece(a)->run(ease(Ease::InOut, moveTo(.5, middleOfPlace(b))));
            piece(b)->run(ease(Ease::InOut, moveTo(.5, middleOfPlace(a))));
        }
        for (int place : shown.striped)
            piece(place)->add(at(make<Sprite>(place % 2 ? "Stripes.column" : "Stripes.row"), {18, 18}));
        for (int place : shown.cleared)
            piece(place)->run(sequence({delay(shown.striped.empty() ? 0 : .7), ease(Ease::BackIn, scaleTo(.35, 0))}));
    }

    const Demonstration& shown;
};

}  // namespace

NodePtr demonstrationOf(int64_t item) {
    const auto found = std::ranges::find(gui21_Data, item, &Demonstration::item);
    return found == gui21_Data.end() ? nullptr : make<DemonstrationView>(*found);
}

}  // namespace puzzle
