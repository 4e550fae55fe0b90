// Shows the shape of a figure in one colour: in white over a figure that was hit, or slightly larger behind a figure as
// its outline.
#pragma once

#include "engine/figure.h"

class Silhouette : public Node {
public:
    // Creates the silhouette of a figure, whose movements it follows.
    Silhouette(const std::shared_ptr<Figure>& figure, Colour colour, double rim = 0)
        : figure(figure), colour(colour), rim(rim) {}
    void draw(Painter&) override;

private:
    Ref<Figure> figure;
    Colour colour;
    double rim;
};
