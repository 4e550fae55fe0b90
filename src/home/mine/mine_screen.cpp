#include "home/mine/mine_screen.h"

#include "ui/features.h"

NodePtr MineLayer_init(const NodePtr&) {
    showNotOpenYet();
    return nullptr;
}
