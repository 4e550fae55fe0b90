// Pictures by name. `assets/pictures/*.xml` describe how each is drawn. Families describe many pictures with names such
// as "Items_%d.jpg".
// The name "file:" with a path shows an image file, such as a player's portrait. "glyph:coins" shows a glyph of the
// icon set in white, which the node's tint colours. A name may end in ":bare", which leaves out the picture's
// background, so that an item can be shown on the plate of another quality.
#pragma once

#include "engine/painter.h"

// True if there is a picture with this name. The number in a family's name must be within the family's range.
bool pictureExists(const std::string& name);
// A picture's size in points. A missing picture is reported and has the size of the stand-in.
Size pictureSize(const std::string& name);
// Returns a picture's region in the atlas, and draws the picture first if necessary. `scale` is in pixels per point,
// from Painter::pixelsPerPoint. The region is valid for one frame, so call this in every frame.
Region pictureRegion(const std::string& name, double scale, bool grey = false);
// Returns the region of a drawing from SVG text, which is kept under its name. Figures and effects are drawn with it.
// Colours may be names of the palette.
Region drawingRegion(const std::string& name, const std::function<std::string()>& svg, Size points, double scale,
                     bool grey = false);
// Returns a glyph of the icon set as an SVG path in a box of 512 × 512, with y downwards; none if there is no such
// glyph.
std::optional<std::string> glyphPath(const std::string& glyph);
std::vector<std::string> pictureNames();  // the names of all pictures; of a large family only the first ones
// Returns a picture as an image, which the caller frees. The window's icon uses it.
struct SDL_Surface* renderPicture(const std::string& name, double scale);
void releasePictures();  // frees all textures; pictures are drawn again when they are needed

// Call this before each frame. Large pictures take longer to draw than a frame. Unless the frame must be `sharp`, it
// shows a rough version or one of another scale while a second thread draws the picture.
void beginPictures(bool sharp);

// The look of a PictureNumber with a style such as "numbers.damage".
struct NumberStyle {
    double size = 14;  // the font size in points
    Colour colour, edge;
    double edgeWidth = 0;
};
const NumberStyle& numberStyle(const std::string& style);
