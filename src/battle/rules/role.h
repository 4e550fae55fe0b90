// The base class of everything that moves on a battlefield: fighters, and skills while they are used. It holds a state
// and a position, and moves the object. It draws nothing.
#pragma once

#include "engine/geometry.h"

class Card;
class GameScene;

// States of every figure; fighters and skills number their own from 20.
enum : int {
    StateBorn = 1,
    StateStay = 2,
    StateMove = 3,
    StateFollow = 4,
    StateAttach = 5,
    StateHitfly = 6,
    StateSuspend = 254,
    StateDestory = 255,  // final: the world removes the figure after the step
};

inline constexpr double PI = 3.1415926;             // π for fights only, because replays depend on these digits
inline constexpr double InfiniteTime = 4294967295;  // the length of an effect that never ends
inline constexpr double PerFrameTime = 1 / 30.;     // the length of an animation's frame
inline constexpr double FALL = 980;  // gravity for everything that is thrown up, in points a second squared

class Role {
public:
    GameScene* world = nullptr;
    int ID = 0;
    int state = StateBorn;
    double delta = 0;  // length of the current step in seconds

    double posX = 0, posY = 0;
    double posZ = 0;  // the figure's height above the ground
    double lastPosX = 0, lastPosY = 0;
    Vec2 before;  // the figure's place one step ago, for the view

    double speed = 0;  // the speed of moves for which no other speed is given
    double speedX = 0, speedY = 0, gravity = 0;
    double originX = 0, originY = 0, targetX = 0, targetY = 0;
    double moveTime = 0, moveDura = 0;
    Card* targetRole = nullptr;  // the figure that is followed; a fighter's target
    double targetRoleFixX = 0, targetRoleFixY = 0;

    void setState(int next) {
        if (state != StateDestory) state = next;
    }
    Vec2 position() const { return {posX, posY}; }
    void setPos(double x, double y) { posX = x, posY = y; }
    void setPos(Vec2 at) { setPos(at.x, at.y); }

    // Starts to move the figure to a place, straight or, with gravity, on an arc. With a pace of 0 it arrives in the
    // next step.
    void moveTo(double x, double y, double pace);
    void moveTo(double x, double y) { moveTo(x, y, speed); }
    // Moves the figure one step on its way. Returns true when the way has ended.
    bool _move();
    // Moves the figure one step straight towards `targetRole`. This never ends by itself.
    void _follow();
    void stay();
    // True if this figure has passed the other one since it was at `lastPosX`. Only x counts.
    bool isSelfCollisionWith(const Role& other) const {
        return (lastPosX <= other.posX && other.posX < posX) || (lastPosX >= other.posX && other.posX > posX);
    }
};

// The clockwise degrees by which to turn a picture that points to the right, so that it points in this direction.
double rotateVector(Vec2 direction);

// Returns a place between a figure's places in the last two steps, so that movements look smooth. A figure that jumps
// further than any walk is shown at its new place at once.
Vec2 placeBetween(Vec2 before, Vec2 now, double part);
