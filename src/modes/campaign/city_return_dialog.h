// The return to the city: the run begins anew, and pays medals for the stages behind it.
#pragma once

void SMGui30_01();

void loadCityReturnDialog();
