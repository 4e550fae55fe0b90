// Draws pictures through SDL's renderer, with few calls for each texture. Also declares the screen that shows them.
#pragma once

#include "engine/geometry.h"
#include "engine/node.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

// A part of a texture, in the texture's pixels.
struct Region {
    SDL_Texture* texture = nullptr;
    int x = 0, y = 0, w = 0, h = 0;
    int textureW = 0, textureH = 0;
    // For a large image that is stored in several textures, one below the other. The `y` of each band is counted from
    // the top of the whole image.
    const std::vector<Region>* bands = nullptr;
};

struct Paint {
    Transform transform;  // converts the node's points to pixels
    Colour tint = WHITE;  // `a` is the opacity of the node and all its parents
    bool grey = false;
    Blend blend = Blend::Normal;
};

class Painter {
public:
    Painter();
    Paint now;  // the settings that apply to the next drawing
    // Applies a node's place and colours to `now`. Returns the previous settings, which the caller restores after
    // drawing the node's children.
    Paint enter(const Node& node);

    // Draws a region, stretched to a rectangle in the current node's points.
    void picture(const Region& region, Rect to, bool flipX = false, bool flipY = false, Colour colour = WHITE);
    void fill(Rect rect, Colour colour);
    void fill(const std::vector<Vec2>& convex, Colour colour);
    // Draws triangles of a texture, for beams, rings and particles. `at` is a corner's place in the node's points; `in`
    // is its place in the texture, from 0 to 1.
    struct Corner {
        Vec2 at, in;
        Colour colour = WHITE;
    };
    void triangles(const Region& region, const std::vector<Corner>& corners);

    // Clips drawing to a rectangle in the current node's points. Clips may be nested. On a rotated node, the clip is
    // the upright box around the rectangle.
    void pushClip(Rect rect);
    void popClip();

    // Everything between beginLayer and endLayer is drawn into a transparent picture as large as the frame, for masks
    // and for effects on several nodes. `layer` draws that picture into the frame. Or it keeps only the parts of the
    // current picture that the layer covers (KeepCovered) or doesn't cover (KeepFree).
    enum class Use { Draw, KeepCovered, KeepFree };
    void beginLayer();
    Region endLayer();  // ends the layer and returns its picture, which is valid until the end of the frame
    void layer(const Region& layer, Use use = Use::Draw);

    // Starts a frame of this size in pixels. {0, 0} is the top left.
    void begin(SDL_Renderer* renderer, Size design, Size pixels);
    void end();

    // The pixels per point at which to render a picture that the current node shows, stretched by this factor (see
    // sharpScale).
    double pixelsPerPoint(double stretch = 1) const;
    // Returns the nearest place that lies on a whole pixel, which keeps small text sharp. On a rotated node it returns
    // the same place.
    Vec2 onPixel(Vec2 at) const;

private:
    struct State;
    std::shared_ptr<State> state;
};

// The game's window. Without a window, the same pictures are drawn into a hidden image of the same size.
class Screen {
public:
    // Opens the game's window or the hidden image. Returns false and reports the reason if the device can't draw.
    // `scaled` enlarges the window as much as the desktop enlarges other programs.
    static bool open(bool window, Size pixels = {640, 960}, const std::string& title = "", bool scaled = false);
    static void close();
    static SDL_Renderer* renderer();  // SDL's renderer of the open screen; null in a game that draws nothing
    static SDL_Window* window();

    // Processes the player's input since the last call: touches, the return key, typing. Returns false once the window
    // was closed.
    static bool events();
    static void rest(double seconds);  // sleeps, so that other programs can use the processor
    static bool hidden();              // true if the window is minimised or hidden
    // Draws the running scene. A new scene appears only when all its pictures are complete, which takes longer. Returns
    // true for that first frame.
    static bool draw();
    // Saves the running scene as a PNG file. If no screen is open, opens a hidden one.
    static bool capture(const std::string& file);
};
