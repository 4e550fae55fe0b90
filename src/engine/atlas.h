// Keeps many small images in a few textures, so that a frame takes few draw calls.
#pragma once

#include "engine/painter.h"

struct SDL_Surface;

// Images by key: pictures, glyphs and rendered texts. Images that haven't been drawn lately are dropped when memory
// runs short.
class Atlas {
public:
    // The image with this key, or null. The region is valid until the end of the frame, so look it up in every frame.
    const Region* find(std::string_view key);
    // Adds an image under this key. The caller still owns the surface. Large images get a texture of their own.
    const Region& add(std::string_view key, SDL_Surface* surface);

    // Large images are added in bands, because copying them at once would take longer than a frame. First `ready`
    // prepares the image, on any thread. Then `addBand` is called once a frame until it returns true. `find` returns
    // the image only after that.
    static bool needsBands(const SDL_Surface* surface);
    // Returns the image in the form that `addBand` takes; the caller frees it.
    static SDL_Surface* ready(SDL_Surface* surface);
    bool addBand(std::string_view key, SDL_Surface* ready);

    // Copies new images into their textures. Call this before the frame is drawn.
    void upload();

    // The painter calls this once a frame. While all textures together hold more than `budget` bytes, it frees those
    // that haven't been used for a while.
    void endFrame();
    void clear();  // frees all textures; call this before the renderer is destroyed

    size_t budget = 48u << 20;

private:
    struct Page;
    struct Entry;
    struct State;
    State& state();
    std::shared_ptr<State> held;
};

Atlas& atlas();

// The pixels per point at which to render a picture that is shown at the given scale. Pictures of usual size are
// rendered at the screen's own resolution. Enlarged ones are rendered in a few steps of size, so that a growing picture
// isn't rendered anew in every frame.
double sharpScale(double pixelsPerPoint);
