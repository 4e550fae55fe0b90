// The eyes of whoever begins his stunt, beside its name, on a slanting strip that shoots in from his side of the view.
#pragma once

#include "engine/node.h"

// A fighter's eyes, cut out of his portrait as wide as the node, with slanting ends.
class Eyes : public Node {
public:
    Eyes(const std::string& model, Size size);
    void draw(Painter&) override;

private:
    std::string model;
};

class StuntStrip : public Node {
public:
    // It stands at the left edge of its parent, or for an enemy at the right one, which is `width` away.
    StuntStrip(const std::string& model, const std::string& stunt, bool friendly, double width);
    void draw(Painter&) override;

private:
    Colour side;
};
