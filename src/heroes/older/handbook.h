// The town's handbook of heroes: a catalogue, recommended line-ups, rankings and advice.
#pragma once

void gui74Init(int mode = 1, int type = 1);
void loadHandbook();
