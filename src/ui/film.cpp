#include "ui/film.h"

#include "engine/director.h"
#include "ui/view.h"

namespace {
constexpr int OVER_ALL = 1024;
constexpr Rect CORNER{270, 440, 50, 40};

class FilmView : public View {
public:
    explicit FilmView(const std::string& layout) : View(layout) {
        blockTouches(MENU_PRIORITY - 1);
        // Tests that look for faults in the picture ignore films, because their picture changes all the time.
        fleeting = true;
        touch->ended = [this](const Touch& finger) {
            if (CORNER.contains(toLocal(finger.at))) videoEnd();
        };
        play("film", videoEnd);
    }

    void close() override {
        View::close();
        playeCGAnimationCallback();
    }
};
}  // namespace

void playeCGAnimation(const std::string& name, const NodePtr& parent) {
    if (auto old = findView<FilmView>()) old->remove();
    auto film = make<FilmView>(name.substr(0, name.find('.')));
    // The overlay keeps the film when the scene changes behind it.
    (parent ? parent : director().overlay())->add(film, OVER_ALL);
}

void videoEnd() { closeView<FilmView>(); }
