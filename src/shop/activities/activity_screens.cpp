#include "shop/activities/activity_screens.h"

#include "ui/features.h"

void gui36Init() { showNotOpenYet(); }
void gui71Init(int) { showNotOpenYet(); }
void gui7120Init() { showNotOpenYet(); }
void gui72Init() { showNotOpenYet(); }
void gui7202Init() { showNotOpenYet(); }
void gui7210Init() { showNotOpenYet(); }
void gui76Init() { showNotOpenYet(); }
