/*
 * Shows loading screens that follow a progress function and then step aside. loadingScene_init
 * runs a scene of its own with a bar and replaces it with the target scene; loadingScene_init2
 * lays a panel over a parent and removes it at the end. Both leave the timing to `follow`, which
 * asks for a percentage each frame and acts once it reaches 100.
 */
#include "ui/loading.h"

#include "battle/world.h"
#include "engine/director.h"
#include "engine/figure.h"
#include "engine/widgets.h"
#include "runtime/chance.h"
#include "runtime/screen_adapt.h"
#include "runtime/texts.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {
constexpr double BAR_LEFT = 25;

// Calls `progress` each frame while the screen stands, then `done` once.
void follow(Layout& screen, std::function<double()> progress, std::function<void(double part)> show,
            std::function<void()> done) {
    // The callback needs the id of its own timer, which is known only after every() has returned,
    // so both share this place for it.
    auto timer = std::make_shared<TimerId>();
    *timer = screen.every(0, [=, &screen] {
        const double percent = progress();
        // The percentage becomes a part from 0 to 1; a value above 100 is cut, so that nothing
        // runs past the end.
        show(std::min(percent / 100, 1.));
        if (percent < 100) return;
        // The timer stops before `done`, which may remove this screen.
        screen.cancel(*timer);
        done();
    });
}
}  // namespace

void loadingScene_init(std::function<double()> progress, const NodePtr& target, int combatType) {
    auto scene = make<Node>();
    scene->name = "loadingScene";
    auto screen = scene->add(loadLayout(combatType == CombatTypeCountryWar ? "Loading004" : "Loading001"));
    SceneTable["loadingScene"] = scene;
    sceneNewReplaceAdpat(*scene);
    screen->blockTouches();
    stackWindow(*screen, "SceneTable.loadingScene");

    auto& hints = textLines("hints", 1);
    if (!hints.empty()) screen->child<Label>("hint")->set(hints[size_t(anyOf(0, int64_t(hints.size()) - 1))]);
    auto bar = screen->child<Progress>("bar");
    auto marker = screen->child("marker");
    follow(
        *screen, std::move(progress),
        [=](double part) {
            bar->part = part;
            // On a bar 300 wide, half the progress puts the marker at 25 + 150 = 175.
            marker->position.x = BAR_LEFT + part * bar->size.w;
        },
        [=] { director().run(target); });
    director().run(scene);
}

void loadingScene_init2(int variant, std::function<double()> progress, const NodePtr& parent) {
    struct Path {
        Vec2 from, to;
    };
    // In points of the panel, which is 480 × 320.
    const Path path = variant == 1 ? Path{{360, 183}, {98, 165}} : Path{{407, 190}, {277, 82}};
    auto screen = loadLayout("Loading006");
    SceneTable["loadingScene"] = screen;
    screen->blockTouches();
    stackWindow(*screen, "SceneTable.loadingScene");
    screen->child("path1")->visible = variant == 1;
    screen->child("path2")->visible = variant != 1;
    auto hero = screen->child<Figure>("hero");
    hero->play("Walk", true);
    hero->position = path.from;
    // The hero's place is worked out anew from the progress, not added up: at one half, variant 1
    // puts him at (229, 174).
    follow(
        *screen, std::move(progress), [=](double part) { hero->position = path.from + (path.to - path.from) * part; },
        [screen = screen.get()] { screen->remove(); });
    (parent ? parent : director().scene())->add(screen, WINDOWS);
}
