// The base of the town's screens about one of the player's heroes.
#pragma once

#include "heroes/card_record.h"
#include "runtime/declared.h"
#include "ui/view.h"

// A screen about one hero. Each screen has its own hero, because the menu of its top bar may open another such screen
// above it. The screen closes when its hero is gone: advancing one hero can use up others.
class HeroPage : public View {
public:
    HeroPage(const std::string& layout, const std::string& stackName, int64_t hero);
    const CardRecord& hero() const;  // the hero's record; an empty one if the hero is gone

protected:
    const CardRecord* record() const;  // null if the hero is gone, or if the player never had the hero
    void select(int64_t other);        // makes the screen one about another hero; doesn't refresh it

    int64_t uuid;
};

// The hero whom the player selected last on one of the town's screens. Screens that are opened without a hero begin
// with this one.
struct Development {
    int64_t cardUUID = 0;
};
inline Declared<Development> gui30Data;
