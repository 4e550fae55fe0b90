// The chest that rewards the stars of the campaign, for the town and the chapter map.
#pragma once

#include "ui/view.h"

class StarBox : public View {
public:
    explicit StarBox(std::function<void()> earnMore);  // called by a tap while stars are missing
    void refresh() override;
};

void loadStarBox();
