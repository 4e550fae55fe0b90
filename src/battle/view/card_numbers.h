// The numbers that float up from fighters with each hit and each healing.
#pragma once

#include "engine/layout.h"

class FloatingNumbers : public Node {
public:
    // `head` and `seen` are in the field's points. `style`: 0 plain, 1 critical, 2 resisted. What befalls one `fighter`
    // in quick succession is added up.
    void showTip(Vec2 head, double change, int style, Rect seen, const void* fighter = nullptr);
    void clear();

protected:
    void tick(double seconds) override { now += seconds; }

private:
    struct Sum {
        Node* number;  // only compared: it may have left the screen
        double change, since;
        int style;
    };
    std::map<std::pair<const void*, bool>, Sum> sums;  // of fighters, wounds apart from healing
    double now = 0;
    std::shared_ptr<Layout> popCacheNode(const std::string& layout);
    Vec2 makeRoom(Vec2 head, Rect seen);
    void putAway(Node& number);

    // A layout is loaded again only while all its nodes are on the screen.
    std::map<std::string, std::deque<std::shared_ptr<Layout>>> cache;
};
