#include "engine/sideways.h"

#include "engine/director.h"

constexpr double ON_ITS_SIDE = -90;

void layOnSide(Node& scene, Node& layout) {
    scene.size = Director::DESIGN;
    scene.anchor = {.5, .5};
    scene.position = layout.position = {scene.size.w / 2, scene.size.h / 2};
    scene.rotation = ON_ITS_SIDE;
    layout.anchor = {.5, .5};
}

bool sceneLiesOnSide() {
    auto scene = director().scene();
    return scene && scene->rotation == ON_ITS_SIDE;
}
