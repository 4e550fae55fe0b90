#include "modes/challenges/hub_screen.h"

#include "ui/features.h"

NodePtr InstanceLayer_init(const NodePtr&) {
    showNotOpenYet();
    return nullptr;
}
void SMGui05_01() { showNotOpenYet(); }
void SMGui05_02() { showNotOpenYet(); }
void SMGui05_03() { showNotOpenYet(); }
void SMGui0501_01() { showNotOpenYet(); }
void SMGui0501_03() { showNotOpenYet(); }
void SMGui0523_01() { showNotOpenYet(); }
