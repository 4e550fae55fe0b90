#include "ui/film.h"

#include "engine/director.h"
#include "engine/layout.h"
#include "runtime/screen_adapt.h"

namespace {
constexpr int OVER_ALL = 1024;
constexpr Rect CORNER{270, 440, 50, 40};
Ref<Layout> film;
}  // namespace

void playeCGAnimation(const std::string& name, const NodePtr& parent) {
    film->remove();
    auto cover = loadLayout(name.substr(0, name.find('.')));
    film = cover;
    cover->blockTouches(MENU_PRIORITY - 1);
    cover->touch->ended = [cover = cover.get()](const Touch& touch) {
        if (CORNER.contains(cover->toLocal(touch.at))) videoEnd();
    };
    if (!parent) sceneNewReplaceAdpat(*cover);
    cover->play("film", videoEnd);
    (parent ? parent : director().overlay())->add(cover, OVER_ALL);  // a change of scenes behind it doesn't end it
}

void videoEnd() {
    if (!film) return;
    film->remove();
    film = {};
    playeCGAnimationCallback();
}
