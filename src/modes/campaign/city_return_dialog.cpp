#include "modes/campaign/city_return_dialog.h"

#include "ui/features.h"

void SMGui30_01() { showNotOpenYet(); }
