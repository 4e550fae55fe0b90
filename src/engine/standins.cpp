// Plain answers in the place of pictures, panels and layouts until those are there.
#include <SDL.h>
#include <SDL_image.h>

#include "engine/atlas.h"
#include "engine/audio.h"
#include "engine/layout.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

bool pictureExists(const std::string&) { return false; }
Size pictureSize(const std::string&) { return {32, 32}; }
Region pictureRegion(const std::string& name, double, bool) {
    if (auto region = atlas().find(name)) return *region;
    auto surface = SDL_CreateRGBSurfaceWithFormat(0, 64, 64, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(surface, nullptr, 0xff000000 | uint32_t(std::hash<std::string>()(name)));
    Region region = atlas().add(name, surface);
    SDL_FreeSurface(surface);
    return region;
}
int playEffect(const std::string&, bool) { return 0; }
Region drawingRegion(const std::string& name, const std::string& svg, Size points, double scale, bool grey) {
    const std::string key = name + "@" + std::to_string(scale) + (grey ? "g" : "");
    if (auto region = atlas().find(key)) return *region;
    auto surface = IMG_LoadSizedSVG_RW(SDL_RWFromConstMem(svg.data(), int(svg.size())), int(std::ceil(points.w * scale)), 0);
    Region region = atlas().add(key, surface);
    SDL_FreeSurface(surface);
    return region;
}
void releasePictures() {}
const NumberStyle& numberStyle(const std::string&) {
    static const NumberStyle plain{14, WHITE, {42, 35, 32, 255}, 1};
    return plain;
}
void Layout::tick(double) {}
Panel::Panel(const std::string& style, Size size) : style(style) { this->size = size; }
void Panel::draw(Painter& painter) { painter.fill({0, 0, size.w, size.h}, colourOf("bronze")); }
bool panelExists(const std::string&) { return false; }
Colour panelLettering(const std::string&) { return colourOf("ink"); }
void pauseMusic() {}
void resumeMusic() {}
std::shared_ptr<Layout> loadLayout(const std::string&, const std::string&) { return make<Layout>(); }
void playMusic(const std::string&, bool) {}
void setEffectVolume(double) {}
