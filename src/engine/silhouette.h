// Shows the shape of a figure in one colour: in white over a figure that was hit, or slightly larger behind a figure as
// its outline.
#pragma once

#include "engine/figure.h"

class Silhouette : public Node {
public:
    // Follows the figure's movements. Add it to the figure's parent, at the figure's place. `rim` is the width of the
    // outline in the figure's points.
    Silhouette(const std::shared_ptr<Figure>& figure, Colour colour, double rim = 0)
        : figure(figure), colour(colour), rim(rim) {}
    void draw(Painter&) override;

private:
    Ref<Figure> figure;
    Colour colour;
    double rim;
};
