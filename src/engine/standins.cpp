// Plain answers in the place of pictures, panels and layouts until those are there.
#include "engine/layout.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

bool pictureExists(const std::string&) { return false; }
Size pictureSize(const std::string&) { return {32, 32}; }
void Layout::tick(double) {}
Panel::Panel(const std::string& style, Size size) : style(style) { this->size = size; }
void Panel::draw(Painter&) {}
