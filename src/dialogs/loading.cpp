#include "dialogs/loading.h"

#include "battle/rules/world.h"
#include "engine/director.h"
#include "engine/figure.h"
#include "host/clock.h"
#include "runtime/chance.h"
#include "runtime/screen_adapt.h"
#include "runtime/texts.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace {
constexpr double BAR_LEFT = 25;
constexpr double WORK_A_FRAME = .008;  // seconds of loading per frame; the rest of the frame is left for drawing

// The base of the loading screens. Calls `progress` as often as fits into each frame, until it returns 100.
class LoadingView : public View {
protected:
    LoadingView(const std::string& layout, std::function<double()> progress)
        : View(layout, "SceneTable.loadingScene", false) {
        auto& hints = textLines("hints", 1);
        if (!hints.empty()) child<Label>("hint")->set(hints[size_t(anyOf(0, int64_t(hints.size()) - 1))]);
        timer = every(0, [this, progress = std::move(progress)] {
            double percent = 0;
            for (const double began = hostClock.now(); percent < 100 && hostClock.now() - began < WORK_A_FRAME;)
                percent = progress();
            show(std::min(percent / 100, 1.));
            if (percent < 100) return;
            cancel(timer);
            finish();
        });
    }

private:
    virtual void show(double part) = 0;
    virtual void finish() = 0;

    TimerId timer;
};

class LoadingSceneView : public LoadingView {
public:
    LoadingSceneView(std::function<double()> progress, NodePtr target, int combatType)
        : LoadingView(combatType == CombatTypeCountryWar ? "Loading004" : "Loading001", std::move(progress)),
          target(std::move(target)) {
        sceneToCome = this->target;
    }

private:
    void show(double part) override {
        auto bar = child<Progress>("bar");
        bar->part = part;
        child("marker")->position.x = BAR_LEFT + part * bar->size.w;
    }
    void finish() override {
        sceneToCome = {};
        director().run(target);
    }

    NodePtr target;
};

class LoadingPathView : public LoadingView {
public:
    LoadingPathView(int variant, std::function<double()> progress)
        : LoadingView("Loading006", std::move(progress)),
          path(variant == 1 ? Path{{360, 183}, {98, 165}} : Path{{407, 190}, {277, 82}}) {
        child("path1")->visible = variant == 1;
        child("path2")->visible = variant != 1;
        child<Figure>("hero")->play("Walk", true);
        show(0);
    }

private:
    void show(double part) override { child("hero")->position = path.from + (path.to - path.from) * part; }
    void finish() override { close(); }

    struct Path {
        Vec2 from, to;  // start and end of the hero's way, in the coordinates of the panel of 480 × 320
    } path;
};
}  // namespace

void loadingScene_init(std::function<double()> progress, const NodePtr& target, int combatType) {
    auto scene = make<Node>();
    scene->name = "loadingScene";
    scene->add(make<LoadingSceneView>(std::move(progress), target, combatType));
    SceneTable["loadingScene"] = scene;
    sceneNewReplaceAdpat(*scene);
    director().run(scene);
}

void loadingScene_init2(int variant, std::function<double()> progress, const NodePtr& parent) {
    SceneTable["loadingScene"] =
        (parent ? parent : director().scene())->add(make<LoadingPathView>(variant, std::move(progress)), WINDOWS);
}
