// Whether the screen still says what is so. Every driven game asks: a view that missed a change raises an error.
#pragma once

#include "ui/view.h"

// Once a second each view that nothing covers, and whose words have stood still since, is refreshed. If that changes
// them, and a second time changes nothing more, the player had been shown old ones. Clocks, scrolled lists and words
// that change by themselves are left out.
class FreshnessCheck {
public:
    void pass(double seconds);  // after each frame
    // A record was changed from outside the game's rules. Views that are open now needn't follow.
    void excuseOpenViews();

private:
    using Words = std::vector<std::string>;
    void check(View& view, const Words& before, const Words& now);

    std::map<std::weak_ptr<View>, Words, std::owner_less<>> seen;
    std::set<std::weak_ptr<View>, std::owner_less<>> excused;
    double sinceLook = 0;
};
