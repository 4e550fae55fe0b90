// Draws pictures, batched by texture, through SDL's renderer.
#pragma once

#include "engine/geometry.h"
#include "engine/node.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

// A part of a texture, in its pixels.
struct Region {
    SDL_Texture* texture = nullptr;
    int x = 0, y = 0, w = 0, h = 0;
    int textureW = 0, textureH = 0;
};

struct Paint {
    Transform transform;  // from the node's points to the scene's
    Colour tint = WHITE;  // with the opacity of the whole branch in `a`
    bool grey = false;
    Blend blend = Blend::Normal;
};

class Painter {
public:
    Paint now;  // holds for what a node's draw() adds
    // Steps into the node's points and colours; gives what held outside, for `now` once its children are drawn.
    Paint enter(const Node& node);

    // The region, stretched to the rectangle, in the current node's points.
    void picture(const Region& region, Rect to, bool flipX = false, bool flipY = false);
    void fill(Rect rect, Colour colour);
    void fill(const std::vector<Vec2>& convex, Colour colour);
    // Free triangles of one texture: for stretched beams, rings and particles. Corners in the node's points, places in
    // the texture from 0 to 1.
    struct Corner {
        Vec2 at, in;
        Colour colour = WHITE;
    };
    void triangles(const Region& region, const std::vector<Corner>& corners);

    // Upright clipping to a rectangle of the current node's points; clips nest.
    void pushClip(Rect rect);
    void popClip();
    // Whatever is drawn in between goes into a texture of its own: masks, and scenes that are shown as a picture.
    void beginTarget(Size size);
    Region endTarget();  // lives until the end of the frame

    void begin(SDL_Renderer* renderer, Transform view);
    void end();
    double pixelsPerPoint() const;  // so that text and drawings are made as sharp as they are shown
    int drawCalls() const;          // of the last frame

private:
    struct State;
    std::shared_ptr<State> state;
};

// The window, or without one a hidden picture of the same size. Both draw the same.
class Screen {
public:
    static bool open(bool window, Size pixels, const std::string& title);
    static void close();
    static SDL_Renderer* renderer();  // none in a game that draws nothing
    static SDL_Window* window();
    static void present();
    // The last drawn frame as a PNG file.
    static bool capture(const std::string& file);
};
