// Draws pictures and plain colours.
#include "engine/sprite.h"

#include "engine/director.h"
#include "engine/painter.h"
#include "engine/pictures.h"
#include "engine/sideways.h"

Sprite::Sprite(const std::string& picture) {
    anchor = {.5, .5};
    if (!picture.empty()) show(picture);
}

void Sprite::show(const std::string& name) {
    if (name == picture) return;
    picture = name;
    natural = picture.empty() ? Size{} : pictureSize(picture);
    if (box) fit(*box);
    else size = natural;
}

void Sprite::fit(Size within) {
    box = within;
    double factor = natural.w > 0 && natural.h > 0 ? std::min(within.w / natural.w, within.h / natural.h) : 0;
    size = {natural.w * factor, natural.h * factor};
}

void Sprite::draw(Painter& painter) {
    if (picture.empty() || size.w <= 0 || size.h <= 0) return;
    double stretch = std::max(size.w / natural.w, size.h / natural.h);
    Region region = pictureRegion(picture, painter.pixelsPerPoint(stretch), painter.now.grey);
    if (part == Rect{0, 0, 1, 1}) {
        painter.picture(region, {0, 0, size.w, size.h}, flipX, flipY);
        return;
    }
    // In textures, y counts from the top.
    region.x += int(std::lround(part.x * region.w));
    region.y += int(std::lround((1 - part.y - part.h) * region.h));
    region.w = int(std::lround(part.w * region.w));
    region.h = int(std::lround(part.h * region.h));
    painter.picture(region, {part.x * size.w, part.y * size.h, part.w * size.w, part.h * size.h}, flipX, flipY);
}

Fill::Fill(Colour colour, Size size) : colour(colour) { this->size = size; }

// A rectangle that covers the whole design also covers the extra height of taller devices.
void Fill::draw(Painter& painter) {
    const double more = size == Director::DESIGN ? size.h / 2 : 0;
    const double aside = more > 0 && sceneLiesOnSide() ? more : 0;
    painter.fill({-aside, -more, size.w + 2 * aside, size.h + 2 * more}, colour);
}
