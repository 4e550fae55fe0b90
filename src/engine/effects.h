// Animated pictures other than figures: frame animations, particles and scrolling landscapes.
#pragma once

#include "engine/action.h"
#include "engine/sprite.h"

// Shows the pictures PREFIX01.png, PREFIX02.png and so on, up to 20, one after the other. Missing numbers are skipped.
class FrameAnimation : public Sprite {
public:
    explicit FrameAnimation(const std::string& prefix = "", bool loop = true);
    void play(const std::string& prefix, bool loop = true);  // a prefix is, for example, "Soldier001-Walk_"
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

// A particle effect from `assets/particles/NAME.xml`. The node's position is its centre.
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

// A scrolling landscape, as high as the node. Its layers move at different speeds. `assets/pictures/landscapes.xml`
// lists the landscapes.
class Landscape : public Node {
public:
    explicit Landscape(const std::string& name = "", Size size = {320, 250});
    std::string landscape;
    double distance = 0;  // how far the view has scrolled, in points of a landscape that is 250 high
    void draw(Painter&) override;

protected:
    void tick(double) override;

private:
    double time = 0;
    std::string weatherOf;  // the landscape whose weather is shown now
};
