// The numbers that float up from fighters with each hit and each healing.
#pragma once

#include "engine/layout.h"

class FloatingNumbers : public Node {
public:
    // `feet` and `seen` are in the field's points. `style`: 0 plain, 1 critical, 2 resisted.
    void showTip(Vec2 feet, double change, int style, Rect seen);

private:
    std::shared_ptr<Layout> popCacheNode(const std::string& layout);
    Vec2 makeRoom(Vec2 feet, Rect seen);
    void putAway(Node& number);

    // A layout is loaded again only while all its nodes are on the screen.
    std::map<std::string, std::deque<std::shared_ptr<Layout>>> cache;
};
