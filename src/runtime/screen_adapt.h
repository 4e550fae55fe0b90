// Fits screens, which are designed for 320 × 480, to taller and wider devices. The engine stretches the design to the
// device's frame; this takes the stretch back on the longer axis and moves the bars at the top and bottom to the real
// edges.
#pragma once

#include "engine/node.h"

struct ScreenAdapt {
    static constexpr double TW = 320, TH = 480;
    bool SNB = true;   // the device has the design's proportions
    bool SVB = false;  // it is taller
    double SAS = 1;    // scale that undoes the stretch
};
extern ScreenAdapt ScreenAdaptTable;
extern bool iphone5;  // a taller device
extern bool iphoneX;  // one with rounded corners and a notch

// Reads the device's frame. Scenes that are built later use it: a window may have changed its size.
void computeScreenAdapt();

// Fits a scene that was just built; its first child holds the bars as members `UpLayer` and `DownLayer`, if it has any.
// Wider devices get a strip at each side.
void sceneNewReplaceAdpat(Node& scene);
// Moves a screen's bars, if it has any, to the edges of a taller device.
void AdaptGameLayer(Node& layer, double factor = 1);
// The node's box in the points of a node above it.
Rect getScreenBox(const Node& node, const Node& ancestor);
