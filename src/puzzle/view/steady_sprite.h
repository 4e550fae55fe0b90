// A sprite for pictures that grow and shrink all the time. A plain sprite renders its picture anew for each size. This
// one renders it once, in the size that it has at rest.
#pragma once

#include "engine/director.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

namespace puzzle {

class SteadySprite : public Sprite {
public:
    using Sprite::Sprite;
    void draw(Painter& painter) override {
        painter.picture(pictureRegion(picture, director().viewScale().x), {0, 0, size.w, size.h}, flipX, flipY);
    }
};

}  // namespace puzzle
