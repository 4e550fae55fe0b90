// Plays the game as a person would: finds what stands on the screen by its words and puts a finger on it. Tours and
// tests share it.
#pragma once

#include "app/freshness.h"
#include "app/game.h"
#include "engine/node.h"

class Driver {
public:
    explicit Driver(Game& game);

    // ---- Fingers. `words` is a visible text, else a handler's or member's name; `n` counts several from the top left.
    // A real touch goes to its middle: false, with the reason in `trouble`, if there is none or something else takes
    // the touch.
    bool tap(const std::string& words, int n = 1);
    bool hold(const std::string& words, double seconds, int n = 1);
    bool reaches(const std::string& words);  // whether a tap would get there; nothing is pressed
    void touch(Vec2 at, double seconds = 0);
    void drag(Vec2 from, Vec2 to);
    void pinch(Vec2 around, double factor);
    bool type(const std::string& text);  // into the field that was tapped
    void back();                         // the return key
    void followGuide();                  // does what its finger shows, or taps its line or story away
    // Until a tap would get to one of these: with the return key, with crosses and buttons such as 返回, and where
    // there are none with whatever there is to tap. It also ends with the game.
    bool findWayTo(const std::vector<std::string>& buttons);
    // Plays like a child: taps, drags and the return key wherever chance leads, `steps` times; the same for the same
    // seed. `trail` gets each step before it is done, so that one can see what led to a fault.
    void wander(int steps, unsigned seed, std::FILE* trail = nullptr);

    // ---- Eyes
    bool sees(const std::string& words) const;
    std::vector<std::string> texts() const;  // all that can be read, from the top left
    std::vector<NodePtr> inReach() const;    // all that a finger gets to

    // ---- Time
    void pass(double seconds);
    bool until(const std::string& words, double seconds = 30);
    bool untilGuided(double seconds = 120);  // the guide points or speaks
    void hearOfGift();                       // after a record was changed from outside

    std::string trouble;

private:
    struct Seen;
    std::vector<Seen> visible() const;
    std::vector<Seen> touchPlaces() const;
    std::vector<NodePtr> targets(const std::string& words) const;
    bool press(const std::string& words, int n, double seconds);
    void tapSeen(Vec2 at, double seconds);  // with the finger that is there
    bool tapWayOut(unsigned which);
    void scrollTo(Node& node);
    void frame(double seconds);

    Game& game;
    FreshnessCheck freshness;
};
