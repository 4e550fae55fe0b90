// Short films over the whole screen.
#pragma once

#include "engine/node.h"
#include "runtime/slot.h"

// Called when the film is over; the code that plays the film sets this function first.
inline Slot<> playeCGAnimationCallback;

// Plays a film. Each film is a layout: "animCG1.mp4" plays the layout "animCG1". A tap on the upper right corner ends
// it.
void playeCGAnimation(const std::string& film, const NodePtr& parent = {});
void videoEnd();
