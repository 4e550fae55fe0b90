// The older screen of the four families of trials.
#pragma once

void gui4104Init();
