#include "modes/campaign/conquest_map.h"

#include "ui/features.h"

NodePtr MarchLayer_init(const NodePtr&) {
    showNotOpenYet();
    return nullptr;
}
