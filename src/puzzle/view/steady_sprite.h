// A picture that grows and shrinks all the time. A plain sprite would be drawn anew for each size that it passes; this
// one is drawn once, as sharp as it needs to be at rest.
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
