// Moving pictures that are no figures: frame animations from a sheet, particles, scrolling landscapes.
#pragma once

#include "engine/action.h"
#include "engine/sprite.h"

// Plays the pictures PREFIX01.png, PREFIX02.png … up to 20; numbers that don't exist are passed over.
class FrameAnimation : public Sprite {
public:
    explicit FrameAnimation(const std::string& prefix = "", bool loop = true);
    void play(const std::string& prefix, bool loop = true);  // "Soldier001-Walk_"
    double framesPerSecond = 12;
    std::function<void()> onEnd;

protected:
    void tick(double) override;

private:
    std::vector<std::string> frames;
    static constexpr int MOST_FRAMES = 20;
    double time = 0;
    bool loops = true;
};

// An effect from `assets/particles/NAME.xml`, around its own place.
class Particles : public Node {
public:
    explicit Particles(const std::string& file = "");
    void restart();
    bool finished() const;
    void draw(Painter&) override;

protected:
    void tick(double) override;
    struct State;
    std::shared_ptr<State> state;
};

// A landscape whose layers pass at their own pace, as high as the node. `assets/pictures/landscapes.xml` names them.
class Landscape : public Node {
public:
    explicit Landscape(const std::string& name = "", Size size = {320, 250});
    std::string landscape;
    double distance = 0;  // how far the way has led, in the points of a landscape 250 high
    void draw(Painter&) override;

protected:
    void tick(double) override;

private:
    double time = 0;
    std::string weatherOf;  // the landscape whose weather falls
};
