// The return to the city. The player starts again at stage 1, and gets medals for the stages that were cleared.
#pragma once

void SMGui30_01();

void loadCityReturnDialog();
