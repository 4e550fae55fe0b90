// Fits screens to devices that are taller or wider than their design of 320 × 480. The engine stretches the design to
// the device's frame. The functions here undo the stretch on the longer axis, and move the bars at the top and bottom
// to the device's edges.
#pragma once

#include "engine/node.h"

struct ScreenAdapt {
    static constexpr double TW = 320, TH = 480;
    bool SNB = true;   // the device's screen has the design's proportions, 2 : 3
    bool SVB = false;  // the device is taller than the design
    double SAS = 1;    // the scale that undoes the stretch
};
extern ScreenAdapt ScreenAdaptTable;
extern bool iphone5;  // the device is taller than the design
extern bool iphoneX;  // the device has rounded corners and a notch

// Measures the device's frame. Called before each scene is built, because the size of a window may have changed.
void computeScreenAdapt();

// Fits a new scene to the device. Its first child may have bars as members `UpLayer` and `DownLayer`. Wider devices get
// a strip at each side.
void sceneNewReplaceAdpat(Node& scene);
// Moves a screen's bars to the edges of a taller device.
void AdaptGameLayer(Node& layer, double factor = 1);
// Returns the box around a node in the coordinates of `ancestor`, a node above it.
Rect getScreenBox(const Node& node, const Node& ancestor);
