// The street of the town: thirteen buildings between layers of scenery that scroll at different speeds.
#pragma once

#include "ui/view.h"

class StreetView : public View {
public:
    StreetView();
    void refresh() override;
    // Scrolls the street: 1 shows its western end, -1 its eastern end.
    void MoveMainSceneMap(double fraction, bool animated = false);
    void bringIntoSight(int building);

private:
    void enter(int building);
    void followPan();
    void announceOpened();
};

constexpr double DefualtMainSceneMapRate = .2725;
