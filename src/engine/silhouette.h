// A figure in one colour: white over one that has been hit, or a little larger behind it as its rim.
#pragma once

#include "engine/figure.h"

class Silhouette : public Node {
public:
    // It moves as the figure does, and stands where a sibling of it would cover it. `rim` is in the figure's points.
    Silhouette(const std::shared_ptr<Figure>& figure, Colour colour, double rim = 0)
        : figure(figure), colour(colour), rim(rim) {}
    void draw(Painter&) override;

private:
    Ref<Figure> figure;
    Colour colour;
    double rim;
};
