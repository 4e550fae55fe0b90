// The strip of the player's heroes above an older screen that is about one of them.
#pragma once

#include "ui/view.h"

// The player's heroes as the older list shows them while it is open, else in its usual order.
std::vector<int64_t> olderHeroOrder();

enum StripMode {
    STRIP_CARD,
    STRIP_ITEM,  // a red point marks those who can raise a piece
    STRIP_SOUL,  // only those who have a soul, whatever the older list shows
};

// Its order is fixed when it is made, so that no hero moves from under the finger while he rises.
class CardTableView : public View {
public:
    // A tap on another hero than the chosen one calls `Card_reset`.
    CardTableView(StripMode mode, std::function<void(int64_t hero)> Card_reset);

    // The first time it also scrolls to the chosen hero.
    void refreshCardTableView(int64_t hero);
    // A level that the server hasn't heard of yet. It is shown until a refresh finds no request on its way.
    void showLevelAhead(int64_t hero, int64_t level);

private:
    void fillCell(Node& cell, int place);

    const StripMode mode;
    std::vector<int64_t> cardID;
    int64_t chosen = 0;
    std::map<int64_t, int64_t> fakeValue;  // levels ahead, by hero
};

// Adds it to the screen's member `heroes`.
std::shared_ptr<CardTableView> Card_createtableView(View& screen, StripMode mode,
                                                    std::function<void(int64_t hero)> Card_reset);
