// The shop that takes the lucky points from the chests.
#pragma once

void gui3403Init(int firstShown = 1);  // `firstShown` is the pair of offers that is shown first
