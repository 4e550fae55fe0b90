// The strip with the player's heroes above the town's screens about a single hero.
#pragma once

#include "ui/view.h"

// The player's heroes in the order of the open hero list, or else in the usual order.
std::vector<int64_t> olderHeroOrder();

enum StripMode {
    STRIP_CARD,
    STRIP_ITEM,  // marks heroes whose equipment can be improved
    STRIP_SOUL,  // shows only heroes whose level is high enough for a soul
};

// The strip. Its order doesn't change while it exists, so that heroes don't move while the player raises one.
class CardTableView : public View {
public:
    // `Card_reset` is called after a tap on a hero who isn't selected.
    CardTableView(StripMode mode, std::function<void(int64_t hero)> Card_reset);

    // Redraws the strip with that hero selected. The first call also scrolls to the hero.
    void refreshCardTableView(int64_t hero);
    // Shows a hero's new level before the server has received it. The next refresh without a running request shows the
    // stored level again.
    void showLevelAhead(int64_t hero, int64_t level);

private:
    void fillCell(Node& cell, int place);

    const StripMode mode;
    std::vector<int64_t> cardID;
    int64_t chosen = 0;
    std::map<int64_t, int64_t> fakeValue;  // levels that the server doesn't know yet, by hero
};

// Creates the strip in the screen's member `heroes`.
std::shared_ptr<CardTableView> Card_createtableView(View& screen, StripMode mode,
                                                    std::function<void(int64_t hero)> Card_reset);
