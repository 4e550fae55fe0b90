// Checks that screens show current data. Tests and tours use this: a view that has missed a change raises an error.
#pragma once

#include "ui/view.h"

// Once a second, each uncovered view whose texts haven't changed since is refreshed. If the refresh changes a text, and
// a second refresh changes nothing more, the view was showing old data. Clocks, scrolled lists and texts that change by
// themselves are ignored.
class FreshnessCheck {
public:
    void pass(double seconds);  // checks the views; called after each frame
    // Called when a record was changed from outside the game's rules. The views that are open now aren't checked for
    // it.
    void excuseOpenViews();

private:
    using Words = std::vector<std::string>;
    void check(View& view, const Words& before, const Words& now);

    std::map<std::weak_ptr<View>, Words, std::owner_less<>> seen;
    std::set<std::weak_ptr<View>, std::owner_less<>> excused;
    double sinceLook = 0;
};
