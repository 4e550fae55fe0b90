// The shop in which the lucky points of the chests buy goods.
#pragma once

void gui3403Init(int firstShown = 1);  // a pair of offers
