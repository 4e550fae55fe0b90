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
    // A very large image lies in several textures, one below the other; a band's `y` counts in the whole image.
    const std::vector<Region>* bands = nullptr;
};

struct Paint {
    Transform transform;  // from the node's points to pixels
    Colour tint = WHITE;  // with the opacity of the whole branch in `a`
    bool grey = false;
    Blend blend = Blend::Normal;
};

class Painter {
public:
    Painter();
    Paint now;  // holds for what a node's draw() adds
    // Steps into the node's points and colours; gives what held outside, for `now` once its children are drawn.
    Paint enter(const Node& node);

    // The region, stretched to the rectangle, in the current node's points.
    void picture(const Region& region, Rect to, bool flipX = false, bool flipY = false, Colour colour = WHITE);
    void fill(Rect rect, Colour colour);
    void fill(const std::vector<Vec2>& convex, Colour colour);
    // Free triangles of one texture: for stretched beams, rings and particles. Corners in the node's points, places in
    // the texture from 0 to 1.
    struct Corner {
        Vec2 at, in;
        Colour colour = WHITE;
    };
    void triangles(const Region& region, const std::vector<Corner>& corners);

    // Clipping to a rectangle of the current node's points; clips nest. It is upright: a slanted node clips to the box
    // around its rectangle.
    void pushClip(Rect rect);
    void popClip();

    // Whatever is drawn in between goes into a clear picture as large as the frame, for masks and for effects on a
    // whole subtree. `layer` draws it back to its place, or keeps of the current picture only what it covers or leaves
    // free.
    enum class Use { Draw, KeepCovered, KeepFree };
    void beginLayer();
    Region endLayer();  // lives until the end of the frame
    void layer(const Region& layer, Use use = Use::Draw);

    // Draws onto what the renderer shows, its pixels from {0, 0} at the top left.
    void begin(SDL_Renderer* renderer, Size design, Size pixels);
    void end();

    // At how many pixels per point to render what the current node shows, if it stretches it so (see sharpScale).
    double pixelsPerPoint(double stretch = 1) const;
    // The nearest place whose pixels are whole, so that small lettering stays sharp; the same place on a slanted node.
    Vec2 onPixel(Vec2 at) const;

private:
    struct State;
    std::shared_ptr<State> state;
};

// The window, or without one a hidden picture of the same size. Both draw the same.
class Screen {
public:
    // Gives false and reports why if the device can't draw.
    static bool open(bool window, Size pixels = {640, 960}, const std::string& title = "");
    static void close();
    static SDL_Renderer* renderer();  // none in a game that draws nothing
    static SDL_Window* window();

    // Hands on what the player did since the last call: touches, the return key, typing. False once the window was
    // closed.
    static bool events();
    static void rest(double seconds);  // leaves the processor to others
    static bool hidden();              // minimised: nobody sees what is drawn
    // Shows the running scene; a new one only with all its pictures, which takes longer. True for that first time.
    static bool draw();
    // The running scene as a PNG file. A game that draws nothing opens a hidden screen for it.
    static bool capture(const std::string& file);
};
