// A slanting strip that shoots into the view when a special skill begins. It shows the fighter's eyes and the name of
// the special skill.
#pragma once

#include "engine/node.h"

// The eyes from a fighter's portrait, as wide as the node, with slanting ends.
class Eyes : public Node {
public:
    Eyes(const std::string& model, Size size);
    void draw(Painter&) override;

private:
    std::string model;
};

class StuntStrip : public Node {
public:
    // The strip is placed at the left edge of its parent, or for an enemy at the right edge, which is `width` away.
    StuntStrip(const std::string& model, const std::string& stunt, bool friendly, double width);
    void draw(Painter&) override;

private:
    Colour side;
};
