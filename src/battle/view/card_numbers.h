// The numbers that rise from fighters with each hit and each healing.
#pragma once

#include "engine/layout.h"

class FloatingNumbers : public Node {
public:
    // Shows a number. `head` and `seen` are in the field's coordinates. `style` is 0 plain, 1 critical, 2 resisted.
    // Several changes of one `fighter` in quick succession are added up.
    void showTip(Vec2 head, double change, int style, Rect seen, const void* fighter = nullptr);
    void clear();

protected:
    void tick(double seconds) override { now += seconds; }

private:
    struct Sum {
        Node* number;  // the number's node; only used for comparisons, because the node may no longer exist
        double change, since;
        int style;
    };
    std::map<std::pair<const void*, bool>, Sum> sums;  // by fighter, and whether it is healing
    double now = 0;
    std::shared_ptr<Layout> popCacheNode(const std::string& layout);
    Vec2 makeRoom(Vec2 head, Rect seen);
    void putAway(Node& number);

    // The layouts of the numbers, by name. They are reused, and a new one is only loaded while all others are on the
    // screen.
    std::map<std::string, std::deque<std::shared_ptr<Layout>>> cache;
};
