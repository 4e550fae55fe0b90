// Keeps many small images in few textures, so that a frame is drawn in few calls.
#pragma once

#include "engine/painter.h"

struct SDL_Surface;

// Images by key: pictures, glyphs and texts that were rendered once. What no frame asked for lately gives its place
// back.
class Atlas {
public:
    // The image kept under `key`, or none. A region holds until the end of the frame, so ask in every frame.
    const Region* find(std::string_view key);
    // Keeps an image. Takes no ownership of the surface. Large ones get a texture of their own.
    const Region& add(std::string_view key, SDL_Surface* surface);

    // An image that would take too long for one frame is first made ready, on any thread, and then added a band at a
    // time: call `addBand` once a frame until it says that the image is whole. Only then is it found.
    static bool needsBands(const SDL_Surface* surface);
    static SDL_Surface* ready(SDL_Surface* surface);  // a copy, which the caller frees
    bool addBand(std::string_view key, SDL_Surface* ready);

    // Puts the images that are new into their textures, before the frame is drawn.
    void upload();

    // The painter calls this once a frame. Textures that were not used for a while are freed when together they hold
    // more than `budget` bytes.
    void endFrame();
    void clear();  // before the renderer goes

    size_t budget = 48u << 20;

private:
    struct Page;
    struct Entry;
    struct State;
    State& state();
    std::shared_ptr<State> held;
};

Atlas& atlas();

// Pixels per point at which to render what is shown at a scale. At rest that is the screen's own, so everything is
// sharp; while something grows or shrinks there are few steps, so that not every frame renders anew.
double sharpScale(double pixelsPerPoint);
