// The expedition: fifteen camps along a road.
#pragma once

void gui45Init();
