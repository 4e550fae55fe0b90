// Pictures by name. `assets/pictures/*.xml` say how each is drawn; families cover names such as "Items_%d.jpg" by rule.
#pragma once

#include "engine/painter.h"

// An image file is a picture under "file:" and its path: portraits and whatever else came from outside.
// Any glyph of the icon set is a picture too, in white for the node's tint: "glyph:coins". A name may end in ":bare",
// which leaves out the recipe's background, so that an item can lie on the plate of another quality.

// True only for a picture that has a recipe; a family's number must lie in its range.
bool pictureExists(const std::string& name);
// In points. A missing picture is reported and has the stand-in's size.
Size pictureSize(const std::string& name);
// Draws the picture if it isn't in an atlas yet. `scale` is pixels per point, from Painter::pixelsPerPoint. Ask in
// every frame: a region holds that long.
Region pictureRegion(const std::string& name, double scale, bool grey = false);
// A drawing from SVG text, kept under its name: the game's figures and own pictures are made with it. Colours may be
// those of the palette, by name.
Region drawingRegion(const std::string& name, const std::function<std::string()>& svg, Size points, double scale,
                     bool grey = false);
// A glyph of the icon set as SVG path, in a box of 512 × 512 with y downwards; none if the set lacks it.
std::optional<std::string> glyphPath(const std::string& glyph);
std::vector<std::string> pictureNames();  // of all recipes; of a large family the first ones
// A picture as an image of its own, which the caller frees: the window's icon.
struct SDL_Surface* renderPicture(const std::string& name, double scale);
void releasePictures();  // all textures; they come back when asked for

// Before each frame. A large picture takes longer to draw than a frame lasts: unless the frame must be `sharp`, it
// shows a rough version, or the one of another scale, while another thread draws the real one.
void beginPictures(bool sharp);

// How a PictureNumber of a style looks: "numbers.damage".
struct NumberStyle {
    double size = 14;  // of its lettering, in points
    Colour colour, edge;
    double edgeWidth = 0;
};
const NumberStyle& numberStyle(const std::string& style);
