// The base of the town's full screens for game modes: the top bar, the button that leads back, and heroes' portraits
// and figures.
#pragma once

#include "ui/view.h"

// A full screen of the town for a game mode. Its layout must contain the top bar under the name `bar`, and a button
// with `tap="closeMode"` that leads back.
class ModeScreen : public View {
public:
    ModeScreen(const std::string& layout, const std::string& stackName);

protected:
    // Shows a finger that points at an element of the screen, until the next touch. The touch still reaches its target.
    void pointAt(const std::string& member);
};

// Returns how often the player can still reset a mode today. `event` is the timed event that counts this. Before the
// server has created it, there is one reset.
int64_t resetsLeftToday(int64_t event);

struct HeroFace {
    // The values that a hero's portrait shows. If the quality is 0, the one in the hero's table row is used. A level is
    // shown in the label `level`, which the layout must then have.
    int64_t dataId = 0, quality = 0, level = 0;
};
// Shows heroes' portraits on the buttons NAME1, NAME2 … below `parent`, and hides the buttons that aren't needed. Each
// button contains a `Plate` with the name `plate` for the portrait.
void showHeroFaces(Node& parent, const std::string& name, const std::vector<HeroFace>& heroes);
