// What all figures of a battlefield share: a state, a place and ways to move. Plain numbers, no nodes.
#pragma once

#include "engine/geometry.h"

class Card;
class GameScene;

// States of every figure; cards and skills number their own from 20.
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

inline constexpr double PI = 3.1415926;             // the fights' own: replays depend on its digits
inline constexpr double InfiniteTime = 4294967295;  // never runs out
inline constexpr double PerFrameTime = 1 / 30.;     // of an animation
inline constexpr double FALL = 980;                 // points a second squared, of everything thrown up

class Role {
public:
    GameScene* world = nullptr;
    int ID = 0;
    int state = StateBorn;
    double delta = 0;  // length of the current step

    double posX = 0, posY = 0;
    double posZ = 0;  // height above the ground, only seen
    double lastPosX = 0, lastPosY = 0;
    Vec2 before;  // where it was a step ago, while somebody watches

    double speed = 0;  // for moves that name none
    double speedX = 0, speedY = 0, gravity = 0;
    double originX = 0, originY = 0, targetX = 0, targetY = 0;
    double moveTime = 0, moveDura = 0;
    Card* targetRole = nullptr;  // whom it follows; a card's target
    double targetRoleFixX = 0, targetRoleFixY = 0;

    void setState(int next) {
        if (state != StateDestory) state = next;
    }
    Vec2 position() const { return {posX, posY}; }
    void setPos(double x, double y) { posX = x, posY = y; }
    void setPos(Vec2 at) { setPos(at.x, at.y); }

    // Starts a straight way, or with gravity an arc, that ends there. At speed 0 it is there with the next step.
    void moveTo(double x, double y, double pace);
    void moveTo(double x, double y) { moveTo(x, y, speed); }
    // One step of the way; true when it has ended.
    bool _move();
    // One step straight towards `targetRole`, without end.
    void _follow();
    void stay();
    // Whether it has passed the other since `lastPosX`. Only x counts.
    bool isSelfCollisionWith(const Role& other) const {
        return (lastPosX <= other.posX && other.posX < posX) || (lastPosX >= other.posX && other.posX > posX);
    }
};

// Degrees, clockwise, that turn something drawn towards the right (or, from the left half, mirrored) along this vector.
double rotateVector(Vec2 direction);

// Where something was between its last two steps. Who moves further than anyone walks is there at once.
Vec2 placeBetween(Vec2 before, Vec2 now, double part);
