// Draws scrolling landscapes. Each layer is repeated until it fills the node's width.
#include "engine/effects.h"
#include "engine/painter.h"
#include "engine/recipe.h"

Landscape::Landscape(const std::string& name, Size size) : landscape(name) { this->size = size; }

void Landscape::tick(double seconds) {
    time += seconds;
    if (landscape == weatherOf) return;
    weatherOf = landscape;
    if (auto old = find("weather")) old->remove();
    if (landscape.empty() || landscapeLook(landscape).weather.empty()) return;
    auto weather = add(at(make<Particles>(landscapeLook(landscape).weather), {size.w / 2, size.h + 6}));
    weather->name = "weather";
}

void Landscape::draw(Painter& painter) {
    if (landscape.empty()) return;
    painter.pushClip({0, 0, size.w, size.h});
    for (auto& layer : landscapeLook(landscape).layers) {
        const Size own = pictureSize(layer.picture);
        const double scale = size.h / own.h, width = own.w * scale;
        // Large layers are blurred on purpose: they aren't rendered sharper than at the picture's own size.
        const Region region = pictureRegion(layer.picture, painter.pixelsPerPoint());
        double x = std::fmod((distance * layer.pace + time * layer.drift) * scale, width);
        for (x = x > 0 ? -x : -x - width; x < size.w; x += width) painter.picture(region, {x, 0, width, size.h});
    }
    painter.popClip();
}
