// Plays the game like a person: finds things on the screen by their text and touches them. Used by tests and by tours,
// which are scripts that play the game.
#pragma once

#include "app/freshness.h"
#include "app/game.h"
#include "engine/node.h"

class Driver {
public:
    explicit Driver(Game& game);

    // ---- Touches. `words` is a visible text, or the name of a handler or member. `n` selects one of several, counted
    // from the top left. The touch goes to the middle of the node. If there is no such node or another one receives the
    // touch, the functions return false and set `trouble`.
    bool tap(const std::string& words, int n = 1);
    bool hold(const std::string& words, double seconds, int n = 1);
    bool reaches(const std::string& words);  // true if a tap would reach the text or button `words`; taps nothing
    void touch(Vec2 at, double seconds = 0);
    void drag(Vec2 from, Vec2 to);
    void pinch(Vec2 around, double factor);
    bool type(const std::string& text);  // types into the selected text field
    void back();                         // presses the return key
    void followGuide();                  // does what the tutorial's finger shows, or taps to close a line of text
    // Leaves screens until one of these buttons can be tapped. Uses the return key, crosses and buttons such as 返回,
    // and otherwise anything that can be tapped. Also stops when the game ends.
    bool findWayTo(const std::vector<std::string>& buttons);
    // Taps, drags and presses the return key at random, `steps` times. The same seed gives the same steps. `trail`, if
    // given, receives each step before it is done, so that a fault can be reproduced.
    void wander(int steps, unsigned seed, std::FILE* trail = nullptr);

    // ---- What the screen shows
    bool sees(const std::string& words) const;
    std::vector<std::string> texts() const;  // all texts on the screen, from the top left
    std::vector<NodePtr> inReach() const;    // all nodes that can be touched

    // ---- Waiting
    void pass(double seconds);
    bool until(const std::string& words, double seconds = 30);
    bool untilGuided(double seconds = 120);  // waits until the tutorial points at something or shows a text
    void hearOfGift();  // called after a test has changed a record on the server, so that the client receives it

    std::string trouble;

private:
    struct Seen;
    std::vector<Seen> visible() const;
    std::vector<Seen> touchPlaces() const;
    std::vector<NodePtr> targets(const std::string& words) const;
    bool press(const std::string& words, int n, double seconds);
    void tapSeen(Vec2 at, double seconds);  // finishes a tap whose touch has already begun
    bool tapWayOut(unsigned which);
    void scrollTo(Node& node);
    void frame(double seconds);

    Game& game;
    FreshnessCheck freshness;
};
