// Moves fighters and skills across the battlefield: straight, on an arc, or after a target.
#include "battle/rules/role.h"

#include "battle/rules/card.h"

void Role::moveTo(double x, double y, double pace) {
    const double dx = x - posX, dy = y - posY;
    originX = posX, originY = posY, targetX = x, targetY = y;
    speedX = speedY = moveTime = moveDura = 0;
    if (pace != 0 && gravity == 0) {
        const double distance = Vec2{dx, dy}.length();
        moveDura = distance / pace;
        if (distance > 0) speedX = pace * dx / distance, speedY = pace * dy / distance;
    } else if (pace != 0 && dx != 0) {
        moveDura = std::abs(dx / pace);
        speedX = dx < 0 ? -pace : pace;
        speedY = (dy + gravity * moveDura * moveDura / 2) / moveDura;
    }
    setState(StateMove);
}

bool Role::_move() {
    moveTime += delta;
    if (moveTime >= moveDura) {
        setPos(targetX, targetY);
        return true;
    }
    setPos(originX + speedX * moveTime,
           speedY == 0 ? originY : originY + speedY * moveTime - gravity * moveTime * moveTime / 2);
    return false;
}

void Role::_follow() {
    if (!targetRole) return;
    const Vec2 aim = targetRole->position() + Vec2{targetRoleFixX, targetRoleFixY};
    const Vec2 way = aim - position();
    const double distance = way.length(), step = speed * delta;
    // A step never leads beyond the destination. Otherwise a fast figure would move to and fro for ever.
    setPos(distance <= step ? aim : position() + way * (step / distance));
    speedX = way.x, speedY = way.y;
}

void Role::stay() {
    targetX = posX, targetY = posY;
    setState(StateStay);
}

double rotateVector(Vec2 direction) {
    if (direction.y == 0) return direction.x < 0 ? 180 : 0;
    return -std::atan2(direction.y, direction.x) * 180 / PI;
}

Vec2 placeBetween(Vec2 before, Vec2 now, double part) {
    constexpr double JUMP = 40;
    const Vec2 way = now - before;
    return way.length() > JUMP ? now : before + way * part;
}
