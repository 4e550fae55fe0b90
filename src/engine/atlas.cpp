// Packs images into shared textures. Each texture has rows of images of similar height.
#include "engine/atlas.h"

#include <SDL.h>

#include <bit>

#include "engine/director.h"

namespace {
// The width of a texture and the gap between its images, in pixels; creating a larger texture takes longer than a
// frame.
constexpr int PAGE = 640, GAP = 1;
constexpr int LARGEST = 480;  // the largest image in a shared texture, in pixels; larger images get their own
constexpr int BAND_PIXELS = 256 * 1024;
constexpr uint64_t IDLE_FRAMES = 120;

// Returns a copy of the image with its colours multiplied by their opacity, as the painter blends them. That keeps the
// edges of scaled pictures clean. `gap` adds so many transparent pixels on the right and below, which separate the
// image from its neighbours in the texture.
SDL_Surface* multiplied(SDL_Surface* image, int gap) {
    const bool converts = image->format->format != SDL_PIXELFORMAT_ABGR8888;
    SDL_Surface* from = converts ? SDL_ConvertSurfaceFormat(image, SDL_PIXELFORMAT_ABGR8888, 0) : image;
    SDL_Surface* to = SDL_CreateRGBSurfaceWithFormat(0, from->w + gap, from->h + gap, 32, SDL_PIXELFORMAT_ARGB8888);
    auto row = [](SDL_Surface* surface, int y) {
        return reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(surface->pixels) + size_t(y) * size_t(surface->pitch));
    };
    for (int y = 0; y < from->h; ++y) {
        const uint32_t* pixel = row(from, y);
        uint32_t* out = row(to, y);
        for (const uint32_t* end = pixel + from->w; pixel != end; ++pixel, ++out) {
            const uint32_t alpha = *pixel >> 24;
            // Multiplies red and blue at once, then green. Adding 128 and the second shift divide by 255 with rounding.
            uint32_t redBlue = (*pixel & 0xff00ff) * alpha + 0x800080, green = (*pixel >> 8 & 0xff) * alpha + 0x80;
            redBlue = (redBlue + (redBlue >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
            green = (green + (green >> 8)) >> 8;
            *out = alpha << 24 | std::rotl(redBlue, 16) | green << 8;
        }
    }
    if (converts) SDL_FreeSurface(from);
    return to;
}

SDL_Texture* newTexture(int w, int h) {
    auto* texture = SDL_CreateTexture(Screen::renderer(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, w, h);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return texture;
}

struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
}  // namespace

// A texture with its images. They stand in rows, and the first image of a row sets the row's height.
struct Atlas::Page {
    Page(int w, int h) : w(w), h(h) {}

    int w, h;
    SDL_Texture* texture = nullptr;
    std::vector<Region> bands;  // several textures instead of `texture`, for an image that was added by `addBand`
    bool shared = false;
    struct Row {
        int y, height, used;
    };
    std::vector<Row> rows;
    int below = 0;  // where the texture's next row of images begins
    uint64_t lastUse = 0;
    std::vector<std::string> keys;
    std::vector<std::pair<SDL_Rect, SDL_Surface*>> waiting;  // images that `upload` will copy into the texture

    void upload() {
        for (auto& [to, pixels] : waiting) {
            SDL_UpdateTexture(texture, &to, pixels->pixels, pixels->pitch);
            SDL_FreeSurface(pixels);
        }
        waiting.clear();
    }
    ~Page() {
        for (auto& [to, pixels] : waiting) SDL_FreeSurface(pixels);
        for (const Region& band : bands) SDL_DestroyTexture(band.texture);
        if (texture) SDL_DestroyTexture(texture);
    }
    size_t bytes() const { return size_t(w) * size_t(h) * 4; }

    std::optional<SDL_Point> place(int width, int height) {
        Row* best = nullptr;
        for (auto& row : rows)
            if (row.height >= height && row.height <= height * 3 / 2 + 4 && row.used + width <= w)
                if (!best || row.height < best->height) best = &row;
        if (!best) {
            if (below + height > h || width > w) return {};
            best = &rows.emplace_back(Row{below, height, 0});
            below += height;
        }
        SDL_Point at{best->used, best->y};
        best->used += width;
        return at;
    }
};

struct Atlas::Entry {
    Region region;
    Page* page;
};

struct Atlas::State {
    std::vector<std::unique_ptr<Page>> pages;
    std::unordered_map<std::string, Entry, TextHash, std::equal_to<>> entries;
    uint64_t frame = 0;
    std::unique_ptr<Page> filling;  // the image that `addBand` is adding; its `below` counts the rows that are done

    Page& newPage(int w, int h) {
        Page& page = *pages.emplace_back(std::make_unique<Page>(w, h));
        page.texture = newTexture(w, h);
        return page;
    }

    const Region& enter(std::string_view key, Page& page, SDL_Rect at) {
        page.lastUse = frame;
        page.keys.emplace_back(key);
        Region region{page.texture, at.x, at.y, at.w, at.h, page.w, page.h};
        if (!page.bands.empty()) region.texture = page.bands[0].texture, region.bands = &page.bands;
        return entries.insert_or_assign(std::string(key), Entry{region, &page}).first->second.region;
    }

    std::pair<Page*, SDL_Point> place(int w, int h) {
        if (w > LARGEST || h > LARGEST) return {&newPage(w, h), {0, 0}};
        for (auto& page : pages) {
            if (!page->shared) continue;
            if (auto at = page->place(w + GAP, h + GAP)) return {page.get(), *at};
        }
        Page& page = newPage(PAGE, PAGE);
        page.shared = true;
        return {&page, *page.place(w + GAP, h + GAP)};
    }

    size_t bytes() const {
        size_t sum = 0;
        for (auto& page : pages) sum += page->bytes();
        return sum;
    }
};

Atlas::State& Atlas::state() {
    if (!held) held = std::make_shared<State>();
    return *held;
}

const Region* Atlas::find(std::string_view key) {
    auto found = state().entries.find(key);
    if (found == state().entries.end()) return nullptr;
    found->second.page->lastUse = state().frame;
    return &found->second.region;
}

const Region& Atlas::add(std::string_view key, SDL_Surface* surface) {
    State& s = state();
    auto [page, at] = s.place(surface->w, surface->h);
    SDL_Surface* pixels = multiplied(surface, page->w == surface->w ? 0 : GAP);
    page->waiting.emplace_back(SDL_Rect{at.x, at.y, pixels->w, pixels->h}, pixels);
    return s.enter(key, *page, {at.x, at.y, surface->w, surface->h});
}

bool Atlas::needsBands(const SDL_Surface* surface) { return surface->w > LARGEST || surface->h > LARGEST; }

SDL_Surface* Atlas::ready(SDL_Surface* surface) { return multiplied(surface, 0); }

bool Atlas::addBand(std::string_view key, SDL_Surface* ready) {
    State& s = state();
    if (!s.filling) s.filling = std::make_unique<Page>(ready->w, ready->h);
    Page& page = *s.filling;
    const int rows = std::min(page.h - page.below, BAND_PIXELS / page.w + 1);
    const Region& band = page.bands.emplace_back(Region{newTexture(page.w, rows), 0, page.below, page.w, rows});
    SDL_UpdateTexture(band.texture, nullptr, static_cast<uint8_t*>(ready->pixels) + band.y * ready->pitch,
                      ready->pitch);
    page.below += rows;
    if (page.below < page.h) return false;
    s.enter(key, *s.pages.emplace_back(std::move(s.filling)), {0, 0, page.w, page.h});
    return true;
}

void Atlas::upload() {
    for (auto& page : state().pages) page->upload();
}

void Atlas::endFrame() {
    State& s = state();
    ++s.frame;
    if (s.bytes() <= budget) return;
    std::erase_if(s.pages, [&](auto& page) {
        if (page->lastUse + IDLE_FRAMES > s.frame) return false;
        for (auto& key : page->keys) {
            auto found = s.entries.find(key);
            if (found != s.entries.end() && found->second.page == page.get()) s.entries.erase(found);
        }
        return true;
    });
}

void Atlas::clear() { held.reset(); }

Atlas& atlas() {
    static Atlas one;
    return one;
}

double sharpScale(double pixelsPerPoint) {
    const Vec2 view = director().viewScale();
    const double base = std::sqrt(view.x * view.y);
    if (pixelsPerPoint <= base * 1.01) return pixelsPerPoint < base * .45 ? base / 2 : base;
    return base * std::pow(1.25, std::ceil(std::log(pixelsPerPoint / base) / std::log(1.25) - .05));
}
