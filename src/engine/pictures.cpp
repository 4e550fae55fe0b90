// Renders pictures when they are first needed and keeps them in the atlas.
#include "engine/pictures.h"

#include <SDL_image.h>

#include <filesystem>
#include <fstream>
#include <future>

#include "engine/atlas.h"
#include "engine/fault.h"
#include "engine/files.h"
#include "engine/recipe.h"

namespace {

constexpr std::string_view GLYPH = "glyph:", PHOTO = "file:", BARE = ":bare";
constexpr Size STAND_IN{32, 32};
constexpr const char* STAND_IN_SVG =
    "<rect x='1' y='1' width='30' height='30' rx='4' fill='#b23a2a' stroke='#efe3c4' stroke-width='1.5'/>"
    "<path d='M9,9 l14,14 M23,9 l-14,14' stroke='#efe3c4' stroke-width='3'/>";

// The icons ("glyphs") of the icon set, from a file that the build makes. Each line of the file has a name, a tab and
// an SVG path.
const std::unordered_map<std::string, std::string>& glyphs() {
    static const auto all = [] {
        std::unordered_map<std::string, std::string> all;
        std::ifstream file(assetPath("glyphs.txt"));
        if (!file) reportFault("glyphs.txt", "missing; build the target \"glyphs\"");
        for (std::string name, path; std::getline(file, name, '\t') && std::getline(file, path);) all[name] = path;
        return all;
    }();
    return all;
}

std::string glyphSvg(const std::string& name) {
    auto path = glyphPath(name);
    if (path) return "<g transform='scale(.0625)'><path fill='#ffffff' d='" + *path + "'/></g>";
    reportFault("glyph:" + name, "no such glyph");
    return STAND_IN_SVG;
}

// A picture's name, split into the recipe by which the picture is drawn and the ending ":bare". Pictures with that
// ending are drawn without their background.
struct Wanted {
    const Recipe* recipe = nullptr;
    bool bare = false;
};

Wanted wanted(const std::string& name) {
    if (!name.ends_with(BARE)) return {recipeOf(name), false};
    return {recipeOf(name.substr(0, name.size() - BARE.size())), true};
}

// Replaces the palette's colour names in an SVG text by their codes, because SDL's SVG reader doesn't know them.
std::string inPalette(const std::string& svg) {
    std::string out;
    size_t done = 0;
    for (size_t at = 0; (at = svg.find('=', at)) != std::string::npos; ++at) {
        const std::string_view before = std::string_view(svg).substr(0, at);
        if (!before.ends_with(" fill") && !before.ends_with(" stroke") && !before.ends_with(" stop-color")) continue;
        const size_t begin = at + 2, end = svg.find(svg[at + 1], begin);
        if (end == std::string::npos) break;
        const std::string word = svg.substr(begin, end - begin);
        if (word.empty() || word[0] == '#' || word == "none" || word.starts_with("url") || word.starts_with("rgb"))
            continue;
        const Colour colour = colourOf(word);
        char code[8];
        std::snprintf(code, sizeof code, "#%02x%02x%02x", colour.r, colour.g, colour.b);
        out.append(svg, done, begin - done).append(code);
        done = end;
    }
    return out.append(svg, done);
}

std::string wholeSvg(const std::string& inside, Size points, double scale) {
    const double w = std::max(1., std::ceil(points.w * scale)), h = std::max(1., std::ceil(points.h * scale));
    char head[200];
    std::snprintf(head, sizeof head,
                  "<svg xmlns='http://www.w3.org/2000/svg' width='%g' height='%g'><g transform='scale(%.6g,%.6g)'>", w,
                  h, w / points.w, h / points.h);
    return head + inPalette(inside) + "</g></svg>";
}

SDL_Surface* render(const std::string& svg) {
    SDL_RWops* source = SDL_RWFromConstMem(svg.data(), int(svg.size()));
    SDL_Surface* drawn = IMG_LoadSVG_RW(source);
    SDL_RWclose(source);
    if (!drawn || drawn->format->format == SDL_PIXELFORMAT_RGBA32) return drawn;
    SDL_Surface* converted = SDL_ConvertSurfaceFormat(drawn, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(drawn);
    return converted;
}

// Loads an image from outside the game, such as a player's portrait. Returns null if the file isn't an image, which is
// reported.
SDL_Surface* loadPhoto(const std::string& name) {
    SDL_Surface* loaded = IMG_Load(name.substr(PHOTO.size()).c_str());
    if (!loaded) {
        reportFault(name, "not an image");
        return nullptr;
    }
    SDL_Surface* photo = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(loaded);
    return photo;
}

Size photoSize(const std::string& name) {
    static std::unordered_map<std::string, Size> sizes;
    auto [known, added] = sizes.try_emplace(name, STAND_IN);
    if (!added) return known->second;
    if (SDL_Surface* photo = loadPhoto(name)) {
        known->second = {photo->w / 2., photo->h / 2.};
        SDL_FreeSurface(photo);
    }
    return known->second;
}

// Turns the picture into a warm grey, like old paper.
void makeGrey(SDL_Surface* surface) {
    for (int y = 0; y < surface->h; ++y) {
        auto* pixel = static_cast<uint8_t*>(surface->pixels) + size_t(y) * size_t(surface->pitch);
        for (int x = 0; x < surface->w; ++x, pixel += 4) {
            const int light = pixel[0] * 77 + pixel[1] * 151 + pixel[2] * 28;
            pixel[0] = uint8_t(light >> 8);
            pixel[1] = uint8_t(light * 61 >> 14);
            pixel[2] = uint8_t(light * 57 >> 14);
        }
    }
}

const std::string& keyOf(const std::string& name, double scale, bool grey) {
    static std::string key;  // the key's memory is reused, because this function runs for every sprite in every frame
    key.assign(name).append(grey ? "\1" : "\2");
    const auto steps = uint32_t(scale * 256);
    key.append(reinterpret_cast<const char*>(&steps), sizeof steps);
    return key;
}

// Rounds the picture's corners, with smooth edges.
void roundCorners(SDL_Surface* surface, double radius) {
    for (int y = 0; y < surface->h; ++y) {
        auto* pixel = static_cast<uint8_t*>(surface->pixels) + size_t(y) * size_t(surface->pitch);
        const double down = radius - std::min(y + .5, surface->h - y - .5);
        for (int x = 0; x < surface->w && down > 0; ++x, pixel += 4) {
            const double across = radius - std::min(x + .5, surface->w - x - .5);
            if (across > 0) pixel[3] = uint8_t(pixel[3] * std::clamp(radius - std::hypot(across, down) + .5, 0., 1.));
        }
    }
}

using Surface = std::shared_ptr<SDL_Surface>;

Surface finished(SDL_Surface* surface, Size points, bool grey, double round) {
    if (surface && grey) makeGrey(surface);
    if (surface && round > 0) roundCorners(surface, round * surface->w / points.w);
    return Surface(surface, SDL_FreeSurface);
}

constexpr double LARGE_PIXELS = 40000, ROUGH_PIXELS = 16000;
// The time for drawing new pictures in one frame, in seconds. Pictures beyond it appear a frame later. If frames take
// long anyway, more time is allowed; otherwise a window would appear incomplete for many frames.
constexpr double DRAWING_A_FRAME = .008, MOST_DRAWING = .05;
bool mayShowRough = false;
double drawingLeft = 0;
// For the first frames of a scene, pictures that were never drawn are drawn at once, however long that takes. The
// scene's first window and landscape appear in these frames, and should appear complete.
constexpr int FIRST_FRAMES = 30;
int framesSinceSharp = 0;

// The large picture that a second thread is drawing. There is only one at a time, which leaves a processor core for the
// game's main thread. And while the player resizes the window, its background isn't queued in every size in between.
struct LargePicture {
    std::string key;  // the picture's key in the atlas
    std::future<Surface> result;
    bool wanted = true;  // true if the current frame needs the picture
};
std::optional<LargePicture> underWay;
// The latest finished large picture while it is added to the atlas over several frames.
struct {
    std::string key;
    Surface drawn;
} arriving;

void drawBeside(const std::string& key, std::string svg, Size points, bool grey, double round) {
    auto draw = [=, svg = std::move(svg)] {
        Surface drawn = finished(render(svg), points, grey, round);
        return drawn && Atlas::needsBands(drawn.get()) ? Surface(Atlas::ready(drawn.get()), SDL_FreeSurface) : drawn;
    };
    underWay = LargePicture{key, std::async(std::launch::async, std::move(draw))};
}

// The keys of the latest version of each picture. While a picture is drawn at a new scale, its previous version is
// shown.
std::unordered_map<std::string, std::string> lastKeys;  // the map's keys are picture keys without the scale
std::string withoutScale(const std::string& key) { return key.substr(0, key.size() - sizeof(uint32_t)); }
const Region* lastDrawn(const std::string& key) {
    auto last = lastKeys.find(withoutScale(key));
    return last == lastKeys.end() ? nullptr : atlas().find(last->second);
}

template <class Draw>
Region kept(const std::string& name, Size points, double scale, bool grey, Draw draw, double round = 0) {
    const std::string& key = keyOf(name, scale, grey);
    if (auto known = atlas().find(key)) return *known;
    if (!Screen::renderer()) return {};
    const uint64_t began = SDL_GetPerformanceCounter();
    const std::string own = key;  // a copy, because drawing may request other pictures, which changes `key`
    const bool photo = name.starts_with(PHOTO);
    const double area = points.w * points.h;
    const bool mayWait = mayShowRough && (framesSinceSharp > FIRST_FRAMES || lastDrawn(own));
    const bool beside = mayWait && !photo && area * scale * scale > LARGE_PIXELS;
    if (beside && underWay && underWay->key == own) underWay->wanted = true;
    if (beside && !underWay && arriving.key != own) {
        std::string svg = wholeSvg(draw(), points, scale);
        if (!underWay) drawBeside(own, std::move(svg), points, grey, round);
    }
    if (beside || (mayWait && drawingLeft <= 0)) {
        if (auto last = lastDrawn(own)) return *last;
        if (drawingLeft <= 0) return {};
        return kept(name, points, std::sqrt(ROUGH_PIXELS / area), grey, draw, round);
    }
    SDL_Surface* surface = photo ? loadPhoto(name) : render(wholeSvg(draw(), points, scale));
    if (!surface) {
        reportFault(name, std::string("can't be drawn: ") + SDL_GetError());
        surface = render(wholeSvg(STAND_IN_SVG, STAND_IN, scale));
    }
    const Region region = atlas().add(own, finished(surface, points, grey, round).get());
    lastKeys[withoutScale(own)] = own;
    drawingLeft -= double(SDL_GetPerformanceCounter() - began) / double(SDL_GetPerformanceFrequency());
    return region;
}

}  // namespace

std::optional<std::string> glyphPath(const std::string& glyph) {
    auto found = glyphs().find(glyph);
    if (found == glyphs().end()) return {};
    return found->second;
}

bool pictureExists(const std::string& name) {
    if (name.starts_with(GLYPH)) return glyphs().contains(name.substr(GLYPH.size()));
    if (name.starts_with(PHOTO)) return std::filesystem::exists(name.substr(PHOTO.size()));
    return wanted(name).recipe;
}

Size pictureSize(const std::string& name) {
    if (name.starts_with(GLYPH)) return STAND_IN;
    if (name.starts_with(PHOTO)) return photoSize(name);
    if (auto recipe = wanted(name).recipe) return recipe->size;
    reportFault("pictures", "no picture is called \"" + name + "\"");
    return STAND_IN;
}

Region pictureRegion(const std::string& name, double scale, bool grey) {
    const bool glyph = name.starts_with(GLYPH);
    const Wanted drawing = glyph ? Wanted{} : wanted(name);
    return kept(
        name, pictureSize(name), scale, grey,
        [&] {
            if (glyph) return glyphSvg(name.substr(GLYPH.size()));
            return drawing.recipe ? drawing.recipe->svg(drawing.bare) : std::string(STAND_IN_SVG);
        },
        drawing.recipe ? drawing.recipe->round : 0);
}

Region drawingRegion(const std::string& name, const std::function<std::string()>& svg, Size points, double scale,
                     bool grey) {
    // Large effects are rendered at a lower resolution. They are too short for anybody to notice.
    constexpr double MOST_PIXELS = 400 * 400;
    return kept(name, points, std::min(scale, std::sqrt(MOST_PIXELS / (points.w * points.h))), grey, svg);
}

SDL_Surface* renderPicture(const std::string& name, double scale) {
    const Recipe* recipe = recipeOf(name);
    return render(wholeSvg(recipe ? recipe->svg(false) : STAND_IN_SVG, pictureSize(name), scale));
}

void beginPictures(bool sharp) {
    mayShowRough = !sharp;
    framesSinceSharp = sharp ? 0 : framesSinceSharp + 1;
    static uint64_t lastFrame = 0;
    const uint64_t now = SDL_GetPerformanceCounter();
    const double frame = double(now - std::exchange(lastFrame, now)) / double(SDL_GetPerformanceFrequency());
    drawingLeft = std::clamp(frame / 4, DRAWING_A_FRAME, MOST_DRAWING);
    if (underWay && !arriving.drawn &&
        underWay->result.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
        if (underWay->wanted) arriving = {underWay->key, underWay->result.get()};
        underWay.reset();
    }
    if (underWay) underWay->wanted = false;
    if (SDL_Surface* surface = arriving.drawn.get()) {
        if (!Atlas::needsBands(surface)) atlas().add(arriving.key, surface);
        else if (!atlas().addBand(arriving.key, surface)) return;
        lastKeys[withoutScale(arriving.key)] = arriving.key;
    }
    arriving = {};
}

void releasePictures() {
    underWay.reset();
    arriving = {};
    lastKeys.clear();
    framesSinceSharp = 0;  // the next frame draws all its pictures at once, so that it isn't shown without them
    atlas().clear();
}
