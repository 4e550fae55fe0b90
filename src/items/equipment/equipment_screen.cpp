#include "items/equipment/equipment_screen.h"

#include "ui/features.h"

NodePtr ItemLayer_init(const NodePtr&) {
    showNotOpenYet();
    return nullptr;
}
void SMGui08_02() { showNotOpenYet(); }
void SMGui08_03() { showNotOpenYet(); }
