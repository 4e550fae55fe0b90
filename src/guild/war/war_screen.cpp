#include "guild/war/war_screen.h"

#include "ui/features.h"

void CountryWarLayer_init(const Value&) { showNotOpenYet(); }
