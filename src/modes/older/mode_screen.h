// What the full screens of the older modes have in common: the top bar, the way back, heroes' faces and figures.
#pragma once

#include "ui/view.h"

// Its layout holds the top bar as `bar` and a button with `tap="closeMode"`.
class ModeScreen : public View {
public:
    ModeScreen(const std::string& layout, const std::string& stackName);

protected:
    // A finger taps on that member until the next touch, which goes on to whatever it hits.
    void pointAt(const std::string& member);
};

// One, until the server has made that event for the day.
int64_t resetsLeftToday(int64_t event);

struct HeroFace {
    int64_t dataId = 0, quality = 0, level = 0;  // without a quality that of his row; a level needs a label `level`
};
// Fills the buttons NAME1, NAME2 … below `parent`, each of which holds a plate `plate`, and hides those left over.
void showHeroFaces(Node& parent, const std::string& name, const std::vector<HeroFace>& heroes);
