// The chest with rewards for the campaign's stars. The town and the chapter map show it.
#pragma once

#include "ui/view.h"

class StarBox : public View {
public:
    // `earnMore` is called by a tap while the player needs more stars.
    explicit StarBox(std::function<void()> earnMore);
    void refresh() override;
};

void loadStarBox();
