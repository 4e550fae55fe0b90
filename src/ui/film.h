// Short films over the whole screen.
#pragma once

#include "engine/node.h"
#include "runtime/slot.h"

inline Slot<> playeCGAnimationCallback;  // called when the film is over; its owner fills it before

// Plays a film. Each film is a layout: "animCG1.mp4" plays the layout "animCG1". A tap on the upper right corner ends
// it.
void playeCGAnimation(const std::string& film, const NodePtr& parent = {});
void videoEnd();
