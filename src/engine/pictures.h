// Pictures by name. `assets/pictures/*.xml` say how each is drawn; families cover names such as "Items_%d.jpg" by rule.
#pragma once

#include "engine/painter.h"

// True only for a picture that has a recipe; a family's number must lie in its range.
bool pictureExists(const std::string& name);
// In points. A missing picture is reported and has the stand-in's size.
Size pictureSize(const std::string& name);
// Draws the picture if it isn't in an atlas yet. `scale` is pixels per point.
Region pictureRegion(const std::string& name, double scale, bool grey = false);
// A drawing from SVG text, kept under its name: the game's figures and own pictures are made with it.
Region drawingRegion(const std::string& name, const std::string& svg, Size points, double scale, bool grey = false);
// A glyph of the icon set as SVG path, in a box of 512 × 512 with y downwards; none if the set lacks it.
std::optional<std::string> glyphPath(const std::string& glyph);
void releasePictures();  // textures that nothing drew lately; they come back when asked for
