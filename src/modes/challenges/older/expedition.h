// The screen of the expedition, with fifteen camps along a road.
#pragma once

void gui45Init();
